namespace Pelmora.Content.DataFiles;

/// <summary>What has to happen for a task to be done. Data files hold the numbers.</summary>
public enum QuestType
{
    StartActivity,
    CompleteActivity,
    FindObjects,
    StartActivityInWorld,
    WorldObjectInteraction,
}

/// <summary>One task of a quest, and how the world is dressed for it.</summary>
public sealed class QuestData
{
    /// <summary>
    /// Not shared by another task of the quest. The save keeps it behind the quest's id, so one that has shipped stays.
    /// </summary>
    public string TaskId = "";
    public QuestType Type;

    /// <summary>
    /// The location that is gone to, the activity that is completed, or the thing in the world that is touched.
    /// </summary>
    public string ActivityName = "";

    /// <summary>The page that it has to be; empty for any.</summary>
    public string ActivitySpecifics = "";

    /// <summary>How many hidden things are enough.</summary>
    public int SeekObjectNeeded;
    [NamesAsset<Template>(MayBeEmpty = true)] public string SeekObjectName = "";

    /// <summary>They wait in the world while it runs.</summary>
    public List<QuestPetSetup> Pets = [];
    public bool UseGuideArrow;
    public Vector3 GuideArrowPosition = QuestPetSetup.Nowhere;

    /// <summary>The places in the world where something is hidden.</summary>
    [NamesHidingPlace] public List<string> SeekPositions = [];

    /// <summary>Notes for the locations that the child will come to.</summary>
    public List<QuestLocationSetup> LocationSetups = [];

    /// <summary>Where the child is taken from the quest's dialog.</summary>
    public QuestDestination Destination = new();

    private static QuestsRecord Record => SaveUtil.Quests;

    /// <summary>By this name the save knows the task.</summary>
    public string KeyIn(string questID) => questID + TaskId;

    /// <summary>Done, and the child has been praised for it.</summary>
    public bool IsComplete(string questID) => Record.CompletedTaskIDs.Contains(KeyIn(questID));
    public bool IsUnviewedComplete(string questID) => Record.UnviewedCompletedTaskIDs.Contains(KeyIn(questID));
    public bool IsDone(string questID) => IsComplete(questID) || IsUnviewedComplete(questID);
    public bool IsStarted(string questID) => Record.StartedTaskIDs.Contains(KeyIn(questID));
    public bool IsReadyToStart(string questID) => !IsStarted(questID) && !IsDone(questID);

    public int CollectionProgress(string questID) => SeekPositions.Count(position => HasFoundObject(questID, position));
    public bool IsCollectionComplete(string questID) =>
        Type == QuestType.FindObjects && CollectionProgress(questID) >= SeekObjectNeeded;
    public bool HasFoundObject(string questID, string positionID) => Record.FoundObjectIDs.Contains(KeyIn(questID) + positionID);
}

/// <summary>A pet that waits in the world.</summary>
public sealed class QuestPetSetup
{
    /// <summary>Stands for a place that is not given.</summary>
    public static readonly Vector3 Nowhere = new(float.PositiveInfinity);

    public Vector3 PetPosition = Nowhere;
    [NamesCompanion] public string PetID = "";
}

/// <summary>A value for whoever comes from a location.</summary>
public sealed class QuestLocationSetup
{
    /// <summary>The one that the child will come from; empty for the one where it starts the task.</summary>
    [NamesLocation(MayBeEmpty = true)] public string LocationName = "";
    [NamesDestinationKey] public string LocationKey = "";
    public string LocationValue = "";
}

public sealed class QuestDestination
{
    /// <summary>An activity, the world, or one of its districts.</summary>
    [NamesAsset<SceneContent>(MayBeEmpty = true)] public string LocationName = "";
    [NamesDestinationKey(MayBeEmpty = true)] public string DestinationKey = "";
    public string DestinationValue = "";

    /// <summary>Where the camera goes when it is the world.</summary>
    public Vector3 CameraPosition;
    public ColoringLocationInformation ColoringInformation = new();
}

/// <summary>The page that is opened on arrival.</summary>
public sealed class ColoringLocationInformation
{
    public string PageID = "";
    public ColoringType Type;
}
