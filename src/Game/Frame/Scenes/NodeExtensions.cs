namespace Pelmora.Frame.Scenes;

/// <summary>Short forms for what scripts of scenes do all the time.</summary>
public static class NodeExtensions
{
    public static void XPositionSet(this Node node, float x) => node.Position = node.Position with { X = x };
    public static void YPositionSet(this Node node, float y) => node.Position = node.Position with { Y = y };
    public static void ZPositionSet(this Node node, float z) => node.Position = node.Position with { Z = z };

    public static void DestroyChildren(this Node? node)
    {
        foreach (var child in node?.Children.ToArray() ?? [])
            child.Destroy();
    }

    public static void SetAlpha(this Drawable drawable, float alpha) => drawable.Color = drawable.Color.WithAlpha(alpha);
    public static void SetAlpha(this Graphic graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);

    /// <summary>Lets a group of controls be used or not; when wanted, it also fades or is switched off as a whole.</summary>
    public static void ToggleCanvasGrp(this CanvasGroup group, bool enabled, bool alpha = false, bool gameObj = false)
    {
        (group.IsInteractable, group.BlocksPointers) = (enabled, enabled);
        if (alpha)
            group.Alpha = enabled ? 1 : 0;
        if (gameObj)
            group.Node.IsSwitchedOn = enabled;
    }

    /// <summary>Takes a random element out of the list; an empty one gives the type's default.</summary>
    public static T? GetAndRemoveRandomElement<T>(this IList<T> list)
    {
        if (list.Count == 0)
            return default;
        var place = App.Current.Get<Chance>().Range(0, list.Count);
        var element = list[place];
        list.RemoveAt(place);
        return element;
    }
}
