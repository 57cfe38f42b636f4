/*
 * Runs a window of 800 by 500 on SDL's offscreen driver and checks what reaches input, lifecycle,
 * screen and renderer. PushButton and PushFinger merely queue SDL events; ReadEvents hands the
 * queue to the window and then runs one step of the app. The number of ReadEvents calls therefore
 * decides which phase of a touch a test sees. Open and Close surround each test, and the window
 * goes before the app it was opened in.
 */
using System.Numerics;
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using SDL;
using static SDL.SDL3;

namespace Pelmora.Engine.Tests.Platform;

public sealed unsafe class WindowTests
{
    private HeadlessApp _app = null!;
    private Window _window = null!;

    [SetUp]
    public void Open()
    {
        // SDL chooses its driver when video starts, so the hint has to come before the window
        // opens.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8);
        _app = new();
        _window = Window.Open("Test", (800, 500));
        ReadEvents();
    }

    [TearDown]
    public void Close()
    {
        _window.Dispose();
        _app.Dispose();
    }

    [Test]
    public void MouseIsTheFirstFingerInReferencePixels()
    {
        PushButton(SDL_BUTTON_LEFT, true, 400, 125);
        ReadEvents();
        var touch = InputState.Current.Touches.Single();
        Assert.That((touch.Finger, touch.Phase), Is.EqualTo((0, TouchPhase.Began)));
        Assert.That(touch.Position.X, Is.EqualTo(App.Current.Get<Screen>().Width / 2).Within(0.1f));
        // SDL counts Y from the top and the game from the bottom: 125 of 500 from above is three
        // quarters of the height.
        Assert.That(touch.Position.Y, Is.EqualTo(Screen.Height * 0.75f).Within(0.1f));

        // Another button comes down meanwhile: it is no second finger, and letting it go ends nothing.
        PushButton(SDL_BUTTON_RIGHT, true, 400, 125);
        PushButton(SDL_BUTTON_RIGHT, false, 400, 125);
        ReadEvents();
        Assert.That(InputState.Current.Touches.Single().Phase, Is.EqualTo(TouchPhase.Still));
        Assert.That(InputState.Current.Pinch, Is.Null);
    }

    /// <summary>
    /// The picture keeps between 4:3 and 21:9: a height of 450 allows a width of 1050 at most, and
    /// a width of 600 needs a height of 450 at least.
    /// </summary>
    [TestCase(1600, 450, 1050, 450, TestName = "A very wide screen has bars at its sides")]
    [TestCase(600, 1000, 600, 450, TestName = "An upright screen has bars above and below")]
    public void Bars(int width, int height, int shownWidth, int shownHeight)
    {
        // As on a full screen, nobody asks which shapes the window likes.
        var handle = SDL_GL_GetCurrentWindow();
        // Zero lifts the limits of the aspect ratio; with them the window could refuse the sizes
        // of this test.
        SDL_SetWindowAspectRatio(handle, 0, 0);
        SDL_SetWindowSize(handle, width, height);
        ReadEvents();
        var screen = App.Current.Get<Screen>();
        Assert.That((screen.PixelWidth, screen.PixelHeight), Is.EqualTo((shownWidth, shownHeight)));

        // The bars share the rest evenly, (1600 - 1050) / 2 = 275 at each side. A touch must be
        // measured from the edge of the picture, not of the window.
        var (left, top) = ((width - shownWidth) / 2, (height - shownHeight) / 2);
        PushButton(SDL_BUTTON_LEFT, true, left + shownWidth * 0.1f, top + shownHeight * 0.2f);
        ReadEvents();
        Assert.That(Vector2.Distance(InputState.Current.Touches.Single().Position, screen.Size * new Vector2(0.1f, 0.8f)),
            Is.LessThan(0.5f));
    }

    [Test]
    public void APictureThatWasTakenOffTheCardComesBackWhenItIsShown()
    {
        Assets.Current.Put(new(Texture.Kind, "Red", "Red.png", Texture.FromPixels(1, 1, [255, 0, 0, 255]).EncodePng()));
        new Node("Camera") { Position = new(0, 0, -5) }.Add<Camera>();
        var sprite = new Node("Red") { LocalScale = new(100) }.Add(new Sprite { Picture = Assets.Current.Find<Picture>("Red") });
        bool IsRed()
        {
            Renderer.Current.DrawWindow();
            // Reads the pixel in the middle of the window and compares only the start of its hex
            // text, which leaves out alpha.
            return Renderer.Current.ReadWindow().GetPixel(400, 250).ToHex().StartsWith("FF0000", StringComparison.Ordinal);
        }

        Assert.That(IsRed());
        sprite.Enabled = false;
        Assert.That(IsRed(), Is.False);
        // The sprite has been off for one drawing, so its picture may leave the card. Enabling it
        // again must bring the picture back without the test loading anything.
        Assets.Current.UnloadUnused();
        sprite.Enabled = true;
        Assert.That(IsRed());
    }

    [Test]
    public void APictureThatWasShownSmallHasAllItsPixelsWhenItGrows()
    {
        // Stripes of one pixel, which are grey in every smaller copy.
        var stripes = Enumerable.Range(0, 64 * 64)
            .SelectMany(i => i % 2 == 0 ? new byte[] { 0, 0, 0, 255 } : [255, 255, 255, 255]).ToArray();
        Assets.Current.Put(new(Texture.Kind, "Stripes", "Stripes.png", Texture.FromPixels(64, 64, stripes).EncodePng()));
        var camera = new Node("Camera") { Position = new(0, 0, -5) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 2.5f);
        var sprite = new Node("Stripes").Add(new Sprite { Picture = Assets.Current.Find<Picture>("Stripes") });
        float ContrastAt(float scale)
        {
            sprite.Node.LocalScale = new(scale);
            Renderer.Current.DrawWindow();
            var window = Renderer.Current.ReadWindow();
            // Holds for both outcomes: two greys of 0.5 or one black and one white pixel add up to
            // 1. It also shows that the sprite really covers the place.
            Assert.That(window.GetPixel(400, 250).R + window.GetPixel(401, 250).R, Is.EqualTo(1).Within(0.05f));
            return MathF.Abs(window.GetPixel(400, 250).R - window.GetPixel(401, 250).R);
        }

        // The small size has to be drawn first, since the test is about growing from a small copy.
        // Grey neighbours give a contrast of 0, black beside white gives 1.
        Assert.That(new[] { ContrastAt(0.4f), ContrastAt(1) }, Is.EqualTo(new[] { 0f, 1f }).Within(0.05f));
    }

    [Test]
    public void FingersKeepTheirNumbersWhileTheyAreDown()
    {
        PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 71);
        PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 72);
        ReadEvents();
        // Finger 71 had number 0 and 72 has 1. Once 71 has been read as lifted, its number is free
        // and 73 gets it, while 72 keeps its own.
        PushFinger(SDL_EventType.SDL_EVENT_FINGER_UP, 71);
        ReadEvents();
        PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 73);
        ReadEvents();

        var touches = InputState.Current.Touches.Select(touch => $"{touch.Finger} {touch.Phase}").Order();
        Assert.That(touches, Is.EqualTo(new[] { "0 Began", "1 Still" }));
    }

    [Test]
    public void TheScreenMaySleepWhenNobodyHasTouchedTheGameForTenMinutes()
    {
        // 590 seconds stay below the limit of 600 and 20 more pass it. The window changes the
        // setting while it reads events, so each check needs ReadEvents first.
        _app.Advance(590);
        ReadEvents();
        Assert.That((bool)SDL_ScreenSaverEnabled(), Is.False);
        _app.Advance(20);
        ReadEvents();
        Assert.That((bool)SDL_ScreenSaverEnabled());
        PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 71);
        ReadEvents();
        Assert.That((bool)SDL_ScreenSaverEnabled(), Is.False);
    }

    [TestCase(SDL_BUTTON_RIGHT, SDL_Keymod.SDL_KMOD_NONE, TestName = "The right button taps")]
    [TestCase(SDL_BUTTON_MIDDLE, SDL_Keymod.SDL_KMOD_NONE, TestName = "The wheel taps")]
    [TestCase(SDL_BUTTON_LEFT, SDL_Keymod.SDL_KMOD_LCTRL, TestName = "The left button taps with Ctrl held")]
    public void Taps(int button, SDL_Keymod held)
    {
        SDL_SetModState(held);
        // Press and release wait in the queue together, yet the game must see Began in one step
        // and Ended in the next. The 2 pixels between them do not make it a drag.
        PushButton(button, true, 400, 250);
        PushButton(button, false, 402, 250);
        ReadEvents();
        // The held keys are a state of SDL itself and would last into later tests.
        SDL_SetModState(SDL_Keymod.SDL_KMOD_NONE);
        Assert.That(InputState.Current.Touches.Single().Phase, Is.EqualTo(TouchPhase.Began));
        ReadEvents();
        Assert.That(InputState.Current.Touches.Single().Phase, Is.EqualTo(TouchPhase.Ended));
        Assert.That(InputState.Current.Pinch, Is.Null);
    }

    [Test]
    public void AVeryShortClickOfWhichSdlTellsTwiceCountsOnce()
    {
        foreach (var isDown in (bool[])[true, false, true, false])
            PushButton(SDL_BUTTON_LEFT, isDown, 400, 250);
        // Nothing is read here yet: the events are read step by step while the assertion walks
        // through the phases. ToArray takes down the phases of a step before the next one begins.
        var phases = Enumerable.Range(0, 5).SelectMany(_ =>
        {
            ReadEvents();
            return InputState.Current.Touches.Select(touch => touch.Phase).ToArray();
        });
        Assert.That(phases, Is.EqualTo([TouchPhase.Began, TouchPhase.Ended]));
    }

    [TestCase(SDL_BUTTON_MIDDLE, SDL_Keymod.SDL_KMOD_NONE, TestName = "The wheel moves both fingers of a pinch")]
    [TestCase(SDL_BUTTON_RIGHT, SDL_Keymod.SDL_KMOD_LCTRL, TestName = "So does the right button with Ctrl held")]
    [TestCase(SDL_BUTTON_RIGHT, SDL_Keymod.SDL_KMOD_NONE, false, TestName = "The right button alone draws like the left one")]
    public void Drags(int button, SDL_Keymod held, bool isPinch = true)
    {
        SDL_SetModState(held);
        PushButton(button, true, 400, 250);
        ReadEvents();
        SDL_Event moved = default;
        moved.type = (uint)SDL_EventType.SDL_EVENT_MOUSE_MOTION;
        (moved.motion.x, moved.motion.y) = (500, 250);
        SDL_PushEvent(&moved);
        ReadEvents();
        SDL_SetModState(SDL_Keymod.SDL_KMOD_NONE);

        var input = InputState.Current;
        // A pinch replaces the touch, so exactly one of the two is there.
        Assert.That((input.Pinch != null, input.Touches.Count), Is.EqualTo((isPinch, isPinch ? 0 : 1)));
        // The window is 500 high, so Screen.Height / 500 turns its pixels into reference pixels.
        // At half the height, Y is the same from above and from below.
        Assert.That(input.Pinch?.Center ?? input.Touches[0].Position,
            Is.EqualTo(new Vector2(500, 250) * Screen.Height / 500).Using<Vector2>((a, b) => Vector2.Distance(a, b) < 0.1f));
    }

    [TestCase("pelmora://open?World", ExpectedResult = "pelmora://open?World", TestName = "A Mac hands links over like files")]
    [TestCase("/home/cat.png", ExpectedResult = "", TestName = "A file that is dropped on the window is no link")]
    public string Links(string dropped)
    {
        var opened = "";
        Lifecycle.Current.LinkOpened.Add(link => opened = link);
        // SDL expects text that ends in a zero byte. The event carries just the pointer, so the
        // bytes must stay fixed until ReadEvents has handled it.
        fixed (byte* data = Encoding.UTF8.GetBytes(dropped + '\0'))
        {
            SDL_Event drop = default;
            drop.type = (uint)SDL_EventType.SDL_EVENT_DROP_FILE;
            drop.drop.data = data;
            SDL_PushEvent(&drop);
            ReadEvents();
        }

        return opened;
    }

    [TestCase(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED, ExpectedResult = false,
        TestName = "Whoever closes the window can be asked something first")]
    [TestCase(SDL_EventType.SDL_EVENT_QUIT, ExpectedResult = true, TestName = "A computer that is shut down waits for no answer")]
    public bool Closing(SDL_EventType wish)
    {
        // The question answers true, which holds back a close request but not a quit.
        Lifecycle.Current.Questions.Add(() => true);
        SDL_Event wished = default;
        wished.type = (uint)wish;
        SDL_PushEvent(&wished);
        ReadEvents();
        return Lifecycle.Current.IsClosing;
    }

    [Test]
    public void AMessageForAWindowHasShortLines()
    {
        var folder = "/home/" + new string('x', 90);
        var message = $"{folder} does not open. " + string.Join(' ', Enumerable.Repeat("Install Mesa", 20)) + ".";
        // The folder has 96 characters and no space, so it cannot fit in 80 and its line is
        // exempt. Joining the lines with spaces must give back the message: breaks replace spaces,
        // and nothing is lost.
        var lines = Window.InLines(message).Split('\n');
        Assert.That(string.Join(' ', lines), Is.EqualTo(message));
        Assert.That(lines.Where(line => !line.Contains(folder)), Has.All.Length.InRange(1, 80));
    }

    private static void PushButton(int button, bool isDown, float x, float y)
    {
        SDL_Event pressed = default;
        pressed.type = (uint)(isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP);
        (pressed.button.button, pressed.button.down) = ((byte)button, isDown);
        (pressed.button.x, pressed.button.y) = (x, y);
        // SDL copies the event into its queue, so a local variable will do.
        SDL_PushEvent(&pressed);
    }

    private static void PushFinger(SDL_EventType type, ulong finger)
    {
        SDL_Event touched = default;
        touched.type = (uint)type;
        touched.tfinger.fingerID = (SDL_FingerID)finger;
        (touched.tfinger.x, touched.tfinger.y) = (0.5f, 0.5f);
        SDL_PushEvent(&touched);
    }

    private void ReadEvents()
    {
        // The time passed on is one step ahead of the clock, as the step itself follows only
        // afterwards.
        _window.ReadEvents(App.Current.Clock.UnscaledSeconds + Clock.StepLength);
        _app.Step();
    }
}
