namespace Pelmora.World;

/// <summary>The meadow where all pets live together. A finger drags it from side to side.</summary>
public sealed partial class WorldEnvironment : EnvironmentMap
{
    /// <summary>More own pets would be a crowd; the newest ones come.</summary>
    public const int PetMaxCount = 14;

    private const double SecondsOfCuriosity = 3;
    private const int TriesForAPlace = 12;
    private const float WidthForOne = 3;
    private const float WidthForEachMore = 1.15f;

    /// <summary>As a share of the depth of the ground, from its middle. Whoever rests farther back hides the signs.</summary>
    private const float FarthestRest = 0.15f;

    private readonly List<MeadowPet> _pets = [];
    private readonly DampenedFloat _cameraPlace = new();
    private Vector2 _pointer;
    private double _pointerMovedAt = double.NegativeInfinity;

    public WorldEnvironment() => WorldPetDirector = new(this);

    /// <summary>None while the world is not loaded.</summary>
    public static WorldEnvironment? S_World_Environment => App.Current.Get<Loaded>().World;
    public static Camera? S_Env_Camera => S_World_Environment?.EnvCam;

    /// <summary>The place that the world shows when it is entered next: the location that one of its entrances leads to.</summary>
    public static string S_WorldFocusPointID
    {
        get => App.Current.Get<Loaded>().FocusPointId;
        set => App.Current.Get<Loaded>().FocusPointId = value;
    }

    public required Template PetHome { get; set; }
    public required Daylight Daylight { get; set; }
    public required Ball Ball { get; set; }
    public required Butterfly Butterfly { get; set; }

    /// <summary>Sparkles around somebody who is new.</summary>
    public required Particles Sparkles { get; set; }

    /// <summary>Answer a touch on grass or sky.</summary>
    public required Particles Twinkles { get; set; }

    /// <summary>Where pets walk: from left to right and from front to back, around this node.</summary>
    public Vector2 Ground { get; set; } = new(18, 4);

    /// <summary>How far the camera goes to each side.</summary>
    public float CameraReach { get; set; } = 4;

    public IReadOnlyList<MeadowPet> Pets => _pets;
    public WorldPetDirector WorldPetDirector { get; }
    public bool IsDialogShowing { get; private set; }
    public bool IsNight => Daylight.IsNight;
    public bool IsInSpace => SceneLoaded("WorldSpace");

    /// <summary>Where the pointer is, as long as it is worth a look.</summary>
    public Vector3? PointOfInterest { get; private set; }

    protected override int TouchableLayers => Layers.All & ~(1 << PetGreetingCollider.PetGreetingLayer);

    private MeadowPet? NewPet => _pets.Find(pet => Habitat_Environment.S_NewPet && pet.Node.Name == Habitat_Environment.S_TargetPetId);

    /// <summary>Brings all who live here, side by side, with the newest in the middle.</summary>
    public override IEnumerator<Step> Initialize()
    {
        var pets = Inhabitants();
        var spacing = MathF.Min(Staging.Spacing, Ground.X / pets.Count);
        foreach (var (i, pet) in pets.Index())
        {
            MoveIn(pet, Inside(Node.Position + new Vector3(PlaceInRow(pets.Count - 1 - i) * spacing, 0, Chance.Range(-0.4f, 0) * Ground.Y)));
            yield return Step.NextFrame;
        }
    }

    /// <summary>While the curtain is closed: a pet that has just hatched comes to the front, the others to its left and right by turns.</summary>
    public void LineUpForNewPet()
    {
        if (NewPet is not { } pet)
            return;
        pet.Node.Position = Node.Position + new Vector3(_cameraPlace.TargetValue, 0, -Ground.Y / 2);
        foreach (var (i, friend) in _pets.Where(friend => friend != pet).Index())
        {
            friend.Node.Position = Inside(pet.Node.Position + new Vector3(PlaceInRow(i + 1) * Staging.Spacing, 0, 1.2f));
            friend.Welcome(pet);
        }
    }

    /// <summary>Shows the pet that has just hatched to all others. False when there is none.</summary>
    public bool WelcomeNewPet()
    {
        var pet = NewPet;
        (Habitat_Environment.S_NewPet, Habitat_Environment.S_TargetPetId) = (false, "");
        if (pet == null)
            return false;

        Sparkles.Emit(40);
        Managers.SoundManager.PlaySound("Open_Pet_Spawn");
        pet.Arrive();
        return true;
    }

    /// <summary>A place on the ground with as much room around it as can be found quickly.</summary>
    public Vector3 FindPlace(MeadowPet who)
    {
        var chance = Chance;
        var (best, mostRoom) = (Node.Position, float.NegativeInfinity);
        // A few pets stay where they can all be seen.
        var width = MathF.Min(WidthForOne + _pets.Count * WidthForEachMore, Ground.X);
        for (var i = 0; i < TriesForAPlace; i++)
        {
            var place = Node.Position + new Vector3(chance.Range(-0.5f, 0.5f) * width, 0, chance.Range(-0.5f, FarthestRest) * Ground.Y);
            var room = float.PositiveInfinity;
            foreach (var pet in _pets)
                room = pet == who ? room : MathF.Min(room, Staging.Gap(pet.Destination, place));
            // With room enough, the shorter way wins.
            room = MathF.Min(room, Staging.Spacing * 1.2f) - MathF.Abs(place.X - who.Node.Position.X) * 0.05f;
            if (room > mostRoom)
                (best, mostRoom) = (place, room);
        }

        return best;
    }

    /// <summary>The nearest place on the ground, or above it.</summary>
    public Vector3 Inside(Vector3 place)
    {
        var center = Node.Position;
        return new(Math.Clamp(place.X, center.X - Ground.X / 2, center.X + Ground.X / 2), place.Y,
            Math.Clamp(place.Z, center.Z - Ground.Y / 2, center.Z + Ground.Y / 2));
    }

    /// <summary>Where a finger is, in a plane that faces the viewer at this depth; on the ground where that plane is below it.</summary>
    public Vector3 PlaceAt(Vector2 finger, float depth)
    {
        var (origin, direction) = EnvCam.ScreenRay(finger);
        var place = origin + direction * ((depth - origin.Z) / direction.Z);
        return place.Y >= 0 ? place : origin - direction * (origin.Y / direction.Y);
    }

    public override void OnDragEnd(Vector2 position) => ReleaseDragged(position);

    /// <summary>Looks at a place from the beginning.</summary>
    public void ShowPlace(float x)
    {
        _cameraPlace.CurrentValue = _cameraPlace.TargetValue = Math.Clamp(x, -CameraReach, CameraReach);
        EnvCam.Node.XPositionSet(_cameraPlace.CurrentValue);
    }

    /// <param name="toggleAudio">the world is quiet for as long as the dialog lies over it</param>
    public void SetDialogShowing(bool showing, bool toggleAudio)
    {
        IsDialogShowing = showing;
        if (!toggleAudio)
            return;
        Managers.SoundManager.MuteAllSpatialSFX(showing);
        Managers.MusicManager.SetMusicVolume(showing ? 0.2f : 1, 0.25f);
    }

    protected override void MoveCamera(Vector2 delta)
    {
        // What the finger has taken hold of stays under it.
        var way = PlaceAt(new(0, Screen.Height / 2), Node.Position.Z).X - PlaceAt(new(delta.X, Screen.Height / 2), Node.Position.Z).X;
        _cameraPlace.TargetValue = Math.Clamp(_cameraPlace.TargetValue + way, -CameraReach, CameraReach);
    }

    protected override void TouchEmptyPlace(Vector2 position)
    {
        Twinkles.Node.Position = PlaceAt(position, Node.Position.Z - Ground.Y);
        Twinkles.Emit(6);
        Managers.SoundManager.PlaySound("Hatchery_Twinkle");
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.Current.Get<Loaded>().World = this;
        Listen(SignalType.PetDeleted, MoveOut);
        ToggleEnableInputs(true);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        App.Current.Get<Loaded>().World = null;
    }

    protected override void Update()
    {
        base.Update();
        EnvCam.Node.XPositionSet(_cameraPlace.Update());

        var (pointer, seconds) = (InputState.Current.Pointer, Clock.Seconds);
        if (pointer != _pointer)
            (_pointer, _pointerMovedAt) = (pointer, seconds);
        PointOfInterest = seconds - _pointerMovedAt < SecondsOfCuriosity ? PlaceAt(pointer, Node.Position.Z - Ground.Y) : null;
    }

    /// <summary>The first stands in the middle, the others to its left and right by turns.</summary>
    private static int PlaceInRow(int rank) => (rank + 1) / 2 * (rank % 2 == 0 ? 1 : -1);

    private static List<PetDefinition> Inhabitants()
    {
        var pets = Managers.PetBuilder.PetsList;
        return [.. pets.Where(pet => PetBuilder.IsCompanionPet(pet.Id)), .. pets.Where(pet => !PetBuilder.IsCompanionPet(pet.Id)).TakeLast(PetMaxCount)];
    }

    private sealed class Loaded
    {
        public WorldEnvironment? World { get; set; }
        public string FocusPointId { get; set; } = "";
    }
}
