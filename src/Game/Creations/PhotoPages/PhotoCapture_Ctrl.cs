/*
 * Slides the controls around the live camera in and out, and hands each button press to the
 * current location, which does the work. The containers are first shifted off their places, then
 * slid back on entering and away again on leaving.
 */
namespace Pelmora.Creations.PhotoPages;

/// <summary>What stands around the live camera.</summary>
public sealed class PhotoCapture_Ctrl : DialogController
{
    public required Node BottomContainer { get; set; }
    public required Node TopContainer { get; set; }

    /// <summary>Holds the slider, and comes in from the left.</summary>
    public required Node RightContainer { get; set; }
    public required FilterSliderController Slider { get; set; }
    public required Node SliderRect { get; set; }
    public required Node SliderHandle { get; set; }
    public required Node SliderContainer { get; set; }
    public required Node CaptureButton { get; set; }

    /// <summary>Is only of use where there is another camera.</summary>
    public required Node SwitchButton { get; set; }

    /// <summary>
    /// Looked up at each use; when it gives null, the buttons do nothing.
    /// </summary>
    private static CreateAPageLocation? Location => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>();

    public void CaptureImage()
    {
        Log.Message("Capture!");
        Location?.SelectCaptureImage();
    }

    public void SelectCancel() => Location?.ExitCaptureMode();
    public void SwitchCamera() => Location?.SwitchCamera();

    protected override void OnInitialize()
    {
        // The slides in OnEnter undo these shifts, as -300 + 300 = 0 for the slider, so change the
        // lengths together, in OnExit too.
        MoveBy(BottomContainer, new(0, -250));
        MoveBy(TopContainer, new(0, 250));
        MoveBy(RightContainer, new(-300, 0));
        // Without a location this compares null > 1, which is false.
        SwitchButton.IsSwitchedOn = Location?.PhotoMgr.DeviceCam.WebcamDevices.Count > 1;
    }

    protected override void OnEnter()
    {
        Slider.SetData(this, SliderRect, SliderHandle, SliderContainer);
        // One slide alone gets Entered, so the three don't each report it.
        SlideUp(BottomContainer, 250, 0.5f, Entered);
        SlideDown(TopContainer, 250, 0.5f);
        SlideRight(RightContainer, 300, 0.5f);
    }

    protected override void OnExit()
    {
        SlideDown(BottomContainer, 250, 0.3f, Exited);
        SlideUp(TopContainer, 250, 0.5f);
        SlideLeft(RightContainer, 300, 0.5f);
    }
}
