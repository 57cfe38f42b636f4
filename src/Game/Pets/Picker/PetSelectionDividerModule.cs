namespace Pelmora.Pets.Picker;

/// <summary>Whatever stands in the row of the pet picker, and steps back while one pet is edited.</summary>
public interface IPetSelectionScrollModule
{
    void Fade(bool fadeIn);
}

/// <summary>Stands between the companions and the child's own pets.</summary>
public sealed class PetSelectionDividerModule : InfiniteScrollModule, IPetSelectionScrollModule
{
    private GroupFade? _fade;

    public required CanvasGroup CanvasGroup { get; set; }
    public override bool CanInteract => false;

    public override void SetData(BaseInventoryData data)
    {
        Log.Message("Setting Divider.");
        base.SetData(data);
    }

    public override void Select() { }
    public override void Unselect() { }
    public override void MarkSelected() { }
    public void Fade(bool fadeIn) => (_fade ??= new(this, CanvasGroup)).Fade(fadeIn);
}
