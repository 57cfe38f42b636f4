using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Bench;

/// <summary>A thousand tasks that each move something in every step, as when a whole screen is in motion.</summary>
internal static class TaskFigures
{
    public static void Measure(Report report)
    {
        using var app = new HeadlessApp();
        for (var i = 0; i < 1000; i++)
            new Node("Mover").Add<Mover>();
        report.Add("1,000 tasks that move something", Report.MillisecondsOf(() => app.Step(), repeats: 600), "ms");
        report.Add("1,000 tasks that move something, garbage of a step", Report.BytesOf(() => app.Step()), "bytes");
    }

    private sealed class Mover : Component
    {
        protected override void OnEnabled() => Run(Move());

        private IEnumerator<Step> Move()
        {
            for (var seconds = 0f; ; seconds += App.Current.Clock.DeltaSeconds)
            {
                Node.LocalPosition = new(MathF.Sin(seconds), 0, 0);
                yield return Step.NextFrame;
            }
        }
    }
}
