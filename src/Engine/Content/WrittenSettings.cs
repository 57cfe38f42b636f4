using System.Reflection;
using System.Xml.Linq;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>An element of a content file, and the component or record that it has filled.</summary>
/// <param name="Owner">The component itself, or what holds the record.</param>
internal sealed record WrittenRecord(object Record, object Owner, XElement Element, string Source, Node? Home)
{
    /// <summary>The attribute or element that gives a setting its value.</summary>
    public XObject? Find(MemberInfo setting)
    {
        bool IsIt(XName name) => name.LocalName.Equals(setting.Name, StringComparison.OrdinalIgnoreCase);
        return Element.Attributes().FirstOrDefault(one => IsIt(one.Name))
            ?? (XObject?)Element.Elements().FirstOrDefault(one => IsIt(one.Name));
    }

    /// <summary>What content calls a setting.</summary>
    public static string NameOf(MemberInfo setting) => char.ToLowerInvariant(setting.Name[0]) + setting.Name[1..];

    public void Report(MemberInfo setting, string fault) => ContentFault.Report(
        Source, Find(setting) ?? Element,
        $"{Home?.Path ?? (string?)Element.Parent?.Attribute("name")}/{Element.Name.LocalName}.{NameOf(setting)}", fault);
}

/// <summary>
/// All that a file and the templates nested in it have written. It is judged as a whole, since a template may leave a setting
/// to whoever uses it.
/// </summary>
internal sealed class WrittenSettings
{
    private readonly List<WrittenRecord> _records = [];

    public List<(WrittenRecord Record, PropertyInfo Setting, Binding Binding)> Bindings { get; } = [];

    /// <summary>An asset was missing this time, so even what was complete before has to be looked through.</summary>
    public bool MissesAssets { get; set; }

    public void Add(WrittenRecord record) => _records.Add(record);

    /// <summary>Reports each required setting that has no value, and takes its component off the node before it wakes.</summary>
    /// <returns>whether nothing was missing</returns>
    public bool RefuseIncomplete()
    {
        var types = App.Current.Get<ComponentTypes>();
        var isComplete = true;
        foreach (var elements in ByRecord(written => types.RequiredOf(written.Record.GetType()).Count > 0))
        {
            var last = elements.Last();
            foreach (var setting in types.RequiredOf(last.Record.GetType()))
            {
                var given = elements.Select(written => written.Find(setting)).LastOrDefault(at => at != null);
                if (setting.PropertyType.IsValueType ? given != null : setting.GetValue(last.Record) is not (null or ""))
                    continue;
                // A value that could not be read has had its line in the log.
                if (given is null or XAttribute { Value: "" })
                    last.Report(setting, $"is required, leaving out the {last.Owner.GetType().Name}");
                if (last.Owner is Component { IsDestroyed: false } component)
                    component.Node.End(component);
                isComplete = false;
            }
        }

        return isComplete;
    }

    /// <summary>The elements that have filled one record, from the innermost template outwards.</summary>
    public IEnumerable<IGrouping<object, WrittenRecord>> ByRecord(Func<WrittenRecord, bool> matters) =>
        _records.Where(matters).GroupBy<WrittenRecord, object>(written => written.Record, ReferenceEqualityComparer.Instance);
}
