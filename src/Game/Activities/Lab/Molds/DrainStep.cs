/*
 * Starts the tank draining and, in a separate call, brings the camera to the second floor, either
 * at once or by way of the pipes.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>The tank runs out, and the child follows its colour down to the second floor.</summary>
public sealed class DrainStep(MoldMakerLocation works) : MoldMakerStep(works)
{
    public override void Start()
    {
        Works.ToggleButtons(restart: false, done: false);
        Works.HidesWayBack = true;
        Works.Tank.Drain();
        Managers.SoundManager.PlaySound("MoldMaker_Drain_Pipes");
    }

    /// <param name="animate">the child sees its colour run down through the pipes</param>
    public void GoToSecondFloor(bool animate, Action arrived)
    {
        Works.SecondFloorGrp.IsSwitchedOn = true;
        Works.Pipes.Node.IsSwitchedOn = true;
        // The pipes take over the tank's colour before the camera can reach them.
        Works.Pipes.SetColor(Works.Tank.CurrentColor);
        Works.MoldsNosselCollider.Enabled = false;
        var start = Works.CameraRef.LocalPosition;
        if (!animate)
        {
            // Without animation the callback runs before this method returns.
            Works.CameraRef.LocalPosition = start with { Y = Works.CameraSecondFloorYPos };
            arrived();
            return;
        }

        var (seconds, ease) = (Works.CameraAnimateTime, Works.CameraAnimateEase);
        var set = Works.Tween.CreateSet("AnimateFloors", arrived);
        // One track keeps the order: down to the middle floor, a wait at the pipes, then on down.
        // Both targets change just Y of the starting position.
        var way = set.AddTrack(0);
        way.AddLocalMoveTo(Works.CameraRef, start with { Y = Works.CameraMiddleFloorYPos }, seconds, ease, Works.Pipes.Drain);
        way.AddWait(Works.PipesShowTime);
        way.AddLocalMoveTo(Works.CameraRef, start with { Y = Works.CameraSecondFloorYPos }, seconds, ease);
        set.Play();
    }
}
