using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>Shows any texture, such as what a camera, a video or the child draws right now.</summary>
public sealed class TextureImage : Graphic
{
    private Texture? _texture;
    private Rect _uv = new(0, 0, 1, 1);

    public Texture? Texture
    {
        get => _texture;
        set => Change(ref _texture, value);
    }

    /// <summary>The part that it shows, in shares of the texture from the lower left.</summary>
    public Rect Uv
    {
        get => _uv;
        set => Change(ref _uv, value);
    }

    protected override void Populate(GraphicMesh mesh)
    {
        mesh.AddPage(_texture ?? Texture.White, Material ?? Material.Flat);
        mesh.AddQuad(Node.Box!.Rect, _uv, Color.ToVertex());
    }
}
