namespace Pelmora.WorldProps.Basketball;

public enum Shot
{
    /// <summary>It was thrown away from the hoop.</summary>
    None,
    Swish,
    BackboardBasket,
    BackboardRimMiss,
    BackboardMiss,
}

/// <summary>What becomes of a throw. The hoop is kind: even a wild one mostly goes in.</summary>
public static class Shots
{
    /// <param name="velocity">without any, it counts as aimed well</param>
    public static Shot Choose(Vector3 velocity, Vector3 toHoop, Chance chance) => DegreesBetween(velocity, toHoop) switch
    {
        < 40 => Shot.Swish,
        < 55 => Shot.BackboardBasket,
        < 75 => Shot.BackboardRimMiss,
        >= 140 => Shot.None,
        _ when chance.Value > 0.9f => Shot.BackboardMiss,
        _ when chance.Value > 0.9f => Shot.BackboardRimMiss,
        _ => chance.Value > 0.5f ? Shot.BackboardBasket : Shot.Swish,
    };

    private static float DegreesBetween(Vector3 one, Vector3 other) =>
        one.Length() * other.Length() is var lengths && lengths < 1e-15f
            ? 0
            : float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(one, other) / lengths, -1, 1)));
}
