using System.Collections;
using System.Reflection;

namespace Pelmora.Engine.Content;

/// <summary>
/// Says that a list has an item for each one of another list, in the same order. <see cref="ContentCheck"/> counts both.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public class OneForEachAttribute : Attribute
{
    private const BindingFlags Any = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly Type? _owner;
    private readonly string _list;

    /// <param name="list">a setting or constant of the same component or record; a number will do too</param>
    public OneForEachAttribute(string list) => _list = list;

    /// <param name="owner">the class that has the constant</param>
    public OneForEachAttribute(Type owner, string constant) => (_owner, _list) = (owner, constant);

    /// <summary>What is wrong with the marked list of a component, record or data file; none when nothing is.</summary>
    public string? FaultOf(object? list, object holder)
    {
        var (other, place) = Find(holder);
        var (count, wanted) = (CountOf(list), CountOf(other));
        return count == wanted ? null : $"has {count}, but there are {wanted} in '{place}'";
    }

    /// <summary>How many items the other list has, when that is a constant.</summary>
    /// <param name="marked">the class of the marked list</param>
    public int? ConstantCount(Type marked) =>
        (_owner ?? marked).GetMember(_list, Any) is [FieldInfo { IsStatic: true } constant]
            ? CountOf(constant.GetValue(null))
            : null;

    /// <summary>The other list, and what it is called where it stands.</summary>
    protected virtual (object? List, string Place) Find(object holder)
    {
        var type = _owner ?? holder.GetType();
        return type.GetMember(_list, Any).Single() switch
        {
            PropertyInfo setting => (setting.GetValue(holder), WrittenRecord.NameOf(setting)),
            FieldInfo { IsStatic: true } constant => (constant.GetValue(null), $"{type.Name}.{_list}"),
            FieldInfo field => (field.GetValue(holder), _list),
            _ => throw new InvalidOperationException($"{type.Name}.{_list} is no list."),
        };
    }

    private static int CountOf(object? list) => list is int count ? count : ((ICollection?)list)?.Count ?? 0;
}
