namespace Pelmora.Drawing.Painting;

// The regions of the page: paint stays in them, and buckets fill them.
public sealed partial class ColoringSurface
{
    private RegionMap? _regions;
    private RegionFill? _fill;

    /// <summary>Where the stroke under way has to stay; none where it is free.</summary>
    private Color? _strokeRegion;

    /// <summary>Where nothing is coloured, the crayon is silent too.</summary>
    private bool _leavesMark;

    private static bool IsBucket(BrushContext brush) => brush.Brush.Id is "22" or "23" or "24";

    private bool Fill(BrushContext brush, Vector2 point, bool isRedrawn)
    {
        if (_regions!.At(point) is not { } region || brush.BrushMaterialInstance == null)
            return false;
        // A finger may have slid into another region; the one where it was lifted counts.
        _layers.Drop();
        ConfineTo(point, brush);
        _fill!.Fill(point / Manager.Size + new Vector2(0.5f), region);
        _layers.Add(_fill.Texture, _fill.Area, brush.BrushMaterialInstance);
        if (isRedrawn)
            return true;

        PaintFillEffect?.Spawn<PaintEffect>(Node, new(point, 0)).Setup(brush.Color);
        Managers.SoundManager.PlaySound("Coloring_Paint_Drip_Splash");
        return true;
    }

    private void ConfineTo(Vector2 point, BrushContext brush)
    {
        _strokeRegion = IsBucket(brush) || Manager.Lines is { AreRegionsFound: false } ? _regions?.At(point) : null;
        _layers.Confine(_strokeRegion == null ? null : _regions, _strokeRegion ?? default);
    }

    /// <summary>Learns the regions of the page that is shown now.</summary>
    private void CaptureOutlines()
    {
        var texture = Manager.Lines?.RegionsTexture;
        if (texture == _regions?.Texture)
            return;
        _regions = texture == null ? null : new(texture, Manager.Size);
        _fill = _regions == null ? null : new(_regions, Manager.Size);
    }
}
