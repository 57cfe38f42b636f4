namespace Pelmora.Activities.Arcade.Critters;

/// <summary>A plain tinted section, for a body that is not made of critters.</summary>
public sealed class SnakeSection : Component
{
    private Sprite? _renderer;

    public int SectionIndex { get; set; }

    public void SetColor(Color color) => _renderer?.Color = color;

    protected override void OnCreated() => _renderer = Find<Sprite>();
}
