namespace Pelmora.Drawing.Effects;

/// <summary>An effect of the wand that lies on the page.</summary>
public sealed record EffectInstance(EffectItem Effect, Node Node)
{
    public Vector3 GetPos() => Node.LocalPosition;
    public Vector2 Place => GetPos().AsVector2();
    public EffectSaveData Describe() => new() { EffectId = Effect.Id, Pos = GetPos() };
}
