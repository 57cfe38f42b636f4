using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Engine.Physics;

/// <summary>Lets fingers touch whatever has a collider, through every camera that shows it in the window.</summary>
internal sealed class PointerColliders(PhysicsWorld world) : IPointerSurface
{
    public PointerHit? Find(Vector2 screen)
    {
        PointerHit? found = null;
        var cameras = Renderer.Current.Running;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            if (camera.Target == null && !(found?.CameraDepth > camera.Depth) && world.Ray(camera.ScreenRay(screen), camera.Far, camera.LayerMask) is { } hit)
                found = new(hit.Collider.Node, camera.Depth, hit.Distance, hit.Point);
        }

        return found;
    }
}
