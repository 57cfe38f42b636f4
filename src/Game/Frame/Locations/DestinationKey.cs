using System.Globalization;

namespace Pelmora.Frame.Locations;

/// <summary>
/// What a location can leave for the one that comes next, or for its own next visit. All of it stands here, with its type and
/// with how long it lives.
/// </summary>
public abstract class DestinationKey
{
    // Kept until another value takes its place. Where the child comes from and goes to:
    public static readonly DestinationKey<string> ReturnLocation = Text("ReturnLocation");
    public static readonly DestinationKey<bool> Returning = YesOrNo("Returning");
    public static readonly DestinationKey<bool> ReInit = YesOrNo("ReInit");
    public static readonly DestinationKey<bool> Restart = YesOrNo("Restart");

    // The pet that comes along, the one that a habitat turns to, and whether one moves to another home:
    public static readonly DestinationKey<string> PetId = Text("PetId");
    public static readonly DestinationKey<string> FocusPet = Text("FocusPet");
    public static readonly DestinationKey<bool> ChooseHome = YesOrNo("ChooseHome");
    public static readonly DestinationKey<bool> FromOverworld = YesOrNo("FromOverworld");
    public static readonly DestinationKey<string> FromHabitat = Text("FromHabitat");

    // Where a room of the studio, a library, the wax gallery and the card game go on when the child is back:
    public static readonly DestinationKey<float> CameraPos = Number("CameraPos");
    public static readonly DestinationKey<string> CameraRoom = Text("CameraRoom");
    public static readonly DestinationKey<int> Section = Count("Section");
    public static readonly DestinationKey<string> StartPos = Text("startPos");
    public static readonly DestinationKey<string> SelectedPage = Text("SelectedPage");
    public static readonly DestinationKey<string> SelectedBook = Text("SelectedBook");
    public static readonly DestinationKey<int> CreatedCastIndex = Count("CreatedCastIndex");
    public static readonly DestinationKey<string> ThemeId = Text("ThemeId");

    // Wishes hold for one journey. What a sign, a quest or an event wants the child to begin with:
    public static readonly DestinationKey<string> SelectorData = Text("SelectorData", isWish: true);
    public static readonly DestinationKey<string> LocationData = Text("LocationData", isWish: true);
    public static readonly DestinationKey<string> SelectedPageOverride = Text("SelectedPageOverride", isWish: true);
    public static readonly DestinationKey<string> TargetWord = Text("TargetWord", isWish: true);
    public static readonly DestinationKey<string> TargetWordPack = Text("TargetWordPack", isWish: true);
    public static readonly DestinationKey<string> VideoTags = Text("VideoTags", isWish: true);
    public static readonly DestinationKey<string> VideoFocus = Text("VideoFocus", isWish: true);
    public static readonly DestinationKey<string> VideoId = Text("videoId", isWish: true);
    public static readonly DestinationKey<string> VideoUrl = Text("videoURL", isWish: true);

    // The sheet that the drawing table lays out:
    public static readonly DestinationKey<string> Tools = Text("Tools", isWish: true);
    public static readonly DestinationKey<string> DefaultTool = Text("DefaultTool", isWish: true);
    public static readonly DestinationKey<string> BackgroundColor = Text("BackgroundColor", isWish: true);
    public static readonly DestinationKey<bool> ClearBackground = YesOrNo("ClearBackground", isWish: true);
    public static readonly DestinationKey<bool> SaveToPng = YesOrNo("SaveToPNG", isWish: true);
    public static readonly DestinationKey<bool> ClearBackgroundForSerialization =
        YesOrNo("ClearBackgroundForSerialization", isWish: true);

    // The key of the misc record under which the id of what was made is to be kept, and where the child goes then:
    public static readonly DestinationKey<string> MiscSaveTo = Text("MiscSaveTo", isWish: true);
    public static readonly DestinationKey<string> BackOverride = Text("BackOverride", isWish: true);
    public static readonly DestinationKey<string> AfterVideo = Text("destination", isWish: true);

    private static readonly Dictionary<string, DestinationKey> All = typeof(DestinationKey).GetFields()
        .Select(field => field.GetValue(null)).OfType<DestinationKey>().ToDictionary(key => key.Name);

    private protected DestinationKey(string name, bool isWish) => (Name, IsWish) = (name, isWish);

    public static IEnumerable<DestinationKey> Wishes => All.Values.Where(key => key.IsWish);

    public string Name { get; }

    /// <summary>Forgotten at the latest when the child is back where journeys begin.</summary>
    public bool IsWish { get; }

    /// <summary>The one that a data file names; none for no name, or a wrong one.</summary>
    public static DestinationKey? Find(string name) => All.GetValueOrDefault(name);

    /// <summary>Writes what a data file says, as the type of this key.</summary>
    public abstract void Write(SaveFile store, string? text);

    /// <summary>As if nobody had left anything.</summary>
    public abstract void Forget(SaveFile store);

    private static DestinationKey<string> Text(string name, bool isWish = false) =>
        new(name, isWish, "", field => field.String, (field, value) => field.String = value, text => text);

    private static DestinationKey<bool> YesOrNo(string name, bool isWish = false) =>
        new(name, isWish, false, field => field.Boolean, (field, value) => field.Boolean = value,
            text => bool.TryParse(text, out var isSo) && isSo);

    private static DestinationKey<int> Count(string name) =>
        new(name, isWish: false, 0, field => field.Integer, (field, value) => field.Integer = value,
            text => int.TryParse(text, CultureInfo.InvariantCulture, out var count) ? count : 0);

    private static DestinationKey<float> Number(string name) =>
        new(name, isWish: false, 0, field => field.Float, (field, value) => field.Float = value,
            text => float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0);
}

/// <inheritdoc cref="DestinationKey"/>
/// <param name="nothing">what is read when nobody has left anything</param>
public sealed class DestinationKey<T>(
    string name, bool isWish, T nothing, Func<SaveField, T> read, Action<SaveField, T> write, Func<string, T> parse)
    : DestinationKey(name, isWish)
{
    internal T Nothing => nothing;

    public override void Write(SaveFile store, string? text) => store.Set(this, parse(text ?? ""));

    public override void Forget(SaveFile store)
    {
        if (store.GetField(SaveFile.Destination, Name, createIfNotPresent: false) is { } field)
            write(field, nothing);
    }

    internal T Read(SaveField field) => read(field);
    internal void Write(SaveField field, T value) => write(field, value);
}

/// <summary>What a location can be told, as a <see cref="DestinationKey"/> lists it.</summary>
public sealed class NamesDestinationKeyAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        DestinationKey.Find(name) != null ? null : $"no location is ever told '{name}'";
}
