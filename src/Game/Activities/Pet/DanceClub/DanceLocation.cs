namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>
/// A record shop by night. One record opens a dance-off against a crayon, the other lets the pet dance as the child likes.
/// </summary>
public sealed partial class DanceLocation : ActivityLocation
{
    private bool _pressed;

    public required DanceOffSequence DanceOffSequence { get; set; }
    public required DanceFreeStyle DanceFreeStyle { get; set; }

    /// <summary>The seconds after which a visit earns dust, and those that earn all of it.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public override IReadOnlyList<string> SoundBundles => ["audio/arcade", "audio/pets"];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.PetActivity, InvType.Color];

    public override void Terminate()
    {
        if (_seasonalBackground is { } name)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(name);
        base.Terminate();
    }

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        Listen(Managers.InputManager.Downs, _ => _pressed = true);
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.AfterAll(Run(LoadContent()), Run(DressShop()));
    }

    protected override void Enter()
    {
        Managers.DialogManager.Remove("ColorSelectionDialog");
        ShowSelection();
        SlideRecordsIn();
        _pressed = false;
        Entered();
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove("ColorSelectionDialog");
        Tween.KillAll();
        CancelDialogs();
        if (_pressed)
            Managers.SoundManager.PlaySound("Coloring_Finished");
        Exited();
    }

    protected override void KeepUnfinished() => DanceOffSequence.KeepBest();

    protected override void SumUp()
    {
        if (SecondsHere <= RewardTimeLimits.X)
            return;
        Signal.Send(SignalType.ActivityComplete, "SimonDanceGame");
        OweDustForTime(SecondsHere, RewardTimeLimits.Y);
    }
}
