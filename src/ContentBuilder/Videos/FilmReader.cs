/*
 * Turns the text of a film script into a Film by running it line by line against one wardrobe, one
 * soundtrack and one stage, which all lines share. Read picks a handler by the first word of a
 * line; the handler takes its words out of the line, and whatever remains is rejected. Two clocks,
 * _now and _end, carry the time from line to line. Sets are read through the same ReadLines, so
 * their lines change the same clocks and the same stage as if they stood in the script itself.
 */
using System.Xml;
using Pelmora.ContentBuilder.Coloring;
using Pelmora.ContentBuilder.Videos.Casting;
using Pelmora.Engine.Animation;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>
/// Reads a film's script. Only spoken lines and waits let time pass, one after another, so nobody is ever interrupted; all
/// other lines begin together with the last of these above them.
/// </summary>
internal sealed class FilmReader
{
    private const float BreathSeconds = 0.7f;
    private const float DropSeconds = 0.25f;
    private const string PenSound = "/sounds/coloring/Coloring_Paint_Crayon";

    private readonly Source _source;
    private readonly Wardrobe _wardrobe;
    private readonly Soundtrack _sound;
    private readonly Stage _stage;
    /// <summary>
    /// Sets that are being read right now, from the outermost to the innermost.
    /// </summary>
    private readonly HashSet<string> _openSets = [];
    /// <summary>
    /// Where the latest spoken line or wait began; _end is where it is over and the next one
    /// begins.
    /// </summary>
    private float _now;
    private float _end;
    private float? _thumbSeconds;

    private FilmReader(Source source)
    {
        (_source, _wardrobe, _sound) = (source, new(source), new(source));
        _stage = new(source, _wardrobe, _sound);
    }

    public static Film Read(Source source)
    {
        var reader = new FilmReader(source);
        reader.ReadLines(source.Path, source.Text);
        // Only Pass moves _end, so it is still 0 when nothing was spoken or waited for. Without a
        // "thumb" line the middle of the film is taken.
        return reader._end > 0
            ? new(reader._stage.Things, reader._sound, reader._end, reader._thumbSeconds ?? reader._end / 2)
            : throw source.Wrong("no time passes in this film; let somebody speak, or wait");
    }

    private void ReadLines(string path, string text)
    {
        foreach (var line in ScriptLine.ReadAll(path, text))
        {
            try
            {
                // Errors without a line number get that of this line. A ContentException that has
                // one goes through unchanged, so a mistake inside a set is reported there and not
                // at the "use" line.
                Read(line);
            }
            catch (Exception exception) when (exception is FormatException or XmlException or ContentException { Line: 0 })
            {
                throw line.Wrong(exception.Message);
            }
        }
    }

    private void Read(ScriptLine line)
    {
        var word = line.Next("a word");
        // The words after the speaker are speech and stay in the line, which is why this branch
        // returns before line.End.
        if (word is [.. var speaker, ':'])
        {
            Pass(_sound.Say(speaker, line.Text, _end) + BreathSeconds);
            return;
        }

        // Taken out before the handlers look at the line, so "after" may stand anywhere behind the
        // first word.
        var start = _now + line.Number("after", 0);
        switch (word)
        {
            case "wait": Pass(line.NextNumbers() is [> 0 and var seconds]
                ? seconds
                : throw line.Wrong("'wait' needs its seconds")); break;
            case "use": Use(line.Next("a set")); break;
            case "props": _wardrobe.AddProps($"/video/props/{line.Next("a file")}.props"); break;
            case "cast": _wardrobe.AddCast($"/video/casts/{line.Next("a file")}.cast"); break;
            case "music": _sound.PlayMusic(line.Next("a score")); break;
            case "sound": _sound.Play(line.Next("a sound"), start, line.Number("for", 0), line.Number("volume", 1)); break;
            case "thumb": _thumbSeconds = start; break;
            case "scene": _stage.BeginScene(line.Next("a backdrop"), start); break;
            case "spray": _stage.Spray(line, start); break;
            case "draw" or "colour": Sketch(line, start, isLine: word == "draw"); break;
            default: Direct(word, line, start); break;
        }

        line.End();
    }

    /// <summary>
    /// The right side is worked out first, so _now gets the old _end. From 0 and 0, "wait 2" gives
    /// 0 and 2, and "wait 3" then gives 2 and 5: lines below it start at 2.
    /// </summary>
    private void Pass(float seconds) => (_now, _end) = (_end, _end + seconds);

    private void Use(string set)
    {
        if (!_openSets.Add(set))
            throw new FormatException($"'{set}' cannot be part of itself");
        ReadLines($"video/sets/{set}.set", _source.ReadText($"/video/sets/{set}.set"));
        // Lets the same set be used again later; only a use from within itself is refused.
        _openSets.Remove(set);
    }

    /// <summary>The lines that can be about several things at once.</summary>
    private void Direct(string word, ScriptLine line, float start)
    {
        var names = line.Next("a thing").Split(',');
        var lag = line.Number("lag", 0);
        var act = word is "put" or "pop" ? _stage.Put(line, pops: word == "pop") : ByName(word switch
        {
            "move" => Motions.Move(line),
            "drop" => Drop,
            "swap" => Swap(line.Next("a picture").Split(','), line.Words("tint")),
            "play" => Play(line.Next("a movement").Split(',')),
            _ => Motions.Rhythm(word, line) ?? throw line.Wrong($"'{word}' is nothing that a film can do"),
        });
        // With a start of 2 and a lag of 0.5, three things act at 2, 2.5 and 3.
        foreach (var (i, name) in names.Index())
            act(name, i, start + i * lag);
    }

    private Action<string, int, float> ByName(Action<Thing, int, float> act) =>
        (name, i, start) => act(_stage.Find(name), i, start);

    private static void Drop(Thing thing, int number, float start)
    {
        // The thing shrinks to nothing before it ends: dropped at 3, it is gone at 3.25.
        thing.Scale.MoveTo(0, new(start, DropSeconds, Ease.In));
        thing.End = start + DropSeconds;
    }

    private Action<Thing, int, float> Swap(string[] pictures, string[] tints) =>
        (thing, i, start) => thing.Show(start, _wardrobe.Find(Motions.Pick(pictures, i), Motions.Pick(tints, i, "")));

    private static Action<Thing, int, float> Play(string[] movements) => (thing, i, start) =>
    {
        var (figure, name) = (thing.FigureAt(start), Motions.Pick(movements, i));
        // Without a figure the lookup gives null too and throws before Show is called, so Show
        // never gets a missing figure.
        thing.Show(start, figure!, figure?.Find(name) ?? throw new FormatException($"it has no movement '{name}'"));
    };

    private void Sketch(ScriptLine line, float start, bool isLine)
    {
        var thing = _stage.Find(line.Next("a drawing"));
        var sketch = thing.Sketch ?? throw line.Wrong("only what was put as a 'drawing' can be drawn");
        // The part numbers must follow the drawing's name directly, since reading stops at the
        // first word that is no number.
        var parts = Array.ConvertAll(line.NextNumbers(), number => (int)number);
        var tint = line.Words("tint").FirstOrDefault();
        var color = tint == null ? Pen.Ink : Wardrobe.ColorOf(tint);
        var when = new Timing(start, line.Positive("for", 1));
        // "width" is taken only for "draw" and "at" only for "colour"; on the other kind of line
        // they are left over and line.End rejects them.
        var way = isLine
            ? sketch.Draw(parts, color, line.Positive("width", Pen.Width), when)
            : sketch.Color([.. Motions.Points(line, "at").Select(point => new SKPoint(point.X, point.Y))], color, when);
        if (line.Words("with") is not [var pen])
            return;
        _stage.LeadPen(_wardrobe.Find(pen, tint ?? "Grape"), thing, way, when);
        _sound.Play(PenSound, start, when.Seconds, volume: 0.4f);
    }
}
