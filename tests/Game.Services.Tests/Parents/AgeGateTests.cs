/*
 * Types years of birth into the gate, with the clock set to 2030, and checks which of them pass.
 * Open shows the dialog before each test and collects its answers in a list, so no answer, one
 * answer and a repeated one can be told apart. A right year answers true after a short delay, a
 * wrong one only empties the slots, and closing the gate answers false.
 */
using Pelmora.Engine.Files;
using Pelmora.Engine.Scenes;
using Pelmora.Parents;

namespace Pelmora.Tests.Parents;

public sealed class AgeGateTests
{
    private readonly List<bool> _answers = [];
    private HeadlessGame _game = null!;

    private static AgeGate_Ctrl Gate => Managers.DialogManager.GetDialog<AgeGate_Ctrl>("AgeGateDialog")!;
    /// <summary>
    /// Joins the digits of the slots in the order of the tree. Empty slots add nothing.
    /// </summary>
    private static string Year => string.Concat(Gate.Entries.FindAll<AgeGateNum_Module>().Select(slot => slot.NumText.Content));

    [SetUp]
    public void Open()
    {
        // The list belongs to the fixture, which NUnit by default shares between its tests, so old
        // answers must go.
        _answers.Clear();
        _game = new();
        // Set before the dialog opens, because the ages are reckoned from this year: 2012 gives 18
        // and 1926 gives 104, the two ends of what passes.
        _game.App.Clock.SetUtc(new(2030, 1, 1, 10, 0, 0));
        _game.AddDialogs("Dialog").ShowAsync<AgeGate_Ctrl>("AgeGateDialog", "Dialog", gate => gate.SetCallback(_answers.Add));
        _game.Step(2);
    }

    [TearDown]
    public void Close() => _game.Dispose();

    /// <summary>
    /// "0080" is taken as the year 80, not 1980. Of "51980" only 5198 is judged, for the fifth
    /// digit comes too late.
    /// </summary>
    [TestCase("2012", true, TestName = "Eighteen this year")]
    [TestCase("1926", true, TestName = "A hundred and four")]
    [TestCase("2013", false, TestName = "Seventeen")]
    [TestCase("1925", false, TestName = "Older than anybody")]
    [TestCase("2030", false, TestName = "This year")]
    [TestCase("0080", false, TestName = "Two digits are not widened")]
    [TestCase("51980", false, TestName = "A fifth digit is ignored")]
    public void OnlyTheYearOfAGrownUpPasses(string year, bool passes)
    {
        _game.TypeAtGate(year);
        Assert.That(_answers, Is.Empty, "the digits change colour first");
        _game.Advance(1.1f);

        // A wrong year gives no answer at all, not a false one, so the child can try again. Only a
        // pass is noted in the preferences.
        Assert.That(_answers, Is.EqualTo(passes ? new[] { true } : []));
        Assert.That((Year, Preferences.Current.Has("AgeGate")), Is.EqualTo((passes ? year : "", passes)));
        Assert.That(_game.Sounds.Count(sound => sound == "AgeGate_Answer"), Is.EqualTo(1));
    }

    [Test]
    public void ASlipIsErasedButNotAfterTheLastDigit()
    {
        // Gap fills the place left of the 0 in the last row.
        Assert.That(Gate.Grid.Children.Select(key => key.Name.Replace("Key", "")),
            Is.EqualTo("1 2 3 4 5 6 7 8 9 Gap 0 Erase".Split(' ')));
        _game.Tap("Erase");
        Assert.That(_game.Sounds, Has.None.EqualTo("AgeGate_Key"));
        // "13" loses its 3, and three more digits make "1111". The year is complete then, so the
        // last Erase changes nothing.
        _game.TypeAtGate("13");
        _game.Tap("Erase");
        _game.TypeAtGate("111");
        _game.Tap("Erase");
        Assert.That(Year, Is.EqualTo("1111"));
    }

    [Test]
    public void TheYearCanBeTyped()
    {
        // F9 must not count as a 9, and Backspace takes back the 7, which leaves 1980.
        foreach (var key in (string[])["1", "Keypad 9", "F9", "7", "Backspace", "8", "0"])
            _game.Press(key);
        _game.Advance(1.1f);
        Assert.That((_answers.Single(), Year), Is.EqualTo((true, "1980")));
    }

    [Test]
    public void ClosingWhileTheRightYearShowsIsNoPass()
    {
        _game.TypeAtGate("1980");
        // Closes within the delay. The two seconds that follow show that no late true comes after
        // the false.
        _game.Tap("CloseGate");
        _game.Advance(2);
        Assert.That((_answers.Single(), Managers.DialogManager.ShowingDialog), Is.EqualTo((false, false)));
    }

    [Test]
    public void RandomTapsPassOnlyByAGrownUpsYear()
    {
        // The fixed seed makes every run tap the same keys.
        var chance = new Random(5);
        Node[] targets = [.. Gate.Grid.Children, HeadlessGame.Find("DebugSpot")!];
        for (var tap = 0; tap < 400 && _answers.Count == 0; tap++)
        {
            _game.Tap(targets[chance.Next(targets.Length)]);
            _game.Step(chance.Next(20));
        }

        // Going through all the taps without an answer is fine too. If there was one, the year in
        // the slots must lie within the range that passes.
        Assert.That(_answers.Count == 0 || int.Parse(Year) is >= 1926 and <= 2012, $"passed with '{Year}'");
    }

    [TestCase(0.3f, true)]
    [TestCase(1.1f, false)]
    public void ThreeQuickTapsInTheCornerOpenTheSummary(float secondsApart, bool opens)
    {
        // Three taps 0.3 seconds apart count as quick, but at 1.1 seconds they do not add up.
        for (var tap = 0; tap < 3; tap++)
        {
            _game.Tap("DebugSpot");
            _game.Advance(secondsApart);
        }

        Assert.That(Managers.DialogManager.IsActiveUI("DebugSummaryDialog"), Is.EqualTo(opens));
    }
}
