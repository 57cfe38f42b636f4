/*
 * Plays entries on one track of a skeleton, fading from the last one to the next. Play and Queue
 * hand an entry to Begin, which makes it Current and keeps its predecessor for the fade. Advance
 * then moves Current along, passes the covered stretch to skeleton.Calls, raises Completed and
 * starts the next waiting entry when it is due. AddTo only reads that state, giving the mixture
 * one or two clips with their shares.
 */
namespace Pelmora.Engine.Animation;

/// <summary>A movement that a skeleton plays, or will play, on one of its tracks.</summary>
public sealed class SkeletonEntry
{
    internal SkeletonEntry(Clip clip, bool loops, float delay) => (Clip, Loops, Delay) = (clip, loops, delay);

    public string Animation => Clip.Name;
    public float Length => Clip.Length;
    public bool Loops { get; set; }

    /// <summary>Seconds since it began, all loops together. Setting it shows another moment.</summary>
    public float TrackTime { get; set; }
    public float TimeScale { get; set; } = 1;

    /// <summary>It has come to its end; one that loops says so after every loop.</summary>
    public event Action<SkeletonEntry>? Completed;

    internal Clip Clip { get; }
    internal float Delay { get; set; }
    internal bool HasBegun { get; set; }
    /// <summary>
    /// With a Length of 2, a TrackTime of 5 gives 1 when looping and 2, the last moment, when not.
    /// </summary>
    internal float PlaceInClip => Loops ? TrackTime % Length : MathF.Min(TrackTime, Length);

    internal void Complete() => Completed?.Invoke(this);
}

/// <summary>Plays one movement after another. Higher tracks lie over lower ones.</summary>
internal sealed class SkeletonTrack(Skeleton skeleton)
{
    private readonly List<SkeletonEntry> _waiting = [];
    private SkeletonEntry? _before;
    /// <summary>
    /// Seconds since Current began, untouched by its TimeScale, so a slowed movement still fades in
    /// at the usual pace.
    /// </summary>
    private float _mixed;

    public SkeletonEntry? Current { get; private set; }

    public void Play(SkeletonEntry entry)
    {
        _waiting.Clear();
        Begin(entry);
    }

    public void Queue(SkeletonEntry entry)
    {
        if (Current == null)
            Begin(entry);
        else
            _waiting.Add(entry);
    }

    public void Clear()
    {
        _waiting.Clear();
        (Current, _before) = (null, null);
    }

    public void Advance(float seconds)
    {
        if (Current is not { } entry)
            return;
        if (!entry.HasBegun)
        {
            entry.Delay -= seconds;
            if (entry.Delay > 0)
                return;
            // What the step has left after the delay: 0.1 waiting and a step of 0.25 start the
            // movement 0.15 in.
            seconds = -entry.Delay;
            entry.HasBegun = true;
            skeleton.Calls.Pass(entry.Clip, -1e-6f, 0);
        }

        _mixed += seconds;
        var from = entry.TrackTime;
        var to = entry.TrackTime = from + seconds * entry.TimeScale;
        skeleton.Calls.Pass(entry.Clip, from / entry.Length,
            (entry.Loops ? to : MathF.Min(to, entry.Length)) / entry.Length, entry.Loops);
        var hasCompleted = entry.Loops
            ? MathF.Floor(to / entry.Length) > MathF.Floor(from / entry.Length)
            : from < entry.Length && to >= entry.Length;
        // Code that is told of the end may play something else.
        if (hasCompleted)
            entry.Complete();
        // A handler of Completed may have called Play or Clear, and then the queue must not
        // replace its choice.
        if (Current != entry || _waiting.Count == 0)
            return;

        var next = _waiting[0];
        // A positive Delay is compared with the TrackTime of the current entry; otherwise the next
        // one waits for an end. An entry queued after the first loop begins at the next Advance,
        // as TrackTime is already past Length.
        if (next.Delay > 0 ? to < next.Delay : !hasCompleted && to < entry.Length)
            return;
        _waiting.RemoveAt(0);
        // The delay has been served here; left as it was, Begin would make the entry wait again.
        next.Delay = 0;
        Begin(next);
    }

    public void AddTo(Mixture mixture)
    {
        if (Current is not { HasBegun: true } entry)
            return;
        var share = skeleton.MixSeconds > 0 && _before != null ? Ease.Smooth.At(MathF.Min(_mixed / skeleton.MixSeconds, 1)) : 1;
        if (share < 1)
            mixture.Add(_before!.Clip, _before.PlaceInClip, 1 - share);
        mixture.Add(entry.Clip, entry.PlaceInClip, share);
    }

    private void Begin(SkeletonEntry entry)
    {
        // An entry still waiting for its delay was never shown, so there is nothing to fade from.
        _before = Current is { HasBegun: true } ? Current : null;
        (Current, _mixed) = (entry, 0);
        if (entry.Delay > 0)
            return;
        entry.HasBegun = true;
        skeleton.Calls.Pass(entry.Clip, -1e-6f, 0);
    }
}
