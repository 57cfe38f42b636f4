using System.Reflection;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Pelmora.CloudClient.Http;

/// <summary>Turns records into JSON and back.</summary>
public interface IApiServiceSerializer
{
    string Serialize(object? value);

    /// <exception cref="JsonException">The text is not such a record.</exception>
    T? Deserialize<T>(string text);
}

/// <summary>The wire form: camel-case names, keys of maps unchanged, nulls written, enumerations as numbers.</summary>
public sealed class ApiServiceSerializer : IApiServiceSerializer
{
    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        NumberHandling = JsonNumberHandling.AllowReadingFromString | JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        IncludeFields = true,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { PutInheritedFirst } },
    };

    public string Serialize(object? value) => JsonSerializer.Serialize(value, Options);

    public T? Deserialize<T>(string text) => JsonSerializer.Deserialize<T>(text, Options);

    /// <summary>A property that hides an inherited one takes its place.</summary>
    private static void PutInheritedFirst(JsonTypeInfo record)
    {
        if (record.Kind != JsonTypeInfoKind.Object)
            return;

        var names = new List<string>();
        for (var type = record.Type; type != null; type = type.BaseType)
        {
            var declared = type.GetProperties(BindingFlags.Instance | BindingFlags.Public | BindingFlags.DeclaredOnly);
            names.InsertRange(0, declared.OrderBy(property => property.MetadataToken).Select(property => property.Name));
        }

        foreach (var property in record.Properties)
            property.Order = property.AttributeProvider is PropertyInfo { Name: var name } ? names.IndexOf(name) : names.Count;
    }
}
