namespace Pelmora.World.Furniture;

/// <summary>The neighbourhood lies apart from the other districts. Whoever goes back or leaves its area comes out above the main street.</summary>
public sealed class Neighborhood : Component
{
    private static readonly Vector3 TopOfElevator = new(50, 21.2f, -5);

    private LocationController? _location;
    private bool _isLeaving;

    /// <summary>In the x and y of the world.</summary>
    public required Rect InsideRect { get; set; }

    /// <summary>The elevator has its own way out, and takes the camera along.</summary>
    private bool MayLeave => !_isLeaving && !Managers.DialogManager.IsActiveUI(Elevator_Ctrl.DialogName);

    public void OnBack()
    {
        if (!MayLeave || WorldEnvironment.S_World_Environment is not { } world)
            return;
        _isLeaving = true;
        world.Run(OnBackRoutine(world));
    }

    protected override void OnCreated()
    {
        _location = Managers.LocationManager.CurrentLocation;
        _location?.BackOverride = OnBack;
    }

    protected override void OnDestroyed() => _location?.BackOverride = null;

    protected override void Update()
    {
        if (WorldEnvironment.S_World_Environment is { } world && !InsideRect.Contains(world.CameraPosition.AsVector2()))
            OnBack();
    }

    private static IEnumerator<Step> OnBackRoutine(WorldEnvironment world)
    {
        Managers.DialogManager.ShowLoading();
        yield return Step.Seconds(0.5f);
        world.SetCameraPosition(TopOfElevator);
        yield return Step.Within(WorldEnvironment.LongestWaitSeconds, () => WorldEnvironment.SceneLoaded(District.MainStreet.Scene));
        yield return Step.Frames(2);
        Managers.DialogManager.Hide("LoadingScreen");
    }
}
