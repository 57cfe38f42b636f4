/*
 * Ties a PetActivityType to a picture's name and a colour in each entry of a list, with no logic
 * here.
 */
namespace Pelmora.Content.DataFiles;

/// <summary>What pets ask for.</summary>
public sealed class PetActivitiesData : DataFile
{
    public List<PetActivityData> Activities = [];
}

public sealed class PetActivityData : BaseData
{
    public PetActivityType PetActivityType;
    [NamesAsset<Picture>] public string Icon = "";

    /// <summary>As RRGGBB.</summary>
    [NamesColor] public string Color = "";
}
