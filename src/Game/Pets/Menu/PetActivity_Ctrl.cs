namespace Pelmora.Pets.Menu;

/// <summary>What can be done with a pet.</summary>
public sealed class PetActivity_Ctrl : DrippingMenu
{
    private const float BkgHeightPerBtn = 188.33f;

    /// <summary>Opens and closes the menu.</summary>
    public required ActivityNavButton MainPet { get; set; }
    public bool HidePetButtonOnOpen { get; set; }

    /// <summary>From the top down.</summary>
    public required List<ActivityNavButton> PetActivities { get; set; }

    protected override IReadOnlyList<DrippingMenuButton> Buttons => PetActivities;
    protected override float BkgFull =>
        PetActivities.Count * BkgHeightPerBtn + 10 + (HidePetButtonOnOpen ? 0 : BkgHeightPerBtn + 10);

    /// <param name="activity">None opens or closes the menu</param>
    public void SelectActivity(PetActivityType activity)
    {
        if (IsBusy)
            return;
        if (activity == PetActivityType.None)
        {
            ToggleWithPet();
            return;
        }

        Log.Message($"SelectedActivity: {activity}");
        IsBusy = true;
        Environment?.SelectActivity(activity);
    }

    /// <summary>What was chosen does not take place, so the menu can be used again.</summary>
    public void GiveUp() => IsBusy = false;

    protected override void OnUnrolling(bool isOpening) => MainPet.Node.IsSwitchedOn = !(isOpening && HidePetButtonOnOpen);

    protected override void OnInitialize()
    {
        if (Managers.Game.ScreenType is ScreenAspectType.Phone or ScreenAspectType.X)
            (Container.LocalScale, Container.UseBox().Place) = (new(1.2f), new(-10, 0));
        base.OnInitialize();
        PetActivities.RemoveAll(button => button.Activity == PetActivityType.Dance);
        MainPet.Init(this, visible: true);
    }
}
