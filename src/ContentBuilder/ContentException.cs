namespace Pelmora.ContentBuilder;

/// <summary>Something in the content is wrong; the message is for its author.</summary>
public sealed class ContentException(string path, int line, string message) : Exception(message)
{
    /// <summary>In the content folder.</summary>
    public string Path => path;

    /// <summary>0 when the whole file is meant.</summary>
    public int Line => line;

    /// <summary>In the form that development tools turn into a link.</summary>
    public string Describe(string contentFolder) =>
        $"{System.IO.Path.Combine(contentFolder, path)}{(line > 0 ? $"({line})" : "")}: error : {Message}";
}
