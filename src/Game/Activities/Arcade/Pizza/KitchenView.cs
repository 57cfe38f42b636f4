namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Where fingers are in the kitchen.</summary>
internal static class KitchenView
{
    public const string InterestArea = "InterestArea";

    extension(Camera camera)
    {
        /// <summary>The place under a point of the screen that lies as deep as this.</summary>
        public Vector3 PointAt(Vector2 screen, float z) => camera.ScreenToWorld(new(screen, z - camera.Node.Position.Z));
    }

    /// <summary>The finger that spreads or sprinkles, while it is down.</summary>
    public static Vector2? Finger => InputState.Current.Leading?.Position;

    /// <summary>Moves a value by the share of the rest that one frame brings.</summary>
    public static float Approach => Math.Clamp(App.Current.Clock.DeltaSeconds * 10, 0, 1);
}
