using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// One of the triangle lists of a mesh, with the material slot it belongs to and the name of the material that it wears
/// while nobody gives it another.
/// </summary>
public sealed record SubMesh(string Slot, int FirstIndex, int IndexCount, string Material = "");

/// <summary>A bone by name, with the place in the model where it stands when nothing moves.</summary>
public sealed record Bone(string Name, int Parent, Matrix4x4 RestPlace);

/// <summary>A solid shape, from a model or made while the game runs. Change its arrays, then call <see cref="Upload"/>.</summary>
public sealed class Mesh : IAsset<Mesh>
{
    /// <summary>Pixels for a unit of the toy, from which on its triangles would be seen.</summary>
    private const float LargeInFullQuality = 280;
    private const float LargeInLightQuality = 220;

    /// <summary>Pixels for the whole toy, below which only its outline and its colours can be told. A crowd of pets stays below it.</summary>
    private const float SmallInLightQuality = 160;

    private MeshOnCard? _onCard;
    private IReadOnlyList<Material>? _materials;
    private Mesh? _coarse;
    private Mesh? _lighter;
    private Mesh? _finer;

    public static string Kind => "model";

    public string Name { get; set; } = "";
    public Vector3[] Positions { get; set; } = [];
    public Vector3[] Normals { get; set; } = [];
    public Vector2[] Uvs { get; set; } = [];

    /// <summary>As <see cref="Color.ToVertex"/> gives them; white when there are none.</summary>
    public uint[] Colors { get; set; } = [];

    /// <summary>
    /// How far inside the colour of its part a corner lies; outside it is negative. Where two colours of a toy meet, the
    /// later part also has the triangles on the border, and the shader lets it end where this is 0: a crisp line.
    /// </summary>
    public float[] Edges { get; set; } = [];

    /// <summary>Openness to the sky, thickness, blush, and height between the toy's foot (0) and its top (1).</summary>
    public Vector4[] Surface { get; set; } = [];
    public Vector4[] BoneIndices { get; set; } = [];
    public Vector4[] BoneWeights { get; set; } = [];
    public int[] Indices { get; set; } = [];
    public IReadOnlyList<SubMesh> Parts { get; set; } = [];
    public IReadOnlyList<Bone> Bones { get; set; } = [];
    public Bounds Bounds { get; set; }

    /// <summary>The longest side of the toy that this is, or grows on: a body and its parts turn coarse together.</summary>
    public float ToySize { get; set; } = float.PositiveInfinity;

    /// <summary>
    /// What it wears while nobody gives it other materials, one for each of its parts. Without any, a part is white vinyl.
    /// </summary>
    public IReadOnlyList<Material> Materials => _materials ??= [.. Parts.Select(part =>
        part.Material.Length > 0 ? Assets.Current.FindOrPlaceholder<Material>(part.Material, $"model '{Name}'")! : new("Toy") { Name = part.Slot })];

    /// <summary>The same toy with as many triangles as its size on the screen needs and the machine bears.</summary>
    internal Mesh For(float pixelsPerUnit, PictureQuality quality)
    {
        if (quality == PictureQuality.Full)
            return pixelsPerUnit < LargeInFullQuality ? this : _finer ??= Find("-HD") ?? this;
        if (IsLargeInLightQuality(pixelsPerUnit))
            return this;
        return pixelsPerUnit * ToySize < SmallInLightQuality ? _coarse ??= Find("-LD") ?? Lighter : Lighter;
    }

    /// <summary>Which of its own parts one of a stand-in is: the lighter mesh may lack a slot that was too small for it.</summary>
    internal int SlotOf(Mesh standIn, int part)
    {
        if (standIn == this)
            return part;
        var slot = 0;
        while (slot < Parts.Count && Parts[slot].Slot != standIn.Parts[part].Slot)
            slot++;
        return slot;
    }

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

    public static Mesh Read(AssetFile file) => MeshFile.Read(file);

    /// <summary>The built form of a model.</summary>
    public byte[] Write() => MeshFile.Write(this);

    public void Upload() => _onCard = null;

    /// <summary>The mesh on this card, as it was when it was last uploaded.</summary>
    internal MeshOnCard OnCard(Platform.GraphicsDevice device) =>
        _onCard?.Device == device ? _onCard : _onCard = new(device, this);
}
