namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>
/// A station of the hatchery. The camera comes closer when the egg arrives and steps back when it leaves; other stations add what
/// happens to the egg there.
/// </summary>
public class HatchArea : Component
{
    private const string ZoomTag = "HatchDrawZoom";

    private FrameTask? _introduction;

    /// <summary>Without one nothing zooms.</summary>
    public Camera? Cam { get; set; }

    /// <summary>The state of the hatchery while the egg is here.</summary>
    public HatcheryLocation.States State { get; set; }

    /// <summary>Where the camera goes, and where the platform of the egg does.</summary>
    public required Node Target { get; set; }
    public required Node PlatformTarget { get; set; }
    public HatchArea? NextArea { get; set; }
    public HatchArea? PrevArea { get; set; }

    public SoundId IntroSound { get; set; }

    /// <summary>-1 leaves the choice to the sound.</summary>
    public int IntroClipIndex { get; set; } = -1;
    public SoundId IntroVO { get; set; }
    public float ZoomInValue { get; set; } = 400;
    public float ZoomOutValue { get; set; } = 560;
    public bool ParallaxActive { get; } = true;

    protected static HatcheryLocation? Location => Managers.LocationManager.GetCurrentLocation<HatcheryLocation>();

    /// <summary>The egg is on its way here.</summary>
    public virtual void Activate()
    {
        Log.Message($"Activate {State} Area.");
        if (!IntroSound.IsNone && IntroClipIndex < 0)
            Managers.SoundManager.PlaySound(IntroSound);
        else if (!IntroSound.IsNone)
            Managers.SoundManager.PlaySound(IntroSound, IntroClipIndex);
        if (!IntroVO.IsNone)
            _introduction = this.HintAfter(
                2, () => Managers.SoundManager.PlayVoiceOver(IntroVO, TutorialCharacter.PINK, 1.1f));
    }

    /// <summary>The egg has reached the next station.</summary>
    public virtual void Deactivate() => Log.Message($"Deactivate {State} Area.");

    /// <summary>The camera has come close.</summary>
    protected virtual void Initialize() { }

    public virtual void EnterArea()
    {
        Log.Message($"Now Entering {State} Area.");
        Zoom(ZoomInValue, 2, EaseType.EaseInOutCubic, Initialize);
    }

    /// <param name="quitting">the child leaves the hatchery</param>
    public virtual void ExitArea(bool quitting)
    {
        Log.Message($"Now Exiting {State} Area.");
        // A quick child is not told what to do at a station that it has left.
        _introduction?.Stop();
        Zoom(ZoomOutValue, 1.5f, EaseType.EaseOutCubic, null);
    }

    public virtual void HandleTap(Vector3 position) { }

    private void Zoom(float to, float seconds, EaseType ease, Action? end)
    {
        // Also that of the station before.
        Location?.Tween.Kill(ZoomTag);
        var from = Cam?.Size ?? to;
        Tween.StepFunction(share => Cam?.Size = float.Lerp(from, to, Math.Clamp(share, 0, 1)),
            seconds, ease, end, tag: ZoomTag);
    }
}
