using System.Numerics;

namespace Pelmora.ContentBuilder.Models;

internal enum Work
{
    Add,
    Cut,
    Paint,
}

/// <summary>
/// One of the toy's colours, which runs from the top of the toy to its foot, and the material that is made of it.
/// </summary>
internal sealed record ClayColor(string Name, string Material, string Top, string Bottom, string Shader, float Gloss);

/// <summary>A joint that clay and animations hang on, or a socket, which only holds other things.</summary>
internal sealed record ClayBone(string Name, int Parent, Vector3 At, Vector3 Turn, bool IsSocket);

/// <summary>A piece of clay: put on, taken away, or only colouring what is there.</summary>
internal sealed record Lump(Work Work, Shape Shape, int Bone, int Color, float Blend, bool IsOfBase = false);

internal enum DecorationKind
{
    /// <summary>A flat dome, as eyes, noses and buttons are.</summary>
    Bead,

    /// <summary>Follows the curve of the clay, or it would stick out of a head that is seen from the side.</summary>
    Eye,

    /// <summary>Lies on the clay like a sticker, for pictures such as a mouth.</summary>
    Patch,

    /// <summary>A thin roll.</summary>
    Line,
}

/// <summary>Something small that is stuck onto the front, wherever the surface is.</summary>
internal sealed record Decoration(DecorationKind Kind, IReadOnlyList<Vector2> Through, Vector2 Radius, int Bone, int Color);

internal sealed record Blush(Vector3 At, float Radius);

/// <summary>
/// How a child's drawing lies on the toy: a square, seen from the front and wrapped around a belly of some radius.
/// </summary>
internal sealed record DrawingArea(Vector2 Middle, float Size, float Radius);

/// <summary>A toy as its text describes it: seen from the front, x to the right, y up, z towards the viewer.</summary>
internal sealed class ClayModel
{
    /// <summary>
    /// Creatures walk where their front points; the front of other things faces the viewer when nothing is turned.
    /// </summary>
    public bool IsCreature { get; set; }

    /// <summary>What is stuck onto the front is stuck onto the back too.</summary>
    public bool Tumbles { get; set; }

    /// <summary>
    /// All colours are one part of the mesh, whose corners tell them apart: it is drawn at once, by a shader that knows them.
    /// </summary>
    public bool IsDyed { get; set; }

    /// <summary>Cells of the grid along the longest side.</summary>
    public int Detail { get; set; } = 80;

    /// <summary>The same for the model that is seen from close by; 0 for none.</summary>
    public int PortraitDetail { get; set; }

    public DrawingArea? Drawing { get; set; }

    /// <summary>Set when the model is only a part that grows out of another one.</summary>
    public ClayModel? Base { get; set; }

    /// <summary>Others that the part is made for once more.</summary>
    public List<string> Wearers { get; } = [];
    public List<ClayColor> Colors { get; } = [];

    /// <summary>Other shades of the same colours, as materials to choose from.</summary>
    public List<ClayColor> Looks { get; } = [];
    public List<ClayBone> Bones { get; } = [];
    public List<Lump> Lumps { get; } = [];
    public List<Decoration> Decorations { get; } = [];
    public List<Blush> Blushes { get; } = [];
}
