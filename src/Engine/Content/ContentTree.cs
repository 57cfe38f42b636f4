/*
 * Turns the XML of one content file into sleeping nodes with components, or fills a single record
 * from it. BeginNode creates a node, FillPart sends each inner element on to a child node, a
 * change or a component, and FillRecord sets the properties by reflection. All of them share a
 * ContentScope, which knows the nodes by name and collects the work that has to wait: first the
 * makers of extra nodes, then settings that refer to nodes or bind events. Finish does that work
 * at once, while BuildInParts hands out the same steps as jobs in the same order. Faults in single
 * settings end in Try, which reports them and lets the building go on.
 */
using System.Reflection;
using System.Xml.Linq;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>
/// One content file. Inside a node, "Node" is a child, "Use" a nested template with changes, and every other element a
/// component with its settings. What does not fit is logged with file, line and name, and left out.
/// </summary>
internal sealed class ContentTree
{
    private readonly XElement _root;
    private readonly string _source;

    private ContentTree(XElement root, string source) => (_root, _source) = (root, source);

    private static ComponentTypes Types => App.Current.Get<ComponentTypes>();

    public static ContentTree Read(AssetFile file) =>
        new(file.ReadXml(), file.Source);

    /// <summary>Builds the one node of a template, asleep.</summary>
    public Node Build(string name, Node? parent, Scene scene, WrittenSettings written)
    {
        // Names are looked up only among the nodes of this file, but the written settings go to
        // the caller's collection. Completeness is not judged here, so a file that nests this
        // template can still supply a required setting.
        var scope = new ContentScope { Written = written };
        // A root that cannot be built is replaced by an empty node, so callers get a node in
        // either case.
        var node = BuildNode(_root, parent, scene, scope, name) ?? new Node("Missing", parent, scene);
        Finish(scope);
        return node;
    }

    /// <summary>Builds all roots of a scene, asleep.</summary>
    public WrittenSettings Build(Scene scene)
    {
        var scope = new ContentScope();
        // Each job runs before the loop asks for the next, as the iterator requires.
        foreach (var part in BuildInParts(scene, scope))
            part();
        return scope.Written;
    }

    /// <summary>The same as small jobs, of which each has to be done before the next is asked for.</summary>
    public IEnumerable<Action> BuildInParts(Scene scene) => BuildInParts(scene, new());

    /// <summary>Sets the properties of a record that has the file to itself.</summary>
    public void Fill(object record, string name)
    {
        var scope = new ContentScope();
        // Settings are read on behalf of a node; this one never wakes.
        var home = new Node(name, null, SceneTree.Current.Active, isSwitchedOn: false);
        // There is no component here, so the record itself counts as the owner of the records
        // inside it.
        scope.Owner = record;
        FillRecord(record, _root, home, scope);
        // References are set only here, so the check for required settings has to come after it.
        Finish(scope);
        var isComplete = scope.Written.RefuseIncomplete();
        App.Current.Get<ContentCheck.Watch>().Names?.Check(scope.Written, null);
        // The helper node is ended before the exception is thrown, so that a refused record leaves
        // no node behind in the active scene.
        home.End();
        if (!isComplete)
            throw new InvalidDataException("A required setting has no value.");
    }

    /// <summary>The names of the templates that are nested in it.</summary>
    public IEnumerable<string> UsedTemplates() =>
        _root.DescendantsAndSelf("Use").Select(use => (string?)use.Attribute("template") ?? "");

    /// <summary>Whether it has a component of this class, or nests a template that has.</summary>
    public bool Holds(Type component) =>
        _root.Descendants().Any(element => Types.Find(element.Name.LocalName)?.IsAssignableTo(component) == true)
            || UsedTemplates().Any(name => Assets.Current.Find<Template>(name)?.Tree.Holds(component) == true);

    /// <summary>What the file itself writes for a setting of a component of this class.</summary>
    public string? Written(Type component, string setting) =>
        _root.Descendants().Where(element => Types.Find(element.Name.LocalName)?.IsAssignableTo(component) == true).Attributes()
            .FirstOrDefault(attribute => attribute.Name.LocalName.Equals(setting, StringComparison.OrdinalIgnoreCase))?.Value;

    /// <summary>
    /// Compares element name, setting and value exactly as written, including their case, and does
    /// not consider derived components.
    /// </summary>
    public bool Writes(string component, string setting, string value) =>
        _root.Descendants(component).Any(element => element.Attribute(setting)?.Value == value);

    /// <summary>Every asset that the file names, by its type; some more than once.</summary>
    public IEnumerable<(Type Type, string Name)> NamedAssets() => NamedAssets(_root, null);

    /// <summary>
    /// The record is the class whose settings the element holds, or null where no such class is
    /// known, as at a node. With null, inner elements are looked up as components; otherwise as
    /// settings of that class. Nothing is built or loaded for this.
    /// </summary>
    private static IEnumerable<(Type Type, string Name)> NamedAssets(XElement element, Type? record)
    {
        if (record == null && element.Attribute("template")?.Value is { } template)
            yield return (typeof(Template), template);
        foreach (var attribute in element.Attributes())
        {
            if (record == null || Types.SettingOf(record, attribute.Name.LocalName)?.PropertyType is not { } type)
                continue;
            // For a list the type of its items counts, so a list of pictures written as "a, b"
            // yields two pictures.
            var asset = ContentValues.ItemOf(type) ?? type;
            if (!Assets.IsAsset(asset))
                continue;
            foreach (var name in attribute.Value.Split(',',
                StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                yield return (asset, name);
        }

        foreach (var part in element.Elements())
        {
            var name = part.Name.LocalName;
            var type = record == null ? Types.Find(name) : Types.SettingOf(record, name)?.PropertyType;
            // A list setting passes on its item type, any other setting its own type, and an
            // unknown name passes on null.
            foreach (var named in NamedAssets(part, type == null ? null : ContentValues.ItemOf(type) ?? type))
                yield return named;
        }
    }

    private IEnumerable<Action> BuildInParts(Scene scene, ContentScope scope)
    {
        // SelectMany is lazy: the jobs of the second root are asked for only after those of the
        // first have been done.
        foreach (var part in _root.Elements().SelectMany(root => BuildInParts(root, null, scene, scope)))
            yield return part;
        // The jobs above fill Makers and Later while they run, so these loops must come after
        // them. A job must not add to the list that is being walked, because the enumerator would
        // throw.
        foreach (var maker in scope.Makers)
            yield return maker.MakeNodes;
        foreach (var setting in scope.Later)
            yield return setting;
        // Comes last because the settings in Later may be the ones that are required.
        yield return () => scope.Written.RefuseIncomplete();
    }

    private IEnumerable<Action> BuildInParts(XElement element, Node? parent, Scene scene, ContentScope scope)
    {
        // Filled by the job below when the caller runs it. If BeginNode returns null, or the job
        // was not run before the next was asked for, everything inside the element is left out.
        Node? node = null;
        yield return () => node = BeginNode(element, parent, scene, scope);
        if (node == null)
            yield break;
        foreach (var part in element.Elements())
        {
            if (!IsNode(part))
            {
                // A component or a change is one job however large it is; child nodes are divided
                // further.
                yield return () => FillPart(node, part, scene, scope);
                continue;
            }

            foreach (var job in BuildInParts(part, node, scene, scope))
                yield return job;
        }
    }

    private static bool IsNode(XElement element) => element.Name.LocalName is "Node" or "Use";

    private static void Finish(ContentScope scope)
    {
        // Makers go first, so that references can also find the nodes they bring, such as
        // "#Model/Hand".
        foreach (var maker in scope.Makers)
            maker.MakeNodes();
        // References may point to nodes further down in the file.
        foreach (var setting in scope.Later)
            setting();
    }

    /// <summary>
    /// Builds the whole element at once, children included. The name, when given, replaces the one
    /// in the file; only the root of a template gets it.
    /// </summary>
    private Node? BuildNode(XElement element, Node? parent, Scene scene, ContentScope scope, string? name = null)
    {
        if (BeginNode(element, parent, scene, scope, name) is not { } node)
            return null;
        foreach (var part in element.Elements())
            FillPart(node, part, scene, scope);
        return node;
    }

    /// <summary>The node with its own settings, but without what stands inside its element.</summary>
    private Node? BeginNode(XElement element, Node? parent, Scene scene, ContentScope scope, string? name = null)
    {
        // Only the exact text "false" switches a node off; a missing attribute or any other text
        // leaves it on.
        var isOn = (string?)element.Attribute("active") != "false";
        Node node;
        switch (element.Name.LocalName)
        {
            case "Node":
                node = new(name ?? (string?)element.Attribute("name") ?? "Node", parent, scene, isOn);
                break;
            case "Use":
                var template = (string?)element.Attribute("template") ?? "";
                if (Assets.Current.Find<Template>(template) is not { } content)
                {
                    Report(element, $"{parent?.Path}/Use", $"no template '{template}'");
                    return null;
                }

                // The template's settings join those of this file, so both are judged together.
                node = content.Build(parent, scene, scope.Written);
                node.Name = name ?? (string?)element.Attribute("name") ?? template;
                // Without the attribute the node keeps the state that the template gave it.
                if (element.Attribute("active") != null)
                    node.SwitchAsleep(isOn);
                break;
            default:
                Report(element, element.Name.LocalName, "only 'Node' and 'Use' stand here");
                return null;
        }

        // Must follow the naming, since the scope stores the node under its name at this moment.
        // Parents are added before their children and so win when names are equal.
        scope.Add(node);
        Set(node, element);
        return node;
    }

    /// <summary>
    /// Each attribute is tried by itself, so one bad value does not keep the others from being set.
    /// </summary>
    private void Set(Node node, XElement element)
    {
        foreach (var attribute in element.Attributes())
            Try(attribute, node, null, attribute.Name.LocalName,
                () => NodeSettings.Set(node, attribute.Name.LocalName, attribute.Value));
    }

    private void FillPart(Node node, XElement part, Scene scene, ContentScope scope)
    {
        if (IsNode(part))
            BuildNode(part, node, scene, scope);
        else if (part.Name.LocalName == "Change")
            Change(node, part, scene, scope);
        else
            BuildComponent(node, part, scope);
    }

    /// <summary>Changes a node inside a nested template.</summary>
    private void Change(Node node, XElement element, Scene scene, ContentScope scope)
    {
        var path = (string?)element.Attribute("node") ?? "";
        if (node.FindNode(path) is not { } inner)
        {
            Report(element, $"{node.Path}/Change", $"no node '{path}'");
            return;
        }

        // As with "Use", a change that does not mention "active" leaves the state of the node
        // alone.
        if (element.Attribute("active") is { } active)
            inner.SwitchAsleep(active.Value != "false");
        Set(inner, element);
        // The inner parts go through the usual path, so a change can alter components, add new
        // ones, add child nodes or hold further changes.
        foreach (var part in element.Elements())
            FillPart(inner, part, scene, scope);
    }

    private void BuildComponent(Node node, XElement element, ContentScope scope)
    {
        var name = element.Name.LocalName;
        if (Types.Find(name) is not { } type)
        {
            Report(element, $"{node.Path}/{name}", $"no component '{name}'");
            return;
        }

        // A nested template brings the component along; only its settings change then.
        var component = node.Components.FirstOrDefault(one => one.GetType() == type && element.Parent!.Name.LocalName != "Node");
        // Directly inside a "Node" element each component element makes a new component, even of
        // the same class. Inside "Use" or "Change" the first component of exactly this class is
        // reused, and a new one is attached only when there is none.
        if (component == null)
        {
            component = (Component)Activator.CreateInstance(type)!;
            node.Attach(component);
        }
        else if (element.ElementsBeforeSelf(element.Name).Any())
        {
            // This is only a warning: the settings of the second element are still applied below,
            // over those of the first.
            Report(element, $"{node.Path}/{name}", "a second one only changes the first; give it a node of its own");
        }

        // Stays the component while the records inside it are filled, so that each of them is
        // registered under the component it belongs to.
        scope.Owner = component;
        FillRecord(component, element, node, scope);
        // A component that is merely changed is listed again, so MakeNodes can run more than once
        // on the same component.
        if (component is IMakesNodes maker)
            scope.Makers.Add(maker);
    }

    /// <summary>Sets the properties of a component, or of a record inside one.</summary>
    private void FillRecord(object record, XElement element, Node home, ContentScope scope)
    {
        // Registered before any setting is read, and also when the element has no attributes.
        var written = new WrittenRecord(record, scope.Owner ?? record, element, _source, home);
        scope.Written.Add(written);
        foreach (var attribute in element.Attributes())
        {
            var name = attribute.Name.LocalName;
            // An event waits in Later, because its operations may be on nodes further down. So
            // does a value with '#', such as "#Lid", except for texts and colors, where '#' is
            // part of the value itself. Everything else is set at once, in the order of the
            // attributes.
            if (Types.SettingOf(record.GetType(), name) is not { } setting)
                Report(attribute, $"{home.Path}/{element.Name.LocalName}.{name}", "no such setting");
            else if (setting.PropertyType.IsAssignableTo(typeof(BoundEvent)))
                scope.Later.Add(
                    () => Try(attribute, home, element, name, () => Bind(written, setting, attribute.Value, home, scope)));
            else if (attribute.Value.Contains('#') && setting.PropertyType != typeof(string)
                && setting.PropertyType != typeof(Values.Color))
                scope.Later.Add(() => Set(record, setting, attribute, element, home, scope));
            else
                Set(record, setting, attribute, element, home, scope);
        }

        foreach (var part in element.Elements())
        {
            var name = part.Name.LocalName;
            // Get-only events are refused here, so they can be bound by attribute only. When
            // ReadRecords gives null, the property keeps the value it had.
            if (Types.SettingOf(record.GetType(), name) is not { CanWrite: true } setting)
                Report(part, $"{home.Path}/{element.Name.LocalName}.{name}", "no such setting");
            else if (ReadRecords(setting.PropertyType, part, home, scope) is { } value)
                Try(part, home, element, name, () => setting.SetValue(record, value));
        }
    }

    /// <summary>An element that is named like a setting holds one record, or the items of a list.</summary>
    private object? ReadRecords(Type type, XElement element, Node home, ContentScope scope)
    {
        // A setting that is no list is read from the element itself; for a list each inner element
        // is one item.
        if (ContentValues.ItemOf(type) is not { } item)
            return ReadRecord(type, element, home, scope);
        var items = new List<object?>();
        foreach (var part in element.Elements())
        {
            // An item that makes no sense is left out and the rest move up, so the list can be
            // shorter than the file shows.
            if (ReadRecord(item, part, home, scope) is { } read)
                items.Add(read);
        }

        return ContentValues.ToList(type, item, items);
    }

    /// <summary>None when it makes no sense.</summary>
    private object? ReadRecord(Type type, XElement element, Node home, ContentScope scope)
    {
        // A plain item is written as <Item>value</Item>.
        if (type == typeof(string) || !element.HasAttributes && !element.HasElements && element.Value.Length > 0)
        {
            // Stays null when reading fails; Try has reported the fault by then. Texts come here
            // even when empty, while an empty element of another type goes on and becomes a record
            // with its defaults.
            object? value = null;
            Try(element, home, null, element.Name.LocalName, () => value = ContentValues.Read(element.Value, type, home, scope));
            return value;
        }

        // Where there are several kinds of a record, the only element inside names one; it is declared beside its base.
        if (type.IsAbstract)
        {
            // The kind is looked up in the namespace and assembly of the base: for an abstract
            // Shape, an inner "Circle" element has to name a class beside Shape that derives from
            // it. The inner element then holds the settings.
            if (element.Elements().ToArray() is [var inner]
                && type.Assembly.GetType($"{type.Namespace}.{inner.Name.LocalName}") is { IsAbstract: false } kind
                && kind.IsAssignableTo(type))
                return ReadRecord(kind, inner, home, scope);
            Report(element, $"{home.Path}/{element.Name.LocalName}", $"has to hold one kind of {type.Name}");
            return null;
        }

        // A constructor without parameters is needed, but it need not be public. A struct is boxed
        // here, and the settings are written into that same box.
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        FillRecord(record, element, home, scope);
        return record;
    }

    private void Set(object record, PropertyInfo setting, XAttribute attribute, XElement element, Node home, ContentScope scope)
    {
        Try(attribute, home, element, attribute.Name.LocalName, () =>
        {
            try
            {
                setting.SetValue(record, ContentValues.Read(attribute.Value, setting.PropertyType, home, scope));
            }
            catch (MissingAssetException missing)
            {
                // Noted for the whole build, beyond this one setting. The placeholder, if there is
                // one, is set before the exception goes on, so the property has a usable value
                // although the asset is missing.
                scope.Written.MissesAssets = true;
                if (missing.Placeholder != null)
                    setting.SetValue(record, missing.Placeholder);
                throw;
            }
        });
    }

    private static void Bind(WrittenRecord written, PropertyInfo setting, string text, Node home, ContentScope scope)
    {
        // The event object already exists on the record and is only added to, so what a nested
        // template has bound stays and comes first.
        var bound = (BoundEvent)setting.GetValue(written.Record)!;
        foreach (var call in text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            // "Ring(3); Stop" gives two bindings in that order. If reading one throws, those
            // before it stay bound and those after it are skipped.
            var binding = Binding.Read(call, home, scope);
            bound.Bind(binding);
            scope.Written.Bindings.Add((written, setting, binding));
        }
    }

    /// <param name="component">whose setting it is; none for one of the node itself</param>
    private void Try(XObject at, Node home, XElement? component, string setting, Action action)
    {
        // Only format and argument exceptions count as mistakes in the content, also when
        // reflection has wrapped them because a property setter threw them. Any other exception
        // passes through and ends the build.
        try
        {
            action();
        }
        catch (Exception exception) when ((exception is TargetInvocationException ? exception.InnerException : exception)
            is FormatException or ArgumentException)
        {
            // Said only now: to name the place each time would cost more than all the rest.
            var place = component == null ? home.Path : $"{home.Path}/{component.Name.LocalName}";
            // The inner exception is preferred, because the message of a wrapper from reflection
            // says nothing about the actual fault.
            Report(at, $"{place}.{setting}", (exception.InnerException ?? exception).Message);
        }
    }

    private void Report(XObject at, string place, string fault) => ContentFault.Report(_source, at, place, fault);
}
