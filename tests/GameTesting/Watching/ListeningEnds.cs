/*
 * Searches the nodes, components and services of the running game for listeners whose component
 * has been destroyed. FindBreach asks ListsOf which fields of an object can hold listeners,
 * ListenersIn unpacks their values down to single listeners, and OwnerOf finds the component
 * behind each. The fields are looked up by reflection once per type and kept in Lists.
 */
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing.Watching;

/// <summary>
/// What was destroyed listens to nothing any more. Otherwise a screen that has gone answers together with the next one, and stays
/// in memory with all that it has loaded.
/// </summary>
public sealed class ListeningEnds : Rule
{
    /// <summary>
    /// DeclaredOnly goes together with BasesOf: reflection on a derived type leaves out the private
    /// fields of its bases, so each class in the chain is asked for its own, and none is given
    /// twice.
    /// </summary>
    private const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>
    /// Static, so all instances share it, and concurrent, so they may do so from several threads.
    /// The fields of a type do not change while the program runs.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> Lists = [];

    /// <summary>
    /// The query is lazy and stops at the first breach, so one look reports at most one.
    /// </summary>
    public override string? FindBreach() => (
        from source in SceneTree.Current.All().SelectMany(node => node.Components.Prepend<object>(node))
            .Concat(App.Current.Services)
        from list in Lists.GetOrAdd(source.GetType(), ListsOf)
        from listener in ListenersIn(list.GetValue(source))
        let owner = OwnerOf(listener)
        where owner is { IsDestroyed: true }
        select $"{owner} was destroyed and still listens to {source}, {list.Name}").FirstOrDefault();

    /// <summary>The fields in which a class keeps those who listen to it.</summary>
    private static FieldInfo[] ListsOf(Type type)
    {
        // Arrays and delegates count only inside a list type, where they are its storage; in other
        // classes an array may hold anything. An event declared without accessors keeps its
        // delegate in a private field of the same name, which is why GetEvent is asked for the
        // field's name.
        var isList = IsList(type);
        return
        [
            .. from declaring in BasesOf(type)
               from field in declaring.GetFields(Own)
               let kept = field.FieldType
               where IsList(kept) || isList && (kept.IsArray || kept.IsAssignableTo(typeof(Delegate)))
                   || kept == typeof(Dictionary<object, Delegate>) || declaring.GetEvent(field.Name, Own) != null
               select field,
        ];
    }

    private static bool IsList(Type type) =>
        type.IsAssignableTo(typeof(BoundEvent)) || type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Listeners<>);

    private static IEnumerable<Type> BasesOf(Type? type) => type == null ? [] : BasesOf(type.BaseType).Prepend(type);

    /// <summary>
    /// Works inwards until single listeners are left: a delegate gives each of its subscribers, a
    /// dictionary has its values unpacked in turn, and a list type is opened through its own
    /// fields. Unused places in an array come out as null, for which OwnerOf finds no component.
    /// </summary>
    private static IEnumerable<object> ListenersIn(object? list) => list switch
    {
        null => [],
        Delegate several => several.GetInvocationList(),
        Array all => all.Cast<object>(),
        Dictionary<object, Delegate> board => board.Values.SelectMany(ListenersIn),
        _ => Lists.GetOrAdd(list.GetType(), ListsOf).SelectMany(inner => ListenersIn(inner.GetValue(list))),
    };

    /// <summary>The component that listens, or whose lambda does.</summary>
    private static Component? OwnerOf(object listener) => (listener as Delegate)?.Target switch
    {
        { } closure when closure.GetType().IsDefined(typeof(CompilerGeneratedAttribute)) =>
            Array.Find(closure.GetType().GetFields(Own), field => field.Name.EndsWith("__this"))?.GetValue(closure) as Component,
        var target => (target ?? listener) as Component,
    };
}
