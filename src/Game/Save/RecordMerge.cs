using System.Text;

namespace Pelmora.Save;

/// <summary>What the merge of one record has changed on either side, and the lines that tell of it.</summary>
public sealed class RecordMerge(StringBuilder log)
{
    /// <summary>The copy in the cloud lacks something.</summary>
    public bool ServerChanged { get; set; }

    /// <summary>The record has taken something over.</summary>
    public bool LocalChanged { get; set; }

    public void Section(string title) => log.AppendLine($"        {title}");
    public void Entry(string text) => log.AppendLine($"            {text}");

    /// <summary>Tells what the copy lacks of a list of ids.</summary>
    public void Offer(List<string> local, List<string> server, string word = "Added:") => Offer(local, server, id => id, word);

    /// <summary>The list of ids with those that only the copy has.</summary>
    public List<string> Take(List<string> local, List<string> server, string word = "Added:") =>
        Take(local, server, id => id, word);

    /// <summary>The same for what is known by its id. Where both have something, nothing is compared.</summary>
    public void Offer<T>(List<T> local, List<T> server, Func<T, string> idOf, string word = "Added:")
    {
        var known = server.Select(idOf).ToHashSet();
        foreach (var entry in local.Where(entry => !known.Contains(idOf(entry))))
        {
            ServerChanged = true;
            Entry(word + NameOf(entry));
        }
    }

    /// <inheritdoc cref="Offer{T}(List{T}, List{T}, Func{T, string}, string)"/>
    public List<T> Take<T>(List<T> local, List<T> server, Func<T, string> idOf, string word = "Added:")
    {
        List<T> added = [.. server.ExceptBy(local.Select(idOf), idOf)];
        foreach (var entry in added)
        {
            LocalChanged = true;
            Entry(word + NameOf(entry));
        }

        return [.. local.DistinctBy(idOf), .. added];
    }

    private static string NameOf<T>(T entry) => entry as string ?? typeof(T).Name;
}
