namespace Pelmora.Activities.Arcade.Critters;

/// <summary>Directions on the leaf, in degrees against the clock from the right.</summary>
internal static class Heading
{
    public static float Of(Vector2 direction) => float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X));

    public static Vector2 Direction(float degrees) => new(float.CosPi(degrees / 180), float.SinPi(degrees / 180));
}
