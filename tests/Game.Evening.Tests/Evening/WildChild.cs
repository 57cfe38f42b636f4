using System.Numerics;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Evening;

/// <summary>Touches whatever there is, in no order, and never waits for anything.</summary>
public sealed class WildChild(int seed)
{
    private readonly Random _random = new(seed);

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

    private void Touch(HeadlessGame game)
    {
        switch (_random.Next(20))
        {
            case < 8 when FindButton() is { } button:
                Write($"tap {button.Path}");
                game.Tap(button);
                break;
            case < 14:
                var at = Place();
                Write($"tap {at}");
                game.Tap(at.X, at.Y);
                break;
            case < 18:
                Vector2[] way = [Place(), Place(), Place()];
                Write($"drag {way[0]} to {way[2]}");
                game.Drag(_random.NextSingle(), way);
                break;
            case 18:
                Write("Escape");
                game.Press("Escape");
                break;
            default:
                Write("look away");
                Lifecycle.Current.Focus(false);
                game.Advance(0.2f);
                // Put away, and fetched again.
                Lifecycle.Current.Pause(true);
                Lifecycle.Current.Pause(false);
                Lifecycle.Current.Focus(true);
                break;
        }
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
