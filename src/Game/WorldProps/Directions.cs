namespace Pelmora.WorldProps;

/// <summary>Ways between two places, which may well be the same place.</summary>
public static class Directions
{
    private const float Tiny = 1e-5f;

    extension(Vector3 way)
    {
        /// <summary>One unit along it; zero when it leads nowhere.</summary>
        public Vector3 Direction => way.Length() > Tiny ? Vector3.Normalize(way) : Vector3.Zero;

        /// <summary>What is left of it on level ground.</summary>
        public Vector3 Level => way with { Y = 0 };
    }
}
