namespace Pelmora.WorldProps.Homes;

/// <summary>The fire, which keeps the last logs that it was fed. Its smoke is the mixture of the two oldest.</summary>
public sealed class FirePlaceBox : Constrainer
{
    /// <summary>Which smoke two colours of logs make. Colour 0 is plain wood, which adds nothing.</summary>
    internal static readonly int[][] Mixes = [[0, 1, 2, 3], [1, 4, 5, 6], [2, 5, 7, 8], [3, 6, 8, 9]];
    private const int MixCount = 10;

    private readonly List<FirePlaceLog> _logs = [];

    public required IReadOnlyList<Particles> SmokeEmitters { get; set; }

    /// <summary>Each puff has a colour between the two.</summary>
    [OneForEach(nameof(MixCount))] public required IReadOnlyList<Color> SmokeColorsMin { get; set; }
    [OneForEach(nameof(SmokeColorsMin))] public required IReadOnlyList<Color> SmokeColorsMax { get; set; }
    public SoundId SmokeChangeSoundId { get; set; }

    public (Color Min, Color Max) ColorMixed { get; private set; } = (Color.White, Color.White);

    /// <summary>There is always room, since the oldest log burns.</summary>
    public override bool CanConstrain(IConstrainable? constrainable) =>
        constrainable is { CurrentlyConstrainable: true } && (constrainable.ConstrainType & ConstrainType) != 0
        && Array.IndexOf(Constrainables, constrainable) < 0;

    /// <summary>A place becomes free only by burning.</summary>
    public override void ReleaseConstraint(IConstrainable constrainable)
    {
    }

    protected override int TryAddConstrainableAtIndex(IConstrainable constrainable)
    {
        if (base.TryAddConstrainableAtIndex(constrainable) is >= 0 and var free)
            return free;
        ShiftConstrainables();
        Constrainables[^1] = constrainable;
        return Constrainables.Length - 1;
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        if (constrainable is not FirePlaceLog log)
            return;
        _logs.Add(log);
        var (first, second) = (_logs[0].ColorIndex, _logs.Count > 1 ? _logs[1].ColorIndex : 0);
        if (Mixes.ElementAtOrDefault(first) is { } row && second >= 0 && second < row.Length)
            ColorMixed = (SmokeColorsMin[row[second]], SmokeColorsMax[row[second]]);
        foreach (var smoke in SmokeEmitters)
            (smoke.Colors, smoke.MixColors) = ([ColorMixed.Min, ColorMixed.Max], true);
        this.PlayHere(SmokeChangeSoundId);
    }

    private void ShiftConstrainables()
    {
        _logs.RemoveAll(log => log == Constrainables[0]);
        Constrainables[0]?.SceneObject.Destroy();
        for (var slot = 0; slot < Constrainables.Length - 1; slot++)
        {
            var moved = Constrainables[slot] = Constrainables[slot + 1];
            moved?.ReleaseConstrained(reset: false, enableBehavior: true);
            SourceTransform = AttachPoints[slot];
            moved?.SetConstrained(this, Vector3.Zero, Vector3.Zero, constrainZRotation: false);
        }
    }
}
