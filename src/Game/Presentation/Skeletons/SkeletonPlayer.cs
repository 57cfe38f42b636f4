using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Skeletons;

/// <summary>Plays movements of a flat figure one after another, and lets the whole game hear their events.</summary>
public sealed class SkeletonPlayer : Component
{
    private int _index = -1;
    private int _loopCount;
    private FrameTask? _playing;

    /// <summary>The figure's own speed while it is held still.</summary>
    private float? _heldSpeed;

    /// <summary>Without one nothing is played.</summary>
    public Skeleton? Animation { get; set; }
    public bool PlayOnEnabled { get; set; } = true;

    /// <summary>How long the figure stands still in the first pose.</summary>
    public float PlayDelay { get; set; }
    public IReadOnlyList<SkeletonAnimSetting> AnimSettings { get; set; } = [];

    /// <summary>All movements have been played; again after every loop when the last one goes on.</summary>
    public BoundEvent OnComplete { get; } = new();

    public void Play()
    {
        if (Animation is not { } skeleton || AnimSettings.Count == 0)
            return;
        _playing?.Stop();
        _playing = Run(PlayFromStart(skeleton));
    }

    public void Stop()
    {
        Animation?.ClearTracks();
        (_index, _loopCount) = (-1, 0);
    }

    protected override void OnCreated()
    {
        if (Animation is not { } skeleton)
            return;
        Listen(skeleton.Happened, Forward);
        Listen(skeleton.Completed, GoOn);
    }

    protected override void OnEnabled()
    {
        if (PlayOnEnabled)
            Play();
    }

    protected override void OnDisabled() => LetMove();

    private static void Forward(string happened) => Signal.Send(SignalType.SkeletonEvent, happened);

    private IEnumerator<Step> PlayFromStart(Skeleton skeleton)
    {
        LetMove();
        Stop();
        PlayNext(0);
        yield return Step.EndOfFrame;
        if (PlayDelay <= 0)
            yield break;
        _heldSpeed = skeleton.TimeScale;
        skeleton.TimeScale = 0;
        yield return Step.Seconds(PlayDelay);
        LetMove();
    }

    private void LetMove()
    {
        if (_heldSpeed is { } speed)
            Animation?.TimeScale = speed;
        _heldSpeed = null;
    }

    private void PlayNext(float delay)
    {
        _loopCount = 0;
        if (_index < AnimSettings.Count)
            _index++;
        if (_index == AnimSettings.Count)
        {
            OnComplete.Invoke();
            return;
        }

        Animation?.ClearTracks();
        Animation?.Queue(AnimSettings[_index].Animation, AnimSettings[_index].Loop, delay);
    }

    private void GoOn(SkeletonEntry entry)
    {
        if (_index < 0)
            return;
        var delay = 0f;
        if (_index < AnimSettings.Count && AnimSettings[_index] is { Loop: true } setting)
        {
            if (++_loopCount < setting.LoopCount)
                return;
            delay = setting.LoopDelay;
        }

        PlayNext(delay);
    }
}

/// <summary>One movement in the list of a <see cref="SkeletonPlayer"/>.</summary>
public sealed class SkeletonAnimSetting
{
    [NamesClip(nameof(SkeletonPlayer.Animation))] public string Animation { get; set; } = "";
    public bool Loop { get; set; }

    /// <summary>How many loops there are before the next movement.</summary>
    public int LoopCount { get; set; }

    /// <summary>The seconds between the last loop and the next movement.</summary>
    public float LoopDelay { get; set; }
}
