using System.Diagnostics;
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Frame;

namespace Pelmora.Bench;

/// <summary>Runs inside the real program: visits locations, taps and scribbles in each, and logs the memory that this takes.</summary>
internal sealed class Tour : Component
{
    public const string LocationsVariable = "BENCH_TOUR";
    public const string Mark = "Tour: ";

    private const int TouchesInAVisit = 24;

    public static void Await() => Log.Logged += Hear;

    protected override void OnStart() => Run(Visit(Environment.GetEnvironmentVariable(LocationsVariable)!.Split(' ')));

    private static void Hear(LogLevel level, string line)
    {
        if (line != ProgramFigures.ReadyLine)
            return;
        Log.Logged -= Hear;
        var node = new Node("Tour");
        node.MoveTo(SceneTree.Current.Permanent);
        node.Add<Tour>();
    }

    private static IEnumerator<Step> Visit(string[] locations)
    {
        var chance = new Chance();
        chance.Seed(1);
        Tell("title");
        foreach (var location in locations)
        {
            Managers.LocationManager.GoTo(location);
            yield return Step.Until(() => Managers.LocationManager.IsReady);
            for (var i = 0; i < TouchesInAVisit; i++)
                yield return Step.Through(Touch(chance, isTap: i % 2 == 0));
            Tell(location);
        }

        Lifecycle.Current.Close();
    }

    private static IEnumerator<Step> Touch(Chance chance, bool isTap)
    {
        // The ways out lie along the upper edge.
        Vector2 Place() => new Vector2(chance.Range(0.05f, 0.95f), chance.Range(0.05f, 0.8f)) * App.Current.Get<Screen>().Size;
        var from = Place();
        var (to, steps) = isTap ? (from, 4) : (Place(), 20);
        for (var step = 0; step <= steps; step++)
        {
            var phase = step == 0 ? TouchPhase.Began : step == steps ? TouchPhase.Ended : TouchPhase.Moved;
            InputState.Current.Feed(0, phase, Vector2.Lerp(from, to, (float)step / steps));
            yield return Step.NextFrame;
        }

        yield return Step.Seconds(0.2f);
    }

    private static void Tell(string place)
    {
        using var program = Process.GetCurrentProcess();
        Log.Message($"{Mark}{place} {program.WorkingSet64} {program.PeakWorkingSet64}");
    }
}
