using Pelmora.Activities;

namespace Pelmora.Creations.Gallery;

/// <summary>
/// A museum that grows with what the child has made: drawings and photos on its walls, the newest first, then the latest casts,
/// and at the end an empty frame for the next picture.
/// </summary>
public sealed partial class GalleryLocation : ActivityLocation
{
    private const float SecondsUntilFirstHint = 7;

    private string _returnScene = "ColoringMap";

    private enum HintStep
    {
        DrawFirstPicture,
        TapPicture,
    }

    public required Gallery_Environment Env { get; set; }

    public override string Parent => _returnScene;
    public override IReadOnlyList<string> SoundBundles => ["audio/gallery", DrawingContent.Sounds];

    public void GoToCreateNewArt()
    {
        Hints.Complete(HintStep.DrawFirstPicture);
        Managers.SoundManager.PlaySound("General_Button_Press");
        LeaveTo("FreeDrawBrowser");
    }

    /// <summary>Hangs everything anew, after something has gone.</summary>
    public void Refresh() => Run(Setup());

    public override void Terminate()
    {
        if (SurfaceMgr.IsReady)
            SurfaceMgr.CleanUp();
        if (_toolLoads.Length > 0)
            Array.ForEach(DrawingContent.Kinds, Managers.Inventory.UnloadType);
        UnloadMolds();
        Managers.MediaOrganizer.UnloadAll();
        base.Terminate();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        _returnScene = base.Parent;
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var content = Run(LoadContent());
        yield return Step.Through(Env.Initialize());
        if (LocationStateInfo.Take(DestinationKey.ReturnLocation) is { Length: > 0 } wanted)
            _returnScene = wanted;
        yield return Step.Through(Setup());
        yield return Step.After(content);
        ColoringUI.IsSwitchedOn = false;
    }

    protected override void Enter() => Env.Enter(() =>
    {
        Entered();
        InviteToTouch();
        // The hand would stay behind when the child walks on.
        Listen(Managers.InputManager.Downs, _ => Hints.StopAll());
    });

    protected override void Exit(bool back) => Env.Exit(() => Run(Leave()));

    private IEnumerator<Step> Leave()
    {
        // What is still being loaded could not be given back.
        yield return Step.Until(() => !_toolLoads.Any(load => load.Running));
        Env.Terminate();
        Exited();
    }

    private void InviteToTouch()
    {
        if (ArtworkCount > 0)
            Hints.Start(
                HintStep.TapPicture, SecondsUntilFirstHint, () => Point("Gallery_TapPicture", FindFirstPicture()), isOptional: true);
        else
            Hints.Start(HintStep.DrawFirstPicture, SecondsUntilFirstHint, () => Point("Gallery_DrawFirst", NewArtFrame.Node));
    }

    private void Point(SoundId words, Node? target)
    {
        this.PlayOwnSound(words);
        if (target != null)
            Managers.OnboardingManager.Play(Env.EnvCam, new OnboardingGesturePrompt(OnboardingGesture.TAP, [target.Position]));
    }

    /// <summary>The first that the child sees right now.</summary>
    private Node? FindFirstPicture() =>
        _instantiatedSegments.SelectMany(segment => segment.MyWallArt)
            .FirstOrDefault(art => art.Node.IsActive && Env.EnvCam.Sees(art.Art.Bounds))?.Art.Node;
}
