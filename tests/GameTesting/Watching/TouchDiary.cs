/*
 * Keeps a timed list of touches, Escape presses and notes from callers, which rules search by text
 * and a broken rule prints. In the input stage Listen turns what was pressed or touched into lines
 * through Write, which puts the current location's name before each. _downs holds the fingers that
 * are down, so that a lift can be measured against its start.
 */
using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;

namespace Pelmora.Testing.Watching;

/// <summary>What fingers and keys have done, for whoever has to find out how something broke.</summary>
public sealed class TouchDiary
{
    private const int LinesShown = 20;
    /// <summary>
    /// In shares of the window, as places are: a finger that slides from 0.50 to 0.52 has tapped,
    /// one that slides to 0.60 gets a second line.
    /// </summary>
    private const float FarthestTap = 0.03f;

    private readonly List<(double Time, string Text)> _lines = [];
    private readonly Dictionary<int, (Vector2 Place, double Time)> _downs = [];

    public TouchDiary()
    {
        // After the fingers of the step were read.
        _ = InputState.Current;
        App.Current.During(Stage.Input, Listen);
    }

    private static double Now => App.Current.Clock.UnscaledSeconds;

    public void Write(string line) => _lines.Add((Now, $"{Managers.GetManager<LocationManager>()?.CurrentLocationName}: {line}"));

    /// <summary>When one of these things was last told of; infinitely long ago if it never was.</summary>
    public double LatestOf(string[] things)
    {
        // Lines are added as they happen, so the last match is the latest. The search minds case
        // and covers the whole text, with location and node path; rewording a line can blind the
        // rules that look for it.
        var latest = _lines.FindLastIndex(line => things.Any(line.Text.Contains));
        return latest < 0 ? double.NegativeInfinity : _lines[latest].Time;
    }

    public override string ToString() =>
        string.Join('\n', _lines.TakeLast(LinesShown)
            .Select(line => string.Create(CultureInfo.InvariantCulture, $"{line.Time,7:0.0} {line.Text}")));

    private void Listen()
    {
        var input = InputState.Current;
        if (input.WasPressed("Escape"))
            Write("Escape");
        for (var i = 0; i < input.Touches.Count; i++)
            Listen(input.Touches[i]);
    }

    private void Listen(in Touch touch)
    {
        var place = touch.Position / App.Current.Get<Screen>().Size;
        if (touch.Phase == TouchPhase.Began)
        {
            _downs[touch.Finger] = (place, Now);
            var under = PointerRouter.Current.Find(touch.Position)?.Node.Path ?? "nothing";
            Write(string.Create(CultureInfo.InvariantCulture,
                $"finger {touch.Finger} at {place.X:0.00} {place.Y:0.00} on {under}"));
        }
        else if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled && _downs.Remove(touch.Finger, out var down)
            && Vector2.Distance(down.Place, place) > FarthestTap)
        {
            var seconds = Now - down.Time;
            Write(string.Create(CultureInfo.InvariantCulture,
                $"finger {touch.Finger} goes to {place.X:0.00} {place.Y:0.00} in {seconds:0.0} s"));
        }
    }
}
