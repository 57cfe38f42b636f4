using System.Numerics;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Sticks beads, patches and lines onto the front of the clay.</summary>
/// <param name="fineness">1 for models seen from their usual distance</param>
/// <param name="isBehind">works on the back, as if it saw the clay in a mirror</param>
internal sealed class Decorator(Field field, MeshMaker mesh, float fineness, bool isBehind = false)
{
    /// <summary>Against other beads: a shut lid lies on the head, but not below the clay of a coarse model.</summary>
    private const float EyeThickness = 0.35f;

    /// <summary>
    /// How steeply one looks down at a face whose lids seem level. On the slope of a cheek, they would otherwise slant like
    /// angry brows for everybody who looks from above.
    /// </summary>
    private const float LookDown = 0.42f;

    private readonly Vector3 _mirror = new(1, 1, isBehind ? -1 : 1);
    private readonly float _depth = field.Grid.CountZ * field.Cell;
    private readonly float _front = isBehind ? -field.Grid.Origin.Z : field.Grid.Origin.Z + field.Grid.CountZ * field.Cell;

    public void Add(Decoration decoration)
    {
        switch (decoration.Kind)
        {
            case DecorationKind.Bead or DecorationKind.Eye:
                AddBead(decoration);
                break;
            case DecorationKind.Patch:
                AddPatch(decoration);
                break;
            default:
                AddLine(decoration);
                break;
        }
    }

    private void AddBead(Decoration bead)
    {
        var radius = new Vector3(bead.Radius, Min(bead.Radius.X, bead.Radius.Y) * 0.45f);
        var middle = OnFront(bead.Through[0]);
        // Between the slope of the clay and the viewer, so that eyes on round cheeks do not look away.
        var out_ = Vector3.Normalize(Vector3.Lerp(NormalAt(middle, radius.X * 0.2f), Vector3.UnitZ, 0.35f));
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, out_));
        var up = Vector3.Cross(out_, right);
        Vector3 Turned(Vector3 place) => right * place.X + up * place.Y + out_ * place.Z;
        Vector3 PlaceOf(Vector3 round) => bead.Kind == DecorationKind.Eye
            ? Meet(middle + Turned(round with { Z = 0 } * radius), -out_, radius.X) + out_ * round.Z * radius.Z * EyeThickness
            : middle + Turned((round with { Z = round.Z - 0.25f }) * radius);

        // How much higher a spot of an eye seems to lie than it does on the eye.
        float RiseOf(Vector3 round) => SeenHeight(PlaceOf(round) - PlaceOf(Vector3.UnitZ)) / SeenHeight(up * radius.Y) - round.Y;

        AddSheet(bead, Steps(5), Steps(20), (down, around) =>
        {
            var (rim, ahead) = SinCos(down * 1.75f);
            var (sine, cosine) = SinCos(-around * 2 * PI);
            var round = new Vector3(rim * cosine, rim * sine, ahead);
            return (PlaceOf(round), Vector3.Normalize(Turned(round / radius)), new(round.X, round.Y),
                bead.Kind == DecorationKind.Eye ? Math.Clamp(0.5f + 0.5f * RiseOf(round), 0, 1) : 0);
        });
    }

    private static float SeenHeight(Vector3 place) => place.Y - LookDown * place.Z;

    private void AddPatch(Decoration patch) => AddSheet(patch, Steps(7), Steps(10), (down, aside) =>
    {
        var uv = new Vector2(1 - 2 * aside, 1 - 2 * down);
        var place = OnFront(patch.Through[0] + uv * patch.Radius);
        var normal = NormalAt(place, field.Cell * 0.25f);
        return (place + normal * patch.Radius.X * 0.03f, normal, uv, 0);
    });

    private void AddLine(Decoration line)
    {
        var steps = Steps(8);
        var path = new Vector3[steps + 1];
        for (var i = 0; i <= steps; i++)
            path[i] = OnFront(Along(line.Through, (float)i / steps));
        AddSheet(line, steps, Steps(5), (along, around) =>
        {
            var i = (int)Round(along * steps);
            var ahead = Vector3.Normalize(path[Math.Min(i + 1, steps)] - path[Math.Max(i - 1, 0)]);
            var normal = NormalAt(path[i], field.Cell * 0.25f);
            var (sine, cosine) = SinCos(-around * 2 * PI);
            var aside = Vector3.Cross(ahead, normal) * cosine + normal * sine;
            var thickness = line.Radius.X * Sqrt(Max(1 - Pow(Abs(2 * along - 1), 8), 0));
            return (path[i] + aside * thickness, aside, new(2 * along - 1, cosine), 0);
        });
    }

    /// <summary>
    /// A grid of corners whose places follow from two shares, 0 to 1. The last number is for eyes, which do not blush.
    /// </summary>
    private void AddSheet(Decoration decoration, int rows, int columns,
        Func<float, float, (Vector3 Place, Vector3 Normal, Vector2 Uv, float Blush)> at)
    {
        var first = -1;
        for (var row = 0; row <= rows; row++)
        {
            for (var column = 0; column <= columns; column++)
            {
                var (place, normal, uv, blush) = at((float)row / rows, (float)column / columns);
                var corner = mesh.Add(new(place * _mirror, normal * _mirror, uv, 1, new(1, 1, blush),
                    new(decoration.Bone, 0, 0, 0), Vector4.UnitX));
                first = first < 0 ? corner : first;
            }
        }

        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var a = first + row * (columns + 1) + column;
                var b = a + columns + 1;
                var (left, right) = isBehind ? (a + 1, b) : (b, a + 1);
                mesh.AddTriangle(decoration.Color, a, left, b + 1);
                mesh.AddTriangle(decoration.Color, a, b + 1, right);
            }
        }
    }

    private static Vector2 Along(IReadOnlyList<Vector2> through, float share)
    {
        if (through.Count != 3)
        {
            var i = Math.Min((int)(share * (through.Count - 1)), through.Count - 2);
            return Vector2.Lerp(through[i], through[i + 1], share * (through.Count - 1) - i);
        }

        // A bow through all three.
        var pull = 2 * through[1] - 0.5f * (through[0] + through[2]);
        return Vector2.Lerp(Vector2.Lerp(through[0], pull, share), Vector2.Lerp(pull, through[2], share), share);
    }

    private int Steps(int usual) => Math.Max((int)Round(usual * fineness), 2);

    private Vector3 NormalAt(Vector3 place, float reach) => Vector3.Normalize(field.Slope(place * _mirror, reach)) * _mirror;

    /// <summary>The first place that a look from the front meets.</summary>
    private Vector3 OnFront(Vector2 at) => Meet(new(at, _front), -Vector3.UnitZ, _depth);

    /// <summary>Where a way meets the clay, or its end. A way that begins inside the clay goes back.</summary>
    private Vector3 Meet(Vector3 start, Vector3 ahead, float longest)
    {
        var way = 0f;
        for (var i = 0; i < 200 && way < longest; i++)
        {
            var distance = field.At((start + ahead * way) * _mirror);
            if (Abs(distance) < 1e-4f)
                break;
            way += distance * 0.7f;
        }

        return start + ahead * way;
    }
}
