namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>The mark of one robot: grey until it is served.</summary>
public sealed class ColorBotsObjective : LabObjective
{
    public required Image Objective { get; set; }

    protected override Image OpenMark => Objective;
}
