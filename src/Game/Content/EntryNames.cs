using System.Collections;
using System.Reflection;

namespace Pelmora.Content;

/// <summary>The id of an entry in a list of the same record, or else of the same data file.</summary>
/// <param name="lists">the fields that hold the entries; "Sets.Pages" for lists within a list</param>
public class NamesEntryAttribute(params string[] lists) : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        FaultIn(use.Record.GetType().GetField(lists[0].Split('.')[0]) != null ? use.Record : use.Owner, name);

    /// <summary>The entries in a list of a record, and in the lists within.</summary>
    internal static IEnumerable<BaseData> EntriesOf(object holder, string list) => list.Split('.')
        .Aggregate((IEnumerable<object>)[holder], (holders, field) =>
            holders.SelectMany(one => ((IEnumerable)one.GetType().GetField(field)!.GetValue(one)!).Cast<object>()))
        .Cast<BaseData>();

    protected string? FaultIn(object holder, string id) =>
        lists.SelectMany(list => EntriesOf(holder, list)).Count(entry => entry.Id == id) switch
        {
            1 => null,
            0 => $"no '{id}' in {holder.GetType().Name}.{string.Join(" or ", lists)}",
            var count => $"{count} times '{id}' in {holder.GetType().Name}.{string.Join(" and ", lists)}",
        };
}

/// <summary>The id of an entry in a list of another data file.</summary>
public sealed class NamesEntryAttribute<TFile>(params string[] lists) : NamesEntryAttribute(lists) where TFile : DataFile
{
    public override string? FaultOf(string name, NameUse use) => FaultIn(Managers.DataHub.GetData<TFile>()!, name);
}

/// <summary>Says that a list has an item for each entry in a list of a data file.</summary>
public sealed class OneForEachEntryAttribute<TFile>(string list) : OneForEachAttribute(list) where TFile : DataFile
{
    protected override (object? List, string Place) Find(object holder)
    {
        var (entries, place) = base.Find(Managers.DataHub.GetData<TFile>()!);
        return (entries, $"{typeof(TFile).Name}.{place}");
    }
}

/// <summary>Marks the list of a data file in which the items of a kind stand.</summary>
/// <param name="within">the field that holds them, when the list is one of sets</param>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ListsAttribute(InvType kind, string within = "") : Attribute
{
    public InvType Kind => kind;
    public string Within => within;
}

/// <summary>The id of an item, which stands in the list that is marked with <see cref="ListsAttribute"/> for its kind.</summary>
/// <param name="kindField">the field of the same record that holds the kind</param>
public sealed class NamesItemAttribute(string kindField) : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use)
    {
        var kind = (InvType)use.Record.GetType().GetField(kindField)!.GetValue(use.Record)!;
        return Catalogue(kind).Any(item => item.Id == name)
            ? null
            : $"no {kind} '{name}' in a list that is marked [Lists(InvType.{kind})]";
    }

    public static IEnumerable<BaseData> Catalogue(InvType kind) =>
        from file in typeof(DataFile).Assembly.GetTypes()
        where file.IsSubclassOf(typeof(DataFile))
        from field in file.GetFields()
        let lists = field.GetCustomAttribute<ListsAttribute>()
        where lists?.Kind == (kind == InvType.GlowArt ? InvType.Page : kind)
        from item in NamesEntryAttribute.EntriesOf(Managers.DataHub.GetData(file)!, $"{field.Name}.{lists.Within}".TrimEnd('.'))
        // Pages that glow stand among the others, and are won as a kind of their own.
        where item is not ColoringPageData page || page.DoesGlow == (kind == InvType.GlowArt)
        select item;
}
