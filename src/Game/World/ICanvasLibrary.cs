namespace Pelmora.World;

/// <summary>A library in which the child chooses the picture for a canvas of the world.</summary>
public interface ICanvasLibrary
{
    string DefaultPage { set; }
    string CanvasId { set; }
    bool FromWorld { set; }
}
