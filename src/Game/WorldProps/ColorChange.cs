namespace Pelmora.WorldProps;

/// <summary>The way of several materials and showers from the colours that they show now to others.</summary>
internal sealed class ColorChange
{
    private readonly List<Action<float>> _parts = [];

    /// <summary>All begin at what the first one shows. An empty list is left out.</summary>
    public ColorChange Add(IReadOnlyList<Drawable> drawables, string property, Color target) =>
        Add(drawables, property, target.ToVector(), pace: 1);

    /// <param name="pace">at 0.5 it gets only half way</param>
    public ColorChange Add(IReadOnlyList<Drawable> drawables, string property, float target, float pace = 1) =>
        Add(drawables, property, new Vector4(target), pace);

    /// <param name="pace">at 2 it is there in half the time</param>
    public ColorChange Add(IReadOnlyList<Particles> showers, Color min, Color max, float pace = 1)
    {
        if (showers.Count == 0)
            return this;
        var (fromMin, fromMax) = (showers[0].StartColor, showers[0].Colors.LastOrDefault(Color.White));
        _parts.Add(share =>
        {
            share = MathF.Min(share * pace, 1);
            for (var i = 0; i < showers.Count; i++)
                showers[i].StartBetween(Color.Lerp(fromMin, min, share), Color.Lerp(fromMax, max, share));
        });
        return this;
    }

    /// <summary>The liquid in a tank.</summary>
    public ColorChange AddTank(IReadOnlyList<Drawable> liquid, Color main, Color edge, float opacity) =>
        Add(liquid, "_ColorMain", main).Add(liquid, "_ColorEdge", edge).Add(liquid, "_Opacity", opacity);

    /// <param name="share">0 at the beginning, 1 at the end</param>
    public void Show(float share)
    {
        foreach (var part in _parts)
            part(share);
    }

    private ColorChange Add(IReadOnlyList<Drawable> drawables, string property, Vector4 target, float pace)
    {
        if (drawables.Count == 0)
            return this;
        var from = drawables[0].OwnMaterial.GetVector(property);
        _parts.Add(share => drawables.Paint(property, Vector4.Lerp(from, target, share * pace)));
        return this;
    }
}
