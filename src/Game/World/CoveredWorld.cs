namespace Pelmora.World;

/// <summary>How a dialog lies over the world.</summary>
public static class CoveredWorld
{
    /// <summary>
    /// Until the dialog begins to leave, the world below points to nothing, and puts its menu and the way back away. Does nothing
    /// elsewhere.
    /// </summary>
    /// <param name="toggleAudio">the world is quiet, too</param>
    public static Hold? CoverWorld(this DialogController dialog, bool toggleAudio)
    {
        if (WorldEnvironment.S_World_Environment is not { } world)
            return null;
        world.SetDialogShowing(true, toggleAudio);
        return dialog.WhileShown(new Hold(() =>
        {
            if (world.IsRunning)
                world.SetDialogShowing(false, toggleAudio);
        }));
    }
}
