using System.Numerics;
using Pelmora.Activities.Arcade.RainbowRush;
using Pelmora.Activities.Arcade.RainbowRush.Contents;
using Pelmora.Activities.Arcade.RainbowRush.Track;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

/// <summary>A pet at the top of the slide. Its lessons have been given today, unless a test wants them.</summary>
public sealed class RushPlay : IDisposable
{
    private static readonly string[] Lessons =
    [
        "rainbow_rush_intro", "rainbow_rush_move_tutorial", "rainbow_rush_collect_tutorial", "rainbow_rush_avoid_wrong_colors_tutorial",
        "rainbow_rush_color_change_tutorial", "rainbow_rush_color_sprayer_tutorial",
    ];

    private float _fingerX = 0.5f;
    private bool _isDown;

    public RushPlay(int seed = 1, bool hasLessons = false, string selector = "", DateTime? day = null)
    {
        Game = new(320, 200, seed: seed);
        Game.App.Clock.SetUtc(day ?? new(2026, 5, 10, 12, 0, 0));
        Game.Start("ErrorRecovery");
        Game.Until(() => Launch.IsIdle);
        if (!hasLessons)
        {
            foreach (var lesson in Lessons)
                SaveUtil.Times.DataSet.SetTime(lesson, Managers.TimeManager.LocalNow.Ticks, -1);
        }

        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
        Managers.LocationManager.SetDestinationData("SelectorData", selector);
        Managers.LocationManager.GoTo("RainbowRush");
        Game.Until(() => Launch.IsShowing("RainbowRush") && Launch.IsIdle);
    }

    public HeadlessGame Game { get; }
    public List<string> Completed { get; } = [];
    public static RainbowRushLocation Place => Managers.LocationManager.GetCurrentLocation<RainbowRushLocation>()!;
    public static RainbowRushCharacter Runner => Place.Character;
    public static RainbowRushBaseSlideSection Section => Place.Slide.Builder.CurrentSection!;
    public bool IsOver => Place.ScoreScreen.Node.IsActive;

    public void Dispose() => Game.Dispose();

    public int Heard(string sound) => Game.Sounds.Count(heard => heard.Split('-')[0] == sound);

    /// <summary>A puddle for a pet that has not come to one yet.</summary>
    public void Paint(RainbowRushSimpleColorName color)
    {
        Signal.Send(SignalType.RainbowRushPaint, color);
        Game.Step();
    }

    /// <summary>Moves the finger over the screen, and begins anew in the middle when it comes to an edge.</summary>
    public void Steer(float pixels)
    {
        var size = Game.App.Get<Screen>().Size;
        _fingerX += pixels / size.X;
        if (_fingerX is < 0.05f or > 0.95f)
        {
            Feed(TouchPhase.Ended, size);
            (_isDown, _fingerX) = (false, 0.5f);
            return;
        }

        Feed(_isDown ? TouchPhase.Moved : TouchPhase.Began, size);
        _isDown = true;
    }

    /// <summary>Until the ride is over. A clumsy player drags about without looking.</summary>
    public float Ride(Chance? clumsy, float mostSeconds = 600)
    {
        var frames = 0;
        var whim = 0f;
        for (; frames < mostSeconds * 60 && !IsOver; frames++)
        {
            if (clumsy == null)
                Steer(Math.Clamp((BestLean() - AngleOf(Runner.Position)) / 0.15f, -40, 40));
            else
                Steer(whim = frames % 30 == 0 ? clumsy.Range(-30f, 30) : whim);
        }

        return frames / 60f;
    }

    /// <summary>Towards the next crayon of its colour, and clear of everything else that comes.</summary>
    private static float BestLean()
    {
        var ahead = SceneTree.Current.FindAll<BoxCollider>().Select(box => (Thing: box.Node.FindInParents<IMetByRunner>(), Place: box.Bounds.Center))
            .Concat(SceneTree.Current.FindAll<BallCollider>().Select(ball => (Thing: ball.Node.FindInParents<IMetByRunner>(), Place: ball.Bounds.Center)))
            .Where(one => one.Thing is RainbowRushObstacle or RainbowRushHole or RainbowRushCollectable && one.Place.X - Runner.Position.X is > 0 and < 26)
            .Select(one => (one.Thing, Angle: AngleOf(one.Place), Nearness: 1 - (one.Place.X - Runner.Position.X) / 30))
            .ToArray();
        return Enumerable.Range(-11, 23).Select(step => step * 5f).MinBy(lean => MathF.Abs(lean) / 200 + ahead.Sum(one => one.Thing switch
        {
            RainbowRushCollectable crayon when crayon.Color == Place.FillMeter.CurrentColor => MathF.Min(MathF.Abs(lean - one.Angle) / 30, 1) * one.Nearness,
            RainbowRushCollectable => MathF.Abs(lean - one.Angle) < 27 ? 1.2f * one.Nearness : 0,
            _ => MathF.Abs(lean - one.Angle) < 34 ? 6 * one.Nearness : 0,
        }));
    }

    private static float AngleOf(Vector3 place) =>
        MathF.Atan2(Runner.Node.Position.Z - place.Z, Runner.Node.Position.Y - place.Y) * 180 / MathF.PI;

    private void Feed(TouchPhase phase, Vector2 size)
    {
        InputState.Current.Feed(0, phase, new Vector2(_fingerX, 0.4f) * size);
        Game.Step();
    }
}
