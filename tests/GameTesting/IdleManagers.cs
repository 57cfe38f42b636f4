using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>
/// For games without the core scene: a manager that the test has not added is there when it is asked for, but is not brought up.
/// </summary>
public static class IdleManagers
{
    public static void Use(App app) => app.Get<MissingManagers>().Supply = Add;

    public static ManagerBase Add(Type type) => (ManagerBase)new Node(type.Name).Add((Component)Activator.CreateInstance(type)!);
}
