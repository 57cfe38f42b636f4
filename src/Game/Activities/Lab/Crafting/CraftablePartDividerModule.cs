namespace Pelmora.Activities.Lab.Crafting;

/// <summary>Stands between the parts of two sections, and leans over as it crosses the screen.</summary>
public sealed class CraftablePartDividerModule : InfiniteScrollModule
{
    private const float LeanDegrees = 40;

    private Camera? _camera;

    public Node? DividerOld { get; set; }

    public override bool CanInteract => false;

    public override void SetData(BaseInventoryData data)
    {
        Log.Message("Setting Divider.");
        base.SetData(data);
    }

    public override void Select() { }
    public override void Unselect() { }
    public override void MarkSelected() { }

    protected override void Initialize() => _camera = Managers.DialogManager.GetCanvasType("Standard")?.ShownBy;

    protected override void Update()
    {
        if (DividerOld is { } divider && _camera?.WorldToViewport(divider.Position) is { } seen)
            divider.LocalAngles = new(0, 0, float.Lerp(-LeanDegrees, LeanDegrees, Math.Clamp(seen.X, 0, 1)));
    }
}
