namespace Pelmora.World.Pixels;

/// <summary>A figure of blocks that the child has made, wherever it is shown.</summary>
public sealed class PixelArt : Component
{
    public required Model MeshFilter { get; set; }

    public void SetMesh(Mesh mesh) => MeshFilter.Mesh = mesh;

    /// <summary>Shows a saved piece, with only the faces that can be seen.</summary>
    public void Show(Texture piece) =>
        SetMesh(PixelBuilder.Create(piece, sizing: 40, spacing: 0, depth: 150).WithoutInnerFaces());
}
