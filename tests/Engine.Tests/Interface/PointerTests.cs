/*
 * Checks how touches travel from the input state through the pointer router to the handlers of
 * nodes. Content in markup calls Notebook.Add with a word for what happened, and Read joins those
 * words, so one string proves which handlers ran and in what order. Put steps the app after each
 * touch it feeds, so a press and its release fall into different frames and a tap takes two. A
 * test that calls Read needs a Notebook in its content. Where nodes overlap, the later one in the
 * tree lies on top.
 */
using System.Numerics;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Interface;

/// <summary>Writes down what content tells it.</summary>
public sealed class Notebook : Component
{
    public List<string> Lines { get; } = [];
    /// <summary>
    /// Takes whatever the markup passes and keeps its text. Words are appended and not merged, so a
    /// handler that runs twice shows up twice.
    /// </summary>
    public void Add(object line) => Lines.Add(line.ToString()!);
}

public sealed class LeadsBack : Component, ILeadsBack
{
    /// <summary>
    /// Can be set from markup, as in restSeconds='1.5'. A plain LeadsBack tag leaves it at zero.
    /// </summary>
    public float RestSeconds { get; set; }
}

public sealed class PointerTests
{
    /// <summary>
    /// Attributes to paste into a PointerEvents tag. Each event writes its own name, so an event
    /// told twice or out of turn changes the string that is read.
    /// </summary>
    private const string Listening = """
        down="#Notebook.Add(down)" up="#Notebook.Add(up)" click="#Notebook.Add(click)" enter="#Notebook.Add(enter)" exit="#Notebook.Add(exit)"
        """;

    /// <summary>
    /// Gives an empty string when nothing was written, which is what the cases with no expected
    /// click compare with.
    /// </summary>
    private static string Read() => string.Join(' ', SceneTree.Current.Find<Notebook>()!.Lines);

    [Test]
    public void TapIsToldInOrder()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas(
            $"""<Node name="Notebook"><Notebook /></Node><Node size="200 200"><Image /><PointerEvents {Listening} /></Node>""");
        app.Tap(50, 50);
        // A finger has no place before it touches, so enter comes with the press and exit comes
        // last, after the click.
        Assert.That(Read(), Is.EqualTo("enter down up click exit"));
    }

    /// <summary>
    /// The node in the first argument is put after button A and so lies over it. An expected A
    /// means that the tap went through to A, B that the upper button took it, and an empty string
    /// that the upper node stopped the tap without a click.
    /// </summary>
    [TestCase("""<Node name="B" size="200 200"><Image /><Button clicked="#Notebook.Add(B)" /></Node>""", "B",
        TestName = "The last in the tree is on top")]
    [TestCase("""<Node name="B" size="200 200"><Image catchesPointers="false" /><Button clicked="#Notebook.Add(B)" /></Node>""",
        "A", TestName = "Some graphics let fingers through")]
    [TestCase("""<Node name="B" size="200 200"><CanvasGroup blocksPointers="false" /><Node size="200 200"><Image /></Node></Node>""",
        "A",
        TestName = "Whole groups may do so")]
    [TestCase("""<Node name="B" size="50 50"><RectMask /><Node size="200 200"><Image /></Node></Node>""", "A",
        TestName = "What a mask hides is not there")]
    [TestCase("""<Node scale="0"><Node name="B" size="200 200"><Image /><Button clicked="#Notebook.Add(B)" /></Node></Node>""",
        "A", TestName = "What has not popped up yet is not there")]
    [TestCase("""<Node name="B" size="200 200"><Button clicked="#Notebook.Add(B)" /><Node size="200 200"><Image /></Node></Node>""",
        "B",
        TestName = "A click goes up to whoever listens")]
    [TestCase("""<Node name="B" size="200 200"><CanvasGroup isInteractable="false" /><Image /><Button clicked="#Notebook.Add(B)" /></Node>""",
        "",
        TestName = "A button out of use still covers what is below")]
    public void TopmostIsTouched(string above, string clicked)
    {
        using var app = new HeadlessApp();
        app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node size="200 200"><Image /><Button clicked="#Notebook.Add(A)" /></Node>{above}
            """);
        // The point lies inside the squares of 200, which reach 100 from the middle, but outside
        // the mask of 50, which reaches 25. The mask case needs a point between the two.
        app.Tap(60, 60);
        Assert.That(Read(), Is.EqualTo(clicked));
    }

    [Test]
    public void HigherCanvasIsTouchedFirst()
    {
        using var app = new HeadlessApp();
        // Two canvases are needed, so the content is written out here and ShowCanvas is not used.
        // The canvas with the higher order stands first in the tree, so going by tree order alone
        // would give the wrong answer.
        app.Write("Both.xml", """
            <Node>
              <Node name="Notebook"><Notebook /></Node>
              <Node><Canvas order="5" /><Node><Image /><Button clicked="#Notebook.Add(high)" /></Node></Node>
              <Node><Canvas order="-111" /><Node size="400 400"><Image /><Button clicked="#Notebook.Add(low)" /></Node></Node>
            </Node>
            """);
        app.Spawn("Both");
        app.Step();
        // The middle lies on both buttons and must go to the higher canvas. The point at 150 lies
        // on the large button, which reaches 200, and beyond the small one.
        app.Tap(0, 0);
        app.Tap(150, 150);
        Assert.That(Read(), Is.EqualTo("high low"));
    }

    /// <summary>
    /// The arguments are what the first click changes, how far aside the second tap lands, the
    /// seconds between the taps, the words expected and extra markup for both buttons. A single A
    /// where B has come up means that the second tap was swallowed: it went neither to B nor
    /// through to A.
    /// </summary>
    [TestCase("", 0, 0.2f, "A A", TestName = "A button hears every tap on it")]
    [TestCase("covered", 0, 0.9f, "A", TestName = "What has risen under the finger leaves it the second tap")]
    [TestCase("covered", 0, 1.1f, "A B", TestName = "After a second it was seen")]
    [TestCase("covered", 95, 0.2f, "A B", TestName = "Another place is another tap")]
    [TestCase("renewed", 0, 0.2f, "A", TestName = "A button that has another meaning now has risen too")]
    [TestCase("covered", 0, 1.2f, "A", "<LeadsBack restSeconds='1.5' />", TestName = "Between two ways back, a finger rests")]
    [TestCase("covered", 0, 1.6f, "A B", "<LeadsBack restSeconds='1.5' />", TestName = "Once it has rested, it gets through")]
    public void ASecondTapIsForWhatTheFirstOneMet(string then, float aside, float pause, string clicked, string meaning = "")
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node name="A" size="200 200"><Image /><Button clicked="#Notebook.Add(A)" />{meaning}</Node>
            <Node name="B" size="200 200" active="false"><Image /><Button clicked="#Notebook.Add(B)" />{meaning}</Node>
            """);
        var button = canvas.FindNode("A")!.Get<Button>();
        button.Clicked.Add(() =>
        {
            // Runs within the first click, so B lies over A before the second tap. In the renewed
            // case A goes out of use and back in one go; it ends as it began, yet the change alone
            // makes it count as newly risen. In the other cases both lines leave A in use.
            canvas.FindNode("B")!.IsSwitchedOn = then == "covered";
            button.IsInteractable = then != "renewed";
            button.IsInteractable = true;
        });
        app.Tap(0, 0);
        // The app runs 60 steps a second, so a pause of 0.2 is 12 steps and one of 1.1 is 66, just
        // past the second that a new button waits.
        app.Step((int)(pause * 60));
        app.Tap(aside, 0);
        Assert.That(Read(), Is.EqualTo(clicked));
    }

    /// <summary>
    /// Both cases run the same two taps, 12 steps apart. A Button that has just come to light
    /// ignores the second one, while bare PointerEvents take it.
    /// </summary>
    [TestCase("<Button clicked='#Notebook.Add(B)' />", "A", TestName = "A button of the scene that comes to light does too")]
    [TestCase("<PointerEvents click='#Notebook.Add(B)' />", "A B", TestName = "A toy of the scene takes every tap")]
    public void ASecondTapInTheScene(string thing, string clicked)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node name="A" size="200 200"><Image /><Button clicked="#Notebook.Add(A)" /></Node>
            <Node name="B" active="false">{thing}</Node>
            """);
        // B has no image of its own, so it is reached through this surface, which answers for the
        // whole screen. A is part of the interface and comes first until its click switches it
        // off.
        PointerRouter.Current.Add(new Floor(canvas.FindNode("B")!));
        canvas.FindNode("A")!.Get<Button>().Clicked.Add(() =>
            (canvas.FindNode("A")!.IsSwitchedOn, canvas.FindNode("B")!.IsSwitchedOn) = (false, true));
        app.Tap(0, 0);
        app.Step(12);
        app.Tap(0, 0);
        Assert.That(Read(), Is.EqualTo(clicked));
    }

    /// <summary>
    /// A round is a tap of 2 steps and a pause of 30, so taps start 32 steps apart. The third
    /// starts at step 64, after more than a second. With LeadsBack the sixth starts at step 160,
    /// about 2.7 seconds, and is still held back; the seventh at 192, or 3.2 seconds, gets through.
    /// If B comes one round later, the seventh finds it there for only 158 steps.
    /// </summary>
    [TestCase(3, "", false, "A B", TestName = "A finger that drums gets on after a second")]
    [TestCase(6, "<LeadsBack />", false, "A", TestName = "It does not leave what it has never seen")]
    [TestCase(6, "<LeadsBack />", true, "A", TestName = "Nor when its second tap meets what is on its way out")]
    [TestCase(7, "<LeadsBack />", false, "A B", TestName = "But who drums for three seconds means it")]
    [TestCase(7, "<LeadsBack />", true, "A", 1, TestName = "The time until it has come does not count")]
    public void TapsInAQuickRhythm(int taps, string meaning, bool isCovered, string clicked, int comesAfter = 0)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node name="A" size="200 200"><Image /><Button clicked="#Notebook.Add(A)" /></Node>
            <Node name="B" size="200 200" active="false"><Image /><Button clicked="#Notebook.Add(B)" />{meaning}</Node>
            <Node name="Leaving" size="50 50" active="false"><Image /></Node>
            """);
        for (var tap = 0; tap < taps; tap++)
        {
            // Lies over the middle for the second tap alone, as the next round switches it off
            // before tapping. That tap meets neither A nor B, and must not make B count as seen.
            canvas.FindNode("Leaving")!.IsSwitchedOn = isCovered && tap == 1;
            app.Tap(0, 0);
            // Set after the tap, so B can be met by the next tap at the earliest.
            canvas.FindNode("B")!.IsSwitchedOn = tap >= comesAfter;
            app.Step(30);
        }

        Assert.That(Read(), Is.EqualTo(clicked));
    }

    [TestCase(0, "", "A Left", TestName = "A finger at the rim clicks though the button gives way")]
    [TestCase(30, "", "Left", TestName = "A finger that slides off does not")]
    [TestCase(0, "Cover", "Left", TestName = "Nor does one that something has come under")]
    public void APressedButtonShrinks(float slip, string risen, string heard)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas("""
            <Node name="Notebook"><Notebook /></Node>
            <Node name="A" size="200 200"><Image /><PointerEvents exit="#Notebook.Add(Left)" /><Button clicked="#Notebook.Add(A)" /></Node>
            <Node name="Cover" size="400 400" active="false"><Image /></Node>
            """);
        var button = canvas.FindNode("A")!;
        // Shrinks the button from a reach of 100 to one of 80 as soon as it is pressed. The finger
        // at 97 is then outside what is drawn but inside what it pressed, and must still click.
        // With a slip of 30 it is at 127, outside both.
        button.Get<PointerEvents>().Down.Add(_ => button.LocalScale = new(0.8f));
        app.Put(TouchPhase.Began, 97, 0);
        // Comes up between press and release, so the finger lifts over something other than what
        // it pressed.
        canvas.FindNode("Cover")!.IsSwitchedOn = risen.Length > 0;
        app.Put(TouchPhase.Ended, 97 + slip, 0);
        Assert.That(Read(), Is.EqualTo(heard));
    }

    /// <summary>
    /// A spans -100 to 100 and B 100 to 300. The first case goes from -120, beside A, to -80, on
    /// it. The others go from A to B, from 75 to 115 and from 20 to 105. Both buttons were there
    /// from the start, so no pause is needed.
    /// </summary>
    [TestCase(-120, 40, "A", TestName = "Whoever has just missed a button hits it at once")]
    [TestCase(75, 40, "A B", TestName = "Neighbours can be tapped one after the other")]
    [TestCase(20, 85, "A B", TestName = "Also those that lie a little further away")]
    public void WhatWasThereTakesATapBesideTheFirst(float first, float way, string clicked)
    {
        using var app = new HeadlessApp();
        app.ShowCanvas("""
            <Node name="Notebook"><Notebook /></Node>
            <Node size="200 200"><Image /><Button clicked="#Notebook.Add(A)" /></Node>
            <Node place="200 0" size="200 200"><Image /><Button clicked="#Notebook.Add(B)" /></Node>
            """);
        app.Tap(first, 0);
        app.Tap(first + way, 0);
        Assert.That(Read(), Is.EqualTo(clicked));
    }

    /// <summary>
    /// The child hears the press and its parent the drag. At 9 no drag begins. At 30 the parent
    /// drags, yet the child keeps its press and clicks. At 50 the child is told up when the drag
    /// begins, before the first drag word, and gets no click at the end.
    /// </summary>
    [TestCase(9, "down up click", TestName = "A small slip is still a tap")]
    [TestCase(30, "down begin drag up click end", TestName = "So is a larger one, though the list has moved a little")]
    [TestCase(50, "down begin up drag end", TestName = "A drag takes the press away")]
    public void ParentDragsItsChildren(float distance, string told)
    {
        using var app = new HeadlessApp();
        app.ShowCanvas("""
            <Node name="Notebook"><Notebook /></Node>
            <Node size="400 400"><PointerEvents beginDrag="#Notebook.Add(begin)" drag="#Notebook.Add(drag)" endDrag="#Notebook.Add(end)" />
              <Node size="200 200"><Image /><PointerEvents down="#Notebook.Add(down)" up="#Notebook.Add(up)" click="#Notebook.Add(click)" /></Node>
            </Node>
            """);
        app.Put(TouchPhase.Began, 0, 0);
        app.Put(TouchPhase.Moved, distance, 0);
        // The finger rests for a frame. This must add no second drag to the words.
        app.Step();
        app.Put(TouchPhase.Ended, distance, 0);
        Assert.That(Read(), Is.EqualTo(told));
    }

    [TestCase("", "begin drag click end", TestName = "A second finger neither moves nor lets go of what one carries")]
    [TestCase("<ScrollView />", "begin drag end begin drag click end",
        TestName = "A list follows the finger that moves, beside one that rests")]
    public void TwoFingersOnOneThing(string list, string told)
    {
        using var app = new HeadlessApp();
        app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node size="400 400"><Image />{list}<PointerEvents click="#Notebook.Add(click)"
              beginDrag="#Notebook.Add(begin)" drag="#Notebook.Add(drag)" endDrag="#Notebook.Add(end)" /></Node>
            """);
        // Both fingers press the same point before either moves, so the node is held twice when
        // the drag begins.
        foreach (var finger in new[] { 0, 1 })
            app.Put(TouchPhase.Began, 0, 0, finger);
        foreach (var finger in new[] { 0, 1 })
            app.Put(TouchPhase.Moved, 0, 20, finger);
        // Gives both fingers a rest before the second moves on alone. With a ScrollView the drag
        // then ends and begins anew for the moving finger; without one, the second finger's move
        // and release are not told.
        app.Step(20);
        app.Put(TouchPhase.Moved, 0, 40, finger: 1);
        app.Put(TouchPhase.Ended, 0, 40, finger: 1);
        app.Put(TouchPhase.Ended, 0, 20);
        Assert.That(Read(), Is.EqualTo(told));
    }

    [Test]
    public void FingersThatMoveCostNoMemory()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas(
            """<Node size="400 400"><Image /><ScrollView /></Node><Node place="500 0" size="400 400"><Image /><ScrollView /></Node>""");
        var before = 0L;
        for (var step = 0; step < 120; step++)
        {
            // The first 60 rounds are a warm-up, in which code is compiled and buffers may grow.
            // The count starts before the touches of round 60, so 60 rounds with two fingers are
            // measured. Feeding and stepping are included, so an allocation on this thread
            // anywhere along that way fails the test.
            if (step == 60)
                before = GC.GetAllocatedBytesForCurrentThread();
            // The fingers are 500 apart, which puts each on a list of its own, and move up one
            // unit a round.
            for (var finger = 0; finger < 2; finger++)
                app.Put(step == 0 ? TouchPhase.Began : TouchPhase.Moved, finger * 500, step, finger);
        }

        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }

    [Test]
    public void LostFocusEndsDragAndIsNoClick()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas("""
            <Node name="Notebook"><Notebook /></Node>
            <Node><Image /><PointerEvents click="#Notebook.Add(click)" drag="#Notebook.Add(drag)" endDrag="#Notebook.Add(end)" cancel="#Notebook.Add(cancel)" /></Node>
            """);
        app.Put(TouchPhase.Began, 0, 0);
        app.Put(TouchPhase.Moved, 20, 0);
        // Takes the place of the release: no Ended is fed. The loss is handled in the step that
        // follows, where cancel must come before the end of the drag.
        InputState.Current.FeedFocusLoss();
        app.Step();
        Assert.That(Read(), Is.EqualTo("drag cancel end"));
    }

    [Test]
    public void FingerThatSlidOntoSomethingCanPressAgain()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas($"""
            <Node name="Notebook"><Notebook /></Node>
            <Node place="-300 0"><Image /><PointerEvents up="#Notebook.Add(left)" click="#Notebook.Add(wrong)" /></Node>
            <Node place="300 0"><Image /><PointerEvents down="#Notebook.Add(down)" click="#Notebook.Add(click)" /></Node>
            """);
        app.Put(TouchPhase.Began, -300, 0, finger: 3);
        app.Put(TouchPhase.Moved, 300, 0, finger: 3);
        // The move alone presses nothing on the right. Release lets go of the left node, which
        // hears up but no click because the finger has left it. Press then takes what is under the
        // finger now, so the later lift is a click there. The order matters, as the finger must be
        // free before it can press again.
        PointerRouter.Current.Release(3);
        PointerRouter.Current.Press(3);
        app.Put(TouchPhase.Ended, 300, 0, finger: 3);
        Assert.That(Read(), Is.EqualTo("left down click"));
    }

    /// <summary>A floor behind everything.</summary>
    private sealed class Floor(Node node) : IPointerSurface
    {
        /// <summary>
        /// Ignores the point, so the node is hit wherever the finger is.
        /// </summary>
        public PointerHit? Find(Vector2 screen) => new(node, 0, 5, default);
    }

    [Test]
    public void SceneIsTouchedWhereNoInterfaceIs()
    {
        using var app = new HeadlessApp();
        app.ShowCanvas("""
            <Node name="Notebook"><Notebook /><PointerEvents click="#Notebook.Add(floor)" /></Node>
            <Node><Image /><Button clicked="#Notebook.Add(button)" /></Node>
            """);
        PointerRouter.Current.Add(new Floor(SceneTree.Current.FindNode("Notebook")!));
        var overInterface = new List<bool>();
        // The button covers the middle, so the touch at 0 stays in the interface, while the one at
        // 300 misses it and falls to the floor.
        foreach (var x in new[] { 0, 300 })
        {
            app.Put(TouchPhase.Began, x, 0);
            overInterface.Add(PointerRouter.Current.IsOverInterface(0));
            app.Put(TouchPhase.Ended, x, 0);
            // Asked again after the finger has lifted: the answer must still be that of the touch
            // just ended, hence the pairs in the expected list.
            overInterface.Add(PointerRouter.Current.IsOverInterface(0));
        }

        Assert.That(Read(), Is.EqualTo("button floor"));
        Assert.That(overInterface, Is.EqualTo(new[] { true, true, false, false }));
    }
}
