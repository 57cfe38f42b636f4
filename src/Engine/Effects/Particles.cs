using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Effects;

/// <summary>
/// A shower of small pictures or meshes, such as sparks, drops and confetti. Pairs of numbers are ranges from which each one
/// takes its own; sizes, speeds and directions are those of the node.
/// </summary>
public sealed class Particles : Drawable
{
    private readonly List<Particle> _all = [];
    private readonly ParticleCards _cards = new();
    private float _due;
    private float _age;
    private Vector3 _lastPlace;
    private Bounds _bounds;

    /// <summary>Each particle shows one of them; without any it is a soft round spot.</summary>
    public List<Picture> Pictures { get; set; } = [];

    /// <summary>Each particle is one of these instead, in the materials of this component or else its own.</summary>
    public Mesh? Mesh { get; set; }

    /// <summary>Begins whenever the node is switched on; otherwise it waits for <see cref="Play"/>.</summary>
    public bool PlaysAtOnce { get; set; } = true;

    /// <summary>How many come at once in the beginning.</summary>
    public int Burst { get; set; }
    public float PerSecond { get; set; }

    /// <summary>How long new ones come; 0 is for ever.</summary>
    public float EmitSeconds { get; set; }

    /// <summary>In seconds.</summary>
    public Vector2 Lifetime { get; set; } = new(1);

    /// <summary>How fast everything goes; 2 is twice as fast.</summary>
    public float PlaySpeed { get; set; } = 1;

    /// <summary>They begin in this box, or in a ball when there is a radius.</summary>
    public Vector3 Area { get; set; }
    public float Radius { get; set; }
    public Vector3 Center { get; set; }

    /// <summary>
    /// Where the next one begins, for shapes that no box or ball describes, such as the opaque parts of a picture.
    /// </summary>
    public Func<Vector2>? PlaceFinder { get; set; }
    public Vector2 Speed { get; set; }

    /// <summary>How far their ways part from the node's upward axis, in degrees; 180 is everywhere.</summary>
    public float Spread { get; set; } = 180;

    /// <summary>They fly away from the center instead, or towards it when their speed is negative.</summary>
    public bool FlyApart { get; set; }

    /// <summary>They stay in the plane of the node, as on a page.</summary>
    public bool IsFlat { get; set; }

    /// <summary>Particles that have begun no longer follow the node; gravity and drift are those of the world then.</summary>
    public bool StayBehind { get; set; }

    /// <summary>
    /// Makes them faster and faster, in units a second for each second; the curve gives its share at their age.
    /// </summary>
    public Vector3 Gravity { get; set; }
    public Curve GravityOverLife { get; set; } = Curve.Constant(1);

    /// <summary>Carries them along like wind; the curve gives its share at their age.</summary>
    public Vector3 Drift { get; set; }
    public Curve DriftOverLife { get; set; } = Curve.Constant(1);

    /// <summary>The share of their speed that they lose in a second.</summary>
    public float Drag { get; set; }
    public Vector2 Size { get; set; } = new(1);

    /// <summary>Stretches each of them to its sides, upwards and, for meshes, in depth.</summary>
    public Vector3 Proportions { get; set; } = Vector3.One;
    public Curve SizeOverLife { get; set; } = Curve.Constant(1);
    public Gradient ColorOverLife { get; set; } = Gradient.White;

    /// <summary>Each particle takes one of them; without any it is white.</summary>
    public List<Color> Colors { get; set; } = [];

    /// <summary>Each takes a mixture of two neighbours instead.</summary>
    public bool MixColors { get; set; }

    /// <summary>How they lie in the beginning, in degrees. Meshes turn about an axis of their own.</summary>
    public Vector2 Turn { get; set; }

    /// <summary>In degrees per second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>Whether they show where a <see cref="SpriteMask"/> is, or where none is, or regardless of them.</summary>
    public SpriteMasking Masking { get; set; }

    /// <summary>New ones may come; those that are there live on in any case.</summary>
    public bool IsEmitting { get; set; } = true;

    /// <summary>
    /// The particles that live now, to be changed in place. The next step may move them to other places of the list.
    /// </summary>
    public Span<Particle> Living => CollectionsMarshal.AsSpan(_all);

    /// <summary>True when the last one has gone and no more will come.</summary>
    public bool IsOver =>
        _all.Count == 0 && (!IsEmitting || EmitSeconds > 0 && _age >= EmitSeconds || PerSecond <= 0 && _age > 0);

    public override Bounds Bounds => StayBehind ? _bounds : _bounds.Transformed(Node.WorldMatrix);

    /// <summary>Begins anew; those that are there live on.</summary>
    /// <param name="andBelow">All particles below the node begin too.</param>
    public void Play(bool andBelow = true)
    {
        (_age, _due, _lastPlace, IsEmitting) = (0, 0, Node.Position, true);
        Emit(Burst);
        if (andBelow)
            Below().ForEach(static particles => particles.Play(andBelow: false));
    }

    /// <summary>Lets no new ones come; those that are there live out their lives.</summary>
    public void Stop(bool andBelow = true)
    {
        IsEmitting = false;
        if (andBelow)
            Below().ForEach(static particles => particles.Stop(andBelow: false));
    }

    /// <summary>Takes all away at once.</summary>
    public void Clear(bool andBelow = true)
    {
        _all.Clear();
        if (andBelow)
            Below().ForEach(static particles => particles.Clear(andBelow: false));
    }

    /// <summary>Gives one colour to those that are there and to all that will come.</summary>
    public void Dye(Color color)
    {
        Colors = [color];
        foreach (ref var particle in Living)
            particle.Color = color;
    }

    /// <summary>Adds some now, where the node is.</summary>
    public void Emit(int count)
    {
        for (var i = 0; i < count; i++)
            _all.Add(Make(App.Current.Get<Chance>(), share: 1));
    }

    protected internal override void OnEnabled()
    {
        _all.Clear();
        if (PlaysAtOnce)
            Play(andBelow: false);
        else
            IsEmitting = false;
    }

    protected internal override void Update()
    {
        var seconds = App.Current.Clock.DeltaSeconds * PlaySpeed;
        Move(seconds);
        if (IsEmitting && (EmitSeconds <= 0 || _age < EmitSeconds))
        {
            _due += PerSecond * seconds;
            var count = (int)_due;
            for (var i = 0; i < count; i++)
                _all.Add(Make(App.Current.Get<Chance>(), (float)i / count));
            _due -= count;
        }

        _age += seconds;
        _lastPlace = Node.Position;
        Measure();
    }

    protected internal override void Draw(DrawList list)
    {
        if (_all.Count == 0)
            return;
        list.ApplyMasks(this, Masking);
        if (Mesh == null)
            _cards.Draw(this, list);
        else
            DrawMeshes(list, Mesh);
        list.EndMasking();
    }

    private List<Particles> Below()
    {
        var all = Node.FindAll<Particles>(evenInactive: true);
        all.Remove(this);
        return all;
    }

    private void Move(float seconds)
    {
        var slowing = MathF.Max(1 - Drag * seconds, 0);
        var kept = 0;
        var all = Living;
        foreach (ref var particle in all)
        {
            particle.Age += seconds;
            if (particle.Age >= particle.Life)
                continue;
            particle.Velocity = (particle.Velocity + Gravity * (GravityOverLife.At(particle.Share) * seconds)) * slowing;
            particle.Place += (particle.Velocity + Drift * DriftOverLife.At(particle.Share)) * seconds;
            particle.Turn += particle.Spin * seconds;
            all[kept++] = particle;
        }

        CollectionsMarshal.SetCount(_all, kept);
    }

    /// <param name="share">How far the node had come in this step when it began.</param>
    private Particle Make(Chance chance, float share)
    {
        var offset = PlaceIn(chance);
        var direction = FlyApart && offset != Vector3.Zero ? Vector3.Normalize(offset) : DirectionOf(chance);
        var particle = new Particle
        {
            Kind = Pictures.Count == 0 ? 0 : chance.Range(0, Pictures.Count),
            Place = Center + offset,
            Velocity = direction * chance.Range(Speed.X, Speed.Y),
            Life = chance.Range(Lifetime.X, Lifetime.Y),
            Size = chance.Range(Size.X, Size.Y),
            Turn = chance.Range(Turn.X, Turn.Y),
            Spin = chance.Range(Spin.X, Spin.Y),
            Color = ColorOf(chance),
            Axis = IsFlat || Mesh == null ? Vector3.UnitZ : AnyDirection(chance),
        };
        if (!StayBehind)
            return particle;

        // A quick finger leaves an even trail and no clumps.
        var place = Vector3.Transform(particle.Place, Node.WorldMatrix) + (_lastPlace - Node.Position) * (1 - share);
        var velocity = Vector3.TransformNormal(particle.Velocity, Node.WorldMatrix);
        return particle with { Place = place, Velocity = velocity,
            Size = particle.Size * Vector3.TransformNormal(Vector3.UnitY, Node.WorldMatrix).Length() };
    }

    private Vector3 PlaceIn(Chance chance)
    {
        if (PlaceFinder != null)
            return new(PlaceFinder(), 0);
        if (Radius <= 0)
            return new Vector3(chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f)) * Area;
        var direction = IsFlat ? Sideways(chance.Range(0, MathF.Tau)) : AnyDirection(chance);
        return direction * Radius * (IsFlat ? MathF.Sqrt(chance.Value) : MathF.Cbrt(chance.Value));
    }

    private Vector3 DirectionOf(Chance chance)
    {
        var direction = Sideways(chance.Range(-Spread, Spread) * MathF.PI / 180);
        return IsFlat
            ? direction
            : Vector3.Transform(direction, Quaternion.CreateFromAxisAngle(Vector3.UnitY, chance.Range(0, MathF.Tau)));
    }

    private Color ColorOf(Chance chance)
    {
        if (Colors.Count == 0)
            return Color.White;
        if (!MixColors || Colors.Count == 1)
            return chance.Pick(Colors);
        var place = chance.Value * (Colors.Count - 1);
        return Color.Lerp(Colors[(int)place], Colors[(int)place + 1], place % 1);
    }

    private static Vector3 Sideways(float angle) => new(MathF.Sin(angle), MathF.Cos(angle), 0);

    private static Vector3 AnyDirection(Chance chance)
    {
        var (height, angle) = (chance.Range(-1f, 1), chance.Range(0, MathF.Tau));
        var width = MathF.Sqrt(1 - height * height);
        return new(width * MathF.Cos(angle), height, width * MathF.Sin(angle));
    }

    private void DrawMeshes(DrawList list, Mesh mesh)
    {
        var materials = Materials.Count > 0 ? Materials : mesh.Materials;
        var home = StayBehind ? Matrix4x4.Identity : Node.WorldMatrix;
        foreach (ref readonly var particle in Living)
        {
            var place = Matrix4x4.CreateScale(Proportions * (particle.Size * SizeOverLife.At(particle.Share)))
                * Matrix4x4.CreateFromAxisAngle(particle.Axis, particle.Turn * MathF.PI / 180)
                * Matrix4x4.CreateTranslation(particle.Place) * home;
            var shown = mesh.For(list.PixelsPerUnit(place), Renderer.Current.Quality);
            var color = particle.Color * ColorOverLife.At(particle.Share) * Color;
            for (var part = 0; part < shown.Parts.Count; part++)
                list.Mesh(shown, part, materials[Math.Min(mesh.SlotOf(shown, part), materials.Count - 1)], place, color: color);
        }
    }

    private void Measure()
    {
        var (min, max) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        var reach = Mesh == null ? 1 : Mesh.Bounds.Size.Length();
        foreach (ref readonly var particle in Living)
        {
            min = Vector3.Min(min, particle.Place - new Vector3(particle.Size * reach));
            max = Vector3.Max(max, particle.Place + new Vector3(particle.Size * reach));
        }

        _bounds = _all.Count > 0 ? Bounds.Between(min, max) : new(StayBehind ? Node.Position : Vector3.Zero, default);
    }
}
