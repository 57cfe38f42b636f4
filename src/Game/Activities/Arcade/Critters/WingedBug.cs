using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.Critters;

/// <summary>
/// What the caterpillar and the critters share: a body in one of the colours, and hidden wings for the end of a round.
/// </summary>
public abstract class WingedBug : Component
{
    protected const int HighOrder = 100;

    /// <summary>What the body plays, for each colour.</summary>
    [OneForEach(typeof(SnakeEnvironment), nameof(SnakeEnvironment.ColorSounds))]
    public IReadOnlyList<string> AnimationNames { get; set; } = [];
    public required Skeleton Animation { get; set; }
    public required Skeleton WingsAnimation { get; set; }
    public required Node WingsContainer { get; set; }

    protected override void OnCreated() => WingsContainer.IsSwitchedOn = false;

    /// <summary>Calls the action in every frame for some seconds, with the seconds gone by.</summary>
    protected static Step During(float seconds, Action<float> each)
    {
        return Step.Through(Frames());

        IEnumerator<Step> Frames()
        {
            for (var time = 0f; time < seconds; time += Clock.DeltaSeconds)
            {
                each(time);
                yield return Step.NextFrame;
            }
        }
    }

    protected void Wear(int colorId)
    {
        if (AnimationNames.ElementAtOrDefault(colorId) is { } name)
            Animation.Animation = name;
    }

    protected IEnumerator<Step> UnfoldWings()
    {
        const float Seconds = 0.25f;
        WingsContainer.IsSwitchedOn = true;
        yield return During(Seconds, time => Open(time / Seconds));
        Open(1);

        void Open(float share) =>
            (WingsContainer.LocalScale, WingsAnimation.TimeScale) = (new(1, share, 1), 1 - (1 - share) * (1 - share));
    }

    /// <summary>Ever faster, and ever nearer to the eye.</summary>
    protected Step Fly(float heading, float acceleration)
    {
        var (start, direction) = (Node.Position, new Vector3(Heading.Direction(heading), 0));
        return During(10, time =>
        {
            var way = 0.5f * acceleration * time * time;
            (Node.Position, Node.LocalScale) = (start + direction * way, new(1 + 0.05f * way));
            if (way > 3)
                SetOrder(HighOrder);
        });
    }

    protected virtual void SetOrder(int order) => Animation.Order = WingsAnimation.Order = order;
}
