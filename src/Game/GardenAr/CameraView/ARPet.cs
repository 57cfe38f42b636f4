using Pelmora.GardenAr.Garden;
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// A pet that steals into the room: it takes a place where the child looks, and is there as soon as nobody looks any more.
/// </summary>
public sealed class ARPet : Component, IResizable
{
    private const float BodyScale = 0.1f;
    private const float SmallestScale = 0.5f;
    private const float LargestScale = 4;
    private const float ReachOfBody = 0.1f;
    private const float RoomOfPet = 0.62f;
    private const float InFrontOfPlants = 0.3f;

    private readonly Collider[] _near = new Collider[16];
    private ARWorldMapController? _worldMapController;
    private ARInputController? _inputController;
    private Camera? _camera;
    private ARAnchor? _anchor;
    private Character? _character;
    private Node? _body;
    private bool _isOnGround;
    private bool _isInitialized;
    private bool _isUserPlaced;
    private int _id;
    private int _max = 1;

    /// <summary>Shows that it is chosen.</summary>
    public required Node InteractionUIObject { get; set; }

    /// <summary>The body stands in it. Its size makes pets fit the room.</summary>
    public required Node BodyParent { get; set; }
    public required Collider Collider { get; set; }

    public bool IsVisible { get; private set; }

    public float Scale
    {
        get => Node.LocalScale.X;
        set => Node.LocalScale = new(Math.Clamp(value, SmallestScale, LargestScale));
    }

    public float Breadth => Scale * RoomOfPet;

    // Over its head: a face stays free, also that of the pet beside it.
    public Vector2 ButtonPlace => new(0.14f, 0.62f);

    /// <summary>Its turn in degrees, 0 to 360.</summary>
    public float Rotation
    {
        get => _body.Exists() ? _body.LocalAngles.Y : 0;
        set
        {
            if (_body.Exists())
                _body.LocalAngles = new(0, value, 0);
        }
    }

    /// <param name="id">its number among the pets; each acts in a second of its own</param>
    /// <param name="max">how many there are</param>
    public void Initialize(PetDefinition pet, Camera camera, ARInputController input,
        ARWorldMapController worldMap, int id, int max)
    {
        (_camera, _inputController, _worldMapController, _id, _max) = (camera, input, worldMap, id, max);
        _body = Managers.PetBuilder.InstantiatePet(pet, BodyParent);
        if (_body == null)
            return;
        foreach (var collider in _body.FindAll<Collider>(evenInactive: true))
            collider.Enabled = false;
        _character = _body.Find<Character>();
        if (_character != null)
            _body.LocalPosition = Vector3.Zero;
        _body.LocalScale = new(BodyScale);
        _isInitialized = true;
    }

    public void SetVisible(bool isVisible)
    {
        Node.LocalScale = isVisible ? Vector3.One : Vector3.Zero;
        Collider.Enabled = IsVisible = isVisible;
    }

    public void SetSelected(bool isSelected) => InteractionUIObject.IsSwitchedOn = isSelected;

    public void LookAt(Vector3 point)
    {
        var way = point - Node.Position;
        Node.Rotation = Angles.Turn(0, float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)), 0);
    }

    public void SetPosition(Vector3 point, bool isUserPlaced)
    {
        var previous = _anchor;
        _isUserPlaced |= isUserPlaced;
        Node.Position = point;
        _anchor = _worldMapController!.AnchorManager.CreateAnchor(point);
        Node.SetParent(_anchor.Node);
        if (previous.Exists())
            previous.Node.Destroy();
    }

    public bool IsInFrontOfCamera()
    {
        var place = _camera!.WorldToViewport(Node.Position);
        return Vector3.Dot(Node.Position - _camera.Node.Position, _camera.Node.Forward) >= 0
            && place.X is > -0.5f and < 1.5f && place.Y is > -0.5f and < 1.5f;
    }

    public bool IsInsideOtherObject()
    {
        var count = PhysicsWorld.Current.OverlapBall(Node.Position, ReachOfBody, _near);
        for (var i = 0; i < count; i++)
        {
            if (_near[i].Find<GardeningPlant>() != null || _near[i].Find<ARPet>() is { IsVisible: true } pet && pet != this)
                return true;
        }

        return false;
    }

    /// <summary>
    /// Hides the pet and puts it where the child is looking, if something can stand there. It shows itself once the child looks
    /// away.
    /// </summary>
    public void FindPosition()
    {
        if (!_inputController!.GetLookHit(out ARRaycastHit hit) || _worldMapController!.GetGround(hit) is not { } ground
            || _inputController.GetLookHit(out RayHit thing)
                && (thing.Collider.Find<ARPet>() != null || thing.Collider.Find<GardeningPlant>() != null))
            return;
        // Side by side: on one spot, the first to turn up would keep the others away. Plants are higher and stand behind.
        var right = _camera!.Node.Right;
        var place = ground.RestAt(hit.Position + right * ((_id - (_max - 1) / 2f) * RoomOfPet)
            + Vector3.Cross(Vector3.UnitY, right) * InFrontOfPlants, RoomOfPet);
        SetPosition(ground.Contains(place) ? place : hit.Position, isUserPlaced: false);
        SetVisible(false);
        LookAt(_camera.Node.Position);
        _isOnGround = true;
    }

    /// <summary>Is glad to be touched.</summary>
    public void Greet()
    {
        this.PlayOwnSound("Pet_Tickled");
        _character?.AnimationController.GoToState(AnimNames.PET_React);
    }

    /// <summary>Takes the pet out of the room, with the anchor that held it.</summary>
    public void Remove() => (_anchor.Exists() ? _anchor.Node : Node).Destroy();

    protected override void OnStart() => SetVisible(false);

    protected override void Update()
    {
        if (!_isInitialized || (int)(Clock.Seconds % _max) != _id)
            return;
        // No place has been found for it yet, and without one it would float in the air.
        if (!_isOnGround)
            FindPosition();
        else if (IsVisible && !_isUserPlaced && !IsInFrontOfCamera() && Chance.Value > 0.99f)
            FindPosition();
        else if (!IsVisible && !IsInFrontOfCamera())
            TurnUp();
    }

    private void TurnUp()
    {
        // Something was put on its hiding place, so it needs another one.
        if (IsInsideOtherObject())
            FindPosition();
        else
            SetVisible(true);
    }
}
