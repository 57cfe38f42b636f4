/*
 * Feeds scripted touches to InputManager and compares the joined record of what its listeners
 * heard with an expected text. The test class is itself the listener for drags, swipes, pinches
 * and turns; Begin registers it together with functions for down, tap and up. Play turns a script
 * into touches at given game steps, and its last step lets the manager see the final one. Other
 * tests cover the report of inactivity and Touchable, whose action writes to the same record.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class InputTests : IDragListener, ISwipeListener, IPinchListener, IRotateListener
{
    private readonly List<string> _heard = [];
    private HeadlessGame _game = null!;
    private InputManager _input = null!;

    private string Heard => string.Join(", ", _heard);

    [SetUp]
    public void Begin()
    {
        _heard.Clear();
        _game = new();
        _input = _game.Add<InputManager>();
        _input.UpdateWhenStationary = false;
        _input.AddDownListener(at => _heard.Add($"down {at.X}"));
        _input.AddTapListener(at => _heard.Add($"tap {at.X}"));
        _input.AddUpListener(at => _heard.Add($"up {at.X}"));
        _input.AddDragListener(this);
        _input.AddSwipeListener(this);
        _input.AddPinchListener(this);
        _input.AddRotationListener(this);
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// Sixty steps are a second. Six steps and a shift of 10 still make a tap, 30 steps are too
    /// long, and a finger that went to 150 and came back to 110 counts as dragged, with a last
    /// delta of 110 - 150 = -40.
    /// </summary>
    [TestCase("0 +100; 6 -110", "down 100, tap 110, up 110", TestName = "A short touch taps")]
    [TestCase("0 +100; 3 150; 9 110; 12 -110", "down 100, drag from 100, drag -40, drop 110, up 110",
        TestName = "One that has only come back does not")]
    [TestCase("0 +100; 30 -110", "down 100, up 110", TestName = "A long one does not")]
    [TestCase("0 +100; 5 130; 9 150; 40 -150", "down 100, drag from 100, drag 20, drop 150, up 150",
        TestName = "A finger that moves drags from where it went down")]
    [TestCase("0 +100; 3 200; 6 300; 9 -400", "down 100, drag from 100, drag 100, swipe 100 to 400, drop 400, up 400",
        TestName = "A quick one swipes")]
    [TestCase("0 +100; 5 200; 9 x200", "down 100, drag from 100, drop 200, up 200",
        TestName = "A lost finger drops what it drags")]
    public void OneFinger(string script, string heard)
    {
        Play(script);
        Assert.That(Heard, Is.EqualTo(heard));
    }

    [TestCase(false, "down 100, tap 100, up 100", TestName = "Small children press for two seconds to tap")]
    [TestCase(true, "down 100, up 100", TestName = "Who has carried something for so long has not tapped it")]
    public void LongPress(bool holds, string heard)
    {
        _input.TapTimeDelta = 3;
        // Hold is called from the down listener, so the finger holds something from its first
        // moment, and letting go is no tap even within the limit of 3 seconds.
        if (holds)
            _input.AddDownListener(_ => _input.Hold());
        Play("0 +100; 120 -100");
        Assert.That(Heard, Is.EqualTo(heard));
    }

    [Test]
    public void WhatBeginsOnTheInterfaceStaysThere()
    {
        var canvas = new Node("Canvas");
        canvas.Add<Canvas>();
        var panel = new Node("Panel", canvas);
        panel.UseBox().Size = new(200, 4000);
        panel.Add<Image>();
        _game.Step();

        var middle = _game.App.Get<Engine.Drawing.Screen>().Width / 2;
        // Begins on the panel and ends 400 to the side, outside it: where a touch begins decides
        // who gets it. The next one begins at 10, beside the panel, and is heard.
        Play($"0 +{middle}; 5 {middle + 400}; 9 -{middle + 400}");
        Assert.That(Heard, Is.Empty);
        Play("0 +10; 3 -10");
        Assert.That(Heard, Is.EqualTo("down 10, tap 10, up 10"));
    }

    /// <summary>
    /// In the first case the second finger gives a bare tap, with no down or up, as the drag goes
    /// on under it. Where the second finger takes over, the first is ended with an up at its last
    /// place; if it comes back, it starts with a down where it then is, such as 130 and not 100.
    /// </summary>
    [TestCase("0 +100; 5 200; 9 b+500; 12 b-500; 15 300; 40 -300", "down 100, drag from 100, tap 500, drag 100, drop 300, up 300",
        TestName = "What one finger drags is not taken away by another that brushes the screen")]
    [TestCase("0 +100; 20 b+500; 25 b600; 40 b-600; 50 -100", "down 100, up 100, down 500, drag from 500, drop 600, up 600",
        TestName = "A finger that only rests yields to the next")]
    [TestCase("0 +100; 30 b+500; 33 b-500; 40 130; 45 160; 60 -160",
        "down 100, up 100, down 500, tap 500, up 500, down 130, drag from 130, drop 160, up 160",
        TestName = "It goes on when the next was only a brush")]
    [TestCase("0 +100; 5 200; 40 b+500; 45 b600; 50 260; 55 b-600; 60 300; 65 350; 80 -350",
        "down 100, drag from 100, drop 200, up 200, down 500, drag from 500, drop 600, up 600, down 300, drag from 300, drop 350, up 350",
        TestName = "One that has paused on its way goes on after a palm has swept over the screen")]
    [TestCase("0 +100; 30 b+500; 35 b600; 40 b-600; 50 130; 55 160; 60 -160",
        "down 100, up 100, down 500, drag from 500, drop 600, up 600",
        TestName = "A palm that has only lain there does not draw when it moves")]
    [TestCase("0 +100; 0 b+500; 5 200; 5 b600; 20 b-600; 21 -200", "down 100, drag from 100, drop 200, up 200",
        TestName = "Of two fingers that take hold together the first one counts")]
    [TestCase("0 +100; 6 b+500; 9 -100; 15 +100; 18 b-500; 24 -100",
        "down 100, tap 100, up 100, down 500, tap 500, up 500, down 100, tap 100, up 100", TestName = "Two hands can drum")]
    public void TwoFingers(string script, string heard)
    {
        Play(script);
        Assert.That(Heard, Is.EqualTo(heard));
    }

    /// <summary>
    /// Hold keeps the finger's claim, so the second one is not heard. With untilPinch the first
    /// finger's drag is dropped before the pinch starts, at a distance of 500 - 200 = 300.
    /// </summary>
    [TestCase("0 +100; 200 b+500; 220 b600; 250 b-600; 300 -100", false, "down 100, up 100", TestName = "However still it is")]
    [TestCase("0 +100; 5 200; 9 b+500; 20 b600; 40 b-600; 50 -200", false, "down 100, drag from 100, drop 200, up 200",
        TestName = "Though another finger would pinch")]
    [TestCase("0 +100; 5 200; 9 b+500; 20 -200; 40 b-500", true,
        "down 100, drag from 100, drop 200, up 200, pinch from 300, turn from 300, pinched, turned",
        TestName = "Until two fingers stretch it")]
    public void WhatIsInTheHandStaysThere(string script, bool untilPinch, string heard)
    {
        _input.SetMultiTouchActive(true);
        _input.AddDownListener(_ => _input.Hold(untilPinch));
        Play(script);
        Assert.That(Heard, Is.EqualTo(heard));
    }

    [TestCase("0 +100; 60 b+500; 63 b-500; 99 -100", "down 100, up 100, down 500, tap 500, up 500",
        TestName = "What only lies at the side may be a thumb")]
    [TestCase("0 +100; 5 130; 60 b+500; 63 b-500; 99 -130", "down 100, drag from 100, tap 500, drop 130, up 130",
        TestName = "A finger that has moved there points")]
    public void Pointing(string script, string heard)
    {
        // HoldPointer is called again on each update. It helps a finger that has moved, here from
        // 100 to 130, which keeps its drag while the other taps; a finger that has not moved
        // yields.
        _input.AddUpdateListener(_ => _input.HoldPointer());
        Play(script);
        Assert.That(Heard, Is.EqualTo(heard));
    }

    /// <summary>
    /// The place stays at 600 after the second finger is lifted, and does not go back to the
    /// resting one at 100.
    /// </summary>
    [TestCase("0 +100; 60 b+500; 70 b600", false, 600, TestName = "It is not the thumb that rests on the screen")]
    [TestCase("0 +100; 60 b+500; 70 b600; 80 b-600", false, 600, TestName = "Nor when the other finger is gone")]
    [TestCase("0 +100; 60 b+500; 70 b600", true, 100, TestName = "One that holds something may lie still")]
    public void WhereTheFingerIs(string script, bool holds, float place)
    {
        if (holds)
            _input.AddDownListener(_ => _input.Hold());
        Play(script);
        Assert.That(_input.ActiveTouchPosition.X, Is.EqualTo(place));
    }

    /// <summary>
    /// The distances come from both fingers: 500 - 200 = 300 at the start, 500 - 100 = 400 after
    /// the move. In the last case the first finger has rested for 70 steps when the second lands,
    /// against 9 steps in the others, and a plain drag comes instead of a pinch.
    /// </summary>
    [TestCase("0 +100; 5 200; 9 b+500; 14 100; 40 b-500; 41 -100",
        "down 100, drag from 100, drop 200, up 200, pinch from 300, turn from 300, turn, pinch to 400, pinched, turned",
        TestName = "Two fingers pinch where that is wanted")]
    [TestCase("0 +100; 9 b+500; 20 b501; 41 b-501; 42 -100",
        "down 100, up 100, pinch from 400, turn from 400, turn, pinch to 401, pinched, turned",
        TestName = "However slow they are")]
    [TestCase("0 +100; 70 b+500; 75 b600; 90 b-600; 99 -100", "down 100, up 100, down 500, drag from 500, drop 600, up 600",
        TestName = "A thumb that holds the screen does not pinch")]
    public void Pinches(string script, string heard)
    {
        _input.SetMultiTouchActive(true);
        Play(script);
        Assert.That(Heard, Is.EqualTo(heard));
    }

    [Test]
    public void NobodyTouchesAnything()
    {
        var seconds = new List<float>();
        Signal.AddListener(SignalType.GameInactvity, seconds.Add);
        // 15 and 19 seconds are together more than 20, but the touch between them starts the count
        // anew. After 19 + 22 = 41 seconds there are two reports, each of about 20, so the count
        // also starts anew after a report.
        _game.Advance(15);
        Play("0 +1; 1 -1");
        _game.Advance(19);
        Assert.That(seconds, Is.Empty);
        _game.Advance(22);
        Assert.That(seconds, Has.Count.EqualTo(2).And.All.InRange(20, 20.1f));
    }

    [TestCase(false, "done", TestName = "Without a bounce a touchable acts at once")]
    [TestCase(true, "", TestName = "With a bounce it acts when it is flattest")]
    public void TouchablesAct(bool bounces, string atOnce)
    {
        var drum = new Node("Drum") { LocalScale = new(2) };
        var touchable = drum.Add<Touchable>();
        (touchable.Bounce, touchable.BounceObj) = (bounces, drum);
        touchable.Action.Add(_ => _heard.Add("done"));
        _game.Step();
        // With a bounce the action waits for the animation: nothing is heard right after the tap,
        // and within the next second it comes once and the scale is back at 2.
        touchable.Touch(default, default);
        touchable.Tap(default, default);
        Assert.That(Heard, Is.EqualTo(atOnce));

        _game.Advance(1);
        Assert.That((Heard, drum.LocalScale.X), Is.EqualTo(("done", 2)));
    }

    public void OnDragStart(Vector2 position) => _heard.Add($"drag from {position.X}");
    public void OnDragUpdate(Vector2 position, Vector2 delta) => _heard.Add($"drag {delta.X}");
    public void OnDragEnd(Vector2 position) => _heard.Add($"drop {position.X}");
    public void OnSwipe(Vector2 start, Vector2 end, float seconds) => _heard.Add($"swipe {start.X} to {end.X}");
    public void OnPinchStart(Vector2 first, Vector2 second) => _heard.Add($"pinch from {Vector2.Distance(first, second)}");
    public void OnPinchUpdate(Vector2 first, Vector2 second) => _heard.Add($"pinch to {Vector2.Distance(first, second)}");
    public void OnPinchEnd(Vector2 first, Vector2 second) => _heard.Add("pinched");
    public void OnRotateStart(Vector2 first, Vector2 second) => _heard.Add($"turn from {Vector2.Distance(first, second)}");
    public void OnRotateUpdate(Vector2 first, Vector2 second) => _heard.Add("turn");
    public void OnRotateEnd(Vector2 first, Vector2 second) => _heard.Add("turned");

    /// <summary>"Step place" pairs: "+" puts the finger down, "-" lifts it, "x" loses it. "b" is for the other hand.</summary>
    private void Play(string script)
    {
        var step = 0;
        foreach (var words in script.Split("; ").Select(move => move.Split(' ')))
        {
            // The script's numbers count from its start, so the game advances by the difference.
            // They must not fall; equal ones put two touches into the same step, as with "0 +100;
            // 0 b+500".
            _game.Step(int.Parse(words[0]) - step);
            step = int.Parse(words[0]);
            var place = words[1].TrimStart('b');
            var phase = place[0] switch
            {
                '+' => TouchPhase.Began,
                '-' => TouchPhase.Ended,
                'x' => TouchPhase.Cancelled,
                _ => TouchPhase.Moved,
            };
            // With steps at 0 the touch is handed over without advancing, so that the script alone
            // decides the time. The height is fixed at 700, and the hand picks finger 0 or 1.
            _game.Touch(phase, new(float.Parse(place.TrimStart('+', '-', 'x')), 700), words[1][0] == 'b' ? 1 : 0, steps: 0);
        }

        _game.Step();
    }
}
