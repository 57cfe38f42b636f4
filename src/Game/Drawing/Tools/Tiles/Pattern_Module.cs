namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A pattern for the roller and the bucket.</summary>
public sealed class Pattern_Module() : ChoiceTile<PatternItem>("PatternData")
{
    /// <summary>Stands in for a picture that is missing.</summary>
    public required Picture DefaultSprite { get; set; }

    protected override void Show(PatternItem item)
    {
        if (item.Thumbnail == null)
            Log.Warning($"Could not find Sprite: {item.Id}");
        Fill.Picture = item.Thumbnail ?? DefaultSprite;
    }

    protected override void Choose(PatternItem item) => Signal.Send(SignalType.SelectPattern, item.Id);
}
