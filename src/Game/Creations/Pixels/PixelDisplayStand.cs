using Pelmora.Activities.Lab;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Creations.Pixels;

/// <summary>
/// A turntable in the gallery. The figure on it can be spun, and opened again to be coloured. An empty one shows a page that
/// could become a figure here, pale and flat.
/// </summary>
public sealed class PixelDisplayStand : Component
{
    private const string SpinTag = "SpinAnimation";

    /// <summary>A quicker spin slows down to this, in degrees a second.</summary>
    private const float LastingSpeed = 100;

    private KivTween.Set? _spinAnimation;
    private ArtWorkSaveInfo? _artworkSave;
    private Texture? _originalTexture;
    private PixelPage? _idea;
    private float _spinSpeed;

    public required Node DisplayTransform { get; set; }
    public required Node EditButton { get; set; }
    public required PointerEvents DragObject { get; set; }

    /// <summary>Takes the colour of the stand.</summary>
    public required Drawable Pedestal { get; set; }

    /// <summary>Says that there is room for a figure.</summary>
    public required Node EmptyMark { get; set; }

    /// <summary>Stands on it.</summary>
    public required Sprite Idea { get; set; }

    /// <summary>Makes the mark breathe.</summary>
    public required ClipPlayer Invitation { get; set; }

    /// <summary>Lies on the floor, however high the stand is.</summary>
    public required Node Foot { get; set; }

    public bool IsEmpty => _artworkSave == null;

    public void SetPixelArt(ArtWorkSaveInfo artwork)
    {
        _artworkSave = artwork;
        ShowControls();
    }

    public void SetPixelOriginalArt(Texture? texture) => _originalTexture = texture;

    /// <param name="size">of a square</param>
    public void ShowIdea(Texture page, float size)
    {
        page.Filter = Filter.Pixels;
        (Idea.Picture, Idea.Size) = (Picture.Of(page), new Vector2(page.Width, page.Height) * size);
        Idea.Node.LocalPosition = new(0, page.Height * size / 2, 0);
    }

    /// <summary>Lets the child begin with what the stand shows.</summary>
    public void Offer(PixelPage page)
    {
        _idea = page;
        Invitation.Play();
        ShowControls();
    }

    public void EditPixelArt()
    {
        if (_artworkSave == null && _idea == null)
            return;
        Managers.LocationManager.GoTo("PixelColoring", success =>
        {
            if (!success || Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>() is not { } table)
                return;
            table.SetBackLocation("PixelGallery");
            if (_artworkSave is not { } artwork)
            {
                table.SetPixelData(_idea!);
                return;
            }

            table.SetPixelData(artwork, _originalTexture);
            table.SetColoringSavePageId(artwork.PageId, false);
        });
    }

    public void OnDrag(PointerEvent pointer)
    {
        _spinAnimation?.Kill();
        Turn(-pointer.Movement.X);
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
        ShowControls();
        Listen(DragObject.Drag, OnDrag);
        Listen(DragObject.EndDrag, OnDragEnd);
        Listen(DragObject.Click, OnClick);
    }

    private void OnClick(PointerEvent pointer) => DisplayTransform.FindOrAdd<Hop>().Play();

    private void ShowControls()
    {
        DragObject.Node.IsSwitchedOn = !IsEmpty;
        EditButton.IsSwitchedOn = !IsEmpty || _idea != null;
        EmptyMark.IsSwitchedOn = IsEmpty;
    }

    private void SpinOn(float progress)
    {
        // Where a pass ends and the next begins, this is called thrice in one frame.
        if (progress is 0 or 1)
            return;
        if (MathF.Abs(_spinSpeed) > LastingSpeed)
            _spinSpeed = MathF.CopySign(MathF.Max(MathF.Abs(_spinSpeed) * (1 - Clock.DeltaSeconds), LastingSpeed), _spinSpeed);
        Turn(-_spinSpeed * Clock.DeltaSeconds);
    }

    private void Turn(float degrees) =>
        DisplayTransform.LocalRotation = Quaternion.Normalize(DisplayTransform.LocalRotation * Angles.Turn(0, degrees, 0));
}
