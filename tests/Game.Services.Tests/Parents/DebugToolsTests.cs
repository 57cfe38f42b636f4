/*
 * Checks the parts of the debug tools one at a time: the code gate, sliders, switches, log, long
 * text, and several small dialogs and labels. Begin makes a new bare game with two dialog layers
 * for each test, and End disposes it. A test then shows a dialog or spawns a part below the
 * "Dialog" node, moves time on by frames or by seconds, and compares what the part shows with what
 * its callback was told. How much time passes is often the point, since several parts behave
 * differently while they are still moving.
 */
using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Parents;
using Pelmora.Parents.Debug;
using Pelmora.Parents.Debug.Overlays;

namespace Pelmora.Tests.Parents;

/// <summary>What the tools for those who work on the game are made of, each by itself.</summary>
public sealed class DebugToolsTests
{
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        // The window is 2000 reference pixels wide.
        _game = new(1250, 960);
        // Tests name "Dialog" as the layer to show things in, or find its node to spawn below, so
        // it has to be there first.
        _game.AddDialogs("Dialog", "ForegroundDialog");
    }

    /// <summary>
    /// Disposes whichever game the field holds then; one test replaces the game made by Begin.
    /// </summary>
    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// The gate judges as soon as four digits are in, so "190" never fits and "19045" opens on its
    /// first four. In "19EE1904" the two erasures empty the slots before the code is typed. The
    /// same right code fails after 1 second and succeeds after 1.2, because the digits flash first.
    /// </summary>
    [TestCase("1904", "1904", 1.2f, 1, TestName = "The code opens once")]
    [TestCase("1904", "1904", 1, 0, TestName = "Not before the digits have flashed")]
    [TestCase("1904", "1905", 2, 0, TestName = "Another code does not")]
    [TestCase("190", "1904", 2, 0, TestName = "A code that is too short never does")]
    [TestCase("19045", "1904", 2, 1, TestName = "Of one that is too long the beginning counts")]
    [TestCase("1904", "19EE1904", 2, 1, TestName = "Digits can be taken back")]
    public void TheAdminGateOpensForItsCode(string code, string typed, float seconds, int opened)
    {
        // A number and not a flag, so that a gate which called back twice would be noticed.
        var count = 0;
        Managers.DialogManager.ShowAsync<AdminGate_Ctrl>("AdminGateDialog", "Dialog", dialog =>
        {
            // The gate compares text, one string of a single character for each digit.
            dialog.PIN = [.. code.Select(digit => $"{digit}")];
            dialog.SetUp(() => count++);
        });
        _game.Step();
        var gate = Managers.DialogManager.GetDialog<AdminGate_Ctrl>("AdminGateDialog")!;
        foreach (var key in typed)
            _game.Tap(key == 'E' ? "EraseCode" : $"Key{key}");
        _game.Advance(seconds);
        Assert.That(count, Is.EqualTo(opened));
        // A refused code must leave the slots empty. The case of one second is left out, because
        // its digits are still flashing.
        if (opened == 0 && seconds > 1)
            Assert.That(gate.InputFields.Select(slot => slot.Content), Is.All.Empty);
    }

    [TestCase("", "1904", false, TestName = "There is no menu in a game that was started without a code")]
    [TestCase("1904", "1904", true, TestName = "A start with a code gives it to whoever knows that")]
    [TestCase("1904", "1905", false, TestName = "But to nobody else")]
    public void TheMenuIsKeptFromChildren(string code, string typed, bool opens)
    {
        // The code is given when a game is made, so the one from Begin is of no use here and makes
        // way for another.
        _game.Dispose();
        _game = new(adminCode: code);
        _game.AddDialogs("ForegroundDialog");
        _game.Spawn("DebugTools");
        _game.Step();
        _game.Press("F1");
        // The condition is looked at again before each key. Without a code no gate comes up, and
        // nothing is tapped that is not there.
        foreach (var key in typed.Where(_ => Managers.DialogManager.IsActiveUI("AdminGateDialog")))
            _game.Tap($"Key{key}");
        _game.Advance(1.5f);
        Assert.That(Managers.DialogManager.IsActiveUI("DebugDialog"), Is.EqualTo(opens));
    }

    /// <summary>
    /// The cases fit a step of 50: 75 is 1.5 steps and becomes 2, 25 is 0.5 and becomes 0, -125 is
    /// -2.5 and becomes -2, so halves go to the even number. 1900 would be 38 steps and stops at
    /// 23.
    /// </summary>
    [TestCase(75, 2, TestName = "One and a half steps are two")]
    [TestCase(25, 0, TestName = "Half a step is none")]
    [TestCase(-125, -2, TestName = "Two and a half back are two")]
    [TestCase(1900, 23, TestName = "Not beyond the end")]
    public void ASliderCountsTheStepsOfTheFinger(float way, int value)
    {
        var size = App.Current.Get<Engine.Drawing.Screen>().Size;
        var told = new List<int>();
        var slider = AddSlider();
        slider.SetUp("Hours", 0, 23, -23, 40, changed => told.Add(changed.Value));
        // A way to the right starts near the left edge and a way to the left starts far from it,
        // so that the finger has room.
        var start = new Vector2(way > 0 ? 50 : 1500, size.Y / 2);
        _game.Drag(0.5f, start / size, (start + new Vector2(way, 0)) / size);
        // The list of told values must hold exactly one entry: the callback comes once for a drag,
        // even for one that ends at 0.
        Assert.That((slider.Value, slider.Dirty, string.Join(' ', told)), Is.EqualTo((value, true, $"{value}")));
        // A value set by code is held to the range as well, 100 becoming 23. It tells the
        // callback, but it clears the mark that a finger has changed something.
        slider.SetValue(100);
        Assert.That((slider.Value, slider.Dirty, told.Count), Is.EqualTo((23, false, 2)));
    }

    [Test]
    public void ASliderMakesRoomForItsStart()
    {
        var slider = AddSlider();
        // The start of 30 lies above the maximum of 23. The maximum gives way, not the start, and
        // a warning reports it; 30 hours are then 108,000 seconds.
        slider.SetUp("Hours", 30, 23, 0, 40, null);
        slider.TimeType = TimeIncrement.Hour;
        Assert.That((slider.Max, slider.Value, slider.ValueAsSeconds), Is.EqualTo((30, 30, 108_000)));
        _game.ExpectWarning("Start Value is greater than the Max value in Number Slider.");
    }

    [Test]
    public void ASwitchIsDeafWhileItSlides()
    {
        var states = new List<bool>();
        var toggle = _game.Spawn("DebugSwitch", HeadlessGame.Find("Dialog")).Get<DebugToggleButton>();
        toggle.Initialize(states.Add, false, "Any");
        toggle.Toggle();
        _game.Advance(0.2f);
        // Comes 0.2 seconds after the first, in the middle of the slide, and must be lost: Single
        // below would throw if two states had been told.
        toggle.Toggle();
        _game.Advance(0.2f);
        Assert.That((states.Single(), toggle.Backing.Color, MathF.Round(toggle.Slider.Node.UseBox().Place.X),
            toggle.On.Color.A, toggle.Off.Color.A),
            Is.EqualTo((true, toggle.OnColor, -44f, 1f, 0f)));
        // After 0.4 seconds the slide is over and the switch listens again. The callback is
        // checked without a step in between, so it has to come at once.
        toggle.Toggle();
        Assert.That(states, Is.EqualTo(new[] { true, false }));
    }

    [Test]
    public void TheLogKeepsItsLastLinesFromEveryThread()
    {
        Assert.That(LogUtil.GetRecentLogs(), Is.EqualTo("Not Initialized."));
        // Room for three lines. Of the four that follow, "one" is dropped, and the rest are listed
        // with the newest first.
        LogUtil.Initialize(3);
        Log.Message("one");
        Log.Message("two");
        // Written on another thread but waited for, so the order of the lines is certain.
        Task.Run(() => Log.Warning("three", isRoutine: true)).Wait();
        Log.Message("four");
        Assert.That(LogUtil.GetRecentLogs(), Is.EqualTo("Log: four\nWarning: three\nLog: two\n"));

        // The log viewer needs two things: a loading screen and open tools. Here there is just the
        // first, so five fingers must show nothing.
        Managers.DialogManager.ShowLoading();
        _game.Advance(1);
        Signal.Send(SignalType.FiveFingerTouch);
        _game.Step(2);
        Assert.That(Managers.DialogManager.IsActiveUI("DebugLogViewer"), Is.False, "a child's hand does not show it");

        Managers.DialogManager.Remove("LoadingScreen");
        HiddenTools.AreOpen = true;
        // The first round has open tools but no loading screen and shows nothing. The second shows
        // the viewer, and the third proves that it comes back after it was closed.
        foreach (var isUp in new[] { false, true, true })
        {
            if (isUp)
                Managers.DialogManager.ShowLoading();
            _game.Advance(1);
            Signal.Send(SignalType.FiveFingerTouch);
            _game.Step(2);
            Assert.That(Managers.DialogManager.IsActiveUI("DebugLogViewer"), Is.EqualTo(isUp));
            if (isUp)
                _game.Tap("CloseLog");
            _game.Step(2);
        }
    }

    [Test]
    public void OfALongTextOnlyWhatIsSeenIsLaidOut()
    {
        const int Count = 30_000;
        var list = _game.Spawn("DebugText", HeadlessGame.Find("Dialog"));
        var text = list.FindAll<LongText>()[0];
        // The 1000 letters hang on the last line without a break before them, and no other line
        // has a "b", so they can be counted below.
        text.Content = string.Join('\n', Enumerable.Range(1, Count).Select(number => $"Line {number}")) + new string('b', 1000);
        _game.Step(2);
        Assert.That(text.Lines.Content, Does.StartWith("Line 1\n").And.Length.LessThan(1000));
        // Zero is the lower end of the scrolled text, where the overlong line stands.
        list.Get<Engine.Interface.Controls.ScrollView>().Position = default;
        _game.Step(2);
        Assert.That(text.Lines.Content.Count(letter => letter == 'b'), Is.EqualTo(1000), "a line that is too long goes on below");
        Assert.That(text.Lines.WordArea.Width, Is.LessThanOrEqualTo(text.Node.UseBox().Rect.Width));
    }

    [Test]
    public void FingersAreShownOneByOne()
    {
        // Begin adds dialogs only, so the input manager has to be added before the touches are
        // shown.
        _game.Add<InputManager>();
        Managers.DialogManager.ShowAsync("DebugTouchesDialog", "Dialog");
        _game.Step();
        var rows = Managers.DialogManager.GetDialog<DebugTouchesDialog>("DebugTouchesDialog")!.TouchIndicators;
        _game.Touch(Engine.Input.TouchPhase.Began, new(900, 800), steps: 2);
        // Only the first eight characters are compared, because the position follows them. One
        // finger takes the first row and leaves the second empty.
        Assert.That((rows[0].Label.Content[..8], rows[1].Label.Content, rows[0].IsAvailable),
            Is.EqualTo(("0 Pos: <", "empty", false)));
        _game.Touch(Engine.Input.TouchPhase.Ended, new(900, 800), steps: 2);
        Assert.That(rows.Select(row => row.Label.Content), Is.All.EqualTo("empty"));
    }

    [Test]
    public void TheSummaryTellsTheVersions()
    {
        Managers.SaveManager.Admin.LastAppVersion = "1.2";
        Managers.DialogManager.ShowAsync("DebugSummaryDialog", "Dialog");
        _game.Step();
        var lines = Managers.DialogManager.GetDialog<DebugSummary_Ctrl>("DebugSummaryDialog")!.Message.Content.Split('\n');
        // The text ends with a line break, so splitting it gives five lines and an empty sixth.
        Assert.That((lines.Length, lines[0], lines[4], lines[5]),
            Is.EqualTo((6, "Cached Data Version: NONE", "Current App Version: 1.2", "")));
    }

    [Test]
    public void AMarkGrowsFadesAndGoes()
    {
        var mark = new Node("Mark");
        mark.Add<Engine.Drawing.Sprite>();
        mark.Add<BugIndicator>();
        _game.Advance(0.25f);
        // The tolerance is there because a quarter of a second need not fall exactly on a frame.
        // At 0.55 seconds in all, the mark has removed itself.
        Assert.That((mark.LocalScale.X, mark.Get<Engine.Drawing.Sprite>().Color.A), Is.EqualTo((1f, 0.375f)).Within(0.03f));
        _game.Advance(0.3f);
        Assert.That(mark.IsDestroyed);
    }

    [Test]
    public void TheFamilyDialogComesFromAbove()
    {
        Managers.DialogManager.ShowAsync("MemberDebugDialog", "Dialog");
        // Three frames in, the dialog is still far up. It comes to rest at 0 and leaves again to
        // 1200, each way within 0.6 seconds.
        _game.Step(3);
        var dialog = Managers.DialogManager.GetDialog<MemberDebugDialog_Ctrl>("MemberDebugDialog")!;
        Assert.That(dialog.Position.Y, Is.GreaterThan(900));
        _game.Advance(0.6f);
        Assert.That((MathF.Round(dialog.Position.Y), dialog.IsEntered), Is.EqualTo((0f, true)));
        _game.Tap("Back");
        _game.Advance(0.6f);
        Assert.That((MathF.Round(dialog.Position.Y), dialog.IsExited), Is.EqualTo((1200f, true)));
    }

    [Test]
    public void ALengthOfTimeIsSetByThreeSliders()
    {
        var time = _game.Spawn("TimerSliderControl", HeadlessGame.Find("Dialog")).Get<TimerSliderControl>();
        // The length is handed over in ticks and split: 2:30:15 puts 2 on the slider for hours,
        // which is 7200 seconds.
        time.Initialize(time.Node.Add<DebugQuickInfo_Ctrl>(), "Break", "Between two plays", new TimeSpan(2, 30, 15).Ticks, null);
        Assert.That((time.Time, time.Hours.ValueAsSeconds, time.Minutes.Name),
            Is.EqualTo((new TimeSpan(2, 30, 15), 7200, "MinSlider")));
    }

    [Test]
    public void ASeasonTellsWhetherItIsOn()
    {
        var chosen = "";
        var season = _game.Spawn("ExperienceTheme", HeadlessGame.Find("Dialog")).Get<ExperienceThemeSelector>();
        season.SetUp(new() { Id = "winter", ThemeName = "Winter" }, id => chosen = id, isActive: false);
        // Choosing tells the id to the callback but does not set the mark; the label stays at what
        // isActive said.
        season.OnSelect();
        Assert.That((chosen, season.Active.Content, season.Checkmark.Node.IsSwitchedOn),
            Is.EqualTo(("winter", "INACTIVE", false)));
    }

    [Test]
    public void ThoughtsOfAPetCanBePutIntoWords()
    {
        // A decision without a target leaves its place in the sentence empty.
        Assert.That(BrainDebugger.DecisionString(new(new AttractedAction(), null, 0.5f)),
            Is.EqualTo("Decision: AttractedAction, Target: , Score: 0.5"));
        Assert.That(new Node("Stone").Add<BrainDebugger>().GetTraitInfo(TraitType.CURIOUS), Is.EqualTo("<null>"));
    }

    private DebugNumberSlider AddSlider()
    {
        var panel = new Node("Panel", HeadlessGame.Find("Dialog"));
        // The panel fills the layer, so that the slider is laid out against the whole width and
        // not a panel without size.
        panel.UseBox().Stretch();
        var slider = _game.Spawn("NumberSliderModule", panel).Get<DebugNumberSlider>();
        // The slider gets its info panel and name here, but no range; each test has to call SetUp
        // before it uses the value.
        slider.Join(panel.Add<DebugQuickInfo_Ctrl>(), "Slider");
        return slider;
    }
}
