namespace Pelmora.Activities.Lab;

/// <summary>A mark in the bar of a game of the lab.</summary>
public abstract class LabObjective : ObjectiveMark
{
    public required Image Completed { get; set; }

    /// <summary>What shows until it is done.</summary>
    protected abstract Image OpenMark { get; }
    protected override (Image Open, Image Done) Marks => (OpenMark, Completed);

    public void SetObjective(bool completed)
    {
        if (!completed)
        {
            ShowOpen();
            return;
        }

        KillAnimations();
        Run(PlayFX());
    }
}
