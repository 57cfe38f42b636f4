/*
 * Checks that names in settings, constants and arguments of bindings mean something, and reports
 * each fault at the element that gave it. The public Check goes through the written records and
 * hands each value to the private one, which opens lists and asks every NamesAttribute for a
 * fault. A right name may bring a template, and a template may also be the value itself; Bring
 * builds it in the scene, checks its settings in the same way and ends it again. The fields live
 * as long as the instance: two spare repeated reflection, two stop repeated building and repeated
 * messages.
 */
using System.Collections;
using System.Reflection;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>
/// Looks up the names that settings hold, and counts lists that belong together: see <see cref="NamesAttribute"/> and
/// <see cref="OneForEachAttribute"/>.
/// </summary>
internal sealed class NameCheck
{
    /// <summary>
    /// Filled by SettingsOf once per record type, as the attributes of a type do not change while
    /// running.
    /// </summary>
    private readonly Dictionary<Type, (PropertyInfo Setting, NamesAttribute[] Kinds)[]> _settings = [];
    private readonly Dictionary<Type, (PropertyInfo List, OneForEachAttribute Other)[]> _pairs = [];
    /// <summary>
    /// Templates already looked at, for each scene. This also ends the recursion when a template
    /// spawns itself, directly or through others.
    /// </summary>
    private readonly HashSet<(Scene, string Template)> _brought = [];
    /// <summary>
    /// Faults already reported. At is the element for a written setting and the FieldInfo for a
    /// constant.
    /// </summary>
    private readonly HashSet<(string Source, object At, string Fault)> _told = [];

    /// <summary>What a member says of its names, and what its type says.</summary>
    public static NamesAttribute[] KindsOf(IEnumerable<NamesAttribute> own, Type type) =>
        [.. own,
            .. (ContentValues.ItemOf(type) ?? Nullable.GetUnderlyingType(type) ?? type).GetCustomAttributes<NamesAttribute>()];

    /// <param name="scene">Whatever its settings can spawn is looked at as a part of it.</param>
    public void Check(WrittenSettings written, Scene? scene)
    {
        foreach (var elements in written.ByRecord(_ => true))
        {
            // Several elements may write to one record. The values are read from the record
            // itself, so defaults that nobody wrote are checked as well.
            var last = elements.Last();
            foreach (var (setting, kinds) in SettingsOf(last.Record.GetType()))
                Check(setting.GetValue(last.Record), kinds, new(last.Record, last.Owner, scene), GiverOf(setting), setting);

            foreach (var (list, other) in PairsOf(last.Record.GetType()))
            {
                if (other.FaultOf(list.GetValue(last.Record), last.Record) is { } fault)
                    Tell(GiverOf(list), list, fault);
            }

            // Constants stand in code, so no element gives them; a fault is reported at the last
            // element of the record that uses them.
            foreach (var constant in ConstantsOf(last.Record.GetType()))
                Check(constant.GetValue(null), [.. constant.GetCustomAttributes<NamesAttribute>()],
                    new(last.Record, last.Owner, scene), last, constant);

            // What no element gives is the default of the code.
            WrittenRecord GiverOf(PropertyInfo setting) => elements.LastOrDefault(one => one.Find(setting) != null) ?? last;
        }

        // Arguments of a binding are judged with its target as both record and owner, but reported
        // at the record that holds the binding.
        foreach (var (record, setting, binding) in written.Bindings)
        {
            foreach (var (value, kinds) in binding.Arguments())
                Check(value, kinds, new(binding.Target, binding.Target, scene), record, setting);
        }
    }

    /// <summary>
    /// The order of the cases matters: templates and state machines are followed into their own
    /// content before a value can count as a list or a name. Null matches no case and passes.
    /// </summary>
    private void Check(object? value, NamesAttribute[] kinds, NameUse use, WrittenRecord giver, MemberInfo setting)
    {
        switch (value)
        {
            case Template template:
                Bring(template, use.Scene);
                break;
            // The behaviours of a machine are written settings themselves, so they go through the
            // public Check with the scene of its user.
            case StateMachine machine when use.Scene != null:
                Check(machine.Behaviours, use.Scene);
                break;
            // A string is a sequence of characters too; without the exclusion each letter would be
            // checked as a name.
            case IEnumerable list and not string:
                foreach (var item in list)
                    Check(item, kinds, use, giver, setting);
                break;
            // An empty name passes without a fault, whatever MayBeEmpty says; DataCheck is what
            // asks for that.
            case not null when value.ToString() is { Length: > 0 } name:
                // Each kind judges the name by itself, so a name with two kinds can have two
                // faults. Only a kind that finds no fault may bring its template.
                foreach (var kind in kinds)
                {
                    if (kind.FaultOf(name, use) is { } fault)
                        Tell(giver, setting, fault);
                    else
                        Bring(kind.Brings(name), use.Scene);
                }

                break;
        }
    }

    /// <summary>Tells each fault of a template or of a constant once, however many use it.</summary>
    private void Tell(WrittenRecord giver, MemberInfo setting, string fault)
    {
        // A written fault counts once per element. One in a constant counts once per field,
        // however many records of the type there are, and its message adds type and field, since
        // the element does not show the name.
        if (setting is not FieldInfo constant)
        {
            if (_told.Add((giver.Source, giver.Element, fault)))
                giver.Report(setting, fault);
        }
        else if (_told.Add(("", constant, fault)))
        {
            giver.Report(setting, $"{fault}, which the code names in {constant.DeclaringType!.Name}.{constant.Name}");
        }
    }

    /// <summary>
    /// The pair is added only when template and scene are both there, and before building, so that
    /// a template met again inside itself returns at once.
    /// </summary>
    private void Bring(Template? template, Scene? scene)
    {
        if (template == null || scene == null || !_brought.Add((scene, template.Name)))
            return;
        var written = new WrittenSettings();
        // The template is really built, without a parent, because its settings exist only on live
        // records. The node must last until the check is over, as NameUse.Find searches it, and is
        // ended even if incomplete settings were refused.
        var node = template.Build(null, scene, written);
        if (written.RefuseIncomplete())
            Check(written, scene);
        node.End();
    }

    /// <summary>
    /// Reflection does not return private static fields of base types, so each level gives its own
    /// and the walk goes up until there is no base.
    /// </summary>
    private static IEnumerable<FieldInfo> ConstantsOf(Type? type) => type == null ? [] : type
        .GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        .Where(field => field.IsDefined(typeof(NamesAttribute)))
        .Concat(ConstantsOf(type.BaseType));

    /// <summary>
    /// The lists of a type that carry OneForEachAttribute, found once and then kept.
    /// </summary>
    private (PropertyInfo List, OneForEachAttribute Other)[] PairsOf(Type type)
    {
        if (!_pairs.TryGetValue(type, out var pairs))
        {
            _pairs[type] = pairs =
            [
                .. from list in type.GetProperties()
                   let other = list.GetCustomAttribute<OneForEachAttribute>()
                   where other != null
                   select (list, other),
            ];
        }

        return pairs;
    }

    /// <summary>
    /// &amp;&amp; binds tighter than ||: a property with its own attribute counts even without a
    /// public setter. Others need that setter and either kinds from their type or templates or
    /// state machines as value or items. So a plain List&lt;Template&gt; is followed though nothing
    /// marks it.
    /// </summary>
    private (PropertyInfo Setting, NamesAttribute[] Kinds)[] SettingsOf(Type type)
    {
        if (_settings.TryGetValue(type, out var known))
            return known;
        return _settings[type] =
        [
            .. from setting in type.GetProperties()
               let own = setting.GetCustomAttributes<NamesAttribute>().ToArray()
               let kinds = KindsOf(own, setting.PropertyType)
               let item = ContentValues.ItemOf(setting.PropertyType) ?? setting.PropertyType
               where own.Length > 0 || setting.SetMethod is { IsPublic: true }
                   && (kinds.Length > 0 || item == typeof(Template) || item == typeof(StateMachine))
               select (setting, kinds),
        ];
    }
}
