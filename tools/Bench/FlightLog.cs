using System.Diagnostics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Bench;

internal sealed record FrameTime(double Milliseconds, double BusyMilliseconds);

/// <summary>Flies up and down through the world of the real program, and notes what that costs. Memory is in MB.</summary>
internal sealed class FlightLog
{
    private const int TimedRounds = 5;
    private const float Haste = 5;
    private const int RestFrames = 600;

    /// <summary>
    /// From the main street up to space, down to the cave, and back: where the camera is put so that it flies on.
    /// </summary>
    private static readonly (float Height, District To)[] Round =
    [
        (26, District.Clouds), (81, District.Space), (439, District.Clouds),
        (46, District.MainStreet), (0, District.Cave), (-23, District.MainStreet),
    ];

    /// <summary>By the district that is flown to, one for each flight from take-off to landing.</summary>
    public Dictionary<string, List<FrameTime>> LongestFrames { get; set; } = [];
    public double MemoryAfterFirstRound { get; set; }
    public double MemoryAtTheEnd { get; set; }

    public IEnumerator<Step> Fly(int flights)
    {
        var world = WorldEnvironment.S_World_Environment!;
        using var program = Process.GetCurrentProcess();
        // Memory is compared in the same place, so the last round is flown to its end.
        for (var flown = 0; flown < flights; flown += Round.Length)
        {
            // Only memory has to be seen through all rounds.
            var isTimed = flown < TimedRounds * Round.Length;
            App.Current.Clock.TimeScale = isTimed ? 1 : Haste;
            foreach (var (height, to) in Round)
            {
                // As if it had been dragged there, with time to show what lies at the edge.
                using (world.HoldCamera())
                {
                    world.SetCameraPosition(new(-13.75f, height, District.ViewDepth));
                    yield return Step.Seconds(0.3f);
                }

                yield return Step.Until(() => world.CameraMovementDisabled);
                yield return isTimed
                    ? Step.Through(Watch(world, to.Scene, program))
                    : Step.Until(() => !world.CameraMovementDisabled);
            }

            if (flown > 0 && flown + Round.Length < flights)
                continue;
            // What a flight has let go of goes back to the system within a few seconds.
            App.Current.Clock.TimeScale = 1;
            yield return Step.Frames(RestFrames);
            MemoryAtTheEnd = Environment.WorkingSet / 1e6;
            if (flown == 0)
                MemoryAfterFirstRound = MemoryAtTheEnd;
        }
    }

    private IEnumerator<Step> Watch(WorldEnvironment world, string district, Process program)
    {
        var renderer = Renderer.Current;
        var longest = new FrameTime(0, 0);
        while (world.CameraMovementDisabled)
        {
            var (drawn, start, busy) = (renderer.WindowsDrawn, Stopwatch.GetTimestamp(), ProgramFigures.BusySeconds(program));
            yield return Step.Until(() => renderer.WindowsDrawn > drawn);
            longest = new(
                Math.Max(longest.Milliseconds, Stopwatch.GetElapsedTime(start).TotalMilliseconds),
                Math.Max(longest.BusyMilliseconds, (ProgramFigures.BusySeconds(program) - busy) * 1000));
        }

        if (!LongestFrames.TryGetValue(district, out var flights))
            LongestFrames[district] = flights = [];
        flights.Add(longest);
    }
}
