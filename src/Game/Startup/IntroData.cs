using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Startup;

/// <summary>What the slideshow tells about the game.</summary>
public sealed class IntroData : IAsset<IntroData>
{
    /// <summary>It is written as JSON.</summary>
    public static string Kind => TextAsset.Kind;

    /// <summary>Goes before all addresses that are none by themselves.</summary>
    public string BaseURL = "";
    public List<IntroSlideData> Slides = [];

    public static IntroData Read(AssetFile file) => RecordJson.Read<IntroData>(file.Bytes);
}

public sealed class IntroSlideData
{
    private const string PackagedFolder = "<streamingassets>";

    public string Name = "";

    /// <summary>A text or the key of one.</summary>
    public string Title = "";

    /// <summary>A picture of the game.</summary>
    public string BackgroundResource = "";

    /// <summary>A picture that takes its place when it has come.</summary>
    public string BackgroundURL = "";
    public string VideoURL = "";

    /// <summary>Makes a whole address. In both parts the game's own folder may stand as "&lt;streamingassets&gt;".</summary>
    public static string FormURL(string item, string baseUrl)
    {
        var isWhole = item.StartsWith("http", StringComparison.OrdinalIgnoreCase)
            || item.StartsWith(PackagedFolder, StringComparison.OrdinalIgnoreCase);
        item = item.Replace(PackagedFolder, GameFolders.Content, StringComparison.OrdinalIgnoreCase);
        baseUrl = baseUrl.Replace(PackagedFolder, GameFolders.Content, StringComparison.OrdinalIgnoreCase);
        return isWhole ? item : $"{baseUrl.TrimEnd('/')}/{item.TrimStart('/')}";
    }
}
