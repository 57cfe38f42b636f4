using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>The components that content may name, and their settings.</summary>
public sealed class ComponentTypes
{
    private readonly Dictionary<string, Type> _types = [];
    private readonly Dictionary<(Type, string), PropertyInfo?> _settings = [];
    private readonly Dictionary<Type, PropertyInfo[]> _required = [];

    public ComponentTypes()
    {
        foreach (var type in App.Current.Settings.Assemblies.Prepend(typeof(App).Assembly).Distinct()
            .SelectMany(assembly => assembly.GetTypes()))
        {
            if (type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !type.IsGenericTypeDefinition
                && !_types.TryAdd(type.Name, type))
                Log.Error($"{type.FullName} and {_types[type.Name].FullName} share a name, so content cannot use the first.");
        }
    }

    public Type? Find(string name) => _types.GetValueOrDefault(name);

    /// <summary>A public property by its name in content, where it begins with a small letter.</summary>
    public PropertyInfo? SettingOf(Type type, string name)
    {
        if (_settings.TryGetValue((type, name), out var setting))
            return setting;
        setting = type.GetProperty(char.ToUpperInvariant(name[0]) + name[1..], BindingFlags.Instance | BindingFlags.Public);
        // A get-only event is bound, every other setting is set; the engine's own switches are no settings.
        if (setting != null && setting.SetMethod is not { IsPublic: true }
            && !setting.PropertyType.IsAssignableTo(typeof(BoundEvent)))
            setting = null;
        _settings[(type, name)] = setting;
        return setting;
    }

    /// <summary>The settings that are declared as required.</summary>
    internal IReadOnlyList<PropertyInfo> RequiredOf(Type type)
    {
        if (!_required.TryGetValue(type, out var required))
            _required[type] = required =
                Array.FindAll(type.GetProperties(), setting => setting.IsDefined(typeof(RequiredMemberAttribute)));
        return required;
    }
}
