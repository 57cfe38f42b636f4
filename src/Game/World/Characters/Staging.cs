namespace Pelmora.World.Characters;

/// <summary>How characters stand so that a child sees them all, and sees their faces. The viewer looks along z.</summary>
public static class Staging
{
    /// <summary>From middle to middle; it leaves about a body's width between two pets.</summary>
    public const float Spacing = 1.9f;

    /// <summary>
    /// How far a character turns from the viewer: both eyes stay in sight, also with the head turned a little further.
    /// </summary>
    private const float MostTurnDegrees = 26;

    /// <summary>
    /// How much a distance in depth counts: one behind the other looks like a heap, however far apart they are.
    /// </summary>
    private const float DepthShare = 0.2f;

    /// <summary>The distance between two places on the ground, as it looks from an eye before them.</summary>
    public static float Gap(Vector3 one, Vector3 other, Vector3 eye)
    {
        var (first, second) = (one - eye, other - eye);
        var across = (first.X / first.Z - second.X / second.Z) * (first.Z + second.Z) / 2;
        return new Vector2(across, (one.Z - other.Z) * DepthShare).Length();
    }

    /// <summary>The heading nearest to the wanted one that does not show the back.</summary>
    public static float ShowFace(float degrees, float viewerDegrees) =>
        viewerDegrees + Math.Clamp(Angles.Difference(viewerDegrees, degrees), -MostTurnDegrees, MostTurnDegrees);
}
