/*
 * Puts controls on a canvas and works them as a player would, with taps, drags, keys and typed
 * text, then checks their values and where their parts stand. Places count from the middle of the
 * canvas, with y pointing up. Controls report through their markup to a Notebook, whose lines Read
 * joins, so the order and the number of reports are tested too. List and Field are markup shared
 * by several tests.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Interface;

public sealed class ControlTests
{
    /// <summary>
    /// Needs a Notebook in the current scene and throws without one. Lines are parted by blanks, so
    /// a line that holds a blank looks like two.
    /// </summary>
    private static string Read() => string.Join(' ', SceneTree.Current.Find<Notebook>()!.Lines);

    [Test]
    public void GroupKeepsOneToggleOn()
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas("""
            <Node name="Notebook"><Notebook /><ToggleGroup /></Node>
            <Node place="-300 0"><Image /><Toggle group="#Notebook" isOn="true" mark="#MarkA" changed="#Notebook.Add" /><Node name="MarkA" /></Node>
            <Node place="300 0"><Image /><Toggle group="#Notebook" mark="#MarkB" changed="#Notebook.Add" /><Node name="MarkB" /></Node>
            """);
        // This toggle is on already, and the group does not let it go off, so nothing is reported.
        // The next tap turns it off and the other one on, which makes the two lines.
        app.Tap(-300, 0);
        app.Tap(300, 0);
        Assert.That(Read(), Is.EqualTo("False True"));
        Assert.That((canvas.FindNode("MarkA")!.IsActive, canvas.FindNode("MarkB")!.IsActive), Is.EqualTo((false, true)));
    }

    /// <summary>
    /// The value grows away from the side named. With x = -100 on a way from -200 to 200, a quarter
    /// lies to the left, 2.5 of 10, and three quarters to the right. Upright, 60 is 160 of 200
    /// above the bottom, which gives 8. The finger at 900 is past the top and counts as the top
    /// itself, 0.
    /// </summary>
    [TestCase("Left", -100, 0, 2.5f)]
    [TestCase("Right", -100, 0, 7.5f)]
    [TestCase("Bottom", 0, 60, 8)]
    [TestCase("Top", 0, 900, 0)]
    public void SliderFollowsTheFinger(string from, float x, float y, float value)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas($"""
            <Node name="Way" size="400 200"><Image /><Slider from="{from}" max="10" value="5" handle="#Handle" fill="#Fill" />
              <Node name="Fill" size="0 0" /><Node name="Handle" size="30 30" />
            </Node>
            """);
        app.Drag(default, new Vector2(x, y));
        var (slider, handle) = (canvas.FindNode("Way")!.Get<Slider>(), canvas.FindNode("Handle")!);
        Assert.That(slider.Value.Round(), Is.EqualTo(value));
        // The handle is where the finger is, as far as the slider reaches.
        var end = Vector2.Clamp(new(x, y), new(-200, -100), new(200, 100));
        Assert.That((new Vector2(handle.LocalPosition.X, handle.LocalPosition.Y) - end).Length(), Is.LessThan(0.1f));
    }

    /// <summary>
    /// The list shows 400 of 1200, which leaves 800 to scroll; a Position.Y of 1 is the top and 0
    /// the end. The bar has no smallest handle, so its grip is exactly a third of its 400.
    /// </summary>
    private const string List = """
        <Node name="List" size="400 400"><Image /><RectMask /><ScrollView isHorizontal="false" content="#Items" verticalBar="#Bar" />
          <Node name="Items" anchor="StretchTop" pivot="0.5 1" size="0 1200"><Node size="300 300"><Image /><Button /></Node></Node>
        </Node>
        <Node name="Bar" place="300 0" size="40 400"><Image /><ScrollBar isUpright="true" handle="#Grip" smallestHandle="0" /><Node name="Grip" size="0 0" /></Node>
        """;

    [Test]
    public void ListGlidesOnAndComesToRest()
    {
        using var app = new HeadlessApp();
        var list = app.ShowCanvas(List).FindNode("List")!.Get<ScrollView>();
        Assert.That(list.Position.Y, Is.EqualTo(1));

        app.Drag(new(0, -100), new Vector2(0, 100));
        // Has to be read while the finger is still down, as the glide begins with its release.
        var held = list.Position.Y;
        app.Put(TouchPhase.Ended, 0, 100);
        app.Advance(5);
        // The finger goes 200 but the list follows for 180 of its 800; ListInsideList loses a
        // tenth in the same way.
        Assert.That(held, Is.EqualTo(1 - 180 / 800f).Within(0.001f));
        // At least 0.05, or 40 units, further than it was held, yet short of the end, so it was
        // the glide that ran out and not the list.
        Assert.That(list.Position.Y, Is.LessThan(held - 0.05f).And.GreaterThan(0.01f));
        Assert.That(list.Velocity, Is.EqualTo(Vector2.Zero));
    }

    [Test]
    public void TouchStopsAGlidingList()
    {
        using var app = new HeadlessApp();
        var list = app.ShowCanvas(List).FindNode("List")!.Get<ScrollView>();
        app.Drag(new(0, -100), new Vector2(0, 100));
        app.Put(TouchPhase.Ended, 0, 100);
        var gliding = list.Velocity;
        // The new touch is not lifted again, so the list must stay put under a finger that only
        // rests.
        app.Put(TouchPhase.Began, 0, 150);
        var place = list.Position;
        app.Advance(1);
        // Makes sure that the list was moving at all; otherwise an unmoved place would prove
        // nothing.
        Assert.That(gliding.Y, Is.GreaterThan(100));
        Assert.That(list.Position, Is.EqualTo(place));
    }

    [TestCase(true, 30, TestName = "It follows less and less, and springs back")]
    [TestCase(false, 0, TestName = "It stands still when it is not elastic")]
    public void ListPulledBeyondItsEnd(bool isElastic, float least)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(List);
        var (list, items) = (canvas.FindNode("List")!.Get<ScrollView>(), canvas.FindNode("Items")!.Box!);
        list.IsElastic = isElastic;
        app.Drag(new(0, 100), new Vector2(0, -100));
        // The list is at its top, so a drag downwards pulls the items below their place of rest at
        // 0. The sign is turned to get a positive distance.
        var pulled = -items.Place.Y;
        app.Put(TouchPhase.Ended, 0, -100);
        app.Advance(1);
        // The finger went 200. An elastic list gives way by 150 at most; for the other kind the
        // lower bound is not used.
        Assert.That(pulled, isElastic ? Is.InRange(least, 150) : Is.EqualTo(0).Within(0.01f));
        Assert.That(items.Place.Y, Is.EqualTo(0).Within(0.01f));
    }

    [Test]
    public void BarAndListMoveEachOther()
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(List);
        var (list, bar) = (canvas.FindNode("List")!.Get<ScrollView>(), canvas.FindNode("Bar")!.Get<ScrollBar>());
        // Begins at 190, within the grip, which covers the top third of the bar when the list is
        // at its start.
        app.Drag(new(300, 190), new Vector2(300, 90));
        app.Step();
        // The grip leaves two thirds of 400 free to move in, so 100 downwards are 0.375 of the way
        // and the list comes to 0.625. Unlike a drag on the list, none of the way is lost.
        Assert.That(list.Position.Y, Is.EqualTo(1 - 100 / (400 * 2 / 3f)).Within(0.001f));

        // Now the other direction: the list is set to its end, and the bar follows with the next
        // step.
        list.Position = default;
        app.Step();
        Assert.That((bar.Value, bar.Size), Is.EqualTo((0, 1 / 3f)));
    }

    /// <summary>
    /// The last two numbers say how far the outer and the inner list have moved.
    /// </summary>
    [TestCase(100, 0, 90, 0, TestName = "Sideways it moves the outer one")]
    [TestCase(0, 100, 0, 90, TestName = "Upwards it moves the inner one")]
    [TestCase(100, 300, 90, 0, TestName = "The first direction counts")]
    public void ListInsideList(float x, float y, float outer, float inner)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas("""
            <Node name="Outer" size="400 400"><Image /><ScrollView isVertical="false" content="#Pages" isElastic="false" />
              <Node name="Pages" place="-300 0" size="1200 400">
                <Node size="1200 400"><Image /><ScrollView isHorizontal="false" content="#Items" isElastic="false" />
                  <Node name="Items" size="1200 2000" />
                </Node>
              </Node>
            </Node>
            """);
        // The tall case goes sideways first and then up, in two legs; in a single leg the upward
        // share would be the larger from the start. The outer list keeps the drag it took, and the
        // 300 upwards do not reach the inner one.
        app.Drag(default, y > 200 ? [new Vector2(x, 0), new(x, y)] : [new Vector2(x, y)]);
        // The pages start at -300, so adding 300 gives the way they went.
        Assert.That(canvas.FindNode("Pages")!.Box!.Place.X + 300, Is.EqualTo(outer).Within(0.01f));
        Assert.That(canvas.FindNode("Items")!.Box!.Place.Y, Is.EqualTo(inner).Within(0.01f));
    }

    [Test]
    public void AWheelOverARowTurnsTheListAroundIt()
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas("""
            <Node name="Outer" size="400 400"><Image /><ScrollView isHorizontal="false" content="#Rows" />
              <Node name="Rows" place="0 -400" size="400 1200">
                <Node size="400 1200"><Image /><ScrollView isVertical="false" content="#Items" /><Node name="Items" size="2000 1200" /></Node>
              </Node>
            </Node>
            """);
        // The wheel works on what lies under the pointer, so that has to be placed first.
        InputState.Current.FeedPointer(App.Current.Get<Screen>().Size / 2);
        InputState.Current.FeedWheel(new(0, -1));
        app.Step();
        // The inner list moves only sideways and leaves the notch to the outer one, which goes 120
        // up from -400.
        Assert.That((canvas.FindNode("Rows")!.Box!.Place.Y, canvas.FindNode("Items")!.Box!.Place.X), Is.EqualTo((-280, 0)));
    }

    /// <summary>
    /// SETTINGS has to be replaced before use, if only by nothing. Every change writes the content
    /// into the Notebook and the end of editing writes ended. The caret is a child of the words and
    /// moves along with them.
    /// </summary>
    private const string Field = """
        <Node size="400 80"><Image /><RectMask />
          <TextField words="#Words" placeholder="#Hint" caret="#Caret" changed="#Notebook.Add" editEnded="#Notebook.Add(ended)" SETTINGS />
          <Node name="Words" anchor="Stretch" size="0 0"><Text anchor="Left" isRich="false" wraps="false" /><Node name="Caret" size="6 50"><Image /></Node></Node>
          <Node name="Hint" anchor="Stretch" size="0 0"><Text /></Node>
        </Node>
        <Node name="Notebook"><Notebook /></Node>
        """;

    /// <summary>
    /// A | parts the groups. One that starts with Left, Backspace or Return is a list of keys, any
    /// other is typed as text. In the first case Left puts the caret before the exclamation mark,
    /// Backspace takes the i, and o fills its place: Ho!
    /// </summary>
    [TestCase("", "Hi!|Left,Backspace|o", "Ho!", TestName = "Letters go where the caret is")]
    [TestCase("", "ab👍🏽|Backspace", "ab", TestName = "What looks like one letter goes as one")]
    [TestCase("mostCharacters='4'", "12345", "1234", TestName = "No more than fits")]
    [TestCase("", "a|Return|b", "a", TestName = "Enter ends a single line")]
    [TestCase("hasManyLines='true'", "a|Return|b", "a\nb", TestName = "Enter begins another line")]
    [TestCase("isPassword='true'", "secret", "secret", TestName = "Dots hide a password")]
    public void Typing(string settings, string typed, string content)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(Field.Replace("SETTINGS", settings));
        var field = canvas.FindInChildren<TextField>()!;
        app.Tap(0, 0);
        foreach (var words in typed.Split('|'))
        {
            var keys = words.Split(',');
            // Only the first key is looked at, so a group cannot mix keys and text.
            if (keys[0] is not ("Left" or "Backspace" or "Return"))
            {
                InputState.Current.FeedText(words);
                app.Step();
                continue;
            }

            foreach (var key in keys)
            {
                // A step after each press and release makes every key a stroke of its own.
                InputState.Current.FeedKey(key, true);
                app.Step();
                InputState.Current.FeedKey(key, false);
                app.Step();
            }
        }

        Assert.That(field.Content, Is.EqualTo(content));
        Assert.That(canvas.FindNode("Hint")!.IsActive, Is.False);
        // The content keeps the password as typed; what is shown must not.
        Assert.That(field.Words!.Content.Contains("secret"), Is.False);

        app.Tap(0, 300);
        // Changes are written down as well, so only the last word tells that editing has ended.
        Assert.That(Read().Split(' ')[^1], Is.EqualTo("ended"));
        Assert.That(field.HasFocus, Is.False);
    }

    /// <summary>
    /// A single letter is typed, other words are keys, with + joining those held together. In the
    /// second case a goes to the first field, b to the second, c back to the first and d to the
    /// second: ac|bd. With Ctrl+A the text stays selected until End moves the caret behind it, so
    /// pasting adds to it rather than replacing it.
    /// </summary>
    [TestCase("a b Backspace c", "ac|", TestName = "Letters and keys keep their order")]
    [TestCase("a Tab b Shift+Tab c Tab d", "ac|bd", TestName = "Tab leads to the next field, and back with Shift")]
    [TestCase("a b c Shift+Left Shift+Left d", "ad|", TestName = "A letter takes the place of what is selected")]
    [TestCase("a b c Ctrl+A Ctrl+C End Ctrl+V", "abcabc|", TestName = "What is selected can be copied")]
    [TestCase("a b c Shift+Home Ctrl+X Tab Ctrl+V", "|abc", TestName = "What is selected can be taken elsewhere")]
    [TestCase("a b c Shift+Home Ctrl+End d", "abcd|", TestName = "Ctrl+End leads to the end as well")]
    public void TypingInASlowFrame(string typed, string content)
    {
        using var app = new HeadlessApp();
        Device.Current = new RecordingDevice();
        var canvas = app.ShowCanvas("""
            <Node size="400 100"><Image /><TextField words="#One" /><Node name="One"><Text /></Node></Node>
            <Node place="0 -200" size="400 100"><Image /><TextField words="#Two" /><Node name="Two"><Text /></Node></Node>
            """);
        app.Tap(0, 0);
        foreach (var word in typed.Split(' '))
        {
            // Turns the short names into the names of the keys. They are pressed in the order
            // written, so Shift or Ctrl is down before the key it changes.
            var keys = word.Replace("Shift", "Left Shift").Replace("Ctrl", "Left Ctrl").Split('+');
            if (word.Length == 1)
                InputState.Current.FeedText(word);
            else
                Array.ForEach(keys, key => InputState.Current.FeedKey(key, true));
            Array.ForEach(keys, key => InputState.Current.FeedKey(key, false));
        }

        // The only step after all the typing: letters and keys must be worked off in the order
        // they came, not all letters first.
        app.Step();
        Assert.That(string.Join('|', canvas.FindAll<TextField>().Select(field => field.Content)), Is.EqualTo(content));
    }

    [Test]
    public void ADragOverLettersSelectsThem()
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(Field.Replace("SETTINGS", "content='Hello'"));
        app.Put(TouchPhase.Began, 190, 0);
        // From beyond the last letter back to the first, so the selection runs backwards and still
        // takes in the whole word.
        app.Put(TouchPhase.Moved, -190, 0);
        app.Put(TouchPhase.Ended, -190, 0);
        InputState.Current.FeedText("Bye");
        app.Step();
        Assert.That(canvas.FindInChildren<TextField>()!.Content, Is.EqualTo("Bye"));
    }

    /// <summary>
    /// The tap falls to the right of the text, which counts as its last word. Selected, world is
    /// replaced by what is typed; otherwise the caret stands behind it and the letters are added.
    /// </summary>
    [TestCase(0.1f, "Hello Bye", TestName = "A double click selects a word")]
    [TestCase(1f, "Hello worldBye", TestName = "Two slow clicks do not")]
    public void TwoClicks(float pause, string content)
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(Field.Replace("SETTINGS", "content='Hello world'"));
        app.Tap(190, 0);
        app.Advance(pause);
        app.Tap(190, 0);
        InputState.Current.FeedText("Bye");
        app.Step();
        Assert.That(canvas.FindInChildren<TextField>()!.Content, Is.EqualTo(content));
    }

    [Test]
    public void LongLineFollowsTheCaret()
    {
        using var app = new HeadlessApp();
        var canvas = app.ShowCanvas(Field.Replace("SETTINGS", ""));
        var (field, caret) = (canvas.FindInChildren<TextField>()!, canvas.FindNode("Caret")!);
        // Measured from the canvas rather than from the words, because the words themselves shift
        // to keep the caret in view.
        float CaretPlace() => canvas.ToLocal(caret.Position).X.Round();
        app.Tap(0, 0);
        InputState.Current.FeedText(new string('m', 40));
        app.Step();
        // Forty letters are wider than the field, so the words move left until the caret stands at
        // the right edge; Home then brings it to the left edge.
        Assert.That(CaretPlace(), Is.EqualTo(200));

        InputState.Current.FeedKey("Home", true);
        app.Step();
        Assert.That(CaretPlace(), Is.EqualTo(-200));

        field.Content = "m";
        Assert.That(field.Words!.Node.Box!.Place.X, Is.Zero);
    }

    [Test]
    public void AFieldThatIsNarrowerThanItsEdgesKeepsItsWords()
    {
        using var app = new HeadlessApp();
        // The edges take 72 and 28 from a field of 20, which leaves a width of -52 and a height of
        // -8. The words must not be cut short for that.
        var field = app.ShowCanvas("""
            <Node name="Field" size="20 20"><Image /><TextField words="#Words" content="Hello" />
              <Node anchor="Stretch" size="-72 -28"><Node name="Words" anchor="Stretch" size="0 0"><Text wraps="false" /></Node></Node>
            </Node>
            """).FindNode("Field")!.Get<TextField>();
        Assert.That(field.Words!.Content, Is.EqualTo("Hello"));
    }

    [Test]
    public void ListOpensOverEverythingAndCloses()
    {
        using var app = new HeadlessApp();
        app.Write("Option.xml", """<Node size="300 100"><Image /><Toggle /><Text /></Node>""");
        // The Notebook's picture comes later and covers the screen, but its group lets taps
        // through. The list hangs from the lower edge of its button, at -650, and would reach down
        // to -950.
        var canvas = app.ShowCanvas("""
            <Node place="0 -600" size="300 100"><Image />
              <DropDown options="Red, Green, Blue" label="#Label" list="#List" item="Option" changed="#Notebook.Add" />
              <Node name="Label"><Text /></Node>
              <Node name="List" anchor="StretchBottom" pivot="0.5 1" size="0 0"><Column /><FitContent height="true" /></Node>
            </Node>
            <Node name="Notebook" size="4000 4000"><Notebook /><Image /><CanvasGroup blocksPointers="false" /></Node>
            """);
        var list = canvas.FindNode("List")!;
        app.Tap(0, -600);
        app.Step();
        // It would reach below the screen, so it moved up.
        var bottom = canvas.ToLocal(list.ToWorld(new(0, list.Box!.Rect.Y, 0))).Y;
        // Three options of 100 each. The screen ends at -768, and the list keeps 40 away from
        // that.
        Assert.That((list.IsActive, list.Box.Size.Y, bottom.Round()), Is.EqualTo((true, 300, -728)));

        // Nobody has read it sooner.
        app.Step(60);
        // The middle of the open list, which is the second option; the choice is reported by its
        // index, counted from 0.
        app.Tap(0, bottom + 150);
        Assert.That((Read(), canvas.FindNode("Label")!.Get<Engine.Texts.Text>().Content, list.IsActive),
            Is.EqualTo(("1", "Green", false)));

        app.Tap(0, -600);
        // A tap beside the list closes it without choosing, so the Notebook still has its one
        // line.
        app.Tap(0, 300);
        Assert.That((Read(), list.IsActive), Is.EqualTo(("1", false)));
    }

    [Test]
    public void LongListScrollsToWhatIsChosen()
    {
        using var app = new HeadlessApp();
        app.Write("Option.xml", """<Node size="300 100"><Image /><Toggle /><Text /></Node>""");
        // Forty options, of which 39 is the last, so the list has to open scrolled to its very
        // end.
        var canvas = app.ShowCanvas($"""
            <Node size="300 100"><Image /><DropDown options="{string.Join(',', Enumerable.Range(1990, 40))}" chosen="39" list="#List" items="#Items" item="Option" />
              <Node name="List" anchor="StretchBottom" pivot="0.5 1" size="0 0"><RectMask /><ScrollView content="#Items" />
                <Node name="Items" anchor="StretchTop" pivot="0.5 1" size="0 0"><Column /><FitContent height="true" /></Node>
              </Node>
            </Node>
            """);
        app.Tap(0, 0);
        app.Step();
        var last = canvas.FindNode("Items")!.Children[^1];
        // All options together are 4000 high; the list is held to the screen's height less 40 at
        // the top and at the bottom.
        Assert.That(canvas.FindNode("List")!.Box!.Size.Y, Is.EqualTo(1536 - 80));
        // The lower edge of the list is at -768 + 40, and the center of the last option lies half
        // its height of 100 above that.
        Assert.That(canvas.ToLocal(last.Position).Y, Is.EqualTo(-768 + 40 + 50).Within(0.1f));
    }
}
