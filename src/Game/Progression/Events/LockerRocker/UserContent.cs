namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>
/// A place in the locker for something that the child has made on one of its days. When there is nothing, or it was thrown away
/// since, the place stays as the scene has it.
/// </summary>
public abstract class UserContent
{
    /// <summary>That of the day.</summary>
    public required string Id { get; set; }

    /// <summary>The id of what was made; empty for nothing.</summary>
    protected string MadeId => SaveUtil.Misc.DataSet.GetValue(LockerRockerDialog.EventId + Id) ?? "";

    private protected static void Show(Picture? picture, IReadOnlyList<Sprite> places)
    {
        if (picture == null)
            return;
        foreach (var place in places)
            place.Picture = picture;
    }
}
