/*
 * Converts the text of a setting into a typed value, choosing the way by the wanted type. Read
 * tests the types from special to general: nullable, text, enumeration, list, node, component,
 * asset, and last the plain values of ReadPlain. Lists come back to Read for each item, so an item
 * obeys the same rules as a single value. A text that does not fit ends in a FormatException, and
 * a missing asset in a subclass of it that also offers a placeholder. Nodes and components are
 * looked up through the ContentScope that is passed along, assets through Assets.Current; nothing
 * is kept between calls.
 */
using System.Collections;
using System.ComponentModel;
using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using Component = Pelmora.Engine.Scenes.Component;

namespace Pelmora.Engine.Content;

/// <summary>Turns the text of a setting into the value that the setting wants.</summary>
internal static class ContentValues
{
    /// <summary>
    /// Numbers must read the same on each machine, whatever decimal sign its language uses.
    /// </summary>
    private static readonly CultureInfo Plain = CultureInfo.InvariantCulture;

    /// <summary>Throws <see cref="FormatException"/> with a reason that an author understands.</summary>
    public static object? Read(string text, Type type, Node home, ContentScope scope)
    {
        // Empty text means null only for a nullable type; anything else is read as the type
        // inside, with its usual errors.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return text.Length == 0 ? null : Read(text, inner, home, scope);
        if (type == typeof(string))
            return text;
        // A setting of type object takes either kind: "12" becomes the float 12, "door" stays a
        // string.
        if (type == typeof(object))
            return float.TryParse(text, Plain, out var number) ? number : text;
        // Enum.TryParse separates combined flags by commas, so "Left Top" is parsed as "Left,Top".
        // Case does not matter.
        if (type.IsEnum)
            return Enum.TryParse(type, text.Replace(' ', ','), true, out var value)
                ? value
                : throw new FormatException($"no {type.Name} '{text}'");
        if (ItemOf(type) is { } item)
            return ReadList(text, type, item, home, scope);
        if (type == typeof(Node))
            return FindNode(text, scope);
        // && binds tighter than ||: a component type is looked up with or without '#', an
        // interface only with it. An interface without '#' goes on to the tests below.
        if (type.IsAssignableTo(typeof(Component)) || type.IsInterface && text.StartsWith('#'))
            return FindComponent(text, type, scope);
        if (Assets.IsAsset(type))
            return FindAsset(text, type);
        // Null from ReadPlain means that no way from text to this type exists; a text that is
        // merely wrong has thrown before.
        return ReadPlain(text, type) ?? throw new FormatException($"{type.Name} cannot be written as a text");
    }

    /// <summary>The type of the items, when the type is a list that content can fill.</summary>
    public static Type? ItemOf(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        if (!type.IsGenericType)
            return null;
        var generic = type.GetGenericTypeDefinition();
        // Other generic types, such as dictionaries, are no lists here. The List that ToList
        // builds can be assigned to each of these four.
        return generic == typeof(List<>) || generic == typeof(IReadOnlyList<>) || generic == typeof(IList<>)
            || generic == typeof(IEnumerable<>)
            ? type.GenericTypeArguments[0]
            : null;
    }

    /// <summary>
    /// The values must already have been read as the item type; here they are only put into an
    /// array, or into a List for the other list types.
    /// </summary>
    public static object ToList(Type type, Type item, IReadOnlyCollection<object?> values)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(item, values.Count);
            var i = 0;
            foreach (var value in values)
                array.SetValue(value, i++);
            return array;
        }

        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
        foreach (var value in values)
            list.Add(value);
        return list;
    }

    /// <summary>
    /// Commas part the items, so spaces stay free for use inside one: "1 2, 3 4" as Vector2[] gives
    /// two vectors. Empty entries are dropped, so "a,,b" has two items and empty text gives an
    /// empty list, not null.
    /// </summary>
    private static object ReadList(string text, Type type, Type item, Node home, ContentScope scope) =>
        ToList(type, item, [.. text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
            .Select(word => Read(word, item, home, scope))]);

    private static object? ReadPlain(string text, Type type)
    {
        if (type == typeof(float))
            return Number(text);
        // Refuses fractions such as "2.5" and numbers beyond the range of int.
        if (type == typeof(int))
            return int.TryParse(text, Plain, out var whole) ? whole : throw new FormatException($"'{text}' is no whole number");
        if (type == typeof(bool))
            return bool.TryParse(text, out var isTrue)
                ? isTrue
                : throw new FormatException($"'{text}' is neither true nor false");
        if (type == typeof(DateOnly))
            return DateOnly.TryParseExact(text, "O", out var day)
                ? day
                : throw new FormatException($"'{text}' is no day like 2026-12-24");
        // Numbers throws on a wrong count, so the pattern only gives the parts their names and
        // null is not reached.
        if (type == typeof(Vector2))
            return Numbers(text, 2) is [var x, var y] ? new Vector2(x, y) : null;
        if (type == typeof(Vector3))
            return Vector(text);
        if (type == typeof(Vector4))
            return Numbers(text, 4) is [var a, var b, var c, var d] ? new Vector4(a, b, c, d) : null;
        // A single number fills all three angles, as in Vector: "90" hands (90, 90, 90) to
        // Angles.Turn. The "rotation" of a node treats it differently, see NodeSettings.Set.
        if (type == typeof(Quaternion))
            return Angles.Turn(Vector(text));
        if (type == typeof(Color))
            return Color.TryParse(text, out var color) ? color : throw new FormatException($"'{text}' is no colour");
        if (type == typeof(Rect))
            return Numbers(text, 4) is [var left, var bottom, var width, var height]
                ? new Rect(left, bottom, width, height)
                : null;
        if (type == typeof(Curve))
            return ReadCurve(text);
        if (type == typeof(Gradient))
            return ReadGradient(text);
        // Types without a rule above are left to their TypeConverter; null tells Read that there
        // is none for text.
        var converter = TypeDescriptor.GetConverter(type);
        if (!converter.CanConvertFrom(typeof(string)))
            return null;
        try
        {
            // Converters report bad text with different exceptions. These three become the
            // FormatException that Read promises; others pass through.
            return converter.ConvertFromString(null, Plain, text);
        }
        catch (Exception exception) when (exception is ArgumentException or FormatException or OverflowException)
        {
            throw new FormatException($"'{text}' is no {type.Name}", exception);
        }
    }

    /// <summary>
    /// Thousands separators are refused, exponents are allowed: "1e3" is 1000, "1,000" throws.
    /// </summary>
    public static float Number(string text) => text switch
    {
        "infinity" => float.PositiveInfinity,
        _ => float.TryParse(text, NumberStyles.Float, Plain, out var number)
            ? number
            : throw new FormatException($"'{text}' is no number"),
    };

    /// <summary>One number stands for all three, two leave z at 0.</summary>
    public static Vector3 Vector(string text) => Words(text) switch
    {
        [var all] => new(Number(all)),
        [var x, var y] => new(Number(x), Number(y), 0),
        [var x, var y, var z] => new(Number(x), Number(y), Number(z)),
        _ => throw new FormatException($"'{text}' is no place in space"),
    };

    /// <summary>
    /// Returns exactly count numbers or throws, so callers may index the result. Only a pair may be
    /// shortened: "5" with count 2 gives 5 and 5, with count 4 it throws.
    /// </summary>
    public static float[] Numbers(string text, int count)
    {
        var words = Words(text);
        if (words.Length == 1 && count == 2)
            words = [words[0], words[0]];
        return words.Length == count ? [.. words.Select(Number)] : throw new FormatException($"'{text}' is not {count} numbers");
    }

    /// <summary>
    /// Several spaces in a row part words like one.
    /// </summary>
    private static string[] Words(string text) => text.Split(' ', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>"time value [slope in] [slope out], ..."; without slopes the curve is straight between the points.</summary>
    private static Curve ReadCurve(string text)
    {
        var points = text.Split(',', StringSplitOptions.RemoveEmptyEntries)
            .Select(point => Words(point).Select(Number).ToArray()).ToArray();
        // Checked before the keys are built, since they index the time and value of their own
        // point and of its neighbours.
        if (points.Any(point => point.Length is < 2 or > 4))
            throw new FormatException($"'{text}' is no curve");
        // The slope of the straight line between two neighbouring points. It is 0 beyond either
        // end, and 0 where both have the same time, which would divide by zero. The bounds are
        // tested first, so no missing point is touched. For "0 0, 2 4", Slope(0, 1) is (4 - 0) /
        // (2 - 0) = 2.
        float Slope(int from, int to) => from < 0 || to >= points.Length || points[to][0] == points[from][0]
            ? 0
            : (points[to][1] - points[from][1]) / (points[to][0] - points[from][0]);
        // With three numbers point[^1] is point[2], so the one slope serves both sides; with four
        // it is the slope out. "1 5 2" has slopes 2 and 2, "1 5 2 0" has 2 and 0.
        return new([.. points.Select((point, i) => new CurveKey(
            point[0], point[1], point.Length > 2 ? point[2] : Slope(i - 1, i), point.Length > 2 ? point[^1] : Slope(i, i + 1)))]);
    }

    /// <summary>"place colour, place colour, ..."; the colours may carry their alpha.</summary>
    private static Gradient ReadGradient(string text) => new([.. text.Split(',').Select(key =>
        Words(key) is [var at, var hex] && Color.TryParse(hex, out var color)
            ? (Number(at), color)
            : throw new FormatException($"'{key}' is no place and colour"))]);

    /// <summary>
    /// Empty text means no node, while an unknown name throws. "#Door" and "Door" find the same
    /// node.
    /// </summary>
    private static Node? FindNode(string text, ContentScope scope) => text.Length == 0
        ? null
        : scope.FindNode(text.TrimStart('#')) ?? throw new FormatException($"no node '{text}'");

    private static object? FindComponent(string text, Type type, ContentScope scope)
    {
        // Null arises only from empty text here, as FindNode throws for an unknown name.
        if (FindNode(text, scope) is not { } node)
            return null;
        // Takes the first match on the node itself, not below it. Derived types and implementers
        // of an interface match too.
        return node.Components.FirstOrDefault(type.IsInstanceOfType)
            ?? throw new FormatException($"'{node.Name}' has no {type.Name}");
    }

    /// <summary>
    /// Empty text is a deliberate null; only a name that finds nothing throws, and that exception
    /// carries the placeholder.
    /// </summary>
    private static object? FindAsset(string text, Type type) => text.Length == 0
        ? null
        : Assets.Current.Find(type, text) ?? throw new MissingAssetException(type, text);
}

/// <summary>Content names an asset that does not exist; a placeholder takes its place.</summary>
internal sealed class MissingAssetException(Type type, string name)
    : FormatException($"no {KindOf(type)} '{name}', showing {(PlaceholderOf(type) == null ? "nothing" : "the placeholder")}")
{
    /// <summary>
    /// Read anew from the asset type at each call, not stored in the exception.
    /// </summary>
    public object? Placeholder => PlaceholderOf(type);

    private static object? KindOf(Type type) => type.GetProperty("Kind")!.GetValue(null);
    /// <summary>
    /// A type that relies on the default of IAsset has no such property of its own, so the lookup
    /// finds none and the result is null.
    /// </summary>
    private static object? PlaceholderOf(Type type) => type.GetProperty("Placeholder")?.GetValue(null);
}
