/*
 * Drives DialogManager through showing, hiding and removing, at first with SlowDialog, whose
 * entrance and exit each take 0.1 seconds so that a new wish can arrive in the middle. SlowDialog
 * writes its steps to a static list, callbacks in the tests add theirs, and the joined text is
 * compared with the expected order. Other tests use the game's own dialogs: questions, messages
 * and the loading curtain. Begin makes a fresh game with two canvases for each test, and End
 * disposes it.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Frame;

/// <summary>
/// Entered and Exited are called 0.1 seconds after OnEnter and OnExit, and the manager has to wait
/// for them. A test that advances 0.2 seconds is past either; one that does not advance is still
/// inside.
/// </summary>
public sealed class SlowDialog : DialogController
{
    /// <summary>
    /// Static, as a removed dialog is replaced by a new instance and the record must run on across
    /// both.
    /// </summary>
    public static List<string> Heard { get; } = [];
    public string Word { get; set; } = "";

    protected override void OnEnter()
    {
        Heard.Add($"enter {Word}");
        KivTween.Wait(0.1f, Entered);
    }

    protected override void OnExit()
    {
        Heard.Add("exit");
        KivTween.Wait(0.1f, Exited);
    }

    protected override void OnTerminate() => Heard.Add("gone");
}

public sealed class DialogTests
{
    private HeadlessGame _game = null!;
    private DialogManager _dialogs = null!;

    private static string Heard => string.Join(", ", SlowDialog.Heard);

    [SetUp]
    public void Begin()
    {
        SlowDialog.Heard.Clear();
        _game = new();
        _dialogs = _game.AddDialogs("Standard", "Dialog");
        _game.Write("Slow.xml", "<Node><SlowDialog /></Node>");
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(false, "enter a, exit, enter b", TestName = "What is shown again while it hides comes back with its new set-up")]
    [TestCase(true, "enter a, exit, gone, enter b", TestName = "What is shown again while it is removed comes anew")]
    public void ShownWhileLeaving(bool remove, string heard)
    {
        Show("a");
        _game.Advance(0.2f);
        if (remove)
            _dialogs.Remove("Slow");
        else
            _dialogs.Hide("Slow");
        Show("b");
        _game.Advance(0.5f);

        // The cases leave out "a is here" and "b is here", which are the same in both, and they
        // are put in here.
        Assert.That(Heard, Is.EqualTo($"{heard}, b is here".Replace("enter a", "enter a, a is here")));
        Assert.That(_dialogs.IsActiveUI("Slow"), Is.True);
    }

    [Test]
    public void WhatComesAnewComesOnTheCanvasThatItIsWantedOnNow()
    {
        Show("a");
        _game.Advance(0.2f);
        _dialogs.Remove("Slow");
        _dialogs.ShowAsync("Slow", "Dialog");
        _game.Advance(0.5f);

        Assert.That(_dialogs.GetDialog("Slow")!.Canvas, Is.EqualTo("Dialog"));
    }

    [Test]
    public void ClosedWhileComingItComesFirst()
    {
        Show("a");
        // Asked for while a is still entering: the entrance is finished, then the exit runs, and
        // the callback comes after the dialog is gone.
        _dialogs.Remove("Slow", _ => SlowDialog.Heard.Add("told"));
        _game.Advance(0.5f);

        Assert.That(Heard, Is.EqualTo("enter a, a is here, exit, gone, told"));
        Assert.That((_dialogs.GetDialog("Slow"), _dialogs.ShowingDialog), Is.EqualTo((default(DialogController), false)));
    }

    [Test]
    public void WhoRemovesWhatIsBeingRemovedNeedNotWait()
    {
        Show("a");
        _game.Advance(0.2f);
        _dialogs.Remove("Slow", _ => SlowDialog.Heard.Add("told"));
        // The removal is already under way, so this caller hears true at once, ahead of "gone",
        // while the first one waits for the end.
        _dialogs.Remove("Slow", worked => SlowDialog.Heard.Add($"told {worked}"));
        _game.Advance(0.5f);

        Assert.That(Heard, Is.EqualTo("enter a, a is here, exit, told True, gone, told"));
    }

    [TestCase(false, "exit", TestName = "What is hidden and shown again while it comes is there in the end")]
    [TestCase(true, "exit, gone", TestName = "What is removed and shown again while it comes is there in the end")]
    public void TheLastWishCounts(bool remove, string heard)
    {
        Show("a");
        if (remove)
            _dialogs.Remove("Slow");
        else
            _dialogs.Hide("Slow");
        // No time has passed since a was shown, so its entrance still finishes before the exit,
        // and b enters last.
        Show("b");
        _game.Advance(0.5f);

        Assert.That(Heard, Is.EqualTo($"enter a, a is here, {heard}, enter b, b is here"));
        Assert.That(_dialogs.IsActiveUI("Slow"), Is.True);
    }

    [TestCase(false, false, TestName = "What is hidden, shown and hidden in one breath is gone in the end")]
    [TestCase(false, true, TestName = "What is hidden, shown and removed in one breath is gone in the end")]
    [TestCase(true, true, TestName = "What is removed, shown and removed in one breath is gone in the end")]
    public void TheLastWishCountsAlsoOnTheWayOut(bool removeFirst, bool removeLast)
    {
        void Close(bool remove)
        {
            if (remove)
                _dialogs.Remove("Slow", _ => SlowDialog.Heard.Add("told"));
            else
                _dialogs.Hide("Slow", _ => SlowDialog.Heard.Add("told"));
        }

        Show("a");
        _game.Advance(0.2f);
        Close(removeFirst);
        Show("b");
        Close(removeLast);
        _game.Advance(1);

        // Taking out "gone" leaves one text for hiding and removing. "told" twice shows that the
        // first callback is still called, though b was asked for in between.
        Assert.That(Heard.Replace("gone, ", ""), Is.EqualTo("enter a, a is here, exit, told, enter b, b is here, exit, told"));
        Assert.That((_dialogs.IsActiveUI("Slow"), _dialogs.ShowingDialog), Is.EqualTo((false, false)));
    }

    [Test]
    public void AnAnswerMayAskTheNextQuestion()
    {
        var answers = new List<bool>();
        // The second question is asked from inside the first one's answer, and the count keeps the
        // second answer from asking again. The test runs no step, so all of this has to happen
        // within the calls.
        void Ask(string title) =>
            _dialogs.ShowAsync<ConfirmMessage_Ctrl>("ConfirmMessageDialog", "Dialog", dialog => dialog.SetUp(title, "", answer =>
            {
                answers.Add(answer);
                if (answers.Count == 1)
                    Ask("really?");
            }));

        Ask("sure?");
        Question().HandleOk();
        Assert.That(Question().Title.Content, Is.EqualTo("REALLY?"));
        Question().HandleCancel();
        Assert.That(answers, Is.EqualTo(new[] { true, false }));
        Assert.That(_dialogs.GetDialog("ConfirmMessageDialog"), Is.Null);
    }

    [TestCase("ConfirmMessageDialog", "No", "Yes")]
    [TestCase("UnfinishedDialog", "Stay", "Leave")]
    [TestCase("NotSavedDialog", "Stay", "Leave")]
    public void OfTwoFingersThatAnswerTogetherTheOneThatSaysNoCounts(string question, string no, string yes)
    {
        var answers = new List<bool>();
        _dialogs.ShowAsync<ConfirmMessage_Ctrl>(question, "Dialog", dialog => dialog.SetUp("", "", answers.Add));
        _game.Step();
        Vector2[] buttons = [Fingers.PlaceOf(HeadlessGame.Find(no)!), Fingers.PlaceOf(HeadlessGame.Find(yes)!)];
        // Finger 0 is on no and finger 1 on yes. Yes is let go first, yet a single answer comes,
        // and it is no.
        foreach (var (finger, phase) in new[] { (0, TouchPhase.Began), (1, TouchPhase.Began),
            (1, TouchPhase.Ended), (0, TouchPhase.Ended) })
            _game.Touch(phase, buttons[finger], finger, steps: 3);

        Assert.That(answers, Is.EqualTo(new[] { false }));
    }

    [Test]
    public void MessagesWaitForEachOther()
    {
        var read = new List<string>();
        // The second message waits until the first is closed, and is up as soon as HandleClose
        // returns.
        foreach (var title in new[] { "one", "two" })
            GenericMessage_Ctrl.Show(title, "", () => read.Add(title));
        GenericMessage_Ctrl Message() => _dialogs.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog")!;
        Message().HandleClose();
        Assert.That((Message().Title.Content, string.Join(' ', read)), Is.EqualTo(("TWO", "one")));
        Message().HandleClose();
        Assert.That((_dialogs.ShowingDialog, string.Join(' ', read)), Is.EqualTo((false, "one two")));
    }

    [TestCase("", false)]
    [TestCase("music: 404", true)]
    public void FourTapsInTheCornerShowWhatHelpsToFindAFault(string details, bool isShown)
    {
        GenericMessage_Ctrl.Show("Sorry!", "", debugText: details);
        var message = _dialogs.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog")!;
        for (var tap = 0; tap < 4; tap++)
            message.DebugTap();
        Assert.That(message.DebugViewer.IsActive, Is.EqualTo(isShown));
    }

    [Test]
    public void TheCurtainShowsHowFarADownloadIs()
    {
        _dialogs.ShowAsync("LoadingScreen", "Standard");
        var curtain = _dialogs.GetDialog<LoadingScreen_Ctrl>("LoadingScreen")!;
        curtain.ShowProgress();
        Signal.Send(SignalType.LoadingPrepComplete, 4);
        Signal.Send(SignalType.WebDownloadComplete, "music", AssetUpdateStatus.SuccessfulUpdate);
        // One finished download after a prep signal of 4 sets the bar to 0.625, so it does not
        // show the plain share of a quarter.
        Assert.That((curtain.ProgressBar.Value, curtain.ProgressGrp.IsActive), Is.EqualTo((0.625f, true)));
        Signal.Send(SignalType.WebDownloadComplete, "music", AssetUpdateStatus.FailedUnrecoverable);
        _game.ExpectError("<== Download failed or lost connection!");
        Assert.That(curtain.ProgressGrp.IsActive, Is.False);
    }

    [Test]
    public void TheCurtainWearsEveryColorOfASection()
    {
        var (red, green) = (Color.Hex("FF0000"), Color.Hex("00FF00"));
        _dialogs.ShowAsync("LoadingScreen", "Standard");
        _dialogs.GetDialog<LoadingScreen_Ctrl>("LoadingScreen")!.SetGradient(
            new([(0, red), (0.4f, green), (0.6f, green), (1, red)]));
        _game.Advance(1);
        // Green is pure between 0.4 and 0.6 of the gradient, and the two digits read are the green
        // part, so FF means that a point at a tenth of the width already shows the middle.
        Assert.That(_game.ColorAt(0.1f, 0.5f)[2..4], Is.EqualTo("FF"), "also that in its middle");
    }

    [Test]
    public void TheSceneIsDrawnAsLongAsTheCurtainShowsAnyOfIt()
    {
        bool IsDrawnAfter(float seconds)
        {
            _game.Advance(seconds);
            return !App.Current.Get<ScreenCamera>().Camera.CoversAll;
        }

        _dialogs.ShowAsync("LoadingScreen", "Standard");
        // Tuple parts are evaluated from left to right and the waits add up: the scene is looked
        // at after 0.15, 0.35 and 1.35 seconds, and is no longer drawn from the second look on.
        var closing = (IsDrawnAfter(0.15f), IsDrawnAfter(0.2f), IsDrawnAfter(1));
        _dialogs.Hide("LoadingScreen");
        Assert.That((closing, IsDrawnAfter(0.1f)), Is.EqualTo(((true, false, false), true)));
    }

    [Test]
    public void SortedCanvasKeepsTheHighestOnTop()
    {
        var canvas = _dialogs.GetCanvasControl("Standard")!;
        canvas.UseDialogSortOrder = true;
        // Equal orders keep the sequence of showing: AlsoFive came after Five and stays after it,
        // while One moves to the front of the children though it came second.
        foreach (var (name, order) in new[] { ("Five", 5), ("One", 1), ("AlsoFive", 5) })
        {
            _game.Write($"{name}.xml", $"""<Node><SlowDialog sortingOrder="{order}" /></Node>""");
            _dialogs.ShowAsync(name);
        }

        Assert.That(_dialogs.GetDialog("One")!.Node.Parent!.Children.Select(node => node.Name),
            Is.EqualTo(new[] { "One", "Five", "AlsoFive" }));
    }

    [Test]
    public void ATemplateThatIsSwitchedOffComesAllTheSame()
    {
        _game.Write("Slow.xml", """<Node active="false"><SlowDialog /></Node>""");
        Show("a");
        _game.Advance(0.2f);

        Assert.That(Heard, Is.EqualTo("enter a, a is here"));
    }

    [TestCase("", true, TestName = "Removing what was never loaded has worked")]
    [TestCase("preload", false, TestName = "Removing what is preloaded and not up has not")]
    [TestCase("show remove", true, TestName = "A removal lets go of the template")]
    [TestCase("show hide remove", false, TestName = "That of a hidden dialog keeps it")]
    public void RemovedWhileNotUp(string before, bool answer)
    {
        if (before == "preload")
            _dialogs.PreLoadedDialogs = ["Slow"];
        // The acts run in this order whatever the order of the words, and time passes after each
        // one, also after those that are left out. "preload" contains none of the three.
        foreach (var (what, act) in new (string, Action)[] { ("show", () => Show("a")), ("hide", () => _dialogs.Hide("Slow")),
            ("remove", () => _dialogs.Remove("Slow")) })
        {
            if (before.Contains(what))
                act();
            _game.Advance(0.2f);
        }

        // No step follows, so the answer has to come within the call; null would mean that none
        // came.
        bool? told = null;
        _dialogs.Remove("Slow", success => told = success);
        Assert.That(told, Is.EqualTo(answer));
    }

    [Test]
    public void ACanvasThatIsDisabledWithoutAFadeKeepsItsAlpha()
    {
        _dialogs.DisableCanvas("Dialog", 0.4f);
        // The second call finds the canvas disabled already and must leave its alpha alone.
        _dialogs.DisableCanvas("Dialog", 1);

        Assert.That(_dialogs.GetCanvasControl("Dialog")!.Find<Engine.Interface.CanvasGroup>()!.Alpha, Is.EqualTo(0.4f));
    }

    private ConfirmMessage_Ctrl Question() => _dialogs.GetActiveDialog<ConfirmMessage_Ctrl>("ConfirmMessageDialog")!;

    /// <summary>
    /// The set-up gives the word before OnEnter reads it, and the last callback runs when the
    /// dialog has entered, which puts "is here" after "enter".
    /// </summary>
    private void Show(string word) =>
        _dialogs.ShowAsync<SlowDialog>("Slow", "", dialog => dialog.Word = word, _ => SlowDialog.Heard.Add($"{word} is here"));
}
