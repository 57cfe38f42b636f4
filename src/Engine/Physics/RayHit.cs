using System.Numerics;

namespace Pelmora.Engine.Physics;

/// <summary>Where a ray or a moving box has met something.</summary>
/// <param name="Point">In the world.</param>
/// <param name="Normal">Stands on the surface, towards where the ray came from.</param>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    /// <summary>
    /// Puts a hit among those found so far, nearest first, and then from front to back. What finds no room is left out.
    /// </summary>
    internal static void Add(in RayHit hit, Span<RayHit> hits, ref int count)
    {
        var place = count;
        while (place > 0 && (hits[place - 1].Distance, hits[place - 1].Point.Z).CompareTo((hit.Distance, hit.Point.Z)) > 0)
            place--;
        if (place == hits.Length)
            return;
        if (count < hits.Length)
            count++;
        hits[place..(count - 1)].CopyTo(hits[(place + 1)..]);
        hits[place] = hit;
    }
}
