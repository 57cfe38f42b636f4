/*
 * Keeps the things of a film in one list from back to front, and names for those that later lines
 * can call on. BeginScene lets the old scene end and lays a backdrop, Put adds named things, and
 * Spray and LeadPen add nameless ones with their movements. BeginScene has to come before Put for
 * the same moment, because FadeWithScene compares each start with the one noted there. Things in
 * front outlast a change of scene.
 */
using System.Numerics;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Videos.Casting;
using Pelmora.Engine.Animation;
using SkiaSharp;
using static Pelmora.ContentBuilder.Videos.Motions;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>The things of a film, and the lines that bring them in.</summary>
internal sealed class Stage(Source source, Wardrobe wardrobe, Soundtrack sound)
{
    private const float SceneFadeSeconds = 0.4f;
    private const float PopSeconds = 0.4f;
    private const float PenSize = 190;
    private const float PenDegrees = 212;
    private const float PenFadeSeconds = 0.12f;

    private static readonly SKRect ShadowArea = new(-0.55f, -0.1f, 0.55f, 0.08f);
    private static readonly Artwork Shadow = new(ShadowArea, Artwork.Painting(new(-1, -1, 1, 1), canvas =>
    {
        using var soft = SKShader.CreateRadialGradient(default, 1, [ToyColor.Plum.WithAlpha(70), ToyColor.Plum.WithAlpha(0)],
            [0.45f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = soft };
        canvas.DrawCircle(0, 0, 1, paint);
    }));

    private readonly List<Thing> _things = [];
    private readonly Dictionary<string, Thing> _named = [];
    /// <summary>
    /// The fixed seed makes a film come out the same each time. The specks share it, so one more of
    /// them changes all that follow.
    /// </summary>
    private readonly Random _chance = new(1);
    /// <summary>
    /// With -1, a start of 0 or later matches no scene until one has begun.
    /// </summary>
    private float _sceneStart = -1;

    /// <summary>From back to front.</summary>
    public IReadOnlyList<Thing> Things => [.. _things.OrderBy(thing => thing.IsInFront)];

    public Thing Find(string name) =>
        _named.GetValueOrDefault(name) ?? throw new FormatException($"there is no '{name}' on the stage");

    /// <summary>A new backdrop fades in over the scene before, and so does all that is put at the same moment.</summary>
    public void BeginScene(string backdrop, float start)
    {
        // The old things stay while the new backdrop fades in, or it would come up over nothing.
        // What ends sooner keeps its end.
        foreach (var gone in _things.Where(thing => !thing.IsInFront))
            gone.End = MathF.Min(gone.End, start + SceneFadeSeconds);
        foreach (var name in _named.Keys.Where(name => !_named[name].IsInFront).ToArray())
            _named.Remove(name);
        // Has to be set before FadeWithScene is called below, or the backdrop itself would not
        // fade.
        _sceneStart = start;
        var thing = new Thing(Reel.Width, start) { X = { First = Reel.Width / 2 }, Y = { First = Reel.Height / 2 } };
        thing.Show(start, wardrobe.Find(backdrop));
        FadeWithScene(thing, start);
        // Added at the end, it covers the old scene, and what is put later lies above it. It gets
        // no name, so no line can find it.
        _things.Add(thing);
    }

    public Action<string, int, float> Put(ScriptLine line, bool pops)
    {
        var (pictures, tints, drawing) = (line.Words("as"), line.Words("tint"), line.Words("drawing"));
        // Both are looked up now and not when the action runs, so they must be on the stage
        // already. Of several words only the first counts.
        var (parent, behind) =
            (line.Words("on").Select(Find).FirstOrDefault(), line.Words("behind").Select(Find).FirstOrDefault());
        var (at, pivot, sizes, turns) = (Points(line, "at"), Points(line, "pivot"), line.Numbers("size"), line.Numbers("turn"));
        var (wide, tall, opacity) = (line.Number("wide", 1), line.Number("tall", 1), line.Number("opacity", 1));
        var (stands, isInFront, isQuiet) = (line.Has("stands"), line.Has("front"), line.Has("quiet"));
        if (Array.Exists(sizes, size => size <= 0))
            throw new FormatException("'size' must be more than 0");
        return (name, i, start) =>
        {
            // Without 'as', the name of the thing is also that of its picture.
            var picture = Pick(pictures, i, name);
            var figure = drawing.Length > 0 || picture == "nothing" ? null : wardrobe.Find(picture, Pick(tints, i, ""));
            // The bottom of the first pose becomes the pivot, unless the line gives one, so that
            // 'at' tells where the feet stand.
            var foot = stands ? figure?.Movements[0].Poses[0].Bounds.Bottom
                ?? throw new FormatException("only a picture can stand") : 0;
            var thing = new Thing(Pick(sizes, i, figure?.Size ?? 1), start)
            {
                Parent = parent,
                Pivot = Pick(pivot, i, new(0, foot)),
                IsInFront = isInFront || parent?.IsInFront == true,
                Shadow = stands ? Shadow : null,
                Sketch = drawing is [var file] ? new(source, file + ".xml") : null,
                Voice = seconds => sound.MouthOf(name, seconds),
            };
            (thing.X.First, thing.Y.First, thing.Turn.First) = (Pick(at, i).X, Pick(at, i).Y, Pick(turns, i));
            (thing.Wide.First, thing.Tall.First, thing.Opacity.First) = (wide, tall, opacity);
            if (figure != null)
                thing.Show(start, figure);
            // The opacity has to be set by now, since FadeWithScene takes the one it finds as its
            // goal. What pops does not fade in as well.
            if (pops)
                Pop(thing, start, isQuiet);
            else if (parent == null)
                FadeWithScene(thing, start);
            // A name that is put again means the newer thing from here on.
            _named[name] = thing;
            Add(thing, behind);
        };
    }

    /// <summary>Many small pictures that fly from one place to another, or apart.</summary>
    public void Spray(ScriptLine line, float start)
    {
        var (pictures, tints, behind) =
            (line.Next("a picture").Split(','), line.Words("tint"), line.Words("behind").Select(Find).FirstOrDefault());
        var from = Pick(Points(line, "at"), 0);
        var (to, over, spread) = (Pick(Points(line, "to"), 0, from), Pick(Points(line, "over"), 0), line.Number("spread", 0));
        var (count, size, seconds) = ((int)line.Positive("count", 12), line.Positive("size", 40), line.Number("for", 0));
        var (life, arc, turn) = (line.Positive("life", 1), line.Number("arc", 0), line.Number("turn", 0));
        for (var i = 0; i < count; i++)
        {
            // The starts are spread evenly over 'for': 4 specks in 2 seconds set off at 0, 0.5, 1
            // and 1.5. Without a 'to' of their own they only fly apart, and then Ease.Out is used.
            var when = new Timing(start + seconds * i / count, life, from == to ? Ease.Out : Ease.Linear);
            // 'over' reaches to both sides: 100 20 scatters the starts up to 100 left and right
            // and up to 20 above and below.
            var place = from + over * new Vector2(Between(-1, 1), Between(-1, 1));
            // The golden angle leaves no gaps, however few there are.
            var way = to - from + spread * Between(0.5f, 1) * new Vector2(MathF.Cos(i * 2.4f), MathF.Sin(i * 2.4f));
            var speck = new Thing(size * Between(0.7f, 1.1f), when.Start) { End = when.End, X = { First = place.X },
                Y = { First = place.Y }, Scale = { First = 0 } };
            speck.Show(when.Start, wardrobe.Find(Pick(pictures, i), Pick(tints, i, "")));
            speck.X.MoveBy(way.X, when);
            speck.Y.MoveBy(way.Y, when);
            speck.Lift.Add(when.Start, passed => arc * Arc(passed / life));
            speck.Turn.MoveBy(turn * Between(-1, 1), when);
            // With a life of 1, a speck grows until 0.15 and shrinks from 0.8 on, so it neither
            // appears nor goes at a blow.
            speck.Scale.MoveTo(1, new(when.Start, life * 0.15f));
            speck.Scale.MoveTo(0, new(when.End - life * 0.2f, life * 0.2f));
            Add(speck, behind);
        }
    }

    /// <summary>A pen that goes along a way on a drawing, with the tip that its picture has at the top.</summary>
    public void LeadPen(Figure figure, Thing drawing, SKPoint[] way, Timing when)
    {
        // The pen comes a little early, so that it is in full view when the first stroke appears.
        // TipAfter takes that time off again.
        var start = when.Start - PenFadeSeconds;
        var pen = new Thing(PenSize, start)
        {
            Parent = drawing,
            IsInFront = drawing.IsInFront,
            Pivot = new(0, -0.49f),
            Turn = { First = PenDegrees },
            Opacity = { First = 0 },
        };
        pen.Show(start, figure);
        // The way is in sizes of the drawing, so it is multiplied by that size. The pen's pivot is
        // near the top of its picture, where the tip is, so the tip is what follows the way.
        pen.X.Add(start, passed => TipAfter(passed).X * drawing.Size);
        pen.Y.Add(start, passed => TipAfter(passed).Y * drawing.Size);
        pen.Opacity.MoveTo(1, new(start, PenFadeSeconds));
        pen.Opacity.MoveTo(0, new(when.End, PenFadeSeconds));
        // At the end of the list and in front whenever the drawing is, the pen lies over it. With
        // another IsInFront, Things could sort it beneath.
        _things.Add(pen);

        // Halfway through, a way of 101 points is at point 50. The clamp keeps the pen at the
        // first point while it fades in and at the last while it fades out. The way must not be
        // empty.
        SKPoint TipAfter(float passed) =>
            way[(int)(Math.Clamp((passed - PenFadeSeconds) / when.Seconds, 0, 1) * (way.Length - 1))]
            - new SKPoint(drawing.Pivot.X, drawing.Pivot.Y);
    }

    /// <summary>
    /// Taking the place of the other thing pushes that one up, so the new thing lies right beneath
    /// it and above those put there before.
    /// </summary>
    private void Add(Thing thing, Thing? behind) =>
        _things.Insert(behind == null ? _things.Count : _things.IndexOf(behind), thing);

    private void Pop(Thing thing, float start, bool isQuiet)
    {
        // Scale is a factor, so 1 is the full size that the thing was given.
        thing.Scale.First = 0;
        thing.Scale.MoveTo(1, new(start, PopSeconds, Ease.Back));
        if (!isQuiet)
            sound.Play("Pop", start);
    }

    private void FadeWithScene(Thing thing, float start)
    {
        // The starts must be exactly equal, so both have to come from the same value. At 0 there
        // is no scene before to fade over, and the film opens in full view.
        if (start != _sceneStart || start == 0)
            return;
        // The goal is read before First is cleared. The other way round, the thing would fade to 0
        // and never be seen.
        thing.Opacity.MoveTo(thing.Opacity.First, new(start, SceneFadeSeconds));
        thing.Opacity.First = 0;
    }

    private float Between(float least, float most) => float.Lerp(least, most, _chance.NextSingle());
}
