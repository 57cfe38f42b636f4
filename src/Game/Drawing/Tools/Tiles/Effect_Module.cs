/*
 * Shows the thumb of an effect, or keeps the present picture when it has none, and sends the item
 * with SelectEffect once it is chosen.
 */
namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>Something that the wand conjures up.</summary>
public sealed class Effect_Module() : ChoiceTile<EffectItem>("EffectItem")
{
    protected override void Show(EffectItem item)
    {
        if (item.Thumb == null)
            Log.Warning($"Could not find Sprite: {item.Id}");
        else
            Fill.Picture = item.Thumb;
    }

    protected override void Choose(EffectItem item) => Signal.Send(SignalType.SelectEffect, item);
}
