namespace Pelmora.Presentation.Effects;

/// <summary>Moves the texture of the model or sprite beside it, round and round.</summary>
public sealed class UVScroller : Component
{
    private Material? _material;
    private Vector2 _offset;

    /// <summary>In textures per second.</summary>
    public float UScrollSpeed { get; set; }
    public float VScrollSpeed { get; set; }

    protected override void OnStart() => _material = Node.Get<Drawable>().OwnMaterials()[0];

    protected override void Update()
    {
        _offset += new Vector2(UScrollSpeed, VScrollSpeed) * Clock.DeltaSeconds;
        _offset = new(_offset.X % 1, _offset.Y % 1);
        _material?.SetOffset("_MainTex", _offset);
    }
}
