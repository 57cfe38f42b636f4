/*
 * Drives the mould maker's dialog: hands restart and done on to the location, moves the fill of
 * the shake bar and slides the done button in and out. OnInitialize has to run first, since it
 * finds the location and notes where the done button rests, from which both ends of its slide are
 * measured. SetShakeProgress stores the wanted progress, but CurrentProgress takes it over only in
 * OnAnimateShakeBarDone, at once or when the tween ends, so it may lag behind the last call.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>The buttons of the mould maker, and the bar that fills while the tank is shaken.</summary>
public sealed class MoldMaker_Ctrl : DialogController
{
    private const float AsideUnits = 300;
    private const float SlideSeconds = 0.35f;

    private MoldMakerLocation? _location;
    private KivTween.Set? _bar;
    private KivTween.Set? _doneSlide;
    private Vector2 _donePlace;
    private float _targetProgress;
    private bool _isDoneShown;
    /// <summary>
    /// Set at the first full bar and not cleared in OnTerminate, so this dialog object plays the
    /// sound of completion once.
    /// </summary>
    private bool _isCompleted;

    /// <summary>Where the fill of the bar is when it is empty, and when it is full.</summary>
    public Vector2 ShakeBarPosition { get; set; } = new(-480, 10);
    public float ShakeBarAnimateTime { get; set; } = 0.2f;
    public EaseType ShakeBarAnimateEase { get; set; } = EaseType.EaseInOutBounce;
    public Color BarCheckCompletedColor { get; set; } = new(0, 1, 0);

    public required CanvasGroup DialogGrp { get; set; }
    public required Button RestartButton { get; set; }
    public required Button DoneButton { get; set; }

    /// <summary>Carries the done button, and slides.</summary>
    public required Node DoneObject { get; set; }
    public required ClipPlayer DoneInvitation { get; set; }
    public required Node ShakeBar { get; set; }
    public required Node ShakeBarProgress { get; set; }
    public required Image ShakeBarCheck { get; set; }

    public float CurrentProgress { get; private set; }

    public void Restart() => _location?.Restart();
    public void Done() => _location?.Done();

    /// <summary>The child has something to go on with.</summary>
    public void InviteToGoOn()
    {
        if (!DoneInvitation.IsPlaying)
            DoneInvitation.Play();
    }

    public void PointAtDone() => Managers.OnboardingManager.Play(Node.FindInParents<Canvas>()?.ShownBy,
        new OnboardingGesturePrompt(OnboardingGesture.TAP, [DoneButton.Node.Position], Delay: 0.5f), Canvas);

    public void ToggleBar(bool isShown) => ShakeBar.IsSwitchedOn = isShown;

    /// <param name="progress">from 0 to 1</param>
    public void SetShakeProgress(float progress, bool animate)
    {
        _targetProgress = progress;
        ShakeBarCheck.Color = Color.White;
        // A running tween is not restarted; its end callback reads the field set above, so the
        // newest progress still becomes CurrentProgress.
        if (_bar is { Active: true })
            return;
        // X is the empty end and Y the full one, both along the x axis: with -480 and 10, a
        // progress of 0.5 gives -235.
        var place = new Vector2(float.Lerp(ShakeBarPosition.X, ShakeBarPosition.Y, progress), 0);
        if (animate)
        {
            _bar = Tween.CreateSet("ShakeBar", OnAnimateShakeBarDone);
            _bar.AddTrack(0).AddUIMoveTo(ShakeBarProgress, place, ShakeBarAnimateTime, ShakeBarAnimateEase);
            _bar.Play();
        }
        else
        {
            ShakeBarProgress.UseBox().Place = place;
            OnAnimateShakeBarDone();
        }
    }

    /// <param name="instant">also when it is there, or gone, already</param>
    public void ToggleDoneButton(bool isShown, bool instant = false)
    {
        // The flag starts as false, so hiding a button that was never shown does nothing unless
        // instant is set.
        if (_isDoneShown == isShown && !instant)
            return;
        _isDoneShown = DoneButton.IsInteractable = isShown;
        _doneSlide?.Kill();
        // Hiding moves the node aside and does not switch it off, so it has to be on in both
        // directions for the slide to be seen.
        DoneObject.IsSwitchedOn = true;
        var aside = _donePlace + new Vector2(AsideUnits, 0);
        // Each slide starts from a fixed end, not from where a killed one stopped, so the button
        // cannot drift.
        DoneObject.UseBox().Place = isShown ? aside : _donePlace;
        _doneSlide = Tween.CreateSet("DoneButton");
        _doneSlide.AddTrack(0)
            .AddUIMoveTo(DoneObject, isShown ? _donePlace : aside, instant ? 0 : SlideSeconds, EaseType.EaseInOutQuad);
        _doneSlide.Play();
    }

    protected override void OnInitialize()
    {
        _location = Managers.LocationManager.GetCurrentLocation<MoldMakerLocation>();
        _donePlace = DoneObject.UseBox().Place;
    }

    protected override void OnTerminate() => _targetProgress = CurrentProgress = 0;

    private void OnAnimateShakeBarDone()
    {
        CurrentProgress = _targetProgress;
        if (CurrentProgress < 1)
            return;
        ShakeBarCheck.Color = BarCheckCompletedColor;
        if (!_isCompleted)
            Managers.SoundManager.PlaySound("General_ObjectiveComplete");
        _isCompleted = true;
    }
}
