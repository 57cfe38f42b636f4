using Pelmora.Activities.Lab;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Creations.Pixels;

/// <summary>A turntable in the gallery. The figure on it can be spun, and opened again to be coloured.</summary>
public sealed class PixelDisplayStand : Component
{
    private const string SpinTag = "SpinAnimation";

    /// <summary>A quicker spin slows down to this, in degrees a second.</summary>
    private const float LastingSpeed = 100;
    private const float DegreesPerClick = 90;

    private KivTween.Set? _spinAnimation;
    private ArtWorkSaveInfo? _artworkSave;
    private Texture? _originalTexture;
    private float _spinSpeed;
    private float _degreesSinceClick;

    public required Node DisplayTransform { get; set; }
    public required Node EditButton { get; set; }
    public required Node PlainButton { get; set; }
    public required Node GoldenButton { get; set; }
    public required PointerEvents DragObject { get; set; }

    /// <summary>Takes the colour of the stand.</summary>
    public required Drawable Pedestal { get; set; }

    /// <summary>Lies on the floor, however high the stand is.</summary>
    public required Node Foot { get; set; }

    public void SetPixelArt(ArtWorkSaveInfo artwork)
    {
        _artworkSave = artwork;
        ShowControls();
    }

    public void SetPixelOriginalArt(Texture? texture) => _originalTexture = texture;

    public void EditPixelArt()
    {
        if (_artworkSave is not { } artwork)
            return;
        Managers.LocationManager.GoTo("PixelColoring", success =>
        {
            if (!success || Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>() is not { } table)
                return;
            table.SetBackLocation("PixelGallery");
            table.SetPixelData(artwork, _originalTexture);
            table.SetColoringSavePageId(artwork.PageId, false);
        });
    }

    /// <summary>The edit button of the stand in the middle asks to be touched.</summary>
    public void Invite(bool isInMiddle) => (GoldenButton.IsSwitchedOn, PlainButton.IsSwitchedOn) = (isInMiddle, !isInMiddle);

    /// <summary>Answers a tap: the figure hops, or else the empty stand.</summary>
    public void Hop() => (_artworkSave == null ? Foot : DisplayTransform).FindOrAdd<Hop>().Play();

    public void OnDrag(PointerEvent pointer)
    {
        _spinAnimation?.Kill();
        Turn(-pointer.Movement.X);
        Click(pointer.Movement.X);
        pointer.MayClick &= !PointerRouter.HasSlipped(pointer);
        _spinSpeed = Clock.DeltaSeconds > 0 ? pointer.Movement.X / Clock.DeltaSeconds : 0;
    }

    public void OnDragEnd(PointerEvent pointer)
    {
        _spinAnimation?.Kill();
        _spinAnimation = Tween.CreateSet(SpinTag);
        var track = _spinAnimation.AddTrack(0);
        track.AddStepFunction(SpinOn, 0.5f, EaseType.Linear);
        track.Loop();
        _spinAnimation.Play();
    }

    protected override void OnStart()
    {
        _spinAnimation = Tween.CreateSet(SpinTag);
        _spinAnimation.AddTrack(0)
            .AddLocalRotateTo(DisplayTransform, new(0, 100 * 360, 0), Chance.Range(600f, 1000f), EaseType.Linear);
        _spinAnimation.Play();
        Foot.Position = Foot.Position with { Y = 0 };
        Pedestal.Node.SetParent(Foot);
        ShowControls();
        Listen(DragObject.Drag, OnDrag);
        Listen(DragObject.EndDrag, OnDragEnd);
        Listen(DragObject.Click, OnClick);
    }

    private void OnClick(PointerEvent pointer) => Hop();

    private void ShowControls() =>
        DragObject.Node.IsSwitchedOn = EditButton.IsSwitchedOn = DisplayTransform.IsSwitchedOn = _artworkSave != null;

    private void SpinOn(float progress)
    {
        // Where a pass ends and the next begins, this is called thrice in one frame.
        if (progress is 0 or 1)
            return;
        if (MathF.Abs(_spinSpeed) > LastingSpeed)
        {
            _spinSpeed = MathF.CopySign(MathF.Max(MathF.Abs(_spinSpeed) * (1 - Clock.DeltaSeconds), LastingSpeed), _spinSpeed);
            Click(_spinSpeed * Clock.DeltaSeconds);
        }

        Turn(-_spinSpeed * Clock.DeltaSeconds);
    }

    /// <summary>A spin is heard until it has slowed down, since from then on it never ends.</summary>
    private void Click(float degrees)
    {
        _degreesSinceClick += MathF.Abs(degrees);
        if (_degreesSinceClick < DegreesPerClick)
            return;
        _degreesSinceClick = 0;
        Managers.SoundManager.PlaySound("Gardening_Clothesline_Scrub");
    }

    private void Turn(float degrees) =>
        DisplayTransform.LocalRotation = Quaternion.Normalize(DisplayTransform.LocalRotation * Angles.Turn(0, degrees, 0));
}
