namespace Pelmora.Activities.Pet.Dash;

/// <summary>
/// The street along which a pet runs after the crayon truck. It brings the pet and the bar; <see cref="DashGame"/> plays.
/// </summary>
public sealed class PetDashLocation : ActivityLocation
{
    [NamesDialog] private const string BarDialog = "PetDashDialog";

    public required DashPlayer DashPlayer { get; set; }
    public required DashGame DashGameRef { get; set; }

    /// <summary>Runs when the child has no pet. A pet takes over its place and its moves.</summary>
    public required Character Placeholder { get; set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/arcade"];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart];

    protected override void Initialize()
    {
        Managers.NotificationManager.ScheduleArcadeActivityReminderNotification();
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(LoadContent());
        InstantiatePet(PetId.Length > 0 ? PetId : Managers.PetBuilder.GetRandomUserPet()?.Id ?? "");
    }

    protected override void Enter()
    {
        ShowDialog<PetDash_Ctrl>(BarDialog, loaded: OnDialogLoaded);
        this.DelayPlaySound(0.5f, "PetDash_Intro");
        Entered();
    }

    protected override void Exit(bool back)
    {
        // Behind the closing curtain nothing more is played or said.
        StopTasks();
        DashGameRef.Stop();
        Managers.DialogManager.Remove(BarDialog);
        Managers.SoundManager.StopAllSounds();
        Exited();
    }

    private void OnDialogLoaded(PetDash_Ctrl? bar)
    {
        if (!IsLeaving)
            DashGameRef.OnLocationReady(bar);
    }

    private void InstantiatePet(string petId)
    {
        if (SpawnPet(Node, petId) is not { } pet || pet.AnimationController.GetAnimator() is not { } animator)
            return;
        pet.Enabled = false;
        pet.Node.FindInChildren<CompanionPetAnimation>()?.Enabled = false;
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(DashPlayer.AnimatorRef.Machine!);
        pet.Node.SetParent(Placeholder.Node.Parent, keepWorldPlace: false);
        DashPlayer.SetAnimator(animator);
        Placeholder.Node.IsSwitchedOn = false;
    }
}
