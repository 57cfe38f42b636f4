/*
 * Turns a text from content into a call that can be repeated cheaply. Read splits the text, finds
 * the node, and lets Match choose a method or property setter on one of its components or on the
 * node itself; the arguments are converted once and kept. Call then invokes that method by
 * reflection whenever the event happens, putting the event's news into the one slot reserved for
 * it, if there is one.
 */
using System.Reflection;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>An operation that content has tied to an event, such as "#Clock.Ring(3)".</summary>
internal sealed class Binding
{
    private readonly object _target;
    private readonly MethodInfo _operation;
    private readonly object?[] _arguments;
    /// <summary>
    /// Index of the argument that the news replaces on each call, or -1 when the stored arguments
    /// are used as they are.
    /// </summary>
    private readonly int _newsAt;

    private Binding(object target, MethodInfo operation, object?[] arguments, int newsAt) =>
        (_target, _operation, _arguments, _newsAt) = (target, operation, arguments, newsAt);

    public object Target => _target;

    /// <summary>The values that content has given, and which kinds of names they are.</summary>
    public IEnumerable<(object? Value, NamesAttribute[] Kinds)> Arguments()
    {
        // When the operation is a property setter, the attributes stand on the property and not on
        // the setter's parameter, so the property is searched for first.
        var setting = Array.Find(_target.GetType().GetProperties(), one => one.SetMethod == _operation);
        return _operation.GetParameters().Select((parameter, i) => (_arguments[i], NameCheck.KindsOf(
            setting?.GetCustomAttributes<NamesAttribute>() ?? parameter.GetCustomAttributes<NamesAttribute>(),
            parameter.ParameterType)));
    }

    public void Call(object? news)
    {
        if (_target is Node { IsDestroyed: true } or Component { IsDestroyed: true })
            return;
        var arguments = _arguments;
        if (_newsAt >= 0)
        {
            // The news goes into a copy, so the stored arguments stay as read and a nested call of
            // the same binding cannot overwrite them.
            arguments = [.. _arguments];
            arguments[_newsAt] = news;
        }

        try
        {
            // Without wrapping, the catch below gets the operation's own exception. When the
            // target is a node, it passes on to whoever raised the event.
            _operation.Invoke(_target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
        catch (Exception exception) when (_target is Component component)
        {
            // The mistake is in the operation that was called, and not in the component that only told the news.
            App.Current.Fail(component, exception);
        }
    }

    /// <summary>Reads "#Node.Operation(arguments)" or "Operation(arguments)", which stays on the node itself.</summary>
    public static Binding Read(string text, Node home, ContentScope scope)
    {
        var call = text.Trim();
        var open = call.IndexOf('(');
        if (open >= 0 && !call.EndsWith(')'))
            throw new FormatException($"'{call}' does not end with ')'");
        var name = open < 0 ? call : call[..open];
        // "Ring(3, 4)" gives the words "3" and "4"; "Ring" and "Ring( )" give none.
        string[] words = open < 0 || string.IsNullOrWhiteSpace(call[(open + 1)..^1])
            ? []
            : call[(open + 1)..^1].Split(',', StringSplitOptions.TrimEntries);

        var node = home;
        if (name.StartsWith('#'))
        {
            // The last dot separates path from operation: "#Box/Lid.Open" gives the node "Box/Lid"
            // and the operation "Open".
            var dot = name.LastIndexOf('.');
            if (dot < 0)
                throw new FormatException($"'{call}' names no operation");
            node = scope.FindNode(name[1..dot]) ?? throw new FormatException($"no node '{name[1..dot]}'");
            name = name[(dot + 1)..];
        }

        // Components are asked in their order and the node last; the first that has a fitting
        // operation gets the call.
        foreach (var target in node.Components.Cast<object>().Append(node))
        {
            if (Match(target.GetType(), name, words.Length) is not { } operation)
                continue;
            var parameters = operation.GetParameters();
            var arguments = new object?[parameters.Length];
            for (var i = 0; i < parameters.Length; i++)
            {
                // Parameters beyond the given words take their default; one without a default
                // stays null until the news fills it.
                arguments[i] = i < words.Length
                    ? ContentValues.Read(words[i].Trim('\''), parameters[i].ParameterType, home, scope)
                    : parameters[i].HasDefaultValue ? parameters[i].DefaultValue : null;
            }

            var takesNews = words.Length == 0 && parameters.Length == 1 && !parameters[0].HasDefaultValue;
            return new(target, operation, arguments, takesNews ? 0 : -1);
        }

        throw new FormatException($"'{node.Name}' has no operation '{name}' with {words.Length} arguments");
    }

    private static MethodInfo? Match(Type type, string name, int count)
    {
        // With one argument a public property setter goes before a method of the same name, so
        // "Volume(3)" assigns the property.
        if (count == 1 && type.GetProperty(name)?.SetMethod is { IsPublic: true } setter)
            return setter;
        var named = type.GetMethods().Where(method => method.Name == name && !method.IsGenericMethod).ToArray();
        // An exact parameter count wins. Otherwise "Play(1)" may still reach Play(a, b = 2),
        // because all parameters after the first have defaults.
        return Array.Find(named, method => method.GetParameters().Length == count)
            ?? Array.Find(named, method => method.GetParameters().Length > count
                && method.GetParameters().Skip(count).All(parameter => parameter.HasDefaultValue))
            // An operation with a single parameter is handed the news of the event.
            ?? (count == 0 ? Array.Find(named, method => method.GetParameters().Length == 1) : null);
    }
}
