using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pelmora.Content;

/// <summary>Writes "colour" for people whose computer speaks British or Irish English.</summary>
internal static class UKSpelling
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
        JsonValue value when value.GetValueKind() == JsonValueKind.String && IsProse(value.GetValue<string>()) => Apply(value.GetValue<string>()),
        _ => node?.DeepClone(),
    };

    /// <summary>A word that stands alone is the name of a picture, or the key of a text.</summary>
    private static bool IsProse(string value) => value.Contains(' ');

    private static string Spell(string word)
    {
        var isName = word.AsSpan().ContainsAny(InNames) || word.Zip(word.Skip(1)).Any(pair => char.IsLower(pair.First) && char.IsUpper(pair.Second));
        return isName ? word : word.Replace("color", "colour").Replace("Color", "Colour").Replace("COLOR", "COLOUR");
    }
}
