using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Engine.Physics;

/// <summary>Lets fingers touch whatever has a collider, through every camera that shows it in the window.</summary>
/// <param name="ray">Finds the first thing within a length, on the layers of a mask.</param>
internal sealed class PointerColliders(Func<(Vector3 Origin, Vector3 Direction), float, int, RayHit?> ray) : IPointerSurface
{
    public PointerHit? Find(Vector2 screen)
    {
        PointerHit? found = null;
        var cameras = Renderer.Current.Running;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            if (camera.Target == null && !(found?.CameraDepth > camera.Depth)
                && ray(camera.ScreenRay(screen), camera.Far, camera.LayerMask) is { } hit)
                found = new(hit.Collider.Node, camera.Depth, hit.Distance, hit.Point);
        }

        return found;
    }
}
