namespace Pelmora.Drawing.Undo;

/// <summary>A sticker that was moved, turned, sized or laid over others, from one state to the next.</summary>
public sealed class UndoStickerTransform(StickerSurface surface, Sticker sticker) : UndoItem
{
    private const float Tolerance = 0.001f;

    private StickerInstance _start = surface.Describe(sticker);
    private StickerInstance _end = surface.Describe(sticker);

    public string StickerGuid => _start.StickerGuid;

    /// <summary>False when there is nothing worth undoing.</summary>
    public bool Changed =>
        Reshaped || Vector2.Distance(_start.Pos, _end.Pos) > Tolerance || _start.OrderIndex != _end.OrderIndex;

    /// <summary>It was turned or sized, and not only moved.</summary>
    public bool Reshaped =>
        Vector3.Distance(_start.EulerAngles, _end.EulerAngles) > Tolerance
        || Vector2.Distance(_start.Scale, _end.Scale) > Tolerance;

    // Each takes the sticker as it is now.
    public void SetStartState(Sticker moved) => _start = surface.Describe(moved);
    public void SetEndState(Sticker moved) => _end = surface.Describe(moved);

    public override void Undo() => Apply(_start);
    public override void Redo() => Apply(_end);

    private void Apply(StickerInstance state)
    {
        if (surface.FindStickerByGuid(StickerGuid) is not { } found)
            return;
        surface.DeselectSticker(found);
        surface.SetStickerTransform(found, state.Pos, state.EulerAngles, state.Scale);
        surface.SetStickerOrderIndex(found, state.OrderIndex);
    }
}
