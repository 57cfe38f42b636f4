using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Physics;

// A component that implements one of these hears what happens to the colliders of its node, and to those below it when it
// sits beside their body. All are told at the end of a physics step.

/// <summary>Something came into a trigger: told on both sides.</summary>
public interface ITriggerEnter
{
    void OnTriggerEnter(Collider other);
}

/// <summary>Told in every physics step after the first.</summary>
public interface ITriggerStay
{
    void OnTriggerStay(Collider other);
}

/// <summary>It went out, or one of the two was switched off.</summary>
public interface ITriggerExit
{
    void OnTriggerExit(Collider other);
}

/// <summary>A body has bumped into something solid.</summary>
public interface IContact
{
    void OnContact(Collider other);
}

internal static class TouchListeners
{
    public static void Tell<T>(Collider collider, Collider other, Action<T, Collider> news) where T : class
    {
        Tell(collider.Node, other, news);
        if (collider.Owner != collider.Node)
            Tell(collider.Owner, other, news);
    }

    private static void Tell<T>(Node node, Collider other, Action<T, Collider> news) where T : class
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is not T listener
                || node.Components[i] is not { IsRunning: true, IsDestroyed: false } component)
                continue;
            try
            {
                news(listener, other);
            }
            catch (Exception exception)
            {
                App.Current.Fail(component, exception);
            }
        }
    }
}
