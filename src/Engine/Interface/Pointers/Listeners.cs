using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Pointers;

/// <summary>Finds who listens to a pointer, and tells them.</summary>
internal static class Listeners
{
    /// <summary>The nearest node, from this one up, with a component that listens.</summary>
    public static Node? Find<T>(Node? from) where T : class
    {
        for (var node = from; node != null; node = node.Parent)
        {
            for (var i = 0; i < node.Components.Count; i++)
            {
                if (Listens<T>(node.Components[i]))
                    return node;
            }
        }

        return null;
    }

    /// <summary>Tells all components of one node that listen.</summary>
    public static void Tell<T>(Node? node, PointerEvent pointer, Action<T, PointerEvent> news) where T : class
    {
        for (var i = 0; i < node?.Components.Count; i++)
        {
            var component = node.Components[i];
            if (!Listens<T>(component))
                continue;
            try
            {
                news((component as T)!, pointer);
            }
            catch (Exception exception)
            {
                App.Current.Fail(component, exception);
            }
        }
    }

    private static bool Listens<T>(Component component) =>
        component is T && component is { IsRunning: true, IsDestroyed: false }
        && (component is not PointerEvents events || events.Hears<T>());
}
