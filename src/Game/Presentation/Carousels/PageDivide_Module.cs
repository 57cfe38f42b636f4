namespace Pelmora.Presentation.Carousels;

/// <summary>Stands between two groups of a row, and does nothing.</summary>
public class PageDivide_Module : InfiniteScrollModule
{
    public override bool CanInteract => false;

    public override void SetData(BaseInventoryData data)
    {
        Log.Message("Setting Divider.");
        base.SetData(data);
    }

    public override void Select() { }
    public override void Unselect() { }
    public override void MarkSelected() { }
}
