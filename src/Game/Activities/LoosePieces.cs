namespace Pelmora.Activities;

/// <summary>Picking up and carrying the flat pieces of a game.</summary>
public static class LoosePieces
{
    private const float Reach = 150;
    private const float UsualTilt = -0.5f;

    extension(Camera camera)
    {
        /// <summary>
        /// That component of the nearest solid collider under a place of the screen; none when it has no such one.
        /// </summary>
        public T? CheckRay<T>(Vector2 position) where T : class =>
            camera.CheckTouch(position, Layers.All, Reach)?.Collider.Find<T>();

        /// <summary>The components of this kind on all flat colliders there.</summary>
        public List<T> CheckRay2DAll<T>(Vector2 position) where T : class
        {
            var (origin, direction) = camera.ScreenRay(position);
            var hits = new RayHit[16];
            var count = FlatWorld.Current.RayAll(origin.AsVector2(), direction.AsVector2(), hits, Reach);
            return [.. hits.Take(count).Select(hit => hit.Collider.Find<T>()).OfType<T>()];
        }

        /// <summary>Puts a piece under the finger, leaning the way it has just moved.</summary>
        public void Carry(Node piece, Vector2 position, Vector2 delta, float depth = 7, float tiltDegreesPerPixel = UsualTilt)
        {
            piece.Position = camera.ScreenToWorld(new(position, depth));
            piece.WorldAngles = new(0, 0, tiltDegreesPerPixel * delta.X);
        }
    }
}
