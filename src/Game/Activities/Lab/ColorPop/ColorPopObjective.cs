namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>The mark of one container that is to be filled.</summary>
public sealed class ColorPopObjective : LabObjective
{
    public required Image Empty { get; set; }

    /// <summary>In degrees. Neighbours lean to opposite sides.</summary>
    public Vector2 RotationRange { get; set; }

    protected override Image OpenMark => Empty;

    public void Setup()
    {
        var side = Index % 2 == 0 ? 1 : -1;
        Node.LocalAngles = new(0, 0, Chance.Range(RotationRange.X, RotationRange.Y) * side);
    }
}
