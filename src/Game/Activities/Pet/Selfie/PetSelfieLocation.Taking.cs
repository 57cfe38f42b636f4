/*
 * Runs a countdown, lets the pet strike a pose shortly before its end, and captures the picture of
 * Cam into _photo. TakePhoto starts TakePhotoNow as a task, which keeps time by its own waits
 * while the tweens of AnimateCountdown run beside it, so both have to last CountdownSeconds. After
 * the capture it hands over to ShowControls and OfferToSave, and AnimateFlash gives the way back
 * to the child.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Pet.Selfie;

// Three, two, one, a pose and a flash.
public sealed partial class PetSelfieLocation
{
    private const int CountdownSeconds = 3;
    private const float PoseFadeShare = 0.04f;

    private FrameTask? _takingPhoto;
    private Texture? _photo;
    private int _petAnimIndex = -1;

    /// <summary>In pixels.</summary>
    public Vector2 PhotoSize { get; set; } = new(960, 720);

    /// <summary>By how many seconds a pose may come earlier or later, so that no two photos are alike.</summary>
    public Vector2 PetAnimOffsetRange { get; set; } = new(-0.1f, 0.1f);

    public IReadOnlyList<PetSelfieAnimation> Animations { get; set; } = [];
    public required Text CountdownText { get; set; }
    public required Image Flash { get; set; }
    public required Image Photo { get; set; }

    public void TakePhoto()
    {
        if (!IsLeaving && _takingPhoto is not { Running: true })
            _takingPhoto = Run(TakePhotoNow());
    }

    private IEnumerator<Step> TakePhotoNow()
    {
        // Just after a change of camera, the bar and the instruction are still on their way.
        _opening?.Stop();
        KillInstructions();
        CaptureGrp.ToggleCanvasGrp(false, alpha: true, gameObj: true);
        Crop.IsSwitchedOn = true;
        ToggleNav(false);
        AnimateCountdown();
        _currentClipId = Managers.SoundManager.PlaySound("PetSelfie_TakePicture");

        var pose = NextPose();
        var lead = Chance.Range(PetAnimOffsetRange.X, PetAnimOffsetRange.Y) + (pose?.Delay ?? 0);
        // The two waits add up to CountdownSeconds. With a Delay of 0.5 and an offset of 0.1 the
        // lead is 0.6: the pose starts at 2.4 seconds and looks its best at about 3, when the
        // photo is taken.
        yield return Step.Seconds(CountdownSeconds - lead);
        if (pose != null)
        {
            _petAnimator?.CrossFade(pose.Animation, PoseFadeShare);
            Log.Message($"Playing pet animation: {pose.Animation}");
        }

        yield return Step.Seconds(lead);
        CountdownText.Node.IsSwitchedOn = Crop.IsSwitchedOn = false;
        // Lets a frame end with the digit and the crop frame gone before the capture.
        yield return Step.EndOfFrame;

        _photo = ImageCapturer.CaptureImage(Cam, (int)PhotoSize.X, (int)PhotoSize.Y);
        Photo.Picture = Picture.Of(_photo);
        Log.Message($"Pet selfie photo size: {_photo.Width}x{_photo.Height}");
        ShowControls(aiming: false, viewing: true);
        OfferToSave();
        // Has to follow the capture, which needs the live picture that this clears.
        Feed.HideCamera();
        AnimateFlash();
    }

    /// <summary>Never the same twice running, unless there is only one.</summary>
    private PetSelfieAnimation? NextPose()
    {
        var last = _petAnimIndex;
        // The first pick is free, as -1 matches no index. With one pose the loop ends at once, and
        // with none the result is null and the photo is taken without a pose.
        do
            _petAnimIndex = Chance.Range(0, Animations.Count);
        while (_petAnimIndex == last && Animations.Count > 1);
        return Animations.ElementAtOrDefault(_petAnimIndex);
    }

    private void AnimateCountdown()
    {
        CountdownText.Node.IsSwitchedOn = true;
        ShowDigit(CountdownSeconds);
        var countdown = Tween.CreateSet("AnimateCountdown");
        var (fading, growing) = (countdown.AddTrack(0), countdown.AddTrack(1));
        foreach (var digit in Enumerable.Range(1, CountdownSeconds).Reverse())
        {
            // Each digit takes 0 + 0.5 + 0.5 seconds here and 0.5 + 0.5 on the other track, so the
            // two keep step. The last digit has no successor; TakePhotoNow switches the text off.
            fading.AddUIFadeTo(CountdownText, 0, 0, EaseType.Linear);
            fading.AddUIFadeTo(CountdownText, 1, 0.5f, EaseType.Linear);
            fading.AddWait(0.5f);
            growing.AddScaleTo(CountdownText.Node, 1.5f, 0.5f, EaseType.EaseInOutBack);
            if (digit > 1)
                growing.AddWait(0.5f, () => ShowDigit(digit - 1));
        }

        countdown.Play();
    }

    private void ShowDigit(int digit)
    {
        (CountdownText.Content, CountdownText.Node.LocalScale) = ($"{digit}", new(0.25f));
        Managers.SoundManager.PlaySound("PetSelfie_Beep");
    }

    private void AnimateFlash()
    {
        Managers.SoundManager.PlaySound("PetSelfie_Click");
        Flash.Color = Color.White.WithAlpha(0);
        var flash = Tween.CreateSet("AnimateFlash");
        var track = flash.AddTrack(0);
        track.AddUIFadeTo(Flash, 1, 0.1f, EaseType.Linear);
        track.AddWait(0.25f);
        // The way back returns after 0.1 + 0.25 + 0.5 = 0.85 seconds, unless Done was chosen
        // meanwhile.
        track.AddUIFadeTo(Flash, 0, 0.5f, EaseType.Linear, () => ToggleNav(true));
        flash.Play();
    }

    private void CleanupPhoto() => (_photo, Photo.Picture) = (null, null);
}
