namespace Pelmora.Activities.Lab.CrayonSort;

/// <summary>The mark of one box that is to be filled.</summary>
public sealed class CrayonSortObjective : LabObjective
{
    public required Image Objective { get; set; }

    protected override Image OpenMark => Objective;
}
