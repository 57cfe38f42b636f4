/*
 * Starts a headless game, travels to Rainbow Rush and leaves steering and riding to a SlideRider.
 * The constructor returns only when the location is showing and idle, so a test can act at once.
 * Place, Runner and Section are static and go through SlideRider, so they are not bound to one
 * instance.
 */
using Pelmora.Activities.Arcade.RainbowRush;
using Pelmora.Activities.Arcade.RainbowRush.Track;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Activities.Arcade.RainbowRush;

/// <summary>A pet at the top of the slide. Its lessons have been given today, unless a test wants them.</summary>
public sealed class RushPlay : IDisposable
{
    private static readonly string[] Lessons =
    [
        "rainbow_rush_intro", "rainbow_rush_move_tutorial", "rainbow_rush_collect_tutorial",
        "rainbow_rush_avoid_wrong_colors_tutorial",
        "rainbow_rush_color_change_tutorial", "rainbow_rush_color_sprayer_tutorial",
    ];

    private readonly SlideRider _child;

    public RushPlay(int seed = 1, bool hasLessons = false, string selector = "")
    {
        Game = new(320, 200, seed: seed);
        _child = new(Game);
        Game.App.Clock.SetUtc(new(2026, 5, 10, 12, 0, 0));
        Game.Start("ErrorRecovery");
        Game.Until(() => Launch.IsIdle);
        if (!hasLessons)
        {
            // Stamped after start-up and before GoTo, so that the times are in the save when the
            // location is entered.
            foreach (var lesson in Lessons)
                SaveUtil.Times.DataSet.SetTime(lesson, Managers.TimeManager.LocalNow.Ticks, -1);
        }

        // Registered before the journey, so that no completion in the location is missed.
        Signal.AddListener(SignalType.ActivityComplete, Completed.Add);
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, selector);
        Managers.LocationManager.GoTo("RainbowRush");
        Game.Until(() => Launch.IsShowing("RainbowRush") && Launch.IsIdle);
    }

    public HeadlessGame Game { get; }
    public List<string> Completed { get; } = [];
    public static RainbowRushLocation Place => SlideRider.Place;
    public static RainbowRushCharacter Runner => SlideRider.Runner;
    public static RainbowRushBaseSlideSection Section => Place.Slide.Builder.CurrentSection!;
    public bool IsOver => SlideRider.IsOver;

    public void Dispose() => Game.Dispose();

    /// <summary>
    /// Only the part before the first hyphen is compared, so "Hit-2" counts as "Hit".
    /// </summary>
    public int Heard(string sound) => Game.Sounds.Count(heard => heard.Split('-')[0] == sound);

    /// <summary>A puddle for a pet that has not come to one yet.</summary>
    public void Paint(RainbowRushSimpleColorName color)
    {
        // The step gives the game one frame to act on the signal before the test reads its state.
        Signal.Send(SignalType.RainbowRushPaint, color);
        Game.Step();
    }

    public void Steer(float pixels) => _child.Steer(pixels);

    public float Ride(Chance? clumsy) => _child.Ride(clumsy);
}
