using Pelmora.Engine.Running;

namespace Pelmora.Engine.Scenes;

/// <summary>Where a component stands between its creation and its end.</summary>
internal sealed class ComponentLife
{
    public bool IsCreated { get; private set; }
    public bool IsOn { get; private set; }
    public bool IsStarted { get; private set; }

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
        IsOn = on;
        var loop = App.Current.Get<ComponentLoop>();
        if (on)
        {
            loop.Add(component);
            Guard(component, static c => c.OnEnabled());
        }
        else
        {
            loop.Remove(component);
            Guard(component, static c => c.OnDisabled());
        }
    }

    public void Start(Component component)
    {
        if (IsStarted)
            return;
        IsStarted = true;
        Guard(component, static c => c.OnStart());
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
