/*
 * Checks how Text lays out words: wrapping, shrinking, anchors, carets, links and tags. Make
 * builds a text in a box of a given size, and the tests change properties and read results such as
 * LineCount, WordArea or PreferredWidth without stepping a frame in between. Widths that depend on
 * fonts are compared with other measured widths or held against loose limits.
 */
using System.Numerics;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;

namespace Pelmora.Engine.Tests.Texts;

public sealed class TextLayoutTests
{
    private HeadlessApp _game = null!;

    [SetUp]
    public void StartGame() => _game = new(contentFolder: GameFolders.Content);

    [TearDown]
    public void EndGame() => _game.Dispose();

    /// <summary>
    /// At a width of 10 the 3 + 3 + 5 letters take a line each, which makes 11, and the spaces take
    /// none. An empty text still counts as one line.
    /// </summary>
    [TestCase("one two three", 1000, 1)]
    [TestCase("one two three", 200, 2)]
    [TestCase("one two three", 10, 11, TestName = "Words wider than the room are cut")]
    [TestCase("one<br>two\nthree", 1000, 3)]
    [TestCase("<one> 1 < 2 </b> &", 1000, 1, TestName = "What is no tag is text")]
    [TestCase("", 1000, 1)]
    [TestCase("\t\uFFFC\uD800\r", 1000, 1, TestName = "Whatever is pasted can be shown")]
    public void TextIsWrapped(string content, float width, int lines)
    {
        var text = Make(content, width);

        Assert.That(text.LineCount, Is.EqualTo(lines));
    }

    [Test]
    public void ScriptsWithoutSpacesWrapBetweenSigns()
    {
        // How wide a sign is depends on the fonts of the machine.
        var sign = Make("日", 1000).WordArea.Width;

        // Room for 2.5 signs holds 2, so 6 signs need 3 lines.
        Assert.That(Make("日本語日本語", sign * 2.5f).LineCount, Is.EqualTo(3));
    }

    [Test]
    public void LettersShrinkUntilEverythingFitsIn()
    {
        var text = Make("Everything fits in here", 200, height: 60);
        text.SmallestSize = 10;

        // The upper limits demand that the words fit, and the lower ones fail if the letters
        // shrink much further than they have to.
        Assert.That(text.WordArea.Width, Is.LessThanOrEqualTo(200.5f).And.GreaterThan(120));
        Assert.That(text.WordArea.Height, Is.LessThanOrEqualTo(60.5f).And.GreaterThan(40));
    }

    [Test]
    public void ATextWithoutRoomEndsWithDots()
    {
        var text = Make("Something that is far too long", 220, height: 60);
        text.Anchor = TextAnchor.UpperLeft;
        // The width is read before the dots are turned on. That it exceeds 600 proves that the
        // words cannot fit into 220.
        var wholeWidth = text.PreferredWidth;
        text.EndsWithEllipsis = true;

        Assert.That(text.LineCount, Is.EqualTo(1));
        Assert.That(text.WordArea.Width, Is.InRange(180, 220.5f));
        Assert.That(wholeWidth, Is.GreaterThan(600));
    }

    [TestCase(TextAnchor.UpperLeft, 0, 1)]
    [TestCase(TextAnchor.Middle, 0.5f, 0.5f)]
    [TestCase(TextAnchor.LowerRight, 1, 0)]
    public void WordsHoldOnToTheirAnchor(TextAnchor anchor, float x, float y)
    {
        var text = Make("Hello", 600);
        text.Anchor = anchor;

        var (room, words) = (text.Node.Box!.Rect, text.WordArea);
        // x and y are shares of a rectangle counted from its lower left corner, so UpperLeft is
        // (0, 1). The same share of the words and of the room must fall on the same spot.
        Assert.That(words.X + words.Width * x, Is.EqualTo(room.X + room.Width * x).Within(0.1));
        Assert.That(words.Y + words.Height * y, Is.EqualTo(room.Y + room.Height * y).Within(0.1));
    }

    [TestCase("hello", TestName = "A caret is found again")]
    [TestCase("two\nlines ", TestName = "A caret is found again on every line")]
    [TestCase("end\n", TestName = "A caret stands on the empty last line")]
    [TestCase("שלום", TestName = "A caret is found again in words that run to the left")]
    public void TouchingWhereACaretStandsPutsItThere(string content)
    {
        var text = Make(content, 1000);
        text.IsRich = false;

        // A caret can also stand behind the last character, so the loop includes Length. In
        // "end\n" that is place 4, on the empty line.
        for (var i = 0; i <= content.Length; i++)
            Assert.That(text.IndexAt(text.CaretAt(i).Center), Is.EqualTo(i));
    }

    [Test]
    public void WordsThatRunToTheLeftStandInTheirOrder()
    {
        // The line starts with Latin letters and so runs to the right, but its Hebrew part is read
        // from the right: the first Hebrew word stands right of the 12 and the second left of it.
        // The digits keep their own order.
        var text = Make("abc אבג 12 דהו xyz", 2000);

        float X(char letter) => text.CaretAt(text.Content.IndexOf(letter)).X;
        Assert.That(X('א'), Is.GreaterThan(X('1')));
        Assert.That(X('1'), Is.GreaterThan(X('ד')));
        Assert.That(X('2'), Is.GreaterThan(X('1')));
        Assert.That(X('x'), Is.GreaterThan(X('א')));
    }

    [Test]
    public void LinksAnswerWhereTheirWordsStand()
    {
        var text = Make("Read <link=\"https://a.example\">this</link> or <link=\"b\">that</link>", 2000);

        Assert.That(text.Characters, Is.EqualTo("Read this or that"));
        // Places are counted without the tags: "this" follows the 5 characters of "Read ", and
        // "that" starts at 13.
        Assert.That(text.Links, Is.EqualTo(new[] { new TextLink("https://a.example", 5, 4), new TextLink("b", 13, 4) }));
        Assert.That(text.LinkAt(text.CaretAt(6).Center)?.Id, Is.EqualTo("https://a.example"));
        Assert.That(text.LinkAt(text.CaretAt(11).Center), Is.Null);
        Assert.That(text.LinkAt(new Vector2(900, 0)), Is.Null);
    }

    [Test]
    public void TagsChangeSizeAndWeight()
    {
        var plain = Make("mmmm", 2000).PreferredWidth;

        Assert.That(Make("<size=200%>mmmm</size>", 2000).PreferredWidth, Is.EqualTo(plain * 2).Within(0.1));
        // An absolute size of 104 doubles the width just as 200% does, so the size without tags is
        // 52.
        Assert.That(Make("<size=104>mmmm", 2000).PreferredWidth, Is.EqualTo(plain * 2).Within(0.1));
        var bold = Make("mmmm", 2000);
        bold.Weight = 700;
        Assert.That(Make("<b>mmmm</b>", 2000).PreferredWidth, Is.EqualTo(bold.PreferredWidth).And.Not.EqualTo(plain));
    }

    [Test]
    public void AMissingPictureIsNamed()
    {
        // LineCount is read for its effect: it makes the text lay itself out, and the missing
        // picture is noticed then.
        _ = Make("<sprite name=\"Unicorn\">", 1000).LineCount;

        _game.ExpectError("Words/Text: no picture 'Unicorn'");
    }

    private static Text Make(string content, float width, float height = 400)
    {
        var text = new Node("Words").Add<Text>();
        text.Node.UseBox().Size = new(width, height);
        text.Content = content;
        return text;
    }
}
