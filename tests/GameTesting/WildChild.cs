using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>Touches whatever there is, in no order, and never waits for anything.</summary>
public sealed class WildChild(int seed)
{
    private const int WaysOutTried = 16;

    /// <summary>Tablet, office screen, cinema, phone held upright, and hardly a window at all.</summary>
    private static readonly (int Width, int Height)[] Windows = [(1024, 768), (1280, 800), (1680, 720), (600, 900), (320, 200)];

    private readonly Random _random = new(seed);

    private static bool IsAtChest => Managers.DialogManager.IsActiveUI("RewardDialog");

    /// <summary>What it did, for whoever has to find out how something broke.</summary>
    public List<string> Diary { get; } = [];

    /// <summary>Gives the seconds that it has played, which are fewer when it has closed the game.</summary>
    public float Play(HeadlessGame game, float seconds)
    {
        var clock = game.App.Clock;
        var start = clock.UnscaledSeconds;
        while (clock.UnscaledSeconds - start < seconds && !Lifecycle.Current.IsClosing)
        {
            Touch(game);
            game.Advance(_random.NextSingle() * 0.6f);
        }

        return (float)(clock.UnscaledSeconds - start);
    }

    /// <summary>Somebody takes it elsewhere, whatever it is doing.</summary>
    public void Fetch(HeadlessGame game, string location)
    {
        Write($"fetched to {location}");
        game.Until(() => Managers.LocationManager.IsReady || IsAtChest);
        Managers.LocationManager.GoTo(location);
        while (!Managers.LocationManager.IsReady)
        {
            game.Until(() => Managers.LocationManager.IsReady || IsAtChest);
            if (IsAtChest)
                OpenChest(game);
        }
    }

    /// <summary>No screen may hold a child who only knows the button in the upper left corner.</summary>
    public void FindTheWayOut(HeadlessGame game)
    {
        for (var tries = 0; !Launch.IsShowing("TitleSplash") && !Lifecycle.Current.IsClosing; tries++)
        {
            if (tries == WaysOutTried)
                throw new PlayException($"stuck in {Managers.LocationManager.CurrentLocationName}");
            // Whoever has no pet stays until one has hatched.
            if (Managers.LocationManager.CurrentLocation is { NavigationStyle: NavigationButtonType.None })
                Play(game, 60);
            Write("Escape");
            game.Press("Escape");
            game.Advance(4);
            if (IsAtChest)
                OpenChest(game);
            else if (tries % 4 == 3)
                // A present in the middle of the screen goes first, too.
                game.Tap(0.5f, 0.5f);
        }
    }

    /// <summary>Nobody goes home past one.</summary>
    private void OpenChest(HeadlessGame game)
    {
        Write("open the chest");
        game.Tap(0.5f, 0.45f);
        game.Advance(12);
    }

    private void Touch(HeadlessGame game)
    {
        switch (_random.Next(32))
        {
            case < 11 when FindButton() is { } button:
                Write($"tap {button.Path}");
                game.Tap(button);
                break;
            case 11 when FindButton() is { } button:
                Write($"burst of taps on {button.Path}");
                for (var taps = 0; taps < 4 && Fingers.IsOnScreen(button); taps++)
                    game.Tap(button);
                break;
            case < 19:
                var at = Place();
                Write($"tap {at}");
                game.Tap(at.X, at.Y);
                break;
            case < 24:
                Vector2[] way = [Place(), Place(), Place()];
                Write($"drag {way[0]} to {way[2]}");
                game.Drag(_random.NextSingle(), way);
                break;
            case 24:
                var (held, seconds) = (Place(), 0.5f + _random.NextSingle() * 2);
                Write($"hold {held}");
                game.Drag(seconds, held, held);
                break;
            case 25:
                var (middle, factor) = (Place(), 0.4f + _random.NextSingle() * 2);
                Write($"pinch {middle} by {factor:0.0}");
                game.Pinch(middle.X, middle.Y, factor);
                break;
            case < 28:
                TouchWithTwoHands(game);
                break;
            case 28:
                var (width, height) = Windows[_random.Next(Windows.Length)];
                Write($"window of {width} x {height}");
                game.App.Get<Screen>().Resize(width, height);
                break;
            case < 31:
                Write("Escape");
                game.Press("Escape");
                break;
            default:
                LookAway(game);
                break;
        }
    }

    /// <summary>Each hand does as it likes, and one comes down or leaves before the other.</summary>
    private void TouchWithTwoHands(HeadlessGame game)
    {
        Vector2[] hands = [Place(), FindButton() is { } button ? Fingers.PlaceOf(button) / game.App.Get<Screen>().Size : Place()];
        Write($"two hands at {hands[0]} and {hands[1]}");
        var (second, first) = (_random.Next(20), _random.Next(20, 60));
        var last = _random.Next(20, 60);
        var steps = _random.Next(2) == 0 ? new Vector2(0.004f, 0.002f) : default;
        for (var step = 0; step <= Math.Max(first, last); step++)
        {
            Put(0, 0, first);
            Put(1, second, last);
            game.Step();

            void Put(int hand, int comes, int leaves)
            {
                if (step < comes || step > leaves)
                    return;
                hands[hand] += hand == 0 ? steps : -steps;
                var phase = step == comes ? TouchPhase.Began : step == leaves ? TouchPhase.Ended : TouchPhase.Moved;
                InputState.Current.Feed(hand, phase, hands[hand] * game.App.Get<Screen>().Size);
            }
        }
    }

    /// <summary>Another window comes to the front while a finger is down, as the program tells it; then the game is put away, and fetched again.</summary>
    private void LookAway(HeadlessGame game)
    {
        Write("look away");
        InputState.Current.Feed(0, TouchPhase.Began, Place() * game.App.Get<Screen>().Size);
        game.Step(_random.Next(1, 30));
        InputState.Current.FeedFocusLoss();
        Lifecycle.Current.Focus(false);
        game.Advance(0.2f);
        Lifecycle.Current.Pause(true);
        Lifecycle.Current.Pause(false);
        Lifecycle.Current.Focus(true);
    }

    private Vector2 Place() => new(MathF.Round(_random.NextSingle(), 2), MathF.Round(_random.NextSingle(), 2));

    private Node? FindButton()
    {
        // The way out is only one of many things, or the child would never get anywhere.
        var buttons = SceneTree.Current.FindAll<IPointerClick>().OfType<Component>().Select(button => button.Node)
            .Where(node => Fingers.IsOnScreen(node) && (_random.Next(8) == 0 || node.Find<UIBackButton>() == null)).ToArray();
        return buttons.Length > 0 ? buttons[_random.Next(buttons.Length)] : null;
    }

    private void Write(string line) => Diary.Add($"{App.Current.Clock.Seconds:0.0} {Managers.LocationManager.CurrentLocationName}: {line}");
}
