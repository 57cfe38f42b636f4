/*
 * Shows a spinner dialog from entry to exit, and meanwhile waits out a minimum time and the
 * startup permissions before going to the title.
 */
namespace Pelmora.Frame.Startup;

/// <summary>The first location of every play: something turns while the game gets ready for its title screen.</summary>
public sealed class InitialSetupLocation : LocationController
{
    private double _createdAt;

    public float MinimumWaitTime { get; set; } = 2;
    public override bool ShowBars => false;
    public override string Parent => "ActivityMap";

    protected override void OnCreated() => _createdAt = App.Current.Clock.Seconds;

    protected override void Enter()
    {
        Managers.DialogManager?.ShowAsync("SpinnerDialog");
        Entered();
        Run(MoveOn());
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager?.Remove("SpinnerDialog");
        Exited();
    }

    private IEnumerator<Step> MoveOn()
    {
        // Time counts from creation, not from entry: created at 10 with a wait of 2 and entered at
        // 11, it moves on at 12.
        yield return Step.Until(() => App.Current.Clock.Seconds >= _createdAt + MinimumWaitTime);
        // With a permissions manager, GoToTitle is handed over as its callback; without one, it
        // runs directly.
        if (Managers.PermissionsManager is { } permissions)
            permissions.DoStartupPermissionsRequest(GoToTitle);
        else
            GoToTitle();
    }

    private static void GoToTitle() => Managers.LocationManager?.GoToTitleSplash();
}
