/*
 * Shows one stamp tinted with the hud's selected colour; choosing it sends the stamp by signal,
 * records its use with the unlocks manager and hides the badge.
 */
namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>A stamp, in the colour that it will print in.</summary>
public sealed class StampModule() : ChoiceTile<StampItem>("StampData")
{
    public required NewContentBadge Badge { get; set; }

    protected override Vector2 DividerPlace => new(20, 0);

    public override void MarkSelected()
    {
        IsSelected = true;
        Highlight.IsSwitchedOn = true;
    }

    public override void SetDivider(bool active, bool top)
    {
        base.SetDivider(active, top);
        if (active && Divider != null)
            Fill.Node.Box?.Place = new(0, -30);
    }

    protected override void Show(StampItem item)
    {
        Fill.Picture = item.Stamp;
        // The colour is read once, as the item is shown, and nothing in this class follows later
        // changes; without a hud the stamp is white.
        Fill.Color = Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")?.SelectedColor ?? Color.White;
        Badge.Initialize(InvType.Stamp, item.Id, pop: false);
    }

    protected override void Choose(StampItem item)
    {
        Signal.Send(SignalType.SelectStamp, item);
        Managers.UnlocksManager.UseUnlockable(InvType.Stamp, item.Id);
        Badge.Hide(bounce: true);
    }
}
