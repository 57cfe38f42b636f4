using Pelmora.Engine.Animation;

namespace Pelmora.Creations.PhotoPages;

/// <summary>Lets the child rub parts of a photo out before it becomes a sticker.</summary>
public sealed class PhotoModify_Ctrl : DialogController
{
    /// <summary>Small hands have much to rub out.</summary>
    private const float EraserScale = 2.5f;
    private const float RestSeconds = 1.2f;

    private FrameTask? _resting;

    public required Node BottomContainer { get; set; }

    /// <summary>The rubber, which comes in from the side to where its button lay.</summary>
    public required Node TopContainer { get; set; }
    public required Node ContinueButton { get; set; }

    /// <summary>The way on breathes once the child has rubbed something out and rests.</summary>
    public required ClipPlayer Invitation { get; set; }

    private static CreateAPageLocation? Location => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>();

    public void SelectEraser()
    {
        Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
        Signal.Send(SignalType.SelectBrush, ColoringSurface.EraserId);
        Signal.Send(SignalType.SelectColoringToolScale, EraserScale);
    }

    public void SelectContinue() => Location?.LeavePhotoModify();
    public void SelectCamera() => Location?.GoBackToPhotoFromModify();

    protected override void OnInitialize()
    {
        MoveBy(BottomContainer, new(0, -250));
        MoveBy(TopContainer, new(-300, 0));
        Listen(SignalType.ColoringStrokeBegan, HoldStill);
        Listen(SignalType.UndoItemAdded, () =>
        {
            HoldStill();
            _resting = Run(InviteOnward());
        });
    }

    protected override void OnEnter()
    {
        SelectEraser();
        SlideUp(BottomContainer, 250, 0.5f, Entered);
        SlideRight(TopContainer, 300, 0.5f);
    }

    protected override void OnExit()
    {
        SlideDown(BottomContainer, 250, 0.3f, Exited);
        SlideLeft(TopContainer, 300, 0.3f);
    }

    private IEnumerator<Step> InviteOnward()
    {
        yield return Step.Seconds(RestSeconds);
        Invitation.Play();
    }

    private void HoldStill()
    {
        _resting?.Stop();
        Invitation.Time = 0;
        Invitation.Stop();
    }
}
