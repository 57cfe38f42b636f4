using System.Numerics;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>Things of a scene that fingers can touch, behind every canvas that the same camera shows.</summary>
public interface IPointerSurface
{
    /// <summary>The nearest thing under a point of the screen.</summary>
    PointerHit? Find(Vector2 screen);
}
