/*
 * Turns a script line into changes over time on a thing's tracks. Move and Rhythm read the line
 * once and give back an action, which is then called with a thing, its number and its start, so
 * that one line can serve several things. Pick deals the line's values out by that number, and Arc
 * shapes throws and hops.
 */
using System.Numerics;
using Pelmora.ContentBuilder.Videos.Casting;
using Pelmora.Engine.Animation;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>
/// Reads what a line makes things do. What it gives is told each thing, its number in the line, and when it sets off.
/// </summary>
internal static class Motions
{
    public static Action<Thing, int, float> Move(ScriptLine line)
    {
        var (to, by, size, turn) = (Points(line, "to"), Points(line, "by"), line.Numbers("size"), line.Numbers("turn"));
        var (wide, tall, opacity, arc) =
            (line.Numbers("wide"), line.Numbers("tall"), line.Numbers("opacity"), line.Number("arc", 0));
        var seconds = line.Positive("for", 0.6f);
        // A word that equals the lower-case name of an Ease chooses it. Without one, a throw goes
        // at an even pace, because its height below follows even time too.
        var ease = Enum.GetValues<Ease>()
            .FirstOrDefault(ease => line.Has(ease.ToString().ToLowerInvariant()), arc == 0 ? Ease.Smooth : Ease.Linear);
        return (thing, i, start) =>
        {
            var when = new Timing(start, seconds, ease);
            if (to.Length > 0)
            {
                thing.X.MoveTo(Pick(to, i).X, when);
                thing.Y.MoveTo(Pick(to, i).Y, when);
            }

            thing.X.MoveBy(Pick(by, i).X, when);
            thing.Y.MoveBy(Pick(by, i).Y, when);
            // The height is 0 at both ends and the full arc halfway. Holding the share at 1 keeps
            // the thing from sinking on after it has landed.
            thing.Lift.Add(start, passed => arc * Arc(MathF.Min(1, passed / seconds)));
            foreach (var (track, values, unit) in new[] { (thing.Scale, size, thing.Size), (thing.Turn, turn, 1),
                (thing.Wide, wide, 1), (thing.Tall, tall, 1), (thing.Opacity, opacity, 1) })
            {
                // A track without values in the line is left alone. 'size' is in the film's
                // measure but Scale is a factor: size 300 for a thing of 200 gives 1.5.
                if (values.Length > 0)
                    track.MoveTo(Pick(values, i) / unit, when);
            }
        };
    }

    /// <summary>None for a word that is no rhythm.</summary>
    public static Action<Thing, int, float>? Rhythm(string word, ScriptLine line)
    {
        if (word is not ("sway" or "bob" or "hop" or "shake" or "pulse" or "squash" or "spin" or "circle"))
            return null;
        var amounts = line.NextNumbers() is { Length: > 0 } numbers
            ? numbers
            : throw new FormatException($"'{word}' needs to know how far");
        var (amount, every, degrees) = (amounts[0], line.Positive("every", 1), word == "circle" ? line.Numbers("from") : []);
        // It ends where it began, so that nothing jumps.
        var rounds = MathF.Max(1, MathF.Round(line.Positive("for", float.PositiveInfinity) / every));
        return (thing, i, start) =>
        {
            // Time stops at the last whole round: 'for' 2.3 and 'every' 0.5 make 4.6, thus 5
            // rounds, and the thing rests after 2.5 seconds. Without 'for' the rounds are
            // infinite.
            void Play(Track track, Func<float, float> offset) =>
                track.Add(start, passed => offset(MathF.Min(rounds, passed / every)));
            float Wave(float round) => amount * MathF.Sin(round * MathF.Tau);

            switch (word)
            {
                case "sway": Play(thing.Turn, Wave); break;
                case "bob": Play(thing.Y, Wave); break;
                case "shake": Play(thing.X, Wave); break;
                case "pulse": Play(thing.Scale, Wave); break;
                case "hop": Play(thing.Lift, round => amount * Arc(round % 1)); break;
                case "spin": Play(thing.Turn, round => amount * round); break;
                case "squash":
                    Play(thing.Wide, Wave);
                    Play(thing.Tall, round => -Wave(round));
                    break;
                default:
                    // The last number is the reach up and down, so one number gives a circle and
                    // two an ellipse. 'from' 0 180 sets two things opposite each other.
                    Play(thing.X, round => amount * MathF.Cos((round + Pick(degrees, i) / 360) * MathF.Tau));
                    Play(thing.Y, round => amounts[^1] * MathF.Sin((round + Pick(degrees, i) / 360) * MathF.Tau));
                    break;
            }
        };
    }

    public static Vector2[] Points(ScriptLine line, string setting) =>
        [.. line.Numbers(setting, inGroupsOf: 2).Chunk(2).Select(pair => new Vector2(pair))];

    /// <summary>Several things in a line take turns with the values that it has.</summary>
    public static T Pick<T>(T[] values, int number, T otherwise) =>
        values.Length == 0 ? otherwise : values[number % values.Length];

    /// <summary>
    /// Without values, numbers and points come out as zero, so a missing 'by' moves nothing.
    /// </summary>
    public static T Pick<T>(T[] values, int number) => Pick(values, number, default!);

    /// <summary>Up to 1 and down again, as what is thrown.</summary>
    public static float Arc(float share) => 4 * share * (1 - share);
}
