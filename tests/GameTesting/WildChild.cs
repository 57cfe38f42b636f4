using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Testing.Watching;

namespace Pelmora.Testing;

/// <summary>
/// Touches whatever there is, as small children do: in no order, twice, with a thumb on the glass, and without waiting for
/// anything.
/// </summary>
public sealed class WildChild(int seed)
{
    private const int WaysOutTried = 16;
    private const int Thumb = 9;
    private const float LongestExcursion = 20;

    /// <summary>Tablet, office screen, cinema, phone held upright, and hardly a window at all.</summary>
    private static readonly (int Width, int Height)[] Windows = [(1024, 768), (1280, 800), (1680, 720), (600, 900), (320, 200)];

    private static readonly int[] Days = [1, 3, 30, 200, -1];

    private readonly Random _random = new(seed);
    private double _thumbRestsUntil;
    private int _unanswered;

    private static bool IsAtChest => Managers.DialogManager.IsActiveUI("RewardDialog");

    /// <summary>It also closes the game at any moment, and turns the clock. Whoever lets it has to open the game again.</summary>
    public bool ReachesTheComputer { get; init; }

    /// <summary>Gives the seconds that it has played, which are fewer when it has closed the game.</summary>
    public float Play(HeadlessGame game, float seconds)
    {
        var clock = game.App.Clock;
        var start = clock.UnscaledSeconds;
        while (clock.UnscaledSeconds - start < seconds && !Lifecycle.Current.IsClosing)
        {
            Touch(game);
            game.Advance(_random.NextSingle() * 0.6f);
            if (_thumbRestsUntil > 0 && clock.UnscaledSeconds > _thumbRestsUntil)
                LiftThumb(game);
        }

        return (float)(clock.UnscaledSeconds - start);
    }

    /// <summary>
    /// Plays in one location, as <see cref="Play"/> does, and is fetched back whenever it has been elsewhere for a while.
    /// </summary>
    public float PlayAt(HeadlessGame game, string location, float seconds)
    {
        var (played, away) = (0f, 0f);
        while (played < seconds && !Lifecycle.Current.IsClosing)
        {
            var time = Play(game, 0.01f);
            played += time;
            away = Managers.LocationManager.CurrentLocationName == location ? 0 : away + time;
            if (away < LongestExcursion || Lifecycle.Current.IsClosing)
                continue;
            Fetch(game, location);
            away = 0;
        }

        return played;
    }

    /// <summary>Somebody takes it elsewhere, whatever it is doing.</summary>
    public void Fetch(HeadlessGame game, string location)
    {
        LiftThumb(game);
        game.Diary.Write($"fetched to {location}");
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
        LiftThumb(game);
        for (var tries = 0; !Launch.IsShowing("TitleSplash") && !Lifecycle.Current.IsClosing; tries++)
        {
            if (tries == WaysOutTried)
                throw new PlayException($"stuck in {Managers.LocationManager.CurrentLocationName}");
            // Whoever has no pet stays until one has hatched.
            if (Managers.LocationManager.CurrentLocation is { NavigationStyle: NavigationButtonType.None })
                Play(game, 60);
            game.Press("Escape");
            game.Advance(4);
            if (IsAtChest)
                OpenChest(game);
            else if (Launch.IsShowing("UnfinishedDialog"))
                game.Tap("Panel/Leave");
            // What a child has made is looked at until it taps the one button there.
            else if (EscapeKey.Current.Buttons.Count == 0 && FindButton() is { } wayOn)
                game.Tap(wayOn);
            else if (tries % 4 == 3)
                // A present in the middle of the screen goes first, too.
                game.Tap(0.5f, 0.5f);
        }
    }

    /// <summary>Nobody goes home past one.</summary>
    private static void OpenChest(HeadlessGame game)
    {
        game.Tap(0.5f, 0.45f);
        game.Advance(12);
    }

    private void Touch(HeadlessGame game)
    {
        switch (_random.Next(40))
        {
            case < 9 when Hands.Shown is { } hand:
                Follow(game, hand);
                break;
            case < 6 when FindButton() is { } button:
                game.Tap(button);
                break;
            case < 9 when FindButton() is { } button:
                var middle = Fingers.PlaceOf(button) / game.App.Get<Screen>().Size;
                game.TapClumsily(middle.X, middle.Y);
                break;
            case < 12 when FindButton() is { } button:
                TapTwice(game, Fingers.PlaceOf(button) / game.App.Get<Screen>().Size);
                break;
            case 12 when FindButton() is { } button:
                for (var taps = 0; taps < 4 && Fingers.IsOnScreen(button); taps++)
                    game.Tap(button);
                break;
            case 13 when FindButton() is { } button:
                LookIn(game, button);
                break;
            case < 20:
                var at = Place();
                game.Tap(at.X, at.Y);
                break;
            case 20:
                TapTwice(game, Place());
                break;
            case < 25:
                game.Drag(_random.NextSingle(), Place(), Place(), Place());
                break;
            case < 27:
                // Thrown, as far as it goes.
                game.Drag(0.08f + _random.NextSingle() * 0.1f, Place(), Place());
                break;
            case 27:
                var held = Place();
                game.Drag(0.5f + _random.NextSingle() * 2, held, held);
                break;
            case < 30:
                SpreadTwoFingers(game);
                break;
            case < 32:
                TouchWithTwoHands(game);
                break;
            case 32:
                RestThumb(game);
                break;
            case 33:
                var (width, height) = Windows[_random.Next(Windows.Length)];
                game.Diary.Write($"window of {width} x {height}");
                game.App.Get<Screen>().Resize(width, height);
                break;
            case < 37:
                game.Press("Escape");
                break;
            case 37 when ReachesTheComputer:
                TouchComputer(game);
                break;
            case < 39:
                LookAway(game);
                break;
            default:
                // Whatever comes by itself comes now.
                game.Advance(_random.Next(12) == 0 ? 65 : _random.Next(2, 14));
                break;
        }
    }

    /// <summary>Small hands tap twice without meaning it, and the second tap meets what has moved there since.</summary>
    private void TapTwice(HeadlessGame game, Vector2 at)
    {
        game.Tap(at.X, at.Y);
        game.Advance(_random.NextSingle());
        game.Tap(at.X, at.Y);
    }

    /// <summary>Goes in, and out again as soon as it is there, or before.</summary>
    private void LookIn(HeadlessGame game, Node button)
    {
        game.Tap(button);
        game.Advance(_random.NextSingle() * 4);
        game.Press("Escape");
    }

    /// <summary>Spreads or pinches two fingers and turns them, quickly or slowly.</summary>
    private void SpreadTwoFingers(HeadlessGame game)
    {
        var (middle, steps) = (Place(), _random.Next(10, 150));
        var (from, to, turn) =
            (0.05f + _random.NextSingle() * 0.2f, 0.05f + _random.NextSingle() * 0.2f, _random.NextSingle() * 2);
        for (var step = 0; step <= steps; step++)
        {
            var share = (float)step / steps;
            var (sin, cos) = MathF.SinCos(turn * share);
            var reach = new Vector2(cos, sin) * float.Lerp(from, to, share);
            var phase = step == 0 ? TouchPhase.Began : step == steps ? TouchPhase.Ended : TouchPhase.Moved;
            game.Touch(phase, middle.X + reach.X, middle.Y + reach.Y, steps: 0);
            game.Touch(phase, middle.X - reach.X, middle.Y - reach.Y, finger: 1);
        }
    }

    /// <summary>The thumb that holds the tablet lies on its edge for a while.</summary>
    private void RestThumb(HeadlessGame game)
    {
        if (_thumbRestsUntil > 0)
            return;
        _thumbRestsUntil = game.App.Clock.UnscaledSeconds + 3 + _random.NextSingle() * 15;
        game.Touch(TouchPhase.Began, _random.Next(2) == 0 ? 0.02f : 0.98f, 0.3f, Thumb);
    }

    private void LiftThumb(HeadlessGame game)
    {
        if (_thumbRestsUntil == 0)
            return;
        _thumbRestsUntil = 0;
        game.Touch(TouchPhase.Ended, 0.02f, 0.3f, Thumb);
    }

    private void TouchComputer(HeadlessGame game)
    {
        if (_random.Next(3) == 0)
        {
            game.Diary.Write("closes the game");
            Lifecycle.Current.Close();
            return;
        }

        // With the days come news, quests and seasons.
        var days = Days[_random.Next(Days.Length)];
        game.Diary.Write($"clock turned by {days} days");
        game.App.Clock.SetUtc(game.App.Clock.UtcNow.AddDays(days));
    }

    /// <summary>Does what the hand shows, to the letter. Something has to come of it, the second time at the latest.</summary>
    private void Follow(HeadlessGame game, OnboardingGesturePlayer_Ctrl hand)
    {
        _unanswered = hand.Obey(game, clumsily: _random.Next(2) == 0) ? 0 : _unanswered + 1;
        if (_unanswered < 2)
            return;
        _unanswered = 0;
        var place = Managers.LocationManager.CurrentLocationName;
        throw new BrokenRuleException("HandsAreTrue", $"nothing comes of what the hand shows in {place}", game.Diary);
    }

    /// <summary>Each hand does as it likes, and one comes down or leaves before the other.</summary>
    private void TouchWithTwoHands(HeadlessGame game)
    {
        Vector2[] hands = [Place(), FindButton() is { } button ? Fingers.PlaceOf(button) / game.App.Get<Screen>().Size : Place()];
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
                game.Touch(phase, hands[hand].X, hands[hand].Y, hand, steps: 0);
            }
        }
    }

    /// <summary>
    /// Another window comes to the front while a finger is down, as the program tells it; then the game is put away, and fetched
    /// again.
    /// </summary>
    private void LookAway(HeadlessGame game)
    {
        game.Diary.Write("another window comes to the front");
        var place = Place();
        game.Touch(TouchPhase.Began, place.X, place.Y, steps: _random.Next(1, 30));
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
}
