namespace Pelmora.Activities.Pet.Dance;

/// <summary>The tray with the child's instruments.</summary>
public sealed class PetDance_Ctrl : DialogController
{
    private const float Spacing = 330;

    public required InfiniteScroll Scroll { get; set; }

    /// <summary>Shows whether an instrument is on the stage; false when it is not in the tray's row now.</summary>
    public bool ShowOnStage(string id, bool isOnStage)
    {
        // A short list goes round within the row, so an instrument may be there twice.
        var views = Array.FindAll(Scroll.GetAllScrollModules<InstrumentModule>(), view => view.Id == id);
        foreach (var view in views)
        {
            if (isOnStage)
                view.Attach(animate: true);
            else
                view.Remove(animate: true);
        }

        return views.Length > 0;
    }

    protected override void OnInitialize()
    {
        var instruments = Managers.Inventory.GetUnlockedItemList<InstrumentItem>(InvType.Instrument);
        var start = Array.Find(instruments, item => Managers.UnlocksManager.IsNewContent(InvType.Instrument, item.Id));
        Scroll.HorzSpacing = Spacing;
        Scroll.SetItems(instruments, this, InvType.Instrument, "Instrument_Swatch", start);
    }
}
