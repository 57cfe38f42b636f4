using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// A shower of small pictures, such as sparks, drops and confetti. Pairs of numbers are ranges from which each one takes its
/// own; sizes and speeds are in units of the node.
/// </summary>
public sealed class Particles : Drawable
{
    private readonly List<Particle> _all = [];
    private Vertex[] _corners = [];
    private int[] _indices = [];
    private float _due;
    private float _age;
    private Bounds _bounds;

    /// <summary>Each particle shows one of them; without any it is a soft round spot.</summary>
    public List<Picture> Pictures { get; set; } = [];

    /// <summary>How many come at once in the beginning.</summary>
    public int Burst { get; set; }
    public float PerSecond { get; set; }

    /// <summary>How long new ones come; 0 is for ever.</summary>
    public float EmitSeconds { get; set; }

    /// <summary>In seconds.</summary>
    public Vector2 Lifetime { get; set; } = new(1);

    /// <summary>The rectangle around the node in which they begin.</summary>
    public Vector2 Area { get; set; }
    public Vector2 Speed { get; set; }

    /// <summary>How far their ways part from the node's upward axis, in degrees; 180 is everywhere.</summary>
    public float Spread { get; set; } = 180;

    /// <summary>They stay in the plane of the node, as on a page.</summary>
    public bool IsFlat { get; set; }
    public Vector3 Gravity { get; set; }

    /// <summary>The share of their speed that they lose in a second.</summary>
    public float Drag { get; set; }
    public Vector2 Size { get; set; } = new(1);
    public Curve SizeOverLife { get; set; } = Curve.Constant(1);
    public Gradient ColorOverLife { get; set; } = Gradient.White;

    /// <summary>Each particle takes one of them; without any it is white.</summary>
    public List<Color> Colors { get; set; } = [];

    /// <summary>How they lie in the beginning, in degrees.</summary>
    public Vector2 Turn { get; set; }

    /// <summary>In degrees per second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>New ones may come; those that are there live on in any case.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>Where the next one begins, for shapes that no rectangle describes.</summary>
    public Func<Vector2>? PlaceFinder { get; set; }

    /// <summary>True when the last one has gone and no more will come.</summary>
    public bool IsOver => _all.Count == 0 && (!IsEmitting || EmitSeconds > 0 && _age >= EmitSeconds || PerSecond <= 0 && _age > 0);

    public override Bounds Bounds => _bounds.Transformed(Node.WorldMatrix);

    /// <summary>Adds some now.</summary>
    public void Emit(int count)
    {
        for (; count > 0; count--)
            _all.Add(Make(App.Current.Get<Chance>()));
    }

    protected internal override void OnEnabled()
    {
        (_age, _due) = (0, 0);
        _all.Clear();
        Emit(Burst);
    }

    protected internal override void Update()
    {
        var seconds = App.Current.Clock.DeltaSeconds;
        var slowing = MathF.Max(1 - Drag * seconds, 0);
        var kept = 0;
        var all = CollectionsMarshal.AsSpan(_all);
        foreach (ref var particle in all)
        {
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
                continue;
            particle.Velocity = (particle.Velocity + Gravity * seconds) * slowing;
            particle.Place += particle.Velocity * seconds;
            particle.Turn += particle.Spin * seconds;
            all[kept++] = particle;
        }

        CollectionsMarshal.SetCount(_all, kept);
        if (IsEmitting && (EmitSeconds <= 0 || _age < EmitSeconds))
        {
            _due += PerSecond * seconds;
            Emit((int)_due);
            _due -= (int)_due;
        }

        _age += seconds;
        Measure();
    }

    protected internal override void Draw(DrawList list)
    {
        if (_all.Count == 0)
            return;
        if (_corners.Length < _all.Count * 4)
            Grow(_all.Count * 2);

        // They face whoever looks, wherever their node is turned.
        var toNode = Node.WorldToLocal;
        var (right, up) = IsFlat
            ? (Vector3.UnitX, Vector3.UnitY)
            : (Axis(new(list.View.M11, list.View.M21, list.View.M31), toNode), Axis(new(list.View.M12, list.View.M22, list.View.M32), toNode));
        var material = Materials.Count > 0 ? Materials[0] : Pictures.Count > 0 ? CommonLooks.Current.Flat : CommonLooks.Current.Patch;
        // Those with one picture go together; there are few kinds.
        for (var kind = 0; kind < Math.Max(Pictures.Count, 1); kind++)
        {
            var count = 0;
            foreach (ref readonly var particle in CollectionsMarshal.AsSpan(_all))
            {
                if (particle.Kind == kind)
                    Place(particle, right, up, count++);
            }

            if (count > 0)
            {
                var texture = Pictures.Count > 0 ? Pictures[kind].Texture : Texture.White;
                list.Triangles(material, texture, _corners.AsSpan(0, count * 4), _indices.AsSpan(0, count * 6), Node.WorldMatrix);
            }
        }
    }

    private static Vector3 Axis(Vector3 inWorld, in Matrix4x4 toNode) => Vector3.Normalize(Vector3.TransformNormal(inWorld, toNode));

    private Particle Make(Chance chance)
    {
        var place = PlaceFinder?.Invoke() ?? new(chance.Range(-Area.X / 2, Area.X / 2), chance.Range(-Area.Y / 2, Area.Y / 2));
        var angle = chance.Range(-Spread, Spread) * MathF.PI / 180;
        var direction = new Vector3(MathF.Sin(angle), MathF.Cos(angle), 0);
        if (!IsFlat)
            direction = Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, chance.Range(0, MathF.Tau)));
        return new()
        {
            Kind = Pictures.Count == 0 ? 0 : chance.Range(0, Pictures.Count),
            Place = new(place, 0),
            Velocity = direction * chance.Range(Speed.X, Speed.Y),
            Life = chance.Range(Lifetime.X, Lifetime.Y),
            Size = chance.Range(Size.X, Size.Y),
            Turn = chance.Range(Turn.X, Turn.Y),
            Spin = chance.Range(Spin.X, Spin.Y),
            Color = Colors.Count == 0 ? Color.White : chance.Pick(Colors),
        };
    }

    private void Place(in Particle particle, Vector3 right, Vector3 up, int index)
    {
        var share = particle.Age / particle.Life;
        var half = particle.Size * SizeOverLife.At(share) / 2;
        var (sin, cos) = MathF.SinCos(particle.Turn * MathF.PI / 180);
        var (across, along) = ((right * cos + up * sin) * half, (up * cos - right * sin) * half);
        var color = (particle.Color * ColorOverLife.At(share) * Color).ToVertex();
        var uv = Pictures.Count > 0 ? Pictures[particle.Kind].Uv : new(-1, -1, 2, 2);
        var first = index * 4;
        _corners[first] = new(particle.Place - across - along, uv.Min, color);
        _corners[first + 1] = new(particle.Place - across + along, new(uv.X, uv.Max.Y), color);
        _corners[first + 2] = new(particle.Place + across + along, uv.Max, color);
        _corners[first + 3] = new(particle.Place + across - along, new(uv.Max.X, uv.Y), color);
    }

    private void Grow(int count)
    {
        (_corners, _indices) = (new Vertex[count * 4], new int[count * 6]);
        for (var i = 0; i < count; i++)
        {
            ReadOnlySpan<int> indices = [i * 4, i * 4 + 1, i * 4 + 2, i * 4, i * 4 + 2, i * 4 + 3];
            indices.CopyTo(_indices.AsSpan(i * 6));
        }
    }

    private void Measure()
    {
        var (min, max) = (Vector3.Zero, Vector3.Zero);
        foreach (ref readonly var particle in CollectionsMarshal.AsSpan(_all))
        {
            min = Vector3.Min(min, particle.Place - new Vector3(particle.Size));
            max = Vector3.Max(max, particle.Place + new Vector3(particle.Size));
        }

        _bounds = Bounds.Between(min, max);
    }

    private struct Particle
    {
        public int Kind;
        public Vector3 Place;
        public Vector3 Velocity;
        public float Age;
        public float Life;
        public float Size;
        public float Turn;
        public float Spin;
        public Color Color;
    }
}
