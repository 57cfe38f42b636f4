using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Physics;

namespace Pelmora.Engine.Scenes;

/// <summary>A component with work that can be done beside the game before it wakes.</summary>
internal interface IPreparable
{
    /// <summary>Runs on another thread, while its scene stands still.</summary>
    void Prepare();
}

/// <summary>
/// Does beside the game what would otherwise fall into the one frame in which a scene wakes. Most of it is compiling the code of
/// components that no scene had before.
/// </summary>
internal sealed class Groundwork
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly HashSet<Type> _known = [];

    public Task Begin(Scene scene)
    {
        var isFirst = _known.Count == 0;
        var parts = scene.Roots.SelectMany(root => root.FindAll<Component>(evenInactive: true)).ToList();
        var types = parts.Select(part => part.GetType()).Where(_known.Add).ToList();
        return Task.Run(() =>
        {
            foreach (var part in parts.OfType<IPreparable>())
                part.Prepare();
            types.ForEach(Compile);
            if (isFirst)
                PhysicsWorld.Rehearse();
        });
    }

    private static void Compile(Type type)
    {
        foreach (var method in type.GetMethods(Own).Concat<MethodBase>(type.GetConstructors(Own)))
        {
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }

        // Tasks and lambdas are types of their own.
        foreach (var inner in type.GetNestedTypes(Own).Where(inner => !inner.ContainsGenericParameters))
            Compile(inner);
    }
}
