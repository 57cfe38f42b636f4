using Pelmora.Content.Items;

namespace Pelmora.Drawing.Effects;

/// <summary>An effect of the wand that lies on the page.</summary>
public sealed record EffectInstance(EffectItem Effect, Node Node)
{
    public EffectSaveData Describe() => new() { EffectId = Effect.Id, Pos = Node.LocalPosition };
}
