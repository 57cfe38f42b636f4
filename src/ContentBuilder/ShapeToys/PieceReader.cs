/*
 * Turns the XML of a toy into a flat list of pieces, ordered from back to front. The public Read
 * adds the two fixed bones and then walks the elements; the private one repeats an element for
 * each of its places and sides, and hands it to AddPiece, which descends into the inner elements,
 * or to Decorate, which paints on the holder. Positions are carried down as a Place, so that every
 * form ends in the toy's own coordinates. The list belongs to the instance, so a reader serves one
 * toy only. Whatever cannot be read is thrown as an error of the source.
 */
using System.Globalization;
using System.Numerics;
using System.Xml;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>Reads the pieces of a toy, from back to front; the README beside this tells authors what can stand there.</summary>
internal sealed class PieceReader(Source source)
{
    /// <summary>The bone that carries the whole toy, and the one that stays where it is.</summary>
    public const string ToyBone = "toy";
    public const string StageBone = "stage";

    /// <summary>
    /// An element with any other attribute is refused, so a new setting must be added here as well.
    /// The list is common to all elements and does not check whether a setting has a use on the one
    /// that bears it.
    /// </summary>
    private static readonly string[] Settings =
        [
            "name", "on", "at", "joint", "turn", "both", "behind", "shape", "size", "path", "line", "thick", "color", "blur",
            "picture",
        ];

    private readonly List<Piece> _pieces = [];

    public IReadOnlyList<Piece> Read(XElement toy)
    {
        _pieces.Add(new(PieceKind.Bone, StageBone, default, default, "", 1));
        _pieces.Add(new(PieceKind.Bone, ToyBone, default, Pair(toy, "joint"), StageBone, 1));
        foreach (var element in toy.Elements().Where(element => element.Name != "Moves"))
            Read(element, null, default, "");
        // Pieces refer to each other by name in "on", so names must be unique. The stage stays
        // first, as nothing is inserted before it, and may be skipped: a second piece of that name
        // is itself visited and counts two.
        foreach (var piece in _pieces.Skip(1))
        {
            if (_pieces.Count(other => other.Name == piece.Name) > 1)
                throw source.Wrong($"two pieces are called '{piece.Name}'", piece.Line);
        }

        return _pieces;
    }

    private void Read(XElement element, Piece? holder, Place frame, string side)
    {
        if (element.Attributes().FirstOrDefault(setting => !Settings.Contains(setting.Name.LocalName)) is { } unknown)
            throw source.Wrong($"unknown setting '{unknown.Name}'", unknown);
        // Commas separate several places, and each makes a piece of its own. Colours are dealt out
        // in turn: three places with two colours get the first, the second and the first again.
        var places = Text(element, "at", "0 0").Split(',');
        var colors = Text(element, "color", "Cream").Split(',', StringSplitOptions.TrimEntries);
        (Place Frame, string Side)[] sides = Text(element, "both") == "true"
            ? [(frame, "_l"), (frame.Mirrored(), "_r")]
            : [(frame, side)];
        for (var i = 0; i < places.Length; i++)
        {
            foreach (var one in sides)
            {
                // The place is measured in the holder's frame. In a mirrored one x runs the other
                // way, so "30 0" with both="true" in a plain frame gives 30 and -30.
                var middle = one.Frame.Moved(ReadPair(places[i], element));
                var color = ReadColor(element, colors[i % colors.Length]);
                if (element.Name.LocalName is "Bump" or "Paint")
                    Decorate(element, holder, middle, color);
                else
                    AddPiece(element, holder, middle, color, places.Length > 1 ? $"{i + 1}" : "", one.Side);
            }
        }
    }

    /// <summary>
    /// Number and side keep repeated names apart: an unnamed Eye with two places and both="true"
    /// becomes eye1_l, eye1_r, eye2_l and eye2_r.
    /// </summary>
    private void AddPiece(XElement element, Piece? holder, Place middle, ToyColor color, string number, string side)
    {
        if (!Enum.TryParse<PieceKind>(element.Name.LocalName, out var kind))
            throw source.Wrong($"a toy has no '{element.Name}'", element);
        // Parts and props belong to no part. Anything else takes its holder if that is a part, or
        // else the holder's own part, so a Trim in a Bone in a Part still finds the Part.
        var part = kind is PieceKind.Part or PieceKind.Prop ? null : holder?.Kind == PieceKind.Part ? holder : holder?.Part;
        if (part == null && kind is PieceKind.Trim or PieceKind.Eye or PieceKind.Mouth)
            throw source.Wrong($"a '{kind}' belongs into a part", element);

        var place = middle.Turned(Number(element, "turn"));
        var name = Text(element, "name", kind.ToString().ToLowerInvariant()) + number + side;
        // Without "on", a piece hangs on its holder; at the top level a prop hangs on the stage
        // and the rest on the toy's bone.
        var on = Text(element, "on", holder?.Name ?? (kind == PieceKind.Prop ? StageBone : ToyBone));
        // The joint is measured from the middle without the piece's own turn, and is the middle
        // itself if none is given.
        var piece = new Piece(kind, name, place, middle.Moved(Pair(element, "joint")).At, on, ((IXmlLineInfo)element).LineNumber)
        {
            Part = part,
            Shape = kind == PieceKind.Part ? ReadShape(element) : null,
            Picture = Text(element, "picture",
                kind switch { PieceKind.Eye => "ShapeEye", PieceKind.Mouth => "ShapeSmile", _ => "" }),
            PictureWidth = Pair(element, "size").X,
        };
        if (ReadForm(element, place) is { } form)
            piece.Lumps.Add(new(form, color, []));
        // A piece "behind" goes directly before its holder in the list, any other to the end. This
        // must come before the inner elements are read, since they look up this piece as their
        // holder.
        _pieces.Insert(holder != null && Text(element, "behind") == "true" ? _pieces.IndexOf(holder) : _pieces.Count, piece);
        // A face stays upright on a triangle that points sideways; only bones turn what they hold.
        foreach (var inner in element.Elements())
            Read(inner, piece, kind == PieceKind.Bone ? place : middle, side);
    }

    private void Decorate(XElement element, Piece? holder, Place middle, ToyColor color)
    {
        var form = ReadForm(element, middle.Turned(Number(element, "turn")))
            ?? throw source.Wrong($"a '{element.Name}' wants a shape, a path or a line", element);
        // A bump is a new lump of the holder, while paint goes onto the lump added last. So the
        // order in the XML counts: paint after a bump lies on the bump, paint before it on what
        // was there already.
        if (element.Name == "Bump" && holder != null)
            holder.Lumps.Add(new(form, color, []));
        else if (holder?.Lumps is [.., var last])
            last.Spots.Add(new(form, color.Bottom, Number(element, "blur")));
        else
            throw source.Wrong($"there is nothing for this '{element.Name}' to lie on", element);
    }

    /// <summary>
    /// Gives null if the element has no form, which is allowed for pieces that show a picture or
    /// nothing. A shape comes before a path, and a path before a line.
    /// </summary>
    private SKPath? ReadForm(XElement element, Place place)
    {
        SKPath form;
        if (element.Attribute("shape") != null)
            form = ReadShape(element).Path();
        else if ((element.Attribute("path") ?? element.Attribute("line")) is { } way)
            form = SKPath.ParseSvgPathData(way.Value) ?? throw source.Wrong($"'{way.Value}' is no path", way);
        else
            return null;

        // A line becomes a band as wide as "thick"; a path or shape is filled and grows by half of
        // it on each side, so 20 adds 10 all around.
        if (Number(element, "thick") is > 0 and var thick)
        {
            using var pen = new SKPaint { StrokeWidth = thick, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
            pen.Style = element.Attribute("line") != null ? SKPaintStyle.Stroke : SKPaintStyle.StrokeAndFill;
            using var thin = form;
            form = pen.GetFillPath(thin);
        }

        // A Place only mirrors, turns and moves, so sizes stay as written.
        form.Transform(place.Matrix);
        return form;
    }

    private PlainShape ReadShape(XElement element)
    {
        var shape = PlainShape.Find(Text(element, "shape"))
            ?? throw source.Wrong($"no shape '{Text(element, "shape")}'", element);
        var size = Pair(element, "size");
        return size is { X: > 0, Y: > 0 } ? shape with { Size = size } : throw source.Wrong("a shape wants a size", element);
    }

    private ToyColor ReadColor(XElement element, string text)
    {
        if (ToyColor.Find(text) is { } known)
            return known;
        // The '#' is demanded because TryParse also takes bare hex digits, and a misspelt name
        // such as "face" would pass as a colour.
        if (!text.StartsWith('#') || !SKColor.TryParse(text, out var color))
            throw source.Wrong($"'{text}' is no colour", element);
        // The first colour is lighter by 35% of what is missing to white: a lightness of 40
        // becomes 40 + 60 * 0.35 = 61.
        color.ToHsl(out var hue, out var saturation, out var lightness);
        return new(SKColor.FromHsl(hue, saturation, lightness + (100 - lightness) * 0.35f), color, color);
    }

    private float Number(XElement element, string setting) => Pair(element, setting).X;

    /// <summary>
    /// A missing setting counts as zero, but one that is there and empty is refused by ReadPair.
    /// </summary>
    private Vector2 Pair(XElement element, string setting) => ReadPair(Text(element, setting, "0"), element);

    /// <summary>One number stands for both.</summary>
    private Vector2 ReadPair(string text, XElement element)
    {
        // The invariant culture keeps the point as decimal sign on every machine.
        float Read(string word) =>
            float.TryParse(word, CultureInfo.InvariantCulture, out var number)
                ? number
                : throw source.Wrong($"'{word}' is no number", element);
        return text.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var both] => new(Read(both)),
            [var x, var y] => new(Read(x), Read(y)),
            _ => throw source.Wrong($"'{text}' is not two numbers", element),
        };
    }

    private static string Text(XElement element, string setting, string otherwise = "") =>
        (string?)element.Attribute(setting) ?? otherwise;
}
