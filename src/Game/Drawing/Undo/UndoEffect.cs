namespace Pelmora.Drawing.Undo;

/// <summary>All that one wave of the wand has left on the page, and what was there before.</summary>
public sealed class UndoEffect(EffectSurface surface) : UndoItem
{
    private readonly List<EffectSaveData> _newEffects = [];
    private readonly List<EffectSaveData> _replacedEffects = [];

    public bool HasEffectSpawns => _newEffects.Count > 0;

    /// <summary>An effect took the place of another at a point; each of them may be nothing.</summary>
    public void AddEffectSpawn(EffectInstance? added, EffectInstance? replaced, Vector2 point)
    {
        _newEffects.Add(Describe(added, point));
        // One spot may have changed several times, so the way back runs against the way there.
        _replacedEffects.Insert(0, Describe(replaced, point));
    }

    public override void Undo() => AddEffects(_replacedEffects);
    public override void Redo() => AddEffects(_newEffects);

    private void AddEffects(List<EffectSaveData> effects)
    {
        foreach (var effect in effects)
            surface.AddSpawnEffect(effect);
    }

    private static EffectSaveData Describe(EffectInstance? effect, Vector2 point) =>
        effect?.Describe() ?? new() { Pos = new(point, 0) };
}
