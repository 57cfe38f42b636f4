using System.Xml;
using System.Xml.Linq;

namespace Pelmora.Engine.Content;

/// <summary>A kind of content that can be asked for by name, and how it comes out of its file.</summary>
public interface IAsset<out T> where T : class
{
    /// <summary>The name of the kind in bundles and messages, such as "picture".</summary>
    static abstract string Kind { get; }

    /// <summary>What is shown when there is none of that name; nothing, if there is no sensible stand-in.</summary>
    static virtual T? Placeholder => null;

    /// <summary>
    /// Makes the asset from its built file; throws <see cref="InvalidDataException"/> when the file is damaged.
    /// </summary>
    static abstract T Read(AssetFile file);
}

/// <summary>The built bytes of one asset, and the source that a message about it should name.</summary>
public sealed record AssetFile(string Kind, string Name, string Source, ReadOnlyMemory<byte> Bytes)
{
    public ReadOnlyMemory<byte> Bytes { get => IsLeftInBundle ? ReadAgain!() : field; init; } = Bytes;

    /// <summary>How to get the bytes once more; none when they are only here.</summary>
    internal Func<ReadOnlyMemory<byte>>? ReadAgain { private get; init; }

    public string Text
    {
        get
        {
            var bytes = Bytes.Span;
            return System.Text.Encoding.UTF8.GetString(bytes.StartsWith("\uFEFF"u8) ? bytes[3..] : bytes);
        }
    }

    /// <summary>For whoever may need it again, but seldom: its bytes take no memory meanwhile.</summary>
    internal AssetFile LeaveInBundle() => ReadAgain == null ? this : this with { Bytes = default, IsLeftInBundle = true };

    private bool IsLeftInBundle { get; init; }

    /// <summary>The outermost element, which knows its lines.</summary>
    internal XElement ReadXml() => XDocument.Parse(Text, LoadOptions.SetLineInfo).Root!;

    /// <summary>The kind of a source that needs no building.</summary>
    public static string KindOf(string path, string text) => System.IO.Path.GetExtension(path) switch
    {
        ".xml" => RootOf(text) switch
        {
            "Node" or "Use" or "" => Template.Kind,
            "Scene" => SceneContent.Kind,
            "Material" => Drawing.Material.Kind,
            "Picture" => Drawing.Picture.Kind,
            "StateMachine" => Animation.StateMachine.Kind,
            // A record of the game, see ContentRecord.
            var record => record,
        },
        ".clips" => Animation.ClipSet.Kind,
        ".skeleton" => Animation.SkeletonContent.Kind,
        ".png" or ".jpg" or ".webp" => Drawing.Picture.Kind,
        ".glsl" => Drawing.Shader.Kind,
        _ => TextAsset.Kind,
    };

    /// <summary>The name of the outermost element; empty when the text is no XML, which its reader will tell.</summary>
    private static string RootOf(string text)
    {
        try
        {
            using var reader = XmlReader.Create(new StringReader(text));
            reader.MoveToContent();
            return reader.LocalName;
        }
        catch (XmlException)
        {
            return "";
        }
    }
}
