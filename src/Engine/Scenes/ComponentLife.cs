/*
 * Keeps the state of one component and calls its create, enable, start and disable steps. Create
 * must come first, since Switch does nothing before it. While the enable step runs, IsEnabling
 * makes Component.Ownership give WhileOn, which ends at switching off, instead of Whole.
 */
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>Where a component stands between its creation and its end.</summary>
internal sealed class ComponentLife
{
    public bool IsCreated { get; private set; }
    public bool IsOn { get; private set; }
    public bool IsStarted { get; private set; }
    public bool IsEnabling { get; private set; }
    public Ownership? WhileOn { get; set; }
    public Ownership? Whole { get; set; }

    public void Create(Component component)
    {
        if (IsCreated)
            return;
        IsCreated = true;
        Guard(component, static c => c.OnCreated());
    }

    public void Switch(Component component, bool on)
    {
        if (IsOn == on || !IsCreated)
            return;
        // Set before the steps are called, so that a step that switches the component again sees
        // the new state and nests properly.
        IsOn = on;
        SceneTree.Current.Changes++;
        var loop = App.Current.Get<ComponentLoop>();
        if (on)
        {
            loop.Add(component);
            IsEnabling = true;
            Guard(component, static c => c.OnEnabled());
            IsEnabling = false;
            // Its enable step may have switched it off again, and gone on starting things.
            if (!IsOn)
                WhileOn?.End<IOwned>();
        }
        else
        {
            loop.Remove(component);
            Guard(component, static c => c.OnDisabled());
            // If the disable step switched the component on again, WhileOn also holds what the new
            // enable step started, so it is kept.
            if (!IsOn)
                WhileOn?.End<IOwned>();
        }
    }

    public void Start(Component component)
    {
        if (IsStarted)
            return;
        // Set first, so a start step that throws is not tried again.
        IsStarted = true;
        Guard(component, static c => c.OnStart());
    }

    public void End<T>() where T : IOwned
    {
        WhileOn?.End<T>();
        Whole?.End<T>();
    }

    public static void Guard(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception exception)
        {
            App.Current.Fail(component, exception);
        }
    }
}
