namespace Pelmora.Presentation.Motion;

/// <summary>Shakes a node around its place.</summary>
public sealed class Shake : Component
{
    private KivTween.Set? _animShake;
    private Vector3? _origin;

    /// <summary>None is its own node.</summary>
    public Node? Target { get; set; }
    public bool ShakeOnEnabled { get; set; } = true;

    /// <summary>In seconds.</summary>
    public float ShakeTime { get; set; } = 1;

    /// <summary>How many times it moves in a tenth of a second.</summary>
    public float ShakeFrequency { get; set; } = 3;

    /// <summary>The farthest from its place, in its parent's units.</summary>
    public float ShakeIntensity { get; set; } = 0.2f;
    public bool Loop { get; set; }

    /// <summary>How often it is repeated; -1 is for ever.</summary>
    public int LoopCount { get; set; } = -1;
    public bool ShakeX { get; set; } = true;
    public bool ShakeY { get; set; } = true;
    public bool ShakeZ { get; set; }

    public void Play()
    {
        Target ??= Node;
        if (!Target.Exists() || !Target.IsActive)
            return;
        Stop();
        _origin ??= Target.LocalPosition;

        _animShake = Tween.CreateSet("Shake", Stop);
        var track = _animShake.AddTrack(0);
        var axes = new Vector3(ShakeX ? 1 : 0, ShakeY ? 1 : 0, ShakeZ ? 1 : 0);
        foreach (var (offset, seconds) in ShakePath.Plan(ShakeTime, ShakeFrequency, axes * ShakeIntensity))
            track.AddLocalMoveTo(Target, _origin.Value + offset, seconds, EaseType.Linear);
        if (Loop)
            track.Loop(LoopCount);
        _animShake.Play();
    }

    /// <summary>Puts the node back into its place.</summary>
    public void Stop()
    {
        if (_animShake == null)
            return;
        _animShake.Kill();
        _animShake = null;
        if (Target.Exists() && _origin is { } origin)
            Target.LocalPosition = origin;
    }

    protected override void OnEnabled()
    {
        if (ShakeOnEnabled)
            Play();
    }

    protected override void OnDisabled()
    {
        Stop();
        _origin = null;
    }
}
