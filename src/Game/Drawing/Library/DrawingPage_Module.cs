namespace Pelmora.Drawing.Library;

/// <summary>A drawing in the list, or the empty sheet for a new one.</summary>
public abstract class DrawingPage_Module : DialogModule
{
    private ArtWorkSaveInfo? _data;

    /// <summary>Shows on the empty sheet alone.</summary>
    public required Node NewButton { get; set; }
    public required Node DeleteButton { get; set; }

    /// <summary>Everything on the tile; it comes up from below.</summary>
    public required Node Container { get; set; }
    public required Image Thumb { get; set; }

    /// <summary>The kind of drawing, as the question before deleting names it.</summary>
    protected abstract ColoringType Type { get; }

    public void SetData(ArtWorkSaveInfo? data)
    {
        _data = data;
        NewButton.IsSwitchedOn = data == null;
        DeleteButton.IsSwitchedOn = data != null;
        Thumb.Node.IsSwitchedOn = data != null;
        if (data?.Thumb is { } picture)
            Thumb.Picture = picture;
    }

    public void SelectPage() =>
        Managers.LocationManager.GetCurrentLocation<IDrawingStarter>()?.StartFreeDraw(_data == null, _data?.PageId ?? "");

    public void DeletePage()
    {
        if (_data != null)
            DeletePageConfirm_Ctrl.Ask(_data.PageId, Thumb.Picture, Type);
    }
}

public sealed class FreeDrawPage_Module : DrawingPage_Module
{
    protected override ColoringType Type => ColoringType.FreeDraw;
}

public sealed class FreeDrawGlowPage_Module : DrawingPage_Module
{
    protected override ColoringType Type => ColoringType.GlowColoring;
}
