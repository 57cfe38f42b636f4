namespace Pelmora.Engine.Content;

/// <summary>
/// Says which kind of name a setting, a constant of a component, a field of a data file or an argument of a bound operation
/// holds, so that <see cref="ContentCheck"/> can look it up. On a type it holds for all settings of that type; on a list, for
/// each item.
/// </summary>
[AttributeUsage(
    AttributeTargets.Property | AttributeTargets.Field | AttributeTargets.Parameter
    | AttributeTargets.Struct | AttributeTargets.Enum,
    AllowMultiple = true)]
public abstract class NamesAttribute : Attribute
{
    /// <summary>For a field of a data file that may name nothing. A setting may, unless it is required.</summary>
    public bool MayBeEmpty { get; init; }

    /// <summary>On a list of records in a data file: the field of theirs that holds the name.</summary>
    public string In { get; init; } = "";

    /// <summary>What is wrong with a name, such as "no sound 'Pip'"; none when it is right.</summary>
    public abstract string? FaultOf(string name, NameUse use);

    /// <summary>The template that a right name brings into the scene where it stands.</summary>
    public virtual Template? Brings(string name) => null;
}

/// <summary>Where a name stands.</summary>
/// <param name="Record">Whose setting or field it is.</param>
/// <param name="Owner">The component, state machine, asset or data file that holds the record, or is it.</param>
/// <param name="Scene">The scene that it comes into, asleep; none when only code knows.</param>
public sealed record NameUse(object Record, object Owner, Scenes.Scene? Scene = null)
{
    /// <summary>
    /// The part that a setting of the record or its owner leads to: the value itself, or a component on or below its node.
    /// Without a setting the search begins at the owner.
    /// </summary>
    public T? Find<T>(string setting) where T : class
    {
        var start = setting.Length == 0 ? Owner : ValueOf(Record) ?? ValueOf(Owner);
        return start as T ?? (start as Scenes.Node ?? (start as Scenes.Component)?.Node)?.FindInChildren<T>(evenInactive: true);

        object? ValueOf(object holder) => holder.GetType().GetProperty(setting)?.GetValue(holder) switch
        {
            IEnumerable<object> several => several.FirstOrDefault(),
            string => null,
            var one => one,
        };
    }
}

/// <summary>The name of an asset that is loaded later, or the part of it between a fixed beginning and end.</summary>
public sealed class NamesAssetAttribute<T> : NamesAttribute where T : class, IAsset<T>
{
    public string Prefix { get; init; } = "";
    public string Suffix { get; init; } = "";

    public override string? FaultOf(string name, NameUse use) =>
        Assets.Current.Has<T>(Prefix + name + Suffix) ? null : $"no {T.Kind} '{Prefix}{name}{Suffix}'";

    public override Template? Brings(string name) =>
        typeof(T) == typeof(Template) ? Assets.Current.Find<Template>(Prefix + name + Suffix) : null;
}

/// <summary>A colour in a data file, written as in scenes: RRGGBB or RRGGBBAA.</summary>
public sealed class NamesColorAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Values.Color.TryParse(name, out _) ? null : $"'{name}' is no colour";
}

/// <summary>One of a few words that the code knows.</summary>
public sealed class NamesOneOfAttribute(params string[] words) : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        words.Contains(name) ? null : $"'{name}' is none of {string.Join(", ", words)}";
}
