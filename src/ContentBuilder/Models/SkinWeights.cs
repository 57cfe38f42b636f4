using System.Numerics;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Which bones carry each corner, and how much: those whose clay is near, softly shared around the joints.</summary>
internal sealed class SkinWeights
{
    private readonly int _boneCount;
    private float[] _weights;

    /// <param name="size">of the whole model, against which a joint is soft</param>
    public SkinWeights(ClayModel model, Surface surface, Field field, float size)
    {
        _boneCount = model.Bones.Count;
        _weights = new float[surface.Places.Length * _boneCount];
        if (_boneCount == 0)
            return;
        var reach = size * 0.013f;
        var clay = model.Lumps.Where(lump => lump.Work == Work.Add).ToArray();
        Parallel.For(0, surface.Places.Length, i =>
        {
            var own = Of(_weights, i);
            foreach (var lump in clay)
                own[lump.Bone] = MathF.Max(own[lump.Bone], MathF.Exp(-MathF.Max(lump.Shape.Distance(surface.Places[i]), -reach) / reach));
            Share(own);
        });
        for (var round = (int)(size / field.Cell / 16); round > 0; round--)
            Soften(surface.Neighbours);
    }

    /// <summary>The difference between two corners, 0 to 2.</summary>
    public float Difference(int one, int other)
    {
        var sum = 0f;
        for (var bone = 0; bone < _boneCount; bone++)
            sum += MathF.Abs(_weights[one * _boneCount + bone] - _weights[other * _boneCount + bone]);
        return sum;
    }

    /// <summary>The four bones that carry a corner most.</summary>
    public (Vector4 Bones, Vector4 Weights) StrongestOf(int corner)
    {
        var own = Of(_weights, corner).ToArray();
        var (bones, weights) = (Vector4.Zero, Vector4.Zero);
        for (var place = 0; place < Math.Min(4, _boneCount); place++)
        {
            var strongest = own.AsSpan().IndexOf(own.Max());
            (bones[place], weights[place]) = (strongest, own[strongest]);
            own[strongest] = -1;
        }

        return _boneCount == 0 ? (bones, Vector4.UnitX) : (bones, weights / Vector4.Sum(weights));
    }

    private Span<float> Of(float[] weights, int corner) => weights.AsSpan(corner * _boneCount, _boneCount);

    private void Soften(Neighbours neighbours)
    {
        var softened = new float[_weights.Length];
        Parallel.For(0, _weights.Length / _boneCount, i =>
        {
            var own = Of(softened, i);
            foreach (var neighbour in neighbours[i])
            {
                var other = Of(_weights, neighbour);
                for (var bone = 0; bone < _boneCount; bone++)
                    own[bone] += other[bone];
            }

            for (var bone = 0; bone < _boneCount; bone++)
                own[bone] = 0.4f * _weights[i * _boneCount + bone] + 0.6f * own[bone] / Math.Max(neighbours[i].Length, 1);
        });
        _weights = softened;
    }

    private static void Share(Span<float> weights)
    {
        var sum = 0f;
        foreach (var weight in weights)
            sum += weight;
        foreach (ref var weight in weights)
            weight /= sum;
    }
}
