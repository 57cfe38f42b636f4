using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Physics;

namespace Pelmora.Engine.Scenes;

/// <summary>
/// Has the code of components compiled beside the game. What a scene is the first to bring would otherwise be compiled in the one
/// frame in which it wakes.
/// </summary>
internal sealed class CodeAhead
{
    private const BindingFlags Own = BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly HashSet<Type> _known = [];

    public Task Compile(Scene scene)
    {
        var isFirst = _known.Count == 0;
        var types = scene.Roots.SelectMany(root => root.FindAll<Component>(evenInactive: true)).Select(part => part.GetType()).Where(_known.Add).ToList();
        return Task.Run(() =>
        {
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
