namespace Pelmora.WorldProps.Habitats;

/// <summary>Steps that many toys of the habitats share.</summary>
public static class HabitatMoves
{
    /// <summary>Rises and falls by the same height, on top of whatever else moves the node.</summary>
    public static void AddArc(this KivTween.Track track, Node node, float height, float seconds, EaseType up, EaseType down)
    {
        track.AddMoveToModifier(node, new(0, height, 0), seconds / 2, up);
        track.AddMoveToModifier(node, new(0, -height, 0), seconds / 2, down);
    }

    /// <summary>Puts its shadow under it, and its pictures into the order of its depth.</summary>
    public static void Settle(this EnvObject thing)
    {
        thing.UpdateSpriteOrder();
        thing.ShadowManager?.UpdateShadow(loose: false);
    }

    /// <summary>Shows an effect at the toy for a while.</summary>
    public static void Puff(this Component toy, Template effect, float seconds, string tag)
    {
        var copy = effect.Spawn(toy.Node);
        copy.IsSwitchedOn = true;
        toy.Tween.Wait(seconds, copy.Destroy, tag);
    }

    /// <summary>Leaves it as it is when there are no tints.</summary>
    public static void TintByChance(this Drawable drawable, IReadOnlyList<Color> tints)
    {
        if (tints.Count > 0)
            drawable.Color = App.Current.Get<Chance>().Pick(tints);
    }
}
