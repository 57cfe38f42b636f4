using Pelmora.Engine.Audio;

namespace Pelmora.World.Maps;

/// <summary>
/// The base of every place that is seen from the side, where toys and pets are carried, thrown and stacked. Its location calls
/// <see cref="Initialize"/>, <see cref="Enter"/>, <see cref="Exit"/> and <see cref="Terminate"/>.
/// </summary>
public class EnvironmentMap : Component, IDownListener, IUpListener, IDragListener, ITapListener
{
    private const float TouchReach = 1500;

    private const float ShownReachPixels = 120;

    private readonly MapCamera _camera;
    private readonly MapStacks _stacks;
    private readonly RestingPlaces _places;
    private readonly CarryingHand _hand;
    private readonly MapPets _pets;
    private readonly RayHit[] _touched = new RayHit[8];

    /// <summary>What the finger came down on.</summary>
    private (Vector2 Place, (Touchable Thing, Vector3 Point)? Touched) _press;
    private readonly List<EnvObject> _objects = [];
    private readonly Dictionary<string, Touchable> _touchables = [];
    private readonly Dictionary<string, Template> _prefabs = [];
    private bool _inputsActive;

    public EnvironmentMap()
    {
        (_camera, _stacks, _pets) = (new(this), new(this), new(this));
        _places = new(this, _stacks);
        _hand = new(this, _places, _stacks, _camera);
    }

    /// <summary>The depth from which the order of flat pictures is counted.</summary>
    public float SpriteSortBackWall { get; set; }

    public required Camera EnvCam { get; set; }

    /// <summary>Where the scenery ends.</summary>
    public required Node LeftEdge { get; set; }
    public required Node RightEdge { get; set; }

    /// <summary>A lobby opens where the child left it, and its camera goes into the depth as well.</summary>
    public bool IsLobbyEnv { get; set; }

    /// <summary>What lies at this distance from the camera stays under the finger that drags.</summary>
    public float DragFocusDistance { get; set; } = 12;

    /// <summary>How far and how long the camera goes on after a drag.</summary>
    public float CameraDeceleration { get; set; } = 0.6f;

    /// <summary>From 0 to 1: how easily it is pulled past an end.</summary>
    public float CameraElasticity { get; set; } = 0.5f;

    public float TabletFOV { get; set; } = 33;
    public float PhoneFOV { get; set; } = 28;
    public float XFOV { get; set; } = 28;

    /// <summary>In units a frame, when it begins to follow what is carried and when it is at its fastest.</summary>
    public Vector2 SlideSpeedBounds { get; set; } = new(0.08f, 0.2f);
    public Curve? SlideSpeedCurve { get; set; } = Curve.EaseInOut;

    /// <summary>How high and low it follows what is carried; unless they are set, it keeps its height.</summary>
    public float CamTopEdge { get; set; } = float.NegativeInfinity;
    public float CamBottomEdge { get; set; } = float.PositiveInfinity;

    /// <summary>The camera does not follow what is carried.</summary>
    public virtual bool CameraMovementDisabled { get; set; }

    public Sound? PickUpSFX { get; set; }

    /// <summary>Nothing comes to rest nearer to the viewer, or further to the sides.</summary>
    public float MinDropEdge { get; set; } = float.NegativeInfinity;
    public float LeftDropEdge { get; set; } = float.NegativeInfinity;
    public float RightDropEdge { get; set; } = float.PositiveInfinity;

    /// <summary>The templates that can be asked for by the id of their <see cref="EnvObjectContainer"/>.</summary>
    public IReadOnlyList<Template> PrefabsContainer { get; set; } = [];

    /// <summary>The parent of what is spawned. It stands at the origin, since places are saved within it.</summary>
    public Node? InstantiatedObjects { get; set; }
    public Node? TouchablesContainer { get; set; }

    /// <summary>The pets and crayons of the scene, and all that a kind of map adds in <see cref="LoadCharacters"/>.</summary>
    public List<Character> Characters { get; set; } = [];
    public Node? CharactersContainer { get; set; }

    /// <summary>Where pets stroll.</summary>
    public BoxCollider? NavigableBounds { get; set; }
    public PetActivity_Ctrl? ActivityDialog { get; set; }

    public Sound? DropSFX { get; set; }

    /// <summary>For kinds of map that want it; piles make no sound of their own.</summary>
    public Sound? StackSFX { get; set; }

    /// <summary>Has to remove itself. Without one, water is like any other ground.</summary>
    public Template? SplashPrefab { get; set; }

    /// <summary>The map of the loaded scene, from its creation on.</summary>
    public static EnvironmentMap? Current => App.Current.Get<Loaded>().Map is var map && map.Exists() ? map : null;

    /// <summary>None unless the child is in a habitat.</summary>
    public static EnvironmentMap? OfHabitat =>
        Managers.LocationManager.GetCurrentLocation<IHabitatLocation>()?.Environment as EnvironmentMap;

    public bool Initialized { get; private set; }

    private static PhysicsWorld Physics => PhysicsWorld.Current;

    /// <summary>Where the camera stands when the view ends at an edge of the scenery.</summary>
    public float CamLeftEdge { get; protected internal set; }
    public float CamRightEdge { get; protected internal set; }

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<EnvObject> EnvObjects => _objects;

    /// <summary>By their tags, once <see cref="SetTouchables"/> has gathered them.</summary>
    public IReadOnlyDictionary<string, Touchable> Touchables => _touchables;

    /// <summary>Where a hand shows what to do. A pet that walks before it does not take the touch.</summary>
    public Vector3? ShownPlace { get; set; }

    /// <summary>How far floors, walls, intercepts and piles are looked for.</summary>
    protected internal virtual float RayCastDistance => 40;

    protected internal InteractType CurrentInteraction { get; internal set; }
    protected internal EnvObject? CurrentObject { get; internal set; }
    protected internal Touchable? CurrentTouchable { get; internal set; }

    private EnvSpawnManager Spawner => field ??= new(this);

    public virtual IEnumerator<Step> Initialize()
    {
        ToggleEnableInputs(true);
        yield return Step.Through(LoadEnvObjects());
        yield return Step.Through(LoadCharacters());
        _camera.FitToScreen();
        Listen(App.Current.Get<Screen>().Resized, _camera.FitToScreen);
        Listen(App.Current.Get<Screen>().Resized, KeepWithinEdges);
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, false);
        Initialized = true;
        yield return Step.NextFrame;
    }

    /// <param name="endAction">runs when the camera has arrived</param>
    public virtual void Enter(Action? endAction)
    {
        ReconstituteStacksOnLoad();
        // A map without the pets' menu cannot focus a pet, and would never tell that the camera has arrived.
        if (_camera.IntroPet is { } pet && _pets.FindActivityDialog() != null)
            FocusPet(pet, endAction);
        else
            IntroCamera(endAction);
    }

    public virtual void Exit(Action? endAction) => endAction?.Invoke();

    public virtual void Terminate()
    {
        _hand.KillDragAnimations();
        ToggleEnableInputs(false);
    }

    /// <summary>The drawing order for a depth: five more for each fifth of a unit nearer to the viewer.</summary>
    public int GetSpriteOrder(Vector3 pos) => (int)MathF.Round((SpriteSortBackWall - pos.Z) * 5, MidpointRounding.ToEven) * 5;

    /// <summary>Switching touches off lets go of what the finger carries.</summary>
    public void ToggleEnableInputs(bool enable)
    {
        if (enable == _inputsActive)
            return;
        _inputsActive = enable;
        var input = Managers.InputManager;
        if (enable)
        {
            Listen(input.Downs, OnDown);
            Listen(input.Ups, OnUp);
            Listen(input.Taps, OnTap);
            Listen(input.Drags, this);
            return;
        }

        StopListening(input.Taps, OnTap);
        StopListening(input.Downs, OnDown);
        StopListening(input.Ups, OnUp);
        StopListening(input.Drags, this);
        ReleaseDragged(input.ActiveTouchPosition);
    }

    public void OnTap(Vector2 position)
    {
        // Small fingers press for long. A pet that walks away meanwhile was meant all the same, and one that comes by was not.
        var isOnPress = Vector2.Distance(position, _press.Place) < Managers.InputManager.TapDistanceTolerance;
        if (isOnPress && _press.Touched is ({ IsDestroyed: false, Node.IsActive: true } pressed, var place))
            pressed.Tap(position, place);
        else if (FindTouchable(position) is var (touchable, point))
        {
            // Nobody has told of the touch of another finger.
            if (!isOnPress)
                touchable.Touch(position, point);
            touchable.Tap(position, point);
        }
    }

    public virtual void OnDown(Vector2 position)
    {
        _camera.Stop();
        _press = (position, FindTouchable(position));
        if (_press.Touched is var (touchable, point))
            touchable.Touch(position, point);
    }

    public virtual void OnUp(Vector2 position)
    {
        // What was put into the child's hand without a drag is not told of the end of a drag, so it is dropped here.
        if (CurrentInteraction == InteractType.Drag)
            DropObject(position);
        SetTouchableInteraction(InteractType.None, null);
    }

    public virtual void OnDragStart(Vector2 position)
    {
        _camera.BeginDrag();
        UnFocusPet(hideActivities: true);
        if (FindTouchable(position)?.Thing is { AllowDrag: true } touched)
            PullTouchable(position, touched);
        else if (FindObject(position) is { Movable: true } obj)
            PickUpObject(position, obj);
        else if (FindPullable(position) is { } pullable)
            PullTouchable(position, pullable);
    }

    public virtual void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (CurrentInteraction is not (InteractType.Drag or InteractType.Custom))
            MoveCamera(delta);
        else if (CurrentObject.Exists())
            _hand.MoveObject(CurrentObject, position, delta);
        else if (CurrentTouchable.Exists())
            CurrentTouchable.Drag(position, delta);
    }

    public virtual void OnDragEnd(Vector2 position)
    {
        if (!ReleaseDragged(position))
            _camera.SettleCamera();
    }

    /// <summary>The floor or platform below a place; one above it does not count.</summary>
    public Vector3? FindGround(Vector3 place) =>
        Physics.Ray(place + Vector3.UnitY * RestingPlaces.Headroom, -Vector3.UnitY, RayCastDistance, MapLayers.Ground)?.Point;
    public void RegisterEnvObject(EnvObject obj) => _objects.Add(obj);
    public void RemoveEnvObject(EnvObject obj) => _objects.Remove(obj);

    /// <summary>Adds those that are nearer than the range to the list.</summary>
    public void GetParentObjectsInRange(Vector3 position, float range, List<EnvObject> envObjs)
    {
        foreach (var obj in _objects)
        {
            if (obj.Exists() && Vector3.Distance(obj.MoveTarget.Position, position) < range)
                envObjs.Add(obj);
        }
    }

    /// <summary>Gathers the touchables that have a tag, and gives them what was saved for them.</summary>
    public void SetTouchables(HabitatSaveData? data)
    {
        _touchables.Clear();
        foreach (var touchable in TouchablesContainer?.FindAll<Touchable>() ?? [])
        {
            if (touchable.Tag.Length > 0 && !_touchables.TryAdd(touchable.Tag, touchable))
                ReportDuplicate(touchable.Tag);
        }

        foreach (var saved in data?.Touchables ?? [])
            _touchables.GetValueOrDefault(saved.Tag)?.ApplySaveSettings(saved.Setting);
    }

    /// <summary>Brings back the objects of a saved habitat, but for those that its toys had made.</summary>
    public virtual void PlaceObjects(HabitatSaveData? data)
    {
        var placed = new List<(EnvObject Obj, HabitatObjectData Saved)>();
        foreach (var saved in data?.Objects ?? [])
        {
            if (saved.FromSpawner || !_prefabs.TryGetValue(saved.Prefab, out var template))
                continue;
            var position = VerifyDestination(null, saved.Position, drop: true);
            var obj = saved.Spawner.Length == 0
                ? Spawner.SpawnObject(template, position, InstantiatedObjects ?? Node)
                : SpawnObject(saved.Spawner, template, position);
            if (obj == null)
                continue;
            // Whether it lies in another thing does not count yet: others may still come, and towers are raised afterwards.
            BringIntoView(obj);
            obj.ApplySpawnSettings(saved.StateData);
            placed.Add((obj, saved));
        }

        RaiseTowers(placed);
        foreach (var (obj, _) in placed)
            obj.ShadowManager?.UpdateShadow(loose: false);
    }

    /// <summary>None when the map has no template of that id.</summary>
    public EnvObject? SpawnObject(string spawner, string templateId, Vector3 position, Node? parent = null) =>
        _prefabs.TryGetValue(templateId, out var template) ? SpawnObject(spawner, template, position, parent) : null;

    /// <summary>Makes an object in a named set. The map knows no limit; whoever spawns keeps count.</summary>
    public EnvObject? SpawnObject(string spawner, Template template, Vector3 position, Node? parent = null) =>
        Spawner.SpawnObject(spawner, template, position, parent ?? InstantiatedObjects ?? Node);

    /// <summary>For an object that its toy has made by itself.</summary>
    public void AddSpawnedObject(string spawner, EnvObject obj) => Spawner.AddObject(spawner, obj, obj.Container.Name);

    public void RemoveSpawnObject(string spawner, EnvObject obj, bool destroy, Action? endAction = null) =>
        Spawner.RemoveObject(spawner, obj, destroy, endAction);

    public void RemoveOldestSpawnObject(string spawner, bool destroy, Action? endAction = null) =>
        Spawner.RemoveOldestObject(spawner, destroy, endAction);
    public int GetSpawnCount(string spawner) => Spawner.GetCount(spawner);

    /// <inheritdoc cref="MapCamera.SetUpEnvironmentConstraints"/>
    public void SetUpEnvironmentConstraints() => _camera.SetUpEnvironmentConstraints();

    /// <inheritdoc cref="MapCamera.SetIntroCameraTarget"/>
    public void SetIntroCameraTarget(Vector3 target, Character? pet) => _camera.SetIntroCameraTarget(target, pet);

    /// <inheritdoc cref="MapCamera.SlideCameraToTarget"/>
    public void SlideCameraToTarget(Vector3 target, Action? endAction = null) => _camera.SlideCameraToTarget(target, endAction);
    public string GetStackId(string stackTag) => _stacks.GetStackId(stackTag);

    /// <inheritdoc cref="MapStacks.CheckDisturbStack"/>
    public void CheckDisturbStack(EnvObject obj, bool instant) => _stacks.CheckDisturbStack(obj, instant);

    /// <inheritdoc cref="MapStacks.CollapseAllStacksInstant"/>
    public void CollapseAllStacksInstant() => _stacks.CollapseAllStacksInstant();

    /// <inheritdoc cref="RestingPlaces.VerifyDestination"/>
    public Vector3 VerifyDestination(EnvObject? obj, Vector3 target, bool drop) => _places.VerifyDestination(obj, target, drop);

    /// <inheritdoc cref="RestingPlaces.PickDropTarget"/>
    public Vector3 PickDropTarget(EnvObject? obj, Vector3 source, float radius = 0) =>
        _places.PickDropTarget(obj, source, radius);

    /// <inheritdoc cref="RestingPlaces.HasRoom"/>
    public bool HasRoom(EnvObject obj, Vector3 place) => _places.HasRoom(obj, place);

    /// <inheritdoc cref="Sight.IsHidden(Node, Vector3, Vector3)"/>
    public bool IsHidden(Node thing, Vector3 halfSize, Vector3 place) => _places.FromHere.IsHidden(thing, halfSize, place);

    /// <inheritdoc cref="MapCamera.SlideForEdgeDrag"/>
    public void SlideForEdgeDrag(Vector3 pulledTo) => _camera.SlideForEdgeDrag(pulledTo);

    /// <inheritdoc cref="CarryingHand.ForceDropObject"/>
    public void ForceDropObject(EnvObject envObject) => _hand.ForceDropObject(envObject);
    public Character? GetFocusedPet() => _pets.GetFocusedPet();

    /// <inheritdoc cref="MapPets.FocusPet"/>
    public void FocusPet(Character pet, Action? endAction = null) => _pets.FocusPet(pet, endAction);

    /// <inheritdoc cref="MapPets.UnFocusPet"/>
    public void UnFocusPet(bool hideActivities) => _pets.UnFocusPet(hideActivities);

    /// <inheritdoc cref="MapPets.GetClosestCharacter"/>
    public Character? GetClosestCharacter(
        Vector3 position, float range, bool filterIntercepted = false, bool filterEngaged = false) =>
        _pets.GetClosestCharacter(position, range, filterIntercepted, filterEngaged);
    public Character? GetCharacter(string petID, bool filterIntercepted = false, bool filterEngaged = false) =>
        _pets.GetCharacter(petID, filterIntercepted, filterEngaged);

    /// <inheritdoc cref="MapPets.SelectActivity"/>
    public void SelectActivity(PetActivityType activity) => _pets.SelectActivity(activity);
    public void SelectStereo() => _pets.SelectStereo();
    public void LaunchActivity(PetActivityType activity, Character character) => _pets.LaunchActivity(activity, character);

    protected override void OnCreated() => App.Current.Get<Loaded>().Map = this;

    protected override void OnDestroyed()
    {
        if (App.Current.Get<Loaded>() is var loaded && loaded.Map == this)
            loaded.Map = null;
    }

    protected override void Update() => _camera.BeginFrame();

    /// <summary>Lets go of the object or the touchable that is dragged. False when there is none.</summary>
    protected internal bool ReleaseDragged(Vector2 position)
    {
        switch (CurrentInteraction)
        {
            case InteractType.Drag:
                DropObject(position);
                return true;
            case InteractType.Custom:
                if (CurrentTouchable.Exists())
                    CurrentTouchable.EndDrag(position);
                _camera.ResetSlideSpeed();
                SetTouchableInteraction(InteractType.None, null);
                return true;
            default:
                return false;
        }
    }

    protected internal void SetTouchableInteraction(InteractType type, Touchable? obj) =>
        (CurrentInteraction, CurrentTouchable, CurrentObject) = (type, obj, null);

    /// <summary>An override makes its pets first, and then calls this one.</summary>
    protected virtual IEnumerator<Step> LoadCharacters()
    {
        foreach (var character in Characters)
            character.DragEnvObject?.Initialize(this);
        yield return Step.NextFrame;
    }

    /// <summary>The two ends between which the camera stands when it looks at a place.</summary>
    protected internal virtual (Vector3 Left, Vector3 Right) FindStandpoints(Vector3 place) =>
        (EnvCam.Node.Position with { X = CamLeftEdge }, EnvCam.Node.Position with { X = CamRightEdge });

    /// <inheritdoc cref="MapCamera.MoveCamera"/>
    protected virtual void MoveCamera(Vector2 dragDelta) => _camera.MoveCamera(dragDelta);

    /// <summary>A wider window would show what lies beyond an end of the scenery.</summary>
    protected virtual void KeepWithinEdges() => _camera.SnapBackCamera();

    /// <inheritdoc cref="MapCamera.IntroCamera"/>
    protected virtual void IntroCamera(Action? endAction) => _camera.IntroCamera(endAction);

    /// <inheritdoc cref="MapCamera.EndCameraSlide"/>
    protected internal void EndCameraSlide() => _camera.EndCameraSlide();

    /// <inheritdoc cref="MapStacks.ReconstituteStacksOnLoad"/>
    protected internal void ReconstituteStacksOnLoad() => _stacks.ReconstituteStacksOnLoad();

    /// <inheritdoc cref="Sight.KeepBetweenEnds"/>
    protected internal Vector3 KeepBetweenEnds(Vector3 place, float halfWidth) =>
        _places.FromAnywhere.KeepBetweenEnds(place, halfWidth);

    /// <inheritdoc cref="RestingPlaces.BringIntoView"/>
    protected internal void BringIntoView(EnvObject obj) => _places.BringIntoView(obj);

    /// <inheritdoc cref="CarryingHand.PickUpObject"/>
    protected void PickUpObject(Vector2 position, EnvObject obj) => _hand.PickUpObject(position, obj);

    /// <inheritdoc cref="CarryingHand.DropObject"/>
    protected void DropObject(Vector2 pos) => _hand.DropObject(pos);

    private (Touchable Thing, Vector3 Point)? FindTouchable(Vector2 position) =>
        FindSoughtAfter(position) ?? CheckRay<Touchable>(position, MapLayers.Touchables);

    /// <summary>Pets like to be where the child is, and so may stand before what it looks for.</summary>
    private (Touchable Thing, Vector3 Point)? FindSoughtAfter(Vector2 position)
    {
        var (eye, view) = EnvCam.ScreenRay(position);
        var count = Physics.RayAll(eye, view, _touched, TouchReach, MapLayers.Touchables);
        var isShown = IsShown(position);
        foreach (var hit in _touched.AsSpan(0, count))
        {
            if (hit.Collider.Node.FindInParents<Touchable>() is { } thing
                && (thing.IsSoughtAfter || isShown && thing.Node.FindInParents<Character>() == null))
                return (thing, hit.Point);
        }

        return null;
    }

    /// <summary>A pet that has come before what a hand points at is left where it is.</summary>
    private EnvObject? FindObject(Vector2 position)
    {
        var (eye, view) = EnvCam.ScreenRay(position);
        var count = Physics.RayAll(eye, view, _touched, TouchReach, MapLayers.Objects);
        var isShown = IsShown(position);
        foreach (var hit in _touched.AsSpan(0, count))
        {
            var found = hit.Collider.Node.FindInParents<EnvObject>();
            if (!isShown || found is not { IsPet: true })
                return found;
        }

        return null;
    }

    private bool IsShown(Vector2 position) => ShownPlace is { } place
        && Vector2.Distance(position, EnvCam.WorldToScreen(place).AsVector2()) < ShownReachPixels;

    /// <summary>What can be pulled is also taken through a net, or beside the leaves of a tree.</summary>
    private Touchable? FindPullable(Vector2 position)
    {
        var (eye, view) = EnvCam.ScreenRay(position);
        var count = Physics.RayAll(eye, view, _touched, TouchReach, MapLayers.Touchables);
        foreach (var hit in _touched.AsSpan(0, count))
        {
            if (hit.Collider.Node.FindInParents<Touchable>() is { AllowDrag: true } thing)
                return Renderer.Current.IsCovered(eye, hit.Point, static _ => true) ? null : thing;
        }

        return null;
    }

    private void PullTouchable(Vector2 position, Touchable touchable)
    {
        SetTouchableInteraction(InteractType.Custom, touchable);
        touchable.StartDrag(position);
        Managers.InputManager.Hold();
    }

    private (T Thing, Vector3 Point)? CheckRay<T>(Vector2 position, int layers) where T : class =>
        Physics.Ray(EnvCam.ScreenRay(position), TouchReach, layers) is { } hit
            && hit.Collider.Node.FindInParents<T>() is { } thing
            ? (thing, hit.Point)
            : null;

    private static void ReportDuplicate(string id) => Log.Error($"There are duplicate prefabs: {id} - in the scene.");

    /// <summary>
    /// All things have been set on the ground. Those that were saved on top of one of their kind go back up, the lowest first.
    /// </summary>
    private static void RaiseTowers(List<(EnvObject Obj, HabitatObjectData Saved)> placed)
    {
        var lower = new List<(HabitatStackable Piece, Vector3 SavedTop)>();
        foreach (var (obj, saved) in placed.OrderBy(one => one.Saved.Position.Y))
        {
            if (obj.StackComponent is not { } piece)
                continue;
            var below = lower.FindIndex(
                one => one.Piece.StackTag == piece.StackTag
                    && Vector3.Distance(one.SavedTop, saved.Position) < one.Piece.Height / 2);
            if (below >= 0)
            {
                obj.SetObjectPosition(lower[below].Piece.Obj.MoveTarget.Position + Vector3.UnitY * lower[below].Piece.Height);
                lower.RemoveAt(below);
            }

            lower.Add((piece, saved.Position + Vector3.UnitY * piece.Height));
        }
    }

    private IEnumerator<Step> LoadEnvObjects()
    {
        _prefabs.Clear();
        // Below a node that is switched off nothing wakes, so a template can be asked for its id.
        var shelf = new Node("Prefabs", Node) { IsSwitchedOn = false };
        foreach (var template in PrefabsContainer)
        {
            var container = template.Spawn(shelf).FindInChildren<EnvObjectContainer>(evenInactive: true);
            if (container != null && !_prefabs.TryAdd(container.ID, template))
                ReportDuplicate(container.ID);
        }

        shelf.Destroy();
        yield return Step.NextFrame;
    }

    private sealed class Loaded
    {
        public EnvironmentMap? Map { get; set; }
    }
}
