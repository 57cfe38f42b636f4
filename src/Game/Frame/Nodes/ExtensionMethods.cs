using System.Diagnostics.CodeAnalysis;
using Pelmora.Engine.Animation;

namespace Pelmora.Frame.Nodes;

/// <summary>Short forms for what scripts of scenes do all the time.</summary>
public static class ExtensionMethods
{
    public static void XPositionSet(this Node node, float x) => node.Position = node.Position with { X = x };
    public static void YPositionSet(this Node node, float y) => node.Position = node.Position with { Y = y };
    public static void ZPositionSet(this Node node, float z) => node.Position = node.Position with { Z = z };
    public static void YPositionLocalSet(this Node node, float y) => node.LocalPosition = node.LocalPosition with { Y = y };

    /// <summary>Lets an effect that plays when its node is switched on begin anew.</summary>
    public static void Restart(this Node effect)
    {
        effect.IsSwitchedOn = false;
        effect.IsSwitchedOn = true;
    }

    public static void DestroyChildren(this Node? node)
    {
        foreach (var child in node?.Children.ToArray() ?? [])
            child.Destroy();
    }

    public static T GetOrAddComponent<T>(this Node node) where T : Component, new() => node.FindOrAdd<T>();

    /// <summary>Looks on the component's own node and below it.</summary>
    public static bool TryGetComponentInChildren<T>(this Component component, [NotNullWhen(true)] out T? found) where T : class =>
        (found = component.Node.FindInChildren<T>()) != null;

    /// <summary>
    /// Looks in the node's whole family, from the nearest node above it that has such a component, or else from the top.
    /// </summary>
    public static T? GetComponentFromRoot<T>(this Node node) where T : class
    {
        var top = node.Parent;
        while (top is { Parent: { } parent } && top.Find<T>() == null)
            top = parent;
        return top?.FindInChildren<T>(evenInactive: true);
    }

    public static void SetAlpha(this Drawable drawable, float alpha) => drawable.Color = drawable.Color.WithAlpha(alpha);
    public static void SetAlpha(this Graphic graphic, float alpha) => graphic.Color = graphic.Color.WithAlpha(alpha);

    public static Clip? GetAnimationClip(this Animator animator, string name) => animator.FindClip(name);

    public static bool IsVisibleToCamera(this Bounds bounds, Camera camera) => camera.Sees(bounds);
    public static bool IsVisibleToCamera(this Vector3 center, Camera camera, Vector3 size) => camera.Sees(new(center, size));

    /// <summary>Stops a task that a variable may hold, and empties the variable.</summary>
    public static void StopCoroutineNull(this Component owner, ref FrameTask? task)
    {
        task?.Stop();
        task = null;
    }

    public static bool Contains(this string text, string other, bool ignoreCase) =>
        text.Contains(other, ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal);

    /// <summary>Takes a random element out of the list; none, or an empty one, gives the type's default.</summary>
    public static T? GetAndRemoveRandomElement<T>(this IList<T>? list)
    {
        if (list is null or { Count: 0 })
            return default;
        var place = App.Current.Get<Chance>().Range(0, list.Count);
        var element = list[place];
        list.RemoveAt(place);
        return element;
    }

    public static string ToDebugString<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dictionary) =>
        $"{{\n{string.Join(",\n", dictionary.Select(pair => $"{pair.Key}={pair.Value}"))}\n}}";
}
