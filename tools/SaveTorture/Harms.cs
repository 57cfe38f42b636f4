using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Pelmora.SaveTorture;

/// <summary>What happens to a document between two games.</summary>
public enum Harm
{
    None,
    CutOff,
    Scrambled,
    DigitChanged,
    Emptied,
    Deleted,
    Null,
    NullInside,
    WrongType,

    /// <summary>JSON, but of something else.</summary>
    Foreign,
    AbsurdDate,
    CopyDamaged,
    SumsDamaged,
    BothDamaged,
    Future,
    HostileCloud,
}

/// <summary>Does harm to the files of a document.</summary>
internal sealed class Harms(Document document, Random random)
{
    public void Do(Harm harm)
    {
        var text = File.ReadAllBytes(document.File);
        switch (harm)
        {
            case Harm.None:
                break;
            case Harm.Deleted:
                File.Delete(document.File);
                break;
            case Harm.CopyDamaged:
                Damage(document.Kept("good"));
                break;
            case Harm.SumsDamaged:
                Damage(document.Kept("sums"));
                break;
            case Harm.BothDamaged:
                Damage(document.File);
                Damage(document.Kept("good"), other: File.ReadAllBytes(document.File));
                break;
            case Harm.HostileCloud:
                Directory.CreateDirectory(Path.GetDirectoryName(document.CloudFile)!);
                File.WriteAllBytes(document.CloudFile, Hostile(text));
                break;
            default:
                File.WriteAllBytes(document.File, Spoiled(text, harm));
                break;
        }
    }

    /// <param name="other">Two files that agree are believed, and chance may change the same digit of both.</param>
    private void Damage(string file, byte[]? other = null)
    {
        var text = File.ReadAllBytes(file);
        byte[] damaged;
        do
            damaged = Spoiled([.. text], OneOf([Harm.CutOff, Harm.Scrambled, Harm.DigitChanged, Harm.Emptied]));
        while (damaged.Length > 0 && other != null && damaged.SequenceEqual(other));
        File.WriteAllBytes(file, damaged);
    }

    /// <summary>What may be of use to somebody: no copy at all, or one that only a later version can read.</summary>
    private byte[] Hostile(byte[] text) => random.Next(5) switch
    {
        0 => text[..random.Next(1, text.Length)],
        1 => Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat("""{"a":""", 1000))),
        2 => Changed(text, nodes => OneOf([.. nodes.OfType<JsonArray>()]).Add(null), isLater: true),
        3 => Changed(text, nodes => GiveOtherType(OneOf(nodes)), isLater: true),
        _ => Spoiled(text, Harm.Null),
    };

    private byte[] Spoiled(byte[] text, Harm harm)
    {
        switch (harm)
        {
            case Harm.CutOff:
                // A packed text can do without its last bytes, which only hold the mark of its end and its sum.
                return text[..random.Next(1, text.Length - 12)];
            case Harm.Scrambled:
                random.NextBytes(text.AsSpan(random.Next(text.Length - 16), 16));
                return text;
            case Harm.DigitChanged:
                // A packed file may have none.
                text[OneOf([.. Enumerable.Range(0, text.Length).Where(place => char.IsAsciiDigit((char)text[place]))
                    .DefaultIfEmpty(text.Length / 2)])] ^= 1;
                return text;
            case Harm.Null:
                return [.. "null"u8];
            case Harm.NullInside:
                return Changed(text, nodes => OneOf(nodes).ReplaceWith<JsonNode?>(null));
            case Harm.WrongType:
                return Changed(text, nodes => GiveOtherType(OneOf(nodes)));
            case Harm.Foreign:
                return [.. """{"x":1}"""u8];
            case Harm.AbsurdDate:
                return Changed(text, nodes =>
                {
                    foreach (var date in nodes.Where(node => node.Parent is JsonObject
                        && Document.Dates.Contains(node.GetPropertyName())))
                        date.ReplaceWith(random.Next(2) == 0 ? long.MinValue : long.MaxValue);
                });
            case Harm.Future:
                // A file that has the length of an earlier one passes for damaged.
                return Changed(text, nodes => nodes[0].Root["Moon"] = new string('o', random.Next(50, 2000)));
            default:
                return [];
        }
    }

    private static void GiveOtherType(JsonNode node) =>
        node.ReplaceWith<JsonNode>(node.GetValueKind() == JsonValueKind.String ? 7 : "seven");

    /// <summary>Lets the change choose among all values of the document, of a list only the first.</summary>
    private static byte[] Changed(byte[] text, Action<JsonNode[]> change, bool isLater = false)
    {
        var root = JsonNode.Parse(text)!;
        change([.. Within(root)]);
        if (isLater)
            root["Moon"] = "full";
        return Encoding.UTF8.GetBytes(root.ToJsonString());

        static IEnumerable<JsonNode> Within(JsonNode node) =>
            ((node as JsonObject)?.Select(field => field.Value) ?? (node as JsonArray)?.Take(1) ?? [])
            .SelectMany(value => Within(value!).Prepend(value!));
    }

    private T OneOf<T>(T[] choices) => choices[random.Next(choices.Length)];
}
