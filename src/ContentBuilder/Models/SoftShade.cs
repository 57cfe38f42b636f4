using System.Numerics;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>What a corner knows about the clay around it: how much sky it sees, how thick it is, how it blushes.</summary>
/// <param name="size">of the whole model, against which light travels</param>
internal sealed class SoftShade(IReadOnlyList<Blush> blushes, Field field, float size)
{
    /// <summary>How far it looks, as a share of the model's size.</summary>
    public const float Sight = 0.23f;

    private const int DirectionCount = 40;

    private readonly float _size = size / 1.7f;

    private static readonly Vector3[] Directions = [.. Enumerable.Range(0, DirectionCount).Select(i =>
    {
        var up = 1 - (i + 0.5f) * 2 / DirectionCount;
        var (sine, cosine) = SinCos(i * 2.39996f);
        return new Vector3(cosine, 0, sine) * Sqrt(1 - up * up) + new Vector3(0, up, 0);
    })];

    public Vector3 At(Vector3 place, Vector3 normal) => new(Openness(place, normal), Thickness(place, normal), BlushAt(place));

    private float Openness(Vector3 place, Vector3 normal)
    {
        var (open, all) = (0f, 0f);
        var start = place + normal * 0.004f * _size;
        foreach (var direction in Directions)
        {
            var facing = Vector3.Dot(direction, normal);
            if (facing < 0.05f)
                continue;
            var seen = 1f;
            for (var far = 0.03f; far < 0.4f; far *= 1.9f)
                seen = float.MinNative(seen, field.Roughly(start + direction * (far * _size)) / (far * _size * 0.55f) + 0.05f);
            open += float.MaxNative(seen, 0) * facing;
            all += facing;
        }

        return open / all;
    }

    private float Thickness(Vector3 place, Vector3 normal)
    {
        var thickness = 0f;
        for (var deep = 0.04f; deep < 0.2f; deep += 0.05f)
            thickness += Math.Clamp(-field.Roughly(place - normal * deep * _size) / (deep * _size), 0, 1) / 4;
        return thickness;
    }

    private float BlushAt(Vector3 place) =>
        blushes.Count == 0 ? 0 : blushes.Max(blush => Exp(-(place - blush.At).LengthSquared() / (blush.Radius * blush.Radius)));
}
