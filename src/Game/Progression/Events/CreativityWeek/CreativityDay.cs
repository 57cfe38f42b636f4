namespace Pelmora.Progression.Events.CreativityWeek;

/// <summary>A day of the creativity week, and what is made on it.</summary>
public sealed class CreativityDay
{
    /// <summary>The id of a day of the event.</summary>
    public string ID { get; set; } = "";

    /// <summary>Shown on this day alone.</summary>
    public required Node Image { get; set; }

    /// <summary>A location, or a district of the world such as "WorldClouds".</summary>
    [NamesAsset<SceneContent>] public string Activity { get; set; } = "";
    public string DestinationData { get; set; } = "";

    /// <summary>What to look at in the world.</summary>
    public Vector3 CameraPosition { get; set; }

    /// <summary>Something else that the location is to find when it comes up.</summary>
    [NamesDestinationKey] public string LocationKey { get; set; } = "";
    public string LocationValue { get; set; } = "";

    public bool IsInWorld => Activity.Contains("World", StringComparison.OrdinalIgnoreCase);

    public void SetActive(bool isActive) => Image.IsSwitchedOn = isActive;
}
