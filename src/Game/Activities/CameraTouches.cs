namespace Pelmora.Activities;

/// <summary>What a finger points at on the stage of an activity.</summary>
public static class CameraTouches
{
    extension(Camera camera)
    {
        /// <summary>The nearest thing of these layers under a place of the screen.</summary>
        public RayHit? CheckTouch(Vector2 position, int layerMask, float reach = 50) =>
            PhysicsWorld.Current.Ray(camera.ScreenRay(position), reach, layerMask);

        /// <summary>The component of this kind on what was touched, if it has one.</summary>
        public T? CheckRay<T>(Vector2 position, int layerMask) where T : class =>
            camera.CheckTouch(position, layerMask)?.Collider.Find<T>();
    }
}
