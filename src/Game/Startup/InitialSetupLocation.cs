/*
 * Shows a spinner for a minimum time, and then leads to the survey or, by way of the startup
 * permission request, to the title splash. InitializeAsync restarts the managers when the ReInit
 * flag is set. Enter swaps the splash for the spinner and starts the MoveOn task, which
 * PelmoraExperienceStart can cut short.
 */
namespace Pelmora.Startup;

/// <summary>The first location of every play: something turns while the game gets ready for its title screen.</summary>
public sealed class InitialSetupLocation : LocationController
{
    private double _createdAt;
    /// <summary>
    /// The running MoveOn, kept so that a skip can stop it; otherwise it would still navigate after
    /// the skip had done so.
    /// </summary>
    private FrameTask? _waiting;

    public float MinimumWaitTime { get; set; } = 2;

    /// <summary>For people who try the game out.</summary>
    public Node? DebugOptions { get; set; }
    public override bool ShowBars => false;
    public override bool OnlyWaits => true;
    public override string Parent => "ActivityMap";

    protected override void OnCreated() => _createdAt = Clock.Seconds;

    /// <summary>Goes on without the wait.</summary>
    public void PelmoraExperienceStart()
    {
        DebugOptions?.IsSwitchedOn = false;
        _waiting?.Stop();
        GoToTitle();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        DebugOptions?.IsSwitchedOn = false;
        var startsAnew = LocationStateInfo.Get(DestinationKey.ReInit);
        if (!startsAnew || ManagerDirector.Inst is not { } director)
            yield break;
        Log.Error("Game Needs to reinitialize.");
        Log.Message("Restarting Managers");
        yield return Step.Through(director.RestartSystems());
    }

    protected override void Enter()
    {
        Managers.DialogManager.ShowAsync("SpinnerDialog");
        Managers.GetManager<SplashVideoManager>()?.ToggleSplash();
        Entered();
        _waiting = Run(MoveOn());
        Run(Assets.Current.Prepare("TitleSplash", Renderer.Current.HasWindow));
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove("SpinnerDialog");
        Exited();
    }

    private IEnumerator<Step> MoveOn()
    {
        // Counted from creation, so time spent getting ready is part of the wait: created at
        // second 10 and entered at 11.5, with a minimum of 2, it goes on after half a second more.
        yield return Step.Until(() => Clock.Seconds >= _createdAt + MinimumWaitTime);
        if (SurveyLocation.ShouldShowSurvey(ignoreTimeRestriction: false))
            Managers.LocationManager.GoTo("SurveyScreen");
        else
            Managers.PermissionsManager.DoStartupPermissionsRequest(GoToTitle);
    }

    private static void GoToTitle() => Managers.LocationManager.GoToTitleSplash();
}
