/*
 * Builds a ClayModel from a text, line by line. Read splits each line into a ClayLine and sends it
 * by its first word to a method that takes names and settings and lets End refuse what is left
 * over. Lines depend on earlier ones: the current blend and bone carry on, and colours, bones and
 * base models must be known before they are used. Lumps and decorations refer to colours and bones
 * by their place in the model's lists, so those lists may only grow at the end. After the last
 * line, a part drops the clay of its base that is too far away.
 */
using System.Numerics;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Models;

/// <summary>What model texts refer to besides themselves.</summary>
internal sealed record ClaySurroundings(Func<string, string> ReadModel, Func<SKTypeface> Font);

/// <summary>Reads the text of a model; the README beside this tells authors what can stand in it.</summary>
internal sealed class ClayReader
{
    /// <summary>
    /// Each word needs a case in ReadShape, except "pill", which AddLump builds from its places.
    /// </summary>
    private static readonly string[] Shapes = ["ball", "pill", "box", "ring", "cone", "letters"];
    /// <summary>
    /// Indexed by side: 0 is the side as written, 1 the mirrored one. A starred bone "arm" becomes
    /// "arm_l" and "arm_r".
    /// </summary>
    private static readonly string[] SideNames = ["_l", "_r"];

    private readonly ClayModel _model = new();
    private readonly string _name;
    private readonly ClaySurroundings _surroundings;
    private readonly string? _wearer;
    /// <summary>
    /// Holds for the clay that follows, until another 'blend' line; a lump's own 'blend' setting
    /// goes before it.
    /// </summary>
    private float _blend = 0.05f;
    /// <summary>
    /// The bone that following clay hangs on, without "_l" or "_r", as BoneOf adds the side. Empty
    /// stands for bone 0.
    /// </summary>
    private string _bone = "";

    /// <summary>The model that a part is written for, when it is made to grow on another one.</summary>
    private ClayModel? _usualBase;

    private ClayReader(string name, ClaySurroundings surroundings, string? wearer) =>
        (_name, _surroundings, _wearer) = (name, surroundings, wearer);

    /// <summary>Throws <see cref="ContentException"/> for the first line that makes no sense.</summary>
    /// <param name="wearer">one of the models that a part fits besides the one that it is written for</param>
    public static ClayModel Read(string text, string path, ClaySurroundings surroundings, string? wearer = null)
    {
        var reader = new ClayReader(Path.GetFileNameWithoutExtension(path), surroundings, wearer);
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            try
            {
                var line = new ClayLine(lines[i]);
                // Blank lines and remarks have no kind.
                if (line.Kind.Length > 0)
                    reader.Read(line);
            }
            catch (FormatException exception)
            {
                throw new ContentException(path, i + 1, exception.Message);
            }
        }

        // Has to wait for the last line, as any lump may hang on another bone and so decide which
        // clay of the base stays.
        reader.LetGoOfFarClay();
        // Clay of the base does not count, nor do cuts and paint: a part must add something
        // itself.
        return reader._model.Lumps.Exists(lump => lump.Work == Work.Add && !lump.IsOfBase)
            ? reader._model
            : throw new ContentException(path, 0, "there is no clay in this model");
    }

    private void Read(ClayLine line)
    {
        // End comes after all settings are taken, since taking one removes it from the line. Its
        // number is how many names the line may have; too few are noticed by Name.
        switch (line.Kind)
        {
            case "creature":
                _model.IsCreature = true;
                line.End(0);
                break;
            case "tumbles":
                _model.Tumbles = true;
                line.End(0);
                break;
            case "dyed":
                _model.IsDyed = true;
                line.End(0);
                break;
            case "detail":
                _model.Detail = Whole(line, 0);
                _model.PortraitDetail = (int)line.Number("portrait", 0);
                line.End(1);
                break;
            case "blend":
                _blend = Number(line, 0);
                line.End(1);
                break;
            case "drawing":
                var middle = line.Vector("at");
                _model.Drawing = new(new(middle.X, middle.Y), line.Number("size"), line.Number("around", 0));
                line.End(0);
                break;
            case "grows":
                Grow(line.TakeName("on") ?? throw new FormatException("'grows' wants 'on' and a model"));
                line.End(0);
                break;
            case "fits":
                _model.Wearers.AddRange(line.Names);
                // Any number of names will do, so only settings are refused here.
                line.End(line.Names.Count);
                break;
            case "colours":
                // Only the colours come over, and they keep the material names of the other model.
                _model.Colors.AddRange(
                    ReadOther(line.TakeName("of") ?? throw new FormatException("'colours' wants 'of' and a model")).Colors);
                line.End(0);
                break;
            case "colour":
                AddColor(line);
                break;
            case "look":
                AddLook(line);
                break;
            case "bone" or "socket":
                AddBone(line);
                break;
            case "on":
                _bone = line.Name(0, "the name of a bone");
                // Called only for its check, so that a wrong name is reported at this line and not
                // at the clay below. Side 0 finds a single bone as well as a pair.
                BoneOf(_bone, false, 0);
                line.End(1);
                break;
            case "blush":
                var (at, radius) = (line.Vector("at"), line.Number("radius"));
                _model.Blushes.Add(new(at, radius));
                if (line.IsMirrored)
                    _model.Blushes.Add(new(Mirrored(at, 1), radius));
                line.End(0);
                break;
            case "bead" or "patch" or "line":
                AddDecoration(line);
                break;
            // Any other word is taken for a shape; AddLump refuses those that it does not know.
            default:
                AddLump(line);
                break;
        }
    }

    private void Grow(string name)
    {
        // The base's lumps refer to colours and bones by index, so its lists must come first and
        // unchanged. If the base has 3 colours, the part's first own colour gets index 3.
        if (_model.Colors.Count + _model.Bones.Count + _model.Lumps.Count > 0)
            throw new FormatException("'grows' comes before colours, bones and clay");
        // A wearer takes the place of the named model, which is then read only to compare where
        // the bones stand.
        var origin = ReadOther(_wearer ?? name);
        _usualBase = _wearer == null ? null : ReadOther(name);
        _model.Base = origin;
        // These replace what lines above 'grows' have set; lines below it can still change them.
        _model.IsCreature = origin.IsCreature;
        (_model.Detail, _model.PortraitDetail) = (origin.Detail, origin.PortraitDetail);
        _model.Drawing = origin.Drawing;
        _model.Colors.AddRange(origin.Colors);
        _model.Bones.AddRange(origin.Bones);
        _model.Blushes.AddRange(origin.Blushes);
        // The mark tells borrowed clay from the part's own, both for LetGoOfFarClay and for the
        // check at the end of Read.
        _model.Lumps.AddRange(origin.Lumps.Select(lump => lump with { IsOfBase = true }));
    }

    /// <summary>
    /// A part melts into what it grows on and into the next limbs, but a tail that comes near the head must not stick to it.
    /// </summary>
    private void LetGoOfFarClay()
    {
        if (_model.Base is not { } origin)
            return;
        // Climbs from a bone to the nearest one that has clay in the base. A tail bone 9 that the
        // part adds on bone 4 leads to 4 if the base has clay there.
        int RootOf(int bone) => bone <= 0 || origin.Lumps.Exists(lump => lump.Bone == bone) ? bone : RootOf(ParentOf(bone));
        var roots = _model.Lumps.Where(lump => !lump.IsOfBase).Select(lump => RootOf(lump.Bone)).ToHashSet();
        var near = roots.Concat(roots.Select(ParentOf)).ToHashSet();
        // Stays: clay on the roots, on their parents and on their direct children. With root 4 on
        // parent 1, clay of 1, 4 and a bone 6 on 4 stays, while that of a bone 5 beside it on 1
        // goes.
        _model.Lumps.RemoveAll(lump => lump.IsOfBase && !near.Contains(lump.Bone) && !roots.Contains(ParentOf(lump.Bone)));
    }

    /// <summary>
    /// -1 also when there is no such bone, as in a model without bones, whose clay has bone 0.
    /// </summary>
    private int ParentOf(int bone) => bone < _model.Bones.Count ? _model.Bones[bone].Parent : -1;

    /// <summary>
    /// Read without a wearer, so a model that is itself a part stands on its usual base.
    /// </summary>
    private ClayModel ReadOther(string name) => Read(_surroundings.ReadModel(name), name + ".clay", _surroundings);

    private void AddColor(ClayLine line)
    {
        var name = line.Name(0, "a name");
        var (top, bottom) = ReadShades(line, 1);
        // The file's name goes into the material: "skin" in cat.clay becomes "cat-skin".
        _model.Colors.Add(new(name, $"{_name}-{name}", top, bottom, line.TakeName("shader") ?? "Toy", line.Number("gloss", 0)));
        // The name and one or two shades.
        line.End(3);
    }

    /// <summary>The same material in other shades.</summary>
    private void AddLook(ClayLine line)
    {
        var color = _model.Colors[ColorOf(line.Name(1, "the name of a colour"))];
        var (top, bottom) = ReadShades(line, 2);
        // The look's name is added to the material: a look "night" of "cat-skin" becomes
        // "cat-skin-night". Shader and gloss stay those of the colour.
        _model.Looks.Add(color with { Material = $"{color.Material}-{line.Names[0]}", Top = top, Bottom = bottom });
        line.End(4);
    }

    private static (string Top, string Bottom) ReadShades(ClayLine line, int first)
    {
        // With a single shade, the bottom stays empty.
        var shades = (line.Name(first, "a colour such as #FF8FB0"), line.Names.Count > first + 1 ? line.Names[first + 1] : "");
        foreach (var shade in line.Names.Skip(first))
        {
            if (!Engine.Values.Color.TryParse(shade, out _))
                throw new FormatException($"'{shade}' is no colour");
        }

        return shades;
    }

    private void AddBone(ClayLine line)
    {
        var name = line.Name(0, "a name");
        var parent = line.TakeName("on");
        var (at, turn) = (line.Vector("at"), line.VectorOrNone("turn") ?? default);
        line.End(1);
        for (var side = 0; side < (line.IsMirrored ? 2 : 1); side++)
        {
            var full = line.IsMirrored ? name + SideNames[side] : name;
            if (_model.Bones.Exists(bone => bone.Name == full))
                throw new FormatException($"there are two bones '{full}'");
            // The parent is looked up among the bones read so far, so it must stand above its
            // children. In a starred line each side finds its own: "hand_l" hangs on "arm_l" if
            // there is such a pair.
            _model.Bones.Add(new(full, parent == null ? -1 : BoneOf(parent, line.IsMirrored, side),
                Mirrored(at, side), MirroredTurn(turn, side), line.Kind == "socket"));
        }

        // A socket holds no clay, so the clay after it still goes to the bone before.
        if (line.Kind == "bone")
            _bone = name;
    }

    private void AddLump(ClayLine line)
    {
        var work = line.Kind switch { "cut" => Work.Cut, "paint" => Work.Paint, _ => Work.Add };
        // The shape stands behind "cut" and "paint", and may bear the star.
        var kind = work == Work.Add ? line.Kind : line.Name(0, "a shape").TrimEnd('*');
        var isMirrored = line.IsMirrored || work != Work.Add && line.Names[0].EndsWith('*');
        if (!Shapes.Contains(kind))
            throw new FormatException($"there is no '{kind}'");
        // Counts the names used up, for End: "ball skin" has 1, "cut ball skin" 2, "letters red
        // ABC" 2.
        var names = work == Work.Add ? 0 : 1;
        var color = ColorOf(line.Name(names++, "a colour"));
        var text = kind == "letters" ? line.Name(names++, "letters") : "";
        var blend = line.Number("blend", _blend);
        var turn = line.VectorOrNone("turn") ?? default;
        // A pill has no shape apart from its places, so null marks it from here on.
        var shape = kind == "pill" ? null : ReadShape(kind, text, line);
        var places = ReadPlaces(line);
        var radii = kind == "pill" ? line.Take("radius", 1, 2) ?? throw new FormatException("'radius' is missing") : [];
        line.End(names);
        if (kind == "pill" && places.Count < 2)
            throw new FormatException("'pill' wants 'to' and a second place");

        for (var side = 0; side < (isMirrored ? 2 : 1); side++)
        {
            // Both sides share one shape object, and only its place and turn are mirrored. A
            // single radius serves both ends of a pill, as first and last are then the same
            // number.
            Shape placed = shape == null
                ? new Pill([.. places.Select(place => Mirrored(place, side))], radii[0], radii[^1])
                : new PlacedShape(shape, Mirrored(places[0], side), MirroredTurn(turn, side));
            _model.Lumps.Add(new(work, placed, BoneOf(_bone, isMirrored, side), color, blend));
        }
    }

    /// <summary>
    /// A cone takes its radius in the guard; without one it falls through to the last case, which
    /// no other known shape reaches.
    /// </summary>
    private Shape ReadShape(string kind, string text, ClayLine line) => kind switch
    {
        "ball" => new Ball(line.Size("radius")),
        "box" => new Box(line.Size("size"), line.Number("round")),
        "ring" => new Ring(line.Number("radius"), line.Number("thick")),
        "cone" when line.Take("radius", 1, 2) is { } radii =>
        new Cone(radii[0], radii[^1], line.Number("height"), line.Number("round")),
        "letters" => new Letters(text, _surroundings.Font(), line.Number("height"), line.Number("thick"), line.Number("round")),
        _ => throw new FormatException("'radius' is missing"),
    };

    private void AddDecoration(ClayLine line)
    {
        var color = ColorOf(line.Name(0, "a colour"));
        // The colour's shader, not the word, makes an eye of a bead.
        var kind = line.Kind switch
        {
            "bead" when _model.Colors[color].Shader == "ToyEye" => DecorationKind.Eye,
            "bead" => DecorationKind.Bead,
            "patch" => DecorationKind.Patch,
            _ => DecorationKind.Line,
        };
        var radius = line.Take("radius", 1, 2) ?? throw new FormatException("'radius' is missing");
        var places = ReadPlaces(line);
        // Holds for this line only and leaves the current bone as it is.
        var bone = line.TakeName("on") ?? _bone;
        line.End(1);
        if (kind == DecorationKind.Line && places.Count < 2)
            throw new FormatException("'line' wants 'to' and a second place");
        for (var side = 0; side < (line.IsMirrored ? 2 : 1); side++)
        {
            _model.Decorations.Add(
                new(kind, [.. places.Select(place => Mirrored(place, side)).Select(place => new Vector2(place.X, place.Y))],
                    new(radius[0], radius[^1]), BoneOf(bone, line.IsMirrored, side), color));
        }
    }

    private List<Vector3> ReadPlaces(ClayLine line)
    {
        var places = new List<Vector3> { line.Vector("at") };
        // Each turn uses up the first 'to' that is left, so the places keep their order and the
        // loop ends with the last: "at 0 1 to 1 1 to 2 1" gives three.
        while (line.VectorOrNone("to") is { } next)
            places.Add(next);
        // Moved before the callers mirror the places, so that the other side moves the mirrored
        // way.
        return places.ConvertAll(place => place + WayOfBone());
    }

    /// <summary>Where the bone that clay is put on stands on this wearer, seen from where it usually stands.</summary>
    private Vector3 WayOfBone()
    {
        if (_usualBase == null)
            return default;
        var bone = _model.Bones[BoneOf(_bone, true, 0)];
        // If the head usually stands at 0 1.2 0 and here at 0 1.5 0, a place 0 1.4 0.1 moves to 0
        // 1.7 0.1.
        return bone.At - _usualBase.Bones.First(usual => usual.Name == bone.Name).At;
    }

    private int ColorOf(string name)
    {
        var color = _model.Colors.FindIndex(one => one.Name == name);
        return color >= 0 ? color : throw new FormatException($"there is no colour '{name}'");
    }

    /// <summary>A mirrored bone is found on the side of what is put on it.</summary>
    private int BoneOf(string name, bool isMirrored, int side)
    {
        if (name.Length == 0)
            return 0;
        var bone = _model.Bones.FindIndex(one => one.Name == name);
        var bothSides = _model.Bones.FindIndex(one => one.Name == name + SideNames[side]);
        if (bone < 0 && bothSides < 0)
            throw new FormatException($"there is no bone '{name}'");
        // The bare name goes before the one with a side: starred clay on a single "head" hangs
        // there twice, while on "arm" side 1 finds "arm_r".
        return bone >= 0 ? bone : bothSides;
    }

    private static Vector3 Mirrored(Vector3 place, int side) => side == 0 ? place : place with { X = -place.X };
    /// <summary>
    /// Mirroring left and right turns the other way around y and z, but not around x.
    /// </summary>
    private static Vector3 MirroredTurn(Vector3 turn, int side) => side == 0 ? turn : turn with { Y = -turn.Y, Z = -turn.Z };

    /// <summary>
    /// A number before the first setting word is kept as a name by ClayLine: in "detail 80 portrait
    /// 160", "80" is name 0 and 160 belongs to 'portrait'.
    /// </summary>
    private static float Number(ClayLine line, int place) =>
        float.TryParse(line.Name(place, "a number"), System.Globalization.CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new FormatException($"'{line.Names[place]}' is no number");

    /// <summary>
    /// The range is checked before the fraction is cut off: 80.7 gives 80, but 400.5 is refused.
    /// </summary>
    private static int Whole(ClayLine line, int place) => Number(line, place) is >= 8 and <= 400 and var number
        ? (int)number
        : throw new FormatException("'detail' goes from 8 to 400");
}
