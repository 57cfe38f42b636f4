/*
 * Gathers the node's sprites once, at start; a new LineColor shows only after SetLineColor, which
 * before that start has nothing to paint.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Colours all lines of a zigzag at once.</summary>
public sealed class ZigZagController : Component
{
    private IReadOnlyList<Sprite> _sprites = [];

    public Color LineColor { get; set; } = Color.White;

    public void SetLineColor()
    {
        foreach (var sprite in _sprites)
            sprite.Color = LineColor;
    }

    protected override void OnStart() => _sprites = Node.FindAll<Sprite>();
}
