using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Which bones carry each corner, and how much: those whose clay is near, softly shared around the joints.</summary>
internal sealed class SkinWeights
{
    private readonly int _boneCount;

    /// <summary>How many fours the weights of a corner fill.</summary>
    private readonly int _stride;
    private Vector4[] _weights;

    /// <param name="size">of the whole model, against which a joint is soft</param>
    /// <param name="outside">how far each corner stands out of the model that this one grows on</param>
    public SkinWeights(ClayModel model, Surface surface, Field field, float size, float[] outside)
    {
        _boneCount = model.Bones.Count;
        _stride = (_boneCount + 3) / 4;
        _weights = new Vector4[surface.Places.Length * _stride];
        if (_boneCount == 0)
            return;
        var reach = size * 0.013f;
        var clay = model.Lumps.Where(lump => lump.Work == Work.Add).ToArray();
        Parallel.For(0, surface.Places.Length, i =>
        {
            var own = Of(i);
            own.Fill(float.PositiveInfinity);
            foreach (var lump in clay)
                own[lump.Bone] = float.MinNative(own[lump.Bone], lump.Shape.Distance(surface.Places[i]));
            foreach (ref var weight in own)
                weight = MathF.Exp(-MathF.Max(weight, -reach) / reach);
            Share(own);
        });
        var softened = new Vector4[_weights.Length];
        for (var round = (int)(size / field.Cell / 16); round > 0; round--)
        {
            Soften(surface.Neighbours, softened);
            (_weights, softened) = (softened, _weights);
        }

        if (model.Base != null)
            HoldRoots(model, outside, size * 0.05f);
    }

    /// <summary>The difference between two corners, 0 to 2.</summary>
    public float Difference(int one, int other)
    {
        var sum = Vector4.Zero;
        for (var i = 0; i < _stride; i++)
            sum += Vector4.Abs(_weights[one * _stride + i] - _weights[other * _stride + i]);
        return Vector4.Sum(sum);
    }

    /// <summary>The four bones that carry a corner most.</summary>
    public (Vector4 Bones, Vector4 Weights) StrongestOf(int corner)
    {
        var own = Of(corner).ToArray();
        var (bones, weights) = (Vector4.Zero, Vector4.Zero);
        for (var place = 0; place < Math.Min(4, _boneCount); place++)
        {
            var strongest = own.AsSpan().IndexOf(own.Max());
            (bones[place], weights[place]) = (strongest, own[strongest]);
            own[strongest] = -1;
        }

        return _boneCount == 0 ? (bones, Vector4.UnitX) : (bones, weights / Vector4.Sum(weights));
    }

    /// <summary>Where a part ends, it must move like what it grows on, or a gap opens as soon as it moves.</summary>
    private void HoldRoots(ClayModel part, float[] outside, float height)
    {
        var held = part.Base!.Lumps.Select(lump => lump.Bone).ToHashSet();
        // The rest of a tail may come near the body too, but does not end there.
        var roots = Enumerable.Range(0, _boneCount).Where(bone => !held.Contains(bone) && held.Contains(part.Bones[bone].Parent))
            .ToArray();
        for (var corner = 0; corner < outside.Length; corner++)
        {
            var weights = Of(corner);
            foreach (var bone in roots)
                weights[bone] *= Math.Clamp(outside[corner] / height, 0, 1);
            Share(weights);
        }
    }

    private Span<float> Of(int corner) =>
        MemoryMarshal.Cast<Vector4, float>(_weights.AsSpan(corner * _stride, _stride))[.._boneCount];

    private void Soften(Neighbours neighbours, Vector4[] softened) => Parallel.For(0, _weights.Length / _stride, corner =>
    {
        var around = neighbours[corner];
        for (var i = 0; i < _stride; i++)
        {
            var sum = Vector4.Zero;
            foreach (var neighbour in around)
                sum += _weights[neighbour * _stride + i];
            softened[corner * _stride + i] = 0.4f * _weights[corner * _stride + i] + 0.6f / Math.Max(around.Length, 1) * sum;
        }
    });

    private static void Share(Span<float> weights)
    {
        var sum = 0f;
        foreach (var weight in weights)
            sum += weight;
        foreach (ref var weight in weights)
            weight /= sum;
    }
}
