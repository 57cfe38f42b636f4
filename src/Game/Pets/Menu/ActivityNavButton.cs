namespace Pelmora.Pets.Menu;

/// <summary>One button of the menu of a pet.</summary>
public sealed class ActivityNavButton : DrippingMenuButton
{
    /// <summary>None opens and closes the menu.</summary>
    public PetActivityType Activity { get; set; }

    protected override string Id => Activity.ToString();

    public override void Click() => (Menu as PetActivity_Ctrl)?.SelectActivity(Activity);
}
