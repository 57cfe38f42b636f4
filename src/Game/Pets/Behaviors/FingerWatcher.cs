namespace Pelmora.Pets.Behaviors;

/// <summary>Lets the pet at its node follow the finger with its eyes.</summary>
public sealed class FingerWatcher : Component
{
    private const float SecondsToNotice = 1.5f;
    private const float Ease = 0.15f;

    private HeadLookController? _look;

    public required Camera Camera { get; set; }

    /// <summary>How far in front of the camera the pet sees the finger.</summary>
    public float Distance { get; set; } = 2.8f;

    /// <summary>From now on it looks where the animation lets it.</summary>
    public void LookAhead()
    {
        Enabled = false;
        _look?.Effect = 0;
    }

    protected override void Update()
    {
        if (!Camera.Node.IsActive)
            return;
        if (!_look.Exists())
            _look = Node.FindInChildren<HeadLookController>();
        if (_look == null)
            return;
        var (origin, direction) = Camera.ScreenRay(Managers.InputManager.ActiveTouchPosition);
        _look.Target = _look.Effect > 0
            ? Vector3.Lerp(_look.Target, origin + direction * Distance, Ease)
            : origin + direction * Distance;
        _look.Effect = MathF.Min(_look.Effect + Clock.DeltaSeconds / SecondsToNotice, 1);
    }
}
