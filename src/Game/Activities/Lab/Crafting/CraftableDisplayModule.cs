namespace Pelmora.Activities.Lab.Crafting;

/// <summary>One thing to build in the row of all.</summary>
public sealed class CraftableDisplayModule : InfiniteScrollModule
{
    public required QuickNavButton QuickNavButton { get; set; }

    /// <summary>Shown while it stands in the middle.</summary>
    public required Node Frame { get; set; }

    public override void SetData(BaseInventoryData data)
    {
        if (data is not CraftableSelectionDialog.QuickNavMenuDataWrapper station)
            return;
        base.SetData(data);
        QuickNavButton.Initialize(station.Data, station.QuickNav);
    }

    public override void Select()
    {
        if (QuickNavButton.MainMenu is not { ButtonPressed: false } menu)
            return;
        menu.EnableTouch(false);
        QuickNavButton.OnPressButton();
        // A button that was refused leads nowhere, so the menu can still be closed.
        if (!menu.ButtonPressed)
            menu.EnableTouch(true);
    }

    public override void Unselect() { }
    public override void MarkSelected() { }
    public override void Focus() => Frame.IsSwitchedOn = true;
    public override void Unfocus() => Frame.IsSwitchedOn = false;
}
