namespace Pelmora.World.Furniture;

/// <summary>
/// The neighbourhood lies apart from the other districts. A child who goes back or leaves its area comes out above the main
/// street.
/// </summary>
public sealed class Neighborhood : Component
{
    private static readonly Vector3 TopOfElevator = new(50, 21.2f, -5);

    private bool _isLeaving;

    /// <summary>In the x and y of the world.</summary>
    public required Rect InsideRect { get; set; }

    /// <summary>
    /// The elevator has its own way out, and takes the camera along. So has whoever leads the child to another place.
    /// </summary>
    private bool MayLeave =>
        !_isLeaving && WorldEnvironment.S_World_Environment is not { IsBehindCurtain: true }
        && !Managers.DialogManager.IsActiveUI(Elevator_Ctrl.DialogName);

    public void OnBack()
    {
        if (!MayLeave || WorldEnvironment.S_World_Environment is not { } world)
            return;
        _isLeaving = true;
        // On the way down the view draws back at once: from so near, the street would be mostly lawn.
        world.Run(world.GoBehindCurtain(TopOfElevator, secondsBeforeZoom: 0));
    }

    protected override void OnCreated()
    {
        if (Managers.LocationManager.CurrentLocation is { } location)
            Ownership.Hold(location.TakeWayBack(OnBack));
    }

    protected override void Update()
    {
        if (WorldEnvironment.S_World_Environment is { } world && !InsideRect.Contains(world.CameraPosition.AsVector2()))
            OnBack();
    }
}
