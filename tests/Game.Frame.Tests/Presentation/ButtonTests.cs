/*
 * Presses a button and a text link in a HeadlessGame and checks size, clicks, sounds and requests
 * to the device. Begin builds a canvas, the managers and one BtnUtil button before each test, and
 * End disposes of the game. Time moves only when a test steps the game or sends it input that
 * does.
 */
using System.Numerics;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation;

public sealed class ButtonTests
{
    private HeadlessGame _game = null!;
    private BtnUtil _button = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        var canvas = new Node("Canvas");
        canvas.Add<Canvas>();
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        var sounds = _game.Add<SoundManager>();
        // The loading is a routine that runs on game time, and the Advance at the end of Begin
        // gives it half a second.
        sounds.Run(sounds.LoadAudioBundle("audio/general"));
        _game.Write("Squeaky.xml",
            """<Node size="300 300"><Image /><PointerEvents /><Button /><BtnUtil interactable="true" /></Node>""");
        _button = _game.Spawn("Squeaky", canvas).Get<BtnUtil>();
        _game.Advance(0.5f);
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// The size is noted before each of the 30 steps, half a second in all. It must drop below 0.9,
    /// rise to 1.1 and rest at 1, while the tap counts as a single click.
    /// </summary>
    [Test]
    public void ATapSqueezesTheButtonAndLetsItSpringBack()
    {
        var clicks = 0;
        _button.ClickAction.Add(_ => clicks++);
        _game.Tap(_button.Node);
        var sizes = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            sizes.Add(_button.Node.LocalScale.X);
            _game.Step();
        }

        Assert.That(sizes.Min(), Is.LessThan(0.9f));
        Assert.That((sizes.Max(), sizes[^1], clicks), Is.EqualTo((1.1f, 1f, 1)).Within(0.02f));
        Assert.That(_game.Sounds, Is.EqualTo(new[] { "General_Button_Press", "General_Button_Release" }));
    }

    /// <summary>
    /// Either switch is enough to stop both movement and sound: the one on BtnUtil or the one on
    /// the Button control beside it.
    /// </summary>
    [TestCase(true, TestName = "Switched off by itself")]
    [TestCase(false, TestName = "Part of a control out of use")]
    public void AButtonOutOfUseDoesNotMove(bool byItself)
    {
        if (byItself)
            _button.Interactable = false;
        else
            _button.Find<Pelmora.Engine.Interface.Controls.Button>()!.IsInteractable = false;
        _game.Tap(_button.Node);
        Assert.That((_button.Node.LocalScale, _game.Sounds.Count()), Is.EqualTo((Vector3.One, 0)));
    }

    /// <summary>
    /// Switching the node off in mid-press restores full size at once, without waiting for a frame.
    /// After switching on again the scale reaches 1.1, the same peak as after a tap.
    /// </summary>
    [Test]
    public void AButtonThatVanishesWhilePressedComesBackWhole()
    {
        _button.Touch();
        _game.Step(4);
        _button.Node.IsSwitchedOn = false;
        Assert.That(_button.Node.LocalScale, Is.EqualTo(Vector3.One));
        _button.Node.IsSwitchedOn = true;
        _game.Advance(0.1f);
        Assert.That(_button.Node.LocalScale.X, Is.EqualTo(1.1f).Within(0.03f));
    }

    /// <summary>
    /// A web address is passed to the device as an open request. A file address leaves the list of
    /// requests empty, which joins to an empty string.
    /// </summary>
    [TestCase("https://example.org/", "open https://example.org/")]
    [TestCase("file:///etc/passwd", "")]
    public void LinksOpenAddressesOfTheWebOnly(string address, string request)
    {
        _game.Write("Words.xml",
            $"""<Node size="600 200"><Text isRich="true" content="&lt;link=&quot;{address}&quot;&gt;Look here&lt;/link&gt;" /><SdfUrlLink /></Node>""");
        // The button shares the canvas with the words, so it is put out of the way of the tap.
        _button.Node.IsSwitchedOn = false;
        var words = _game.Spawn("Words", _button.Node.Parent);
        _game.Step(2);
        _game.Tap(words);
        Assert.That(string.Join(' ', _game.Device.Requests), Is.EqualTo(request));
    }
}
