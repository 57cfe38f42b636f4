namespace Pelmora.Creations.Pixels;

/// <summary>One block, as the printer drops it.</summary>
public sealed class PixelObject : Component
{
    public required Model Renderer { get; set; }
}
