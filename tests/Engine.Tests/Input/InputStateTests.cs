/*
 * Feeds touches, keys, wheel and mouse grips into InputState and steps a headless app to see what
 * each step makes of them. Feeding only hands the events over; a step then publishes them through
 * Touches, Leading, Pinch and the key queries. How many events are fed before a step therefore
 * decides what is tested: several at once stand for a late frame.
 */
using System.Numerics;
using Pelmora.Engine.Input;

namespace Pelmora.Engine.Tests.Input;

public sealed class InputStateTests
{
    /// <summary>
    /// In the first text a digit is a finger, + puts it down, - lifts it, m moves it, and x takes
    /// the focus away. The second text has a finger and the first letter of its phase for each
    /// touch, with | closing a step. Two quick taps thus need four steps, 0B | 0E | 0B | 0E |,
    /// while moves before a lift leave no step of their own.
    /// </summary>
    [TestCase("0+ 0-", "0B | 0E |", TestName = "A tap between two steps is seen coming and going")]
    [TestCase("0+ 0- 0+ 0-", "0B | 0E | 0B | 0E |", TestName = "A second tap in the same late frame is not lost")]
    [TestCase("0+ 0m 0m 0-", "0B | 0E |", TestName = "Moves run together, in their order")]
    [TestCase("0+ 1+ 1- 0-", "0B1B | 0E1E |", TestName = "Fingers do not wait for each other")]
    [TestCase("0+ x", "0B | 0C |", TestName = "Losing the window takes a finger back")]
    [TestCase("0+ 0- x", "0B | 0E |", TestName = "Losing the window leaves a finished tap alone")]
    public void Fingers(string happens, string seen)
    {
        using var app = new HeadlessApp();
        var input = InputState.Current;
        // Everything is fed before the first step, as if it had come in one frame.
        foreach (var word in happens.Split(' '))
        {
            if (word == "x")
                input.FeedFocusLoss();
            else
                input.Feed(word[0] - '0',
                    word[1] switch { '+' => TouchPhase.Began, '-' => TouchPhase.Ended, _ => TouchPhase.Moved }, new(5, 5));
        }

        var steps = "";
        // Steps once before looking, and stops at the first step without touches. A case must
        // therefore lift its fingers or lose the focus, or the loop would not end.
        for (app.Step(); input.Touches.Count > 0; app.Step())
            steps += string.Concat(input.Touches.Select(touch => $"{touch.Finger}{touch.Phase.ToString()[0]}")) + " | ";

        Assert.That(steps.TrimEnd(), Is.EqualTo(seen));
    }

    /// <summary>
    /// Here each event gets a step of its own, and a bare number lets that many steps pass. Each
    /// word yields one entry: the leading finger with B or E, or - for none. In the first case
    /// finger 0 is still down at the end, but having rested it does not take the lead back, hence
    /// the -.
    /// </summary>
    [TestCase("0+ 30 1+ 1m 1- 1", "0B 0 1B 1 1E -", TestName = "A finger that only rests leads no more when another comes")]
    [TestCase("0+ 0m 1+ 0m 1m 0m 1- 0-", "0B 0 0 0 0 0 0 0E", TestName = "One that moves keeps the lead")]
    [TestCase("0+ 1+ 0- 1", "0B 0 0E 1B", TestName = "The next one leads when the first is gone")]
    [TestCase("0+ 30 1+ 1- 0m", "0B 0 1B 1E 0B", TestName = "One that has rested leads again when it moves")]
    public void Leading(string happens, string leading)
    {
        using var app = new HeadlessApp();
        var (input, x, seen) = (InputState.Current, 0, new List<string>());
        foreach (var word in happens.Split(' '))
        {
            // The second character tells events from numbers: 30 has two characters as well, but
            // ends in a digit. Every event lies 20 further right than the one before, so that a
            // move really moves.
            if (word.Length == 2 && !char.IsDigit(word[1]))
                input.Feed(word[0] - '0',
                    word[1] switch { '+' => TouchPhase.Began, '-' => TouchPhase.Ended, _ => TouchPhase.Moved }, new(x += 20, 5));
            app.Step(word.Length == 2 && !char.IsDigit(word[1]) ? 1 : int.Parse(word));
            seen.Add(input.Leading is not { } touch
                ? "-"
                : $"{touch.Finger}{touch.Phase switch { TouchPhase.Began => "B", TouchPhase.Ended => "E", _ => "" }}");
        }

        Assert.That(string.Join(' ', seen), Is.EqualTo(leading));
    }

    [Test]
    public void LateFrameKeepsTheStrokesPace()
    {
        using var app = new HeadlessApp();
        var input = InputState.Current;
        // The times fall in the middle of four successive sixtieths, so that each step takes one
        // place. Without them the moves would run together.
        for (var sixtieth = 0; sixtieth < 4; sixtieth++)
            input.Feed(0, sixtieth == 0 ? TouchPhase.Began : TouchPhase.Moved, new(sixtieth * 10, 0), (sixtieth + 0.5) / 60);

        var places = new List<float>();
        for (var step = 0; step < 4; step++)
        {
            app.Step();
            places.Add(input.Touches[0].Position.X);
        }

        Assert.That(places, Is.EqualTo(new float[] { 0, 10, 20, 30 }));
    }

    [Test]
    public void KeyPressedAndReleasedBetweenStepsIsBoth()
    {
        using var app = new HeadlessApp();
        var input = InputState.Current;
        input.FeedKey("Space", true);
        input.FeedKey("Space", false);
        app.Step();
        // A press and a release within one step both count, though the key is up again when anyone
        // looks.
        Assert.That((input.WasPressed("Space"), input.WasReleased("Space"), input.IsDown("Space")),
            Is.EqualTo((true, true, false)));

        input.FeedKey("A", true);
        // No release is fed for A; losing the focus has to let go of it.
        input.FeedFocusLoss();
        app.Step(2);
        Assert.That(input.IsDown("A"), Is.False);
    }

    /// <summary>
    /// Two notches of the wheel multiply to 1.2 * 1.2 = 1.44. The other numbers fit an arm of 200
    /// to the right of the center, to which the drag is added: 200 more doubles it, and (-200, 200)
    /// turns it to (0, 200), a quarter turn at the same length.
    /// </summary>
    [TestCase("wheel", 1.44f, 0, 0)]
    [TestCase("spread", 2, 0, 0)]
    [TestCase("turn", 1, 90, 0)]
    [TestCase("pan", 1, 0, 300)]
    public void MouseStandsForTwoFingers(string what, float zoomed, float turned, float moved)
    {
        using var app = new HeadlessApp();
        var input = InputState.Current;
        var at = new Vector2(1000, 700);
        input.FeedPointer(at);
        if (what == "wheel")
        {
            input.FeedWheel(new(0, 2));
        }
        else
        {
            var to = at + (what switch { "spread" => new Vector2(200, 0), "turn" => new(-200, 200), _ => new(300, 0) });
            input.FeedGrip(TouchPhase.Began, at, what != "pan");
            // A step after each of the first two phases keeps them apart. The last is left to the
            // loop below, which looks before it steps.
            app.Step();
            input.FeedGrip(TouchPhase.Moved, to, what != "pan");
            app.Step();
            input.FeedGrip(TouchPhase.Ended, to, what != "pan");
        }

        var (zoom, turn, phases) = (1f, 0f, "");
        var center = at;
        // What a grip moved is in the last step's pinch.
        for (var step = 0; step < 60; step++)
        {
            if (input.Pinch is { } pinch)
            {
                // A pinch holds only the change of its own step, so zooms are multiplied and turns
                // added up.
                zoom *= pinch.Zoom;
                turn += pinch.TurnDegrees;
                center = pinch.Center;
                phases += pinch.Phase.ToString()[0];
            }

            app.Step();
        }

        Assert.That(zoom, Is.EqualTo(zoomed).Within(0.001f));
        Assert.That(turn, Is.EqualTo(turned).Within(0.01f));
        Assert.That(center.X - at.X, Is.EqualTo(moved).Within(0.01f));
        Assert.That(phases, Does.EndWith("E"));
        Assert.That(input.Touches, Is.Empty);
    }
}
