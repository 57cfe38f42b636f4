namespace Pelmora.Navigation.Bars;

/// <summary>One button of a menu of named options.</summary>
public sealed class ExpandableNavOption : DrippingMenuButton
{
    private const float CelebrationSeconds = 1.2f;

    public GameSection Section { get; set; }
    public required string OptionId { get; set; }

    /// <summary>It opens and closes the menu.</summary>
    public bool IsMain { get; set; }
    public required Node BadgeContainer { get; set; }

    /// <summary>Celebrates a prize that has flown in.</summary>
    public required Template NewBadgeEffect { get; set; }

    protected override string Id => OptionId;

    public override void Click()
    {
        if (Menu is not ExpandableNav_Ctrl menu)
            return;
        if (IsMain)
            menu.SelectExpand();
        else
            menu.SelectActivity(OptionId);
    }

    public void GiveNewBadge()
    {
        var effect = NewBadgeEffect.Spawn(BadgeContainer);
        effect.IsSwitchedOn = true;
        Tween.Wait(CelebrationSeconds, effect.Destroy);
        Badge?.Pop(Vector3.Zero);
    }
}
