using System.Collections;
using System.Reflection;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Pelmora.Engine.Files;

/// <summary>
/// Stores plain records as JSON: data files, saves, drawings. A record is a class with a constructor without arguments whose
/// public fields are stored under exactly their names, those of its base first. Fields and not properties, so that a look
/// at the class tells what is stored (fields) and what is worked out (properties).
/// <code>
/// public sealed class ScoresRecord : BaseRecord
/// {
///     public string Name = "";
///     public List&lt;Score&gt; Scores = [];
///     [JsonInclude] private int _rounds;        // stored as "_rounds"
///     [JsonIgnore] public int Shown;            // not stored
///     private bool _dirty;                      // not stored
/// }
/// </code>
/// What is absent is written as an empty value of its kind; a key that is missing leaves what the constructor made.
/// A text is refused when it has none of the fields that the class itself declares: it is the text of something else. So it is
/// with null in a list, and when the record throws <see cref="JsonException"/> in
/// <see cref="IJsonOnDeserialized.OnDeserialized"/>.
/// </summary>
public static class RecordJson
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        TypeInfoResolver = new Contract(),
    };

    private static readonly JsonSerializerOptions WholeOptions = new(Options)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>
    /// Looks at types beforehand, on any thread; the first record of a type takes ten times as long as the next.
    /// </summary>
    public static void Prepare(IEnumerable<Type> types)
    {
        // Only then does it remember what it has seen.
        Options.MakeReadOnly();
        foreach (var type in types)
            _ = Options.GetTypeInfo(type);
    }

    public static string Write(object record) => JsonSerializer.Serialize(record, record.GetType(), Options);

    /// <summary>
    /// Writes a record that takes the place of an earlier text, and keeps the keys of that text that the record does not know.
    /// An entry of a list is known again by its first field.
    /// </summary>
    public static string WriteOver(string earlier, object record)
    {
        var json = JsonNode.Parse(Write(record))!;
        KeepUnknown(JsonNode.Parse(earlier), json, record.GetType());
        return json.ToJsonString(Options);
    }

    /// <summary>Whether all keys of a text are fields of the record. One of a later version may have more.</summary>
    public static bool KnowsAllKeys(string json, Type type)
    {
        try
        {
            return JsonNode.Parse(json) is JsonObject keys && KnowsAll(keys, type);
        }
        catch (JsonException)
        {
            return false;
        }

        static bool KnowsAll(JsonNode? json, Type type)
        {
            var contract = Options.GetTypeInfo(type);
            return (json, contract.Kind) switch
            {
                (JsonObject keys, JsonTypeInfoKind.Object) => keys.All(key =>
                    contract.Properties.FirstOrDefault(field => field.Name == key.Key) is { } known
                    && KnowsAll(key.Value, known.PropertyType)),
                (JsonArray entries, JsonTypeInfoKind.Enumerable) => entries.All(entry => KnowsAll(entry, contract.ElementType!)),
                _ => true,
            };
        }
    }

    public static byte[] WriteBytes(object record) => JsonSerializer.SerializeToUtf8Bytes(record, record.GetType(), Options);

    /// <summary>Throws <see cref="InvalidDataException"/> when the text is no such record.</summary>
    public static T Read<T>(string json) where T : class => Read<T>(Encoding.UTF8.GetBytes(json));

    /// <inheritdoc cref="Read{T}(string)"/>
    public static T Read<T>(ReadOnlyMemory<byte> utf8) where T : class => Read<T>(utf8, Options);

    /// <inheritdoc cref="Read{T}(string)"/>
    public static object Read(string json, Type type) => Read(Encoding.UTF8.GetBytes(json), type, Options);

    /// <summary>
    /// The same, but it also throws when the text has keys that the record does not know, and that would be lost if the
    /// record took its place.
    /// </summary>
    public static T ReadWhole<T>(ReadOnlyMemory<byte> utf8) where T : class => Read<T>(utf8, WholeOptions);

    internal static object ReadWhole(ReadOnlyMemory<byte> utf8, Type type) => Read(utf8, type, WholeOptions);

    private static void KeepUnknown(JsonNode? earlier, JsonNode? json, Type type)
    {
        var contract = Options.GetTypeInfo(type);
        if ((earlier, json, contract.Kind) is (JsonObject oldKeys, JsonObject keys, JsonTypeInfoKind.Object))
        {
            foreach (var (name, value) in oldKeys)
            {
                if (contract.Properties.FirstOrDefault(field => field.Name == name) is { } known)
                    KeepUnknown(value, keys[name], known.PropertyType);
                else
                    keys[name] = value?.DeepClone();
            }
        }
        else if ((earlier, json, contract.ElementType) is (JsonArray oldEntries, JsonArray entries, { } entryType))
        {
            var unmatched = oldEntries.OfType<JsonObject>().ToList();
            foreach (var entry in entries.OfType<JsonObject>().Where(entry => entry.Count > 0))
            {
                var (name, value) = entry.GetAt(0);
                if (unmatched.Find(old => JsonNode.DeepEquals(old[name], value)) is not { } same)
                    continue;
                unmatched.Remove(same);
                KeepUnknown(same, entry, entryType);
            }
        }
    }

    private static T Read<T>(ReadOnlyMemory<byte> utf8, JsonSerializerOptions options) where T : class =>
        (T)Read(utf8, typeof(T), options);

    private static object Read(ReadOnlyMemory<byte> utf8, Type type, JsonSerializerOptions options)
    {
        var text = utf8.Span.StartsWith("\uFEFF"u8) ? utf8.Span[3..] : utf8.Span;
        try
        {
            var record = JsonSerializer.Deserialize(text, type, options)
                ?? throw new InvalidDataException($"null is no {type.Name}.");
            return IsAbout(type, text) ? record : throw new InvalidDataException($"no {type.Name}: it has none of its fields.");
        }
        catch (JsonException exception)
        {
            throw new InvalidDataException($"no {type.Name}: {exception.Message}", exception);
        }
    }

    /// <summary>The fields of a base class are no sign, since other records have them too.</summary>
    private static bool IsAbout(Type type, ReadOnlySpan<byte> json)
    {
        var fields = Options.GetTypeInfo(type).Properties;
        if (fields.Any(IsOwn))
            fields = [.. fields.Where(IsOwn)];
        var reader = new Utf8JsonReader(json);
        reader.Read();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            var name = reader.GetString();
            if (fields.Any(field => field.Name == name))
                return true;
            reader.Skip();
        }

        return fields.Count == 0;

        bool IsOwn(JsonPropertyInfo field) => ((FieldInfo)field.AttributeProvider!).DeclaringType == type;
    }

    /// <summary>
    /// Makes its own contracts, since the framework's would compile two methods for each field, which takes longer than
    /// reading the data files.
    /// </summary>
    private sealed class Contract : DefaultJsonTypeInfoResolver
    {
        public override JsonTypeInfo GetTypeInfo(Type type, JsonSerializerOptions options)
        {
            // Colours and vectors are values of a few letters: {"r":1,"g":0,"b":0,"a":1}, {"x":1,"y":2}.
            if (type == typeof(Values.Color) || type.Namespace == "System.Numerics")
            {
                var value = base.GetTypeInfo(type, options);
                foreach (var part in value.Properties)
                    part.Name = part.Name.ToLowerInvariant();
                return value;
            }

            var record = JsonTypeInfo.CreateJsonTypeInfo(type, options);
            if (record.Kind != JsonTypeInfoKind.Object)
                return base.GetTypeInfo(type, options);

            record.CreateObject = () => Activator.CreateInstance(type)!;
            if (type.IsAssignableTo(typeof(IJsonOnDeserialized)))
                record.OnDeserialized = read => ((IJsonOnDeserialized)read).OnDeserialized();
            AddFields(record, type);
            return record;
        }

        private static void AddFields(JsonTypeInfo record, Type type)
        {
            if (type.BaseType is { } parent)
                AddFields(record, parent);

            const BindingFlags own =
                BindingFlags.Instance | BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic;
            foreach (var field in type.GetFields(own).OrderBy(field => field.MetadataToken))
            {
                if (field.IsPublic
                    ? field.IsDefined(typeof(JsonIgnoreAttribute))
                    : !field.IsDefined(typeof(JsonIncludeAttribute)))
                    continue;

                // The framework compiles its reader anew for each enumeration, so they go through as the numbers they are.
                var storedType = field.FieldType.IsEnum ? typeof(long) : field.FieldType;
                var entryType = NullableEntryOf(field.FieldType);
                var holdsTicks = field.IsDefined(typeof(TicksAttribute));
                Add(field.Name).Get = GetField;
                if (field.GetCustomAttribute<FormerNameAttribute>() is { } former)
                    Add(former.Name);

                JsonPropertyInfo Add(string name)
                {
                    var property = record.CreateJsonPropertyInfo(storedType, name);
                    property.Set = SetField;
                    property.AttributeProvider = field;
                    record.Properties.Add(property);
                    return property;
                }

                object? GetField(object holder)
                {
                    var value = field.GetValue(holder) ?? EmptyOf(field.FieldType);
                    if (entryType != null && value is IList list && list.Contains(null))
                        return Filled(list, entryType);
                    return field.FieldType.IsEnum ? Convert.ToInt64(value) : value;
                }

                void SetField(object holder, object? value)
                {
                    if (entryType != null && value is IList list && list.Contains(null))
                        throw new JsonException($"{field.Name} holds null.");
                    if (value != null && !(holdsTicks && !IsMoment((long)value)))
                        field.SetValue(holder, field.FieldType.IsEnum ? Enum.ToObject(field.FieldType, value) : value);
                }
            }
        }

        private static bool IsMoment(long ticks) => ticks >= 0 && ticks <= DateTime.MaxValue.Ticks;

        /// <summary>What a list or an array holds, when that can be null.</summary>
        private static Type? NullableEntryOf(Type type) =>
            (type.GetElementType() ?? type.GenericTypeArguments.FirstOrDefault()) is { IsValueType: false } entry ? entry : null;

        /// <summary>A copy with empty values in the gaps, so that nothing is written that would be refused.</summary>
        private static IList Filled(IList list, Type entryType)
        {
            var copy = list is Array array ? (IList)array.Clone() : (IList)Activator.CreateInstance(list.GetType(), [list])!;
            for (var i = 0; i < copy.Count; i++)
                copy[i] ??= EmptyOf(entryType);
            return copy;
        }

        private static object? EmptyOf(Type type) =>
            type == typeof(string) ? "" :
            type.IsArray ? Array.CreateInstance(type.GetElementType()!, 0) :
            Activator.CreateInstance(type);
    }
}

/// <summary>The name under which older files hold a stored field. It is read, but no longer written.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class FormerNameAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>
/// The stored number is a moment, in ticks of 100 ns. A text with a number that no calendar has is read as if it had none.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class TicksAttribute : Attribute;
