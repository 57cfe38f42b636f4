namespace Pelmora.World.Pixels;

/// <summary>A figure of blocks that the child has made, wherever it is shown.</summary>
public sealed class PixelArt : Component
{
    /// <summary>Of its blocks, before the node is scaled.</summary>
    public const float SquareSize = 40;

    public required Model MeshFilter { get; set; }

    public void SetMesh(Mesh mesh) => MeshFilter.Mesh = mesh;

    /// <summary>Shows a saved piece, with only the faces that can be seen.</summary>
    public void Show(Texture piece) =>
        SetMesh(PixelBuilder.Create(piece, sizing: SquareSize, spacing: 0, depth: 150).WithoutInnerFaces());
}
