/*
 * Turns the names used in a film into figures. AddProps and AddCast only register a maker under
 * each name; Find runs the maker at the first request and keeps the figure by name and tint, so
 * that later requests share it. A name without a maker is looked for in the pack if it begins with
 * a letter from a to z. Add the files before looking up their names, because a maker registered
 * later does not replace a figure that is already kept.
 */
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Videos.Casting;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>
/// The pictures that a film can name: its props, the toys of its casts, and with a small letter those of the pack.
/// </summary>
internal sealed class Wardrobe(Source source)
{
    /// <summary>
    /// Side of the square, in pixels, in which a pack drawing is drawn before its edges are
    /// measured.
    /// </summary>
    private const int PackPixels = 512;
    private const float PackSize = 200;

    /// <summary>Every prop can be filled with "url(#Sun)" and the like.</summary>
    private static readonly string ToyGradients = string.Concat(ToyColor.Names.Select(name =>
        $"""<linearGradient id="{name}" x2="0" y2="1"><stop stop-color="{Hex(ToyColor.Find(name)!.Top)}"/><stop offset="1" stop-color="{Hex(ToyColor.Find(name)!.Bottom)}"/></linearGradient>"""));

    /// <summary>
    /// A name that is registered again gets the later maker.
    /// </summary>
    private readonly Dictionary<string, Func<Figure>> _makers = [];
    /// <summary>
    /// An empty tint stands for the figure in its own colours.
    /// </summary>
    private readonly Dictionary<(string Name, string Tint), Figure> _figures = [];

    /// <summary>"Sun", or "FFB21C".</summary>
    public static SKColor ColorOf(string word) =>
        ToyColor.Find(word)?.Bottom
        ?? (SKColor.TryParse(word, out var color) ? color : throw new FormatException($"'{word}' is no colour"));

    public void AddProps(string file)
    {
        var props = XElement.Parse(source.ReadText(file));
        // Each prop is read later as a drawing of its own, so the gradients and the file's own
        // defs go along with every one.
        var shared = ToyGradients + string.Concat(props.Elements("defs").Elements());
        foreach (var prop in props.Elements("Prop"))
            _makers[(string?)prop.Attribute("name") ?? ""] = () => ReadProp(prop, shared);
    }

    public void AddCast(string file)
    {
        // The file is read now for the names of its actors; the takes of an actor are gathered
        // only when Find asks for it.
        foreach (var actor in CastBuilder.ActorsIn(file, source.ReadText(file)))
            _makers[actor] = () => ReadActor(CastBuilder.TakesOf(actor, source, file));
    }

    public Figure Find(string name, string tint = "")
    {
        if (_figures.TryGetValue((name, tint), out var known))
            return known;
        // A tinted figure is made from the plain one, which this inner Find keeps too: asking for
        // "Ball" in "Sun" leaves two entries. If making fails, nothing is kept under that key.
        return _figures[(name, tint)] = tint.Length > 0 ? Tint(Find(name), ColorOf(tint))
            : _makers.TryGetValue(name, out var make) ? make()
            : name is [>= 'a' and <= 'z', ..] ? ReadPack(name)
            : throw new FormatException($"there is no prop or toy '{name}'");
    }

    /// <summary>
    /// The mask drops the alpha, and X6 keeps leading zeros: 0xFF00B21C becomes #00B21C.
    /// </summary>
    private static string Hex(SKColor color) => $"#{(uint)color & 0xFFFFFF:X6}";

    private static Figure Tint(Figure figure, SKColor color) => new(figure.Size,
        [.. figure.Movements.Select(
            movement => movement with { Poses = [.. movement.Poses.Select(pose => pose.Tinted(color))] })]);

    private static Figure ReadActor(Take[] takes)
    {
        // The first pose of the first take is the measure for all: it sets the figure's size, and
        // every other pose is placed relative to it. That take also becomes Movements[0], which
        // Thing plays when no movement is given.
        var rest = AreaOf(takes[0].Poses[0]);
        return new(MathF.Max(rest.Width, rest.Height),
            [.. takes.Select(take => new Movement(take.Name, take.Loops, [.. take.Poses.Select(Read)]))]);

        static SKRect AreaOf(Pose pose) => new(pose.Left, pose.Top, pose.Right, pose.Bottom);

        Artwork Read(Pose pose) => new(Artwork.Within(rest, AreaOf(pose)), (width, height) =>
        {
            // Decoded inside the function, so the figure holds no open bitmap.
            using var photo = SKBitmap.Decode(pose.Photo);
            return Scaling.Shrink(photo, width, height);
        })
        {
            Recipe = BuildCache.HashOf(pose.Photo),
        };
    }

    private Figure ReadProp(XElement prop, string shared)
    {
        // Takes exactly two numbers, both above zero: "200 100" passes, while "200" and "200 0"
        // throw.
        if (Coloring.ShapeReader.Numbers((string?)prop.Attribute("size") ?? "") is not [> 0 and var width, > 0 and var height])
            throw new FormatException($"the prop '{(string?)prop.Attribute("name")}' needs a 'size', as in size=\"200 100\"");
        var area = SKRect.Create(width, height);
        var svg =
            $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}"><defs>{shared}</defs>{string.Concat(prop.Elements())}</svg>""";
        // Not disposed here, because the painting function below still draws from it after this
        // method has returned.
        var drawing = SvgDrawing.Read(source, svg);
        return new(MathF.Max(width, height),
            new Artwork(Artwork.Within(area, area),
                Artwork.Painting(area, canvas => drawing.DrawInto(canvas, area))) { Recipe = svg });
    }

    /// <summary>Without its empty edges, so that its size and its foot are what one sees.</summary>
    private Figure ReadPack(string name)
    {
        var svg = source.ReadText("pack:" + name);
        var packed = BuildCache.KeepPiece(typeof(Wardrobe), [svg], () =>
        {
            using var drawing = SvgDrawing.Read(source, svg, isPack: true);
            using var drawn = drawing.Draw(PackPixels, PackPixels);
            return PictureFile.Exact(drawn);
        });
        // Opened only to measure the shape. It is gone when the method ends, so the function below
        // decodes the same bytes again.
        using var picture = SKBitmap.Decode(packed);
        var shape = Sticker.BoundsOf(picture);
        // The picture gets a margin of 4 pixels on each side, but is placed relative to the bare
        // shape: a shape from 100 to 300 gives an area from 96 to 304.
        var area = SKRect.Inflate(shape, 4, 4);
        return new(PackSize, new Artwork(Artwork.Within(shape, area), (width, height) =>
        {
            using var whole = SKBitmap.Decode(packed);
            using var part = Artwork.Painting(area, canvas => canvas.DrawBitmap(whole, 0, 0, SKSamplingOptions.Default))(
                (int)area.Width, (int)area.Height);
            return Scaling.Shrink(part, width, height);
        })
        {
            Recipe = svg,
        });
    }
}
