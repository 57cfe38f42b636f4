using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pelmora.Content;

/// <summary>Writes "colour" for people whose computer speaks British or Irish English.</summary>
public static class UKSpelling
{
    private static readonly System.Buffers.SearchValues<char> InNames = System.Buffers.SearchValues.Create("/_@=<>");

    private static bool IsOn => Managers.RemoteManager.IsUKLanguage;

    public static string Apply(string text) => IsOn ? string.Join(' ', text.Split(' ').Select(Spell)) : text;

    /// <summary>Changes what people read, and neither keys nor addresses nor names of assets.</summary>
    public static string ApplyToJson(string json)
    {
        if (!IsOn)
            return json;
        try
        {
            return Walk(JsonNode.Parse(json))?.ToJsonString() ?? json;
        }
        catch (JsonException)
        {
            // Whoever reads it next says what is wrong.
            return json;
        }
    }

    private static JsonNode? Walk(JsonNode? node) => node switch
    {
        JsonObject record => new JsonObject(record.Select(pair => KeyValuePair.Create(pair.Key, Walk(pair.Value)))),
        JsonArray list => new JsonArray([.. list.Select(Walk)]),
        JsonValue value when value.GetValueKind() == JsonValueKind.String
            && IsProse(value.GetValue<string>()) => Apply(value.GetValue<string>()),
        _ => node?.DeepClone(),
    };

    /// <summary>Several words, or a single plain one; the key of a text or the name of a file has other signs inside.</summary>
    private static bool IsProse(string value) => value.Contains(' ') || value.TrimEnd('.', '!', '?', ':').All(char.IsLetter);

    private static string Spell(string word)
    {
        var isName = word.AsSpan().ContainsAny(InNames)
            || word.Zip(word.Skip(1)).Any(pair => char.IsLower(pair.First) && char.IsUpper(pair.Second));
        return isName ? word : word.Replace("color", "colour").Replace("Color", "Colour").Replace("COLOR", "COLOUR");
    }
}
