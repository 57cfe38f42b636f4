using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// One of the triangle lists of a mesh, with the material slot it belongs to and the name of the material that it wears
/// while nobody gives it another.
/// </summary>
public sealed record SubMesh(string Slot, int FirstIndex, int IndexCount, string Material = "");

/// <summary>A bone by name, with the place in the model where it stands when nothing moves.</summary>
public sealed record Bone(string Name, int Parent, Matrix4x4 RestPlace);

/// <summary>
/// A solid shape, from a model or made while the game runs. Change its arrays, then call <see cref="Upload"/>. Those of a model
/// are only in memory until the card has them, unless somebody else asks for them.
/// </summary>
public sealed class Mesh : IAsset<Mesh>
{
    /// <summary>Pixels for a unit of the toy, from which on its triangles would be seen.</summary>
    private const float LargeInFullQuality = 280;
    private const float LargeInLightQuality = 220;

    /// <summary>
    /// Pixels for the whole toy, below which only its outline and its colours can be told. A crowd of pets stays below it.
    /// </summary>
    private const float SmallInLightQuality = 160;

    private MeshCorners? _corners = new();

    /// <summary>Where the corners come from whenever they are needed; none when they are to stay.</summary>
    private AssetFile? _file;
    private Task<MeshCorners>? _unpacking;
    private MeshOnCard? _onCard;
    private IReadOnlyList<Material>? _materials;
    private Mesh? _coarse;
    private Mesh? _lighter;
    private Mesh? _finer;

    public static string Kind => "model";

    public string Name { get; set; } = "";
    public Vector3[] Positions { get => Own.Positions; set => Own.Positions = value; }
    public Vector3[] Normals { get => Own.Normals; set => Own.Normals = value; }
    public Vector2[] Uvs { get => Own.Uvs; set => Own.Uvs = value; }

    /// <summary>As <see cref="Color.ToVertex"/> gives them; white when there are none.</summary>
    public uint[] Colors { get => Own.Colors; set => Own.Colors = value; }

    /// <summary>
    /// How far inside the colour of its part a corner lies; outside it is negative. Where two colours of a toy meet, the
    /// later part also has the triangles on the border, and the shader lets it end where this is 0: a crisp line.
    /// </summary>
    public float[] Edges { get => Own.Edges; set => Own.Edges = value; }

    /// <summary>Openness to the sky, thickness, blush, and height between the toy's foot (0) and its top (1).</summary>
    public Vector4[] Surface { get => Own.Surface; set => Own.Surface = value; }
    public Vector4[] BoneIndices { get => Own.BoneIndices; set => Own.BoneIndices = value; }
    public Vector4[] BoneWeights { get => Own.BoneWeights; set => Own.BoneWeights = value; }
    public int[] Indices { get => Own.Indices; set => Own.Indices = value; }
    public IReadOnlyList<SubMesh> Parts { get; set; } = [];
    public IReadOnlyList<Bone> Bones { get; set; } = [];
    public Bounds Bounds { get; set; }

    /// <summary>The longest side of the toy that this is, or grows on: a body and its parts turn coarse together.</summary>
    public float ToySize { get; set; } = float.PositiveInfinity;

    /// <summary>
    /// What it wears while nobody gives it other materials, one for each of its parts. Without any, a part is white vinyl.
    /// </summary>
    public IReadOnlyList<Material> Materials => _materials ??= [.. Parts.Select(part =>
        part.Material.Length > 0
            ? Assets.Current.FindOrPlaceholder<Material>(part.Material, $"model '{Name}'")!
            : new("Toy") { Name = part.Slot })];

    /// <summary>The same toy with as many triangles as its size on the screen needs and the machine bears.</summary>
    internal Mesh For(float pixelsPerUnit, PictureQuality quality)
    {
        if (quality == PictureQuality.Full)
            return pixelsPerUnit < LargeInFullQuality ? this : _finer ??= Find("-HD") ?? this;
        if (IsLargeInLightQuality(pixelsPerUnit) && IsAtHand())
            return this;
        return pixelsPerUnit * ToySize < SmallInLightQuality ? _coarse ??= Find("-LD") ?? Lighter : Lighter;
    }

    /// <summary>Whether it lies between two places, both in its own space. Its lightest form is good enough for that.</summary>
    internal bool Covers(Vector3 eye, Vector3 place) =>
        Bounds.IsCrossed(eye, place) && (_coarse ??= Find("-LD") ?? Lighter).Corners is var mesh
        && Triangles.Meet(mesh.Positions, mesh.Indices, eye, place - eye).Share <= 1;

    /// <summary>
    /// Which of its own parts one of a stand-in is: the lighter mesh may lack a slot that was too small for it.
    /// </summary>
    internal int SlotOf(Mesh standIn, int part)
    {
        if (standIn == this)
            return part;
        var slot = 0;
        while (slot < Parts.Count && Parts[slot].Slot != standIn.Parts[part].Slot)
            slot++;
        return slot;
    }

    /// <summary>Whether it is only drawn itself where it is shown large.</summary>
    internal static bool HasStandIn(string name) =>
        Renderer.Current.Quality == PictureQuality.Light && Assets.Current.Has<Mesh>(name + "-SD");

    /// <summary>Begins to read the meshes that stand in for this one on a slow machine.</summary>
    internal void PrepareLighter()
    {
        if (Renderer.Current.Quality != PictureQuality.Light)
            return;
        Assets.Current.PrepareMesh(Name + "-SD");
        Assets.Current.PrepareMesh(Name + "-LD");
    }

    private Mesh Lighter => _lighter ??= Find("-SD") ?? this;

    /// <summary>A flower has as many triangles as a tree, so it needs them only when it fills as much of the screen.</summary>
    private bool IsLargeInLightQuality(float pixelsPerUnit) =>
        pixelsPerUnit * MathF.Min(MathF.Max(Bounds.Size.X, Bounds.Size.Y), 1) > LargeInLightQuality;

    private Mesh? Find(string ending) => Name.Length == 0 ? null : Assets.Current.Find<Mesh>(Name + ending);

    /// <summary>All of it; throws <see cref="InvalidDataException"/> when the file is damaged.</summary>
    public static Mesh Read(AssetFile file)
    {
        var mesh = MeshFile.Read(file, hasCorners: true);
        mesh._file = file.LeaveInBundle();
        return mesh;
    }

    /// <summary>Most meshes of a scene are never drawn, because lighter ones stand in for them.</summary>
    static Mesh IAsset<Mesh>.Read(AssetFile file) => ReadOutline(file);

    /// <summary>All but the corners, which follow when somebody needs them.</summary>
    internal static Mesh ReadOutline(AssetFile file)
    {
        var mesh = MeshFile.Read(file, hasCorners: false);
        (mesh._file, mesh._corners) = (file.LeaveInBundle(), null);
        return mesh;
    }

    /// <summary>The built form of a model.</summary>
    public byte[] Write() => MeshFile.Write(this);

    public void Upload() => _onCard = null;

    /// <summary>The mesh on this card, as it was when it was last uploaded.</summary>
    internal MeshOnCard OnCard(Platform.GraphicsDevice device)
    {
        if (_onCard?.Device == device)
            return _onCard;
        _onCard = new(device, Corners, Parts);
        LetGoOfCorners();
        return _onCard;
    }

    private MeshCorners Corners => _corners ??= _unpacking?.Result ?? Unpack(_file!);

    /// <summary>For whoever may change them, or keep them for longer.</summary>
    private MeshCorners Own
    {
        get
        {
            var corners = Corners;
            _file = null;
            return corners;
        }
    }

    /// <summary>Whether it can be drawn at once. Otherwise it will be soon, and a lighter one stands in for it.</summary>
    private bool IsAtHand()
    {
        if (_onCard != null || _corners != null || Lighter == this || !Renderer.Current.HasWindow)
            return true;
        var file = _file!;
        _unpacking ??= Task.Run(() => Unpack(file));
        return _unpacking.IsCompleted;
    }

    private void LetGoOfCorners()
    {
        // Tests draw now and then, on many cards, and would read it again each time.
        if (_file != null && Renderer.Current.HasWindow)
            (_corners, _unpacking) = (null, null);
    }

    private MeshCorners Unpack(AssetFile file)
    {
        try
        {
            return Read(file).Corners;
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"{file.Source}: {exception.Message} It is not seen.");
            return new() { Positions = new Vector3[1], Indices = new int[Parts.Sum(part => part.IndexCount)] };
        }
    }
}
