using Pelmora.Engine.Animation;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// The controls of the camera view: the bar of buttons, the tray of plants, and the button that takes a thing out of the room.
/// </summary>
public sealed class ARUIController : Component
{
    private const float SlideSeconds = 0.5f;
    private const float ButtonScale = 0.02f;

    private static readonly Vector2 BelowScreen = new(0, -1000);
    private static readonly Vector2 BackgroundUp = new(0, 800);

    private FrameTask? _hint;
    private Node? _selectedObject;
    private Hold? _wayBack;

    /// <summary>The remove button faces it.</summary>
    public required Camera GameCamera { get; set; }

    /// <summary>All controls but the remove button lie on it.</summary>
    public required Canvas Interface { get; set; }

    /// <summary>The ground of the tray, below the screen as long as the tray is closed.</summary>
    public required Node Background { get; set; }
    public required Node ButtonTray { get; set; }
    public required ARGardeningTray GardeningTray { get; set; }
    public required Node RemoveButton { get; set; }
    public required ButtonInRoom RemoveFace { get; set; }
    public required ARInputController InputController { get; set; }

    /// <summary>Sees the controls.</summary>
    public Camera? UiCamera => Interface.ShownBy;

    public void CancelTutorial()
    {
        _hint?.Stop();
        Managers.OnboardingManager.Stop();
    }

    public void OpenGardeningTray()
    {
        CancelTutorial();
        Tween.KillAll();
        GardeningTray.Open();
        // The way back, which leads away from the plants in the room, first closes what is open.
        _wayBack?.End();
        _wayBack = Managers.LocationManager.CurrentLocation?.TakeWayBack(CloseGardeningTray);
        Tween.Wait(0.5f, () => this.PlayOwnSound("AR_Tray_Open"), "open");
        SlideObjectTo(Background, BackgroundUp, SlideSeconds, 0.5f);
        SlideObjectTo(ButtonTray, BelowScreen, SlideSeconds, 0);
        SlideObjectTo(GardeningTray.RectTransform, Vector2.Zero, SlideSeconds, 0.5f);
    }

    public void CloseGardeningTray()
    {
        _wayBack?.End();
        Tween.KillAll();
        var open = Tween.CreateSet("open");
        var track = open.AddTrack(0);
        track.AddWait(0.5f, () => this.PlayOwnSound("AR_Tray_Close"));
        track.AddWait(0.5f, GardeningTray.Close);
        open.Play();
        SlideObjectTo(Background, Vector2.Zero, SlideSeconds, 0);
        SlideObjectTo(GardeningTray.RectTransform, BelowScreen, SlideSeconds, 0);
        SlideObjectTo(ButtonTray, Vector2.Zero, SlideSeconds, 0.5f);
    }

    /// <summary>Moves a part of the interface to another place.</summary>
    public void SlideObjectTo(Node rect, Vector2 target, float time, float delay)
    {
        var slide = Tween.CreateSet("slide");
        var track = slide.AddTrack(0);
        track.AddWait(delay);
        track.AddUIMoveTo(rect, target, time, EaseType.EaseInOutCubic);
        slide.Play();
    }

    public void OnSelectObject(Node? thing)
    {
        if (!RemoveButton.Exists() || thing == RemoveButton)
            return;
        if (thing == null)
        {
            HideRemoveButton();
            return;
        }

        // Who plays with something needs no hand that asks for more.
        Managers.OnboardingManager.Stop();
        _selectedObject = thing;
        RemoveButton.SetParent(thing);
        RemoveButton.LocalScale = new(ButtonScale);
        if (thing.Find<IResizable>() is { } resizable)
            RemoveFace.Place = resizable.ButtonPlace / ButtonScale;
        SetRemoveButtonPosition();
        RemoveButton.IsSwitchedOn = true;
    }

    /// <summary>Keeps the button beside its thing, as the child sees it, and turned to the child.</summary>
    public void SetRemoveButtonPosition()
    {
        if (!_selectedObject.Exists())
            return;
        var camera = GameCamera.Node;
        var offset = 0.1f * camera.Up + 0.05f * camera.Right - 0.05f * camera.Forward;
        // The thing may be turned, which must not carry the button behind it.
        RemoveButton.Position = _selectedObject.Position + offset * MathF.Abs(_selectedObject.WorldScale.X);
        RemoveButton.Rotation = camera.Rotation;
    }

    public void OnRemoveSelected() => HideRemoveButton();

    protected override void OnStart()
    {
        GardeningTray.OnForceClosed = CloseGardeningTray;
        Background.UseBox().Place = ButtonTray.UseBox().Place = Vector2.Zero;
        GardeningTray.RectTransform.UseBox().Place = BelowScreen;
        _hint = this.HintAfter(10, ShowTray);
        Listen(InputController.OnObjectSelectedCallback, OnSelectObject);
    }

    protected override void LateUpdate() => SetRemoveButtonPosition();

    protected override void OnDestroyed() => CancelTutorial();

    private void ShowTray()
    {
        if (UiCamera is not { } camera)
            return;
        this.PlayOwnSound("AR_Tray_Prompt");
        Managers.OnboardingManager.Play(camera,
            new OnboardingGesturePrompt(OnboardingGesture.TAP, [camera.ViewportToWorld(new(0.5f, 0.1f, 5))], 0.75f, 1));
    }

    private void HideRemoveButton()
    {
        _selectedObject = null;
        RemoveButton.SetParent(Node);
        RemoveButton.IsSwitchedOn = false;
    }
}
