/*
 * Shows a clip on the nodes below by turning a time into channel numbers and handing them to a
 * rig. Play picks the clip and resets the time; while the component is enabled it is registered
 * with Animations, and each Animate moves the time on, shows the pose and then makes the calls
 * passed on the way. Setting Time shows a pose without making calls.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Animation;

/// <summary>Plays one clip at a time on the nodes below its own.</summary>
public sealed class ClipPlayer : Component, IAnimated, IPlaysClips
{
    private Rig? _rig;
    private Mixture? _mixture;
    private float[] _numbers = [];
    private ClipCalls? _calls;
    private Clip? _playing;
    private float _time;

    public ClipSet? Clips { get; set; }

    /// <summary>What is played at first; the first one of the set when empty.</summary>
    [NamesClip] public string Clip { get; set; } = "";
    public bool PlaysAtOnce { get; set; } = true;
    public float Speed { get; set; } = 1;

    /// <summary>A clip that does not loop has come to its end.</summary>
    public BoundEvent Ended { get; } = new();

    public bool IsPlaying { get; private set; }

    /// <summary>In seconds of the clip.</summary>
    public float Time
    {
        get => _time;
        set
        {
            _time = value;
            Show();
        }
    }

    (string Name, IReadOnlyList<Clip> Clips)? IPlaysClips.Repertoire => Clips == null ? null : (Clips.Name, Clips.Clips);

    public void Play([NamesClip] string clip = "")
    {
        if (clip.Length == 0)
            clip = Clip;
        // An empty name takes the first clip only if the set has one; otherwise Find decides, and
        // null leaves nothing playing.
        _playing = clip.Length > 0 || Clips is not { Clips.Count: > 0 } ? Clips?.Find(clip) : Clips.Clips[0];
        IsPlaying = _playing != null;
        if (_playing == null && Clips != null)
            Log.Error($"{this}: {Clips.Name} has no clip '{clip}'.");
        if (_playing == null)
            return;
        _calls ??= new(Node, Node.Find<Skeleton>()?.Happened);
        // Pass leaves out its earlier moment, so starting just below zero lets a call at 0 seconds
        // happen.
        _calls.Pass(_playing, -1e-6f, 0);
        Time = 0;
    }

    /// <summary>Everything stays as it is now.</summary>
    public void Stop() => IsPlaying = false;

    void IAnimated.Animate(float seconds)
    {
        if (!IsPlaying || _playing is not { } clip)
            return;
        var before = _time;
        var time = before + seconds * Speed;
        var isOver = !clip.Loops && time >= clip.Length;
        Time = isOver ? clip.Length : time;
        // Moments are in loops and must not be wrapped yet: from 1.9 to 2.1 seconds of a 2-second
        // loop is 0.95 to 1.05, which includes a call at the start of the next round.
        _calls!.Pass(clip, before / clip.Length, _time / clip.Length);
        if (clip.Loops && _time >= clip.Length)
            _time %= clip.Length;
        // A call may have begun something else.
        if (!isOver || _playing != clip || _time < clip.Length)
            return;
        IsPlaying = false;
        Ended.Invoke();
    }

    protected internal override void OnEnabled()
    {
        Animations.Current.Add(this);
        if (PlaysAtOnce)
            Play();
    }

    protected internal override void OnDisabled() => Animations.Current.Remove(this);

    private void Show()
    {
        if (_playing is not { } clip || Clips == null)
            return;
        if (_rig == null)
        {
            _rig = new(Node, Clips.Clips);
            (_mixture, _numbers) = (new(_rig), new float[_rig.Count]);
        }

        // Refilled each time, so that no number of the previous pose lingers in the array.
        for (var i = 0; i < _numbers.Length; i++)
            _numbers[i] = _rig.RestOf(i);
        _mixture!.Clear();
        _mixture.Add(clip, clip.Loops ? _time % clip.Length : _time, 1);
        _mixture.LayOver(_numbers, 1, false);
        _rig.Apply(_numbers, holdsAll: false);
    }
}
