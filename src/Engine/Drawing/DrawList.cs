using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>What one camera or canvas is about to draw.</summary>
public sealed class DrawList
{
    private const int MostMasks = 7;

    /// <summary>The eighth mask is that of sprites.</summary>
    private const byte SpriteBit = 1 << MostMasks;

    private readonly List<Vertex> _vertices = [];
    private readonly List<Matrix4x4> _places = [];
    private readonly List<DrawCommand> _commands = [];
    private readonly List<DrawCommand> _solids = [];
    private readonly List<DrawLayer> _layers = [];
    private readonly FlatBatches _batches = new();
    private readonly Stack<Clip> _clips = new();
    private Clip _clip;
    private Matrix4x4 _lastWorld;
    private int _lastPlace;
    private int _pixelHeight;
    private int _masks;
    private byte _written;
    private SpriteMasking _masking;
    private SoftMask? _softMask;

    /// <summary>From the world to the screen, -1 to 1.</summary>
    public Matrix4x4 View { get; internal set; }

    /// <summary>Left and right change places on the screen.</summary>
    internal bool IsMirrored { get; private set; }

    /// <summary>
    /// The size in pixels of what the camera fills. It is only known where memory is short: pictures are then told when they are
    /// shown large.
    /// </summary>
    internal Vector2? PixelSize { get; set; }
    internal SpriteMasks SpriteMasks { get; } = new();
    internal float MaskCutoff { get; set; }

    internal ReadOnlySpan<Vertex> Vertices => CollectionsMarshal.AsSpan(_vertices);
    internal ReadOnlySpan<int> Indices => _batches.Indices;
    internal ReadOnlySpan<Matrix4x4> Places => CollectionsMarshal.AsSpan(_places);
    internal ReadOnlySpan<DrawLayer> Layers => CollectionsMarshal.AsSpan(_layers);

    /// <summary>Flat things, and solid ones behind masks, in the order in which they cover each other.</summary>
    internal ReadOnlySpan<DrawCommand> Commands => CollectionsMarshal.AsSpan(_commands);
    internal ReadOnlySpan<DrawCommand> Solids => CollectionsMarshal.AsSpan(_solids);

    /// <summary>
    /// Flat triangles in the given space; those with the same material and texture become one call where they can.
    /// </summary>
    public void Triangles(Material material, Texture texture, ReadOnlySpan<Vertex> vertices,
        ReadOnlySpan<int> indices, in Matrix4x4 world)
    {
        var first = _vertices.Count;
        CollectionsMarshal.SetCount(_vertices, first + vertices.Length);
        var placed = CollectionsMarshal.AsSpan(_vertices)[first..];
        vertices.CopyTo(placed);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (ref var vertex in placed)
        {
            vertex.Position = Vector3.Transform(vertex.Position, world);
            var onScreen = Vector4.Transform(vertex.Position, View);
            // What reaches behind the camera may be anywhere.
            var place = new Vector2(onScreen.X, onScreen.Y) / onScreen.W;
            (min, max) = onScreen.W > 0 ? (Vector2.Min(min, place), Vector2.Max(max, place)) : (new(-1), new(1));
        }

        if (PixelSize is { } pixels && texture.IsHalved && IsShownLarge(texture, placed, indices, pixels))
            texture.ShowLarge();
        _batches.Add(_commands, Command(material) with { Texture = texture }, indices, first, min, max);
    }

    /// <param name="bones">How each bone moves the mesh before it is placed in the world.</param>
    /// <param name="color">Tints everything; white when left out.</param>
    /// <param name="castsShadow">Keeps the sun from what is behind it.</param>
    public void Mesh(
        Mesh mesh, int part, Material material, in Matrix4x4 world, ReadOnlySpan<Matrix4x4> bones = default,
        Color? color = null, bool castsShadow = true)
    {
        var isSolid = material.Shader.Mixing == Mixing.Solid;
        var command = Command(material) with
        {
            Mesh = mesh,
            Part = part,
            First = mesh.Parts[part].FirstIndex,
            Count = mesh.Parts[part].IndexCount,
            Place = Place(world, bones),
            Bones = bones.Length,
            Color = color ?? Color.White,
            CastsShadow = castsShadow,
            IsFading = isSolid && color is { A: < 1 },
        };
        // What is behind a mask waits for the mask; everything else that is solid may come first and hide what is behind it.
        if (isSolid && command is { IsFading: false, SoftMask: null, Stencil: { Tested: 0, Written: 0 } })
        {
            _solids.Add(command);
            return;
        }

        _commands.Add(command);
        _batches.Separate(_commands.Count);
    }

    /// <summary>
    /// Shows only what lies in a rectangle of the given space, until <see cref="PopClip"/>; clips inside clips meet.
    /// </summary>
    public void PushClip(Rect rect, in Matrix4x4 world)
    {
        _clips.Push(_clip);
        var toScreen = world * View;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        Span<Vector2> corners = [rect.Min, new(rect.X, rect.Y + rect.Height), rect.Max, new(rect.X + rect.Width, rect.Y)];
        for (var i = 0; i < corners.Length; i++)
        {
            var corner = Vector4.Transform(corners[i], toScreen);
            corners[i] = new Vector2(corner.X, corner.Y) / MathF.Max(corner.W, 1e-5f);
            (min, max) = (Vector2.Min(min, corners[i]), Vector2.Max(max, corners[i]));
        }

        _clip = _clip.Within(min, max);
        if (IsUpright(corners))
            return;

        // A rectangle that is turned on the screen is no window of pixels; a mask does the same.
        BeginMask();
        Span<Vertex> area =
        [
            new(new(rect.Min, 0), default, uint.MaxValue), new(new(rect.X, rect.Y + rect.Height, 0), default, uint.MaxValue),
            new(new(rect.Max, 0), default, uint.MaxValue), new(new(rect.X + rect.Width, rect.Y, 0), default, uint.MaxValue),
        ];
        Triangles(Material.Flat, Texture.White, area, [0, 1, 2, 0, 2, 3], world);
        EndMask();
        _clip = _clip with { HasMask = true };
    }

    public void PopClip()
    {
        if (_clip.HasMask)
            PopMask();
        _clip = _clips.Pop();
    }

    /// <summary>
    /// What is drawn up to <see cref="EndMask"/> becomes a stencil; then only what falls on it shows, until
    /// <see cref="PopMask"/>. Up to seven masks may lie inside each other.
    /// </summary>
    public void BeginMask()
    {
        MaskCutoff = 0.5f;
        StartWriting(_masks < MostMasks ? (byte)(1 << _masks) : (byte)0);
    }

    public void EndMask()
    {
        _written = 0;
        _masks++;
    }

    public void PopMask() => _masks--;

    /// <summary>
    /// Softens what follows until <see cref="PopSoftMask"/>. False when another soft mask is at work: only one can be.
    /// </summary>
    internal bool PushSoftMask(SoftMask mask)
    {
        if (_softMask != null)
            return false;
        _softMask = mask;
        return true;
    }

    internal void PopSoftMask() => _softMask = null;

    /// <summary>
    /// What follows covers everything before it, whatever its depth; interfaces with solid things in them need it.
    /// </summary>
    public void StartLayer()
    {
        if (_solids.Count + _commands.Count == 0)
            return;
        _layers.Add(new(_solids.Count, _commands.Count));
        _batches.Separate(_commands.Count);
    }

    /// <summary>How large one unit of a place is on the screen.</summary>
    internal float PixelsPerUnit(in Matrix4x4 world)
    {
        var upwards = new Vector3(View.M12, View.M22, View.M32).Length();
        var distance = MathF.Max(Vector4.Transform(world.Translation, View).W, 1e-3f);
        return upwards / distance * _pixelHeight / 2 * new Vector3(world.M21, world.M22, world.M23).Length();
    }

    /// <param name="pixelHeight">of what the camera fills</param>
    internal void Start(Matrix4x4 view, int pixelHeight, bool isMirrored)
    {
        (View, IsMirrored, _pixelHeight) = (view, isMirrored, pixelHeight);
        _lastPlace = -1;
        _vertices.Clear();
        _places.Clear();
        _commands.Clear();
        _solids.Clear();
        _layers.Clear();
        _batches.Clear();
        _clips.Clear();
        _clip = Clip.None;
        _masks = 0;
        _written = 0;
        _masking = SpriteMasking.None;
        _softMask = null;
        SpriteMasks.Restart();
    }

    internal void End()
    {
        _layers.Add(new(_solids.Count, _commands.Count));
        _batches.Finish(CollectionsMarshal.AsSpan(_commands));
    }

    /// <summary>Draws what follows as the masks of the scene want it, until <see cref="EndMasking"/>.</summary>
    internal void ApplyMasks(Drawable thing, SpriteMasking masking)
    {
        if (masking == SpriteMasking.None)
            return;
        SpriteMasks.Apply(this, thing);
        _masking = masking;
    }

    internal void EndMasking() => _masking = SpriteMasking.None;

    internal void StartSpriteMask() => StartWriting(SpriteBit);
    internal void EndSpriteMask() => _written = 0;

    private bool IsShownLarge(Texture texture, ReadOnlySpan<Vertex> corners, ReadOnlySpan<int> indices, Vector2 pixels)
    {
        // In a window 800 high, the whole interface is shown at a little over half its size, which is still small.
        const float LargeShare = 0.6f;
        var size = new Vector2(texture.Width, texture.Height) * LargeShare;
        for (var i = 0; i < indices.Length; i++)
        {
            ref readonly var from = ref corners[indices[i]];
            ref readonly var to = ref corners[indices[i % 3 == 2 ? i - 2 : i + 1]];
            if (((OnScreen(to) - OnScreen(from)) * pixels / 2).Length() > ((to.Uv - from.Uv) * size).Length() + 1)
                return true;
        }

        return false;

        Vector2 OnScreen(in Vertex corner)
        {
            var place = Vector4.Transform(corner.Position, View);
            return new Vector2(place.X, place.Y) / MathF.Max(place.W, 1e-5f);
        }
    }

    private void StartWriting(byte bit)
    {
        if (_written != 0)
            throw new InvalidOperationException("A mask is being drawn already.");
        _written = bit;
        _commands.Add(Command(Material.Flat) with { Stencil = new(0, 0, bit, IsCleared: true) });
        _batches.Separate(_commands.Count);
    }

    /// <summary>Where the matrices of a mesh stand in the list; its parts share them.</summary>
    private int Place(in Matrix4x4 world, ReadOnlySpan<Matrix4x4> bones)
    {
        if (_lastPlace >= 0 && _places.Count == _lastPlace + Math.Max(bones.Length, 1)
            && _lastWorld == world && Places[_lastPlace..].SequenceEqual(bones.IsEmpty ? [world] : bones))
            return _lastPlace;
        (_lastPlace, _lastWorld) = (_places.Count, world);
        if (bones.IsEmpty)
            _places.Add(world);
        foreach (var bone in bones)
            _places.Add(bone * world);
        return _lastPlace;
    }

    private DrawCommand Command(Material material)
    {
        // The masks of sprites also serve sprites in other clips, so no clip cuts them.
        if (_written == SpriteBit)
            return new() { Material = material, ClipMin = Clip.None.Min, ClipMax = Clip.None.Max, Stencil = new(0, 0, SpriteBit),
                MaskCutoff = MaskCutoff };

        var outer = (byte)((1 << Math.Min(_masks, MostMasks)) - 1);
        var ofSprites = _masking == SpriteMasking.None ? (byte)0 : SpriteBit;
        return new()
        {
            Material = material,
            ClipMin = _clip.Min,
            ClipMax = _clip.Max,
            Stencil = new((byte)(outer | ofSprites),
                (byte)(_masking == SpriteMasking.Inside ? outer | SpriteBit : outer), _written),
            SoftMask = _softMask,
            MaskCutoff = _written == 0 ? 0 : MaskCutoff,
        };
    }

    private static bool IsUpright(ReadOnlySpan<Vector2> corners)
    {
        // Less than half a pixel on a large screen.
        const float tolerance = 0.0004f;
        var isUpright = true;
        for (var i = 0; i < corners.Length; i++)
        {
            var side = Vector2.Abs(corners[(i + 1) % 4] - corners[i]);
            isUpright &= side.X < tolerance || side.Y < tolerance;
        }

        return isUpright;
    }

    private readonly record struct Clip(Vector2 Min, Vector2 Max, bool HasMask)
    {
        public static readonly Clip None = new(new(-1), new(1), false);

        public Clip Within(Vector2 min, Vector2 max) => new(Vector2.Max(Min, min), Vector2.Min(Max, max), false);
    }
}
