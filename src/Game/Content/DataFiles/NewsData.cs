namespace Pelmora.Content.DataFiles;

public enum NewsType
{
    NewFeature,

    /// <summary>Tells of a season, and gives what belongs to it.</summary>
    NewContent,
}

/// <summary>Something new in the game that the child is told of.</summary>
public sealed class NewsData : BaseData
{
    /// <summary>Not for a child who plays for the first time.</summary>
    public bool HideOnFirstSession;

    /// <summary>The panel that shows it. Without one it is never shown.</summary>
    [NamesAsset<Template>(MayBeEmpty = true)] public string Prefab = "";
    public NewsSetupData BaseSetupData = new();
    public NewsType Type;

    /// <summary>The child leaves only by the button of the panel.</summary>
    public bool HideNavigation;
}

/// <summary>Where the button of a news panel leads. The first of location, activity and dialog that is set wins.</summary>
public sealed class NewsSetupData
{
    /// <summary>A location, or a district of the world.</summary>
    [NamesLocation(MayBeEmpty = true)] public string Location = "";

    // A value that the child's way leads to finds there.
    [NamesDestinationKey(MayBeEmpty = true)] public string LocationStateKey = "";
    public string LocationState = "";

    /// <summary>A location that is reached through the activity launcher, which asks for a pet where one is needed.</summary>
    [NamesLocation(MayBeEmpty = true)] public string ActivityLocation = "";
    [NamesDialog(MayBeEmpty = true)] public string Dialog = "";
    public string DialogCanvas = "";

    /// <summary>Where the camera of the world goes.</summary>
    public Vector3 CameraPosition;
}
