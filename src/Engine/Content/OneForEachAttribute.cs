namespace Pelmora.Engine.Content;

/// <summary>
/// Says that a list has an item for each one of another list of the same component or record, in the same order.
/// <see cref="ContentCheck"/> counts both.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class OneForEachAttribute(string list) : Attribute
{
    public string List => list;
}
