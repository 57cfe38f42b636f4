namespace Pelmora.World.Maps;

/// <summary>
/// The base of every place that is seen from the side, where toys and pets are carried, thrown and stacked. Its location calls
/// <see cref="Initialize"/>, <see cref="Enter"/>, <see cref="Exit"/> and <see cref="Terminate"/>.
/// </summary>
public partial class EnvironmentMap : Component
{
    /// <summary>That of the loaded scenes, from its creation on.</summary>
    public static EnvironmentMap? Current => App.Current.Get<Loaded>().Map is var map && map.Exists() ? map : null;

    /// <summary>None unless the child is in a habitat.</summary>
    public static EnvironmentMap? OfHabitat => Managers.LocationManager.GetCurrentLocation<IHabitatLocation>()?.Environment as EnvironmentMap;

    public bool Initialized { get; private set; }

    /// <summary>The depth from which the order of flat pictures is counted.</summary>
    public float SpriteSortBackWall { get; set; }

    /// <summary>How far floors, walls, intercepts and piles are looked for.</summary>
    protected virtual float RayCastDistance => 40;

    private static PhysicsWorld Physics => PhysicsWorld.Current;

    public virtual IEnumerator<Step> Initialize()
    {
        ToggleEnableInputs(true);
        yield return Step.Through(LoadEnvObjects());
        yield return Step.Through(LoadCharacters());
        FitToScreen();
        Listen(App.Current.Get<Screen>().Resized, FitToScreen);
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, false);
        Initialized = true;
        yield return Step.NextFrame;
    }

    /// <param name="endAction">runs when the camera has arrived</param>
    public virtual void Enter(Action? endAction)
    {
        ReconstituteStacksOnLoad();
        // Without the menu there is no focus, and the location would wait for the camera for ever.
        if (_introCamTarget != null && _introPet.Exists() && FindActivityDialog() != null)
            FocusPet(_introPet, endAction);
        else
            IntroCamera(endAction);
    }

    public virtual void Exit(Action? endAction) => endAction?.Invoke();

    public virtual void Terminate()
    {
        KillDragAnimations();
        ToggleEnableInputs(false);
    }

    /// <summary>The drawing order for a depth: five more for each fifth of a unit nearer to the viewer.</summary>
    public int GetSpriteOrder(Vector3 pos) => (int)MathF.Round((SpriteSortBackWall - pos.Z) * 5, MidpointRounding.ToEven) * 5;

    protected override void OnCreated() => App.Current.Get<Loaded>().Map = this;

    protected override void OnDestroyed()
    {
        if (App.Current.Get<Loaded>() is var loaded && loaded.Map == this)
            loaded.Map = null;
    }

    protected override void Update() => _edgeDragChecked = false;

    private sealed class Loaded
    {
        public EnvironmentMap? Map { get; set; }
    }
}
