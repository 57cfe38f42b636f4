namespace Pelmora.Activities.Pet.DressUp;

/// <summary>Hangs between two kinds of things in the row, and swings over as it crosses the screen.</summary>
public sealed class CostumeDividerModule : InfiniteScrollModule
{
    private const float LeanDegrees = 40;

    private Camera? _camera;

    public required Node DividerOld { get; set; }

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
        if (_camera?.WorldToViewport(DividerOld.Position) is { } seen)
            DividerOld.LocalAngles = new(0, 0, float.Lerp(-LeanDegrees, LeanDegrees, Math.Clamp(seen.X, 0, 1)));
    }
}
