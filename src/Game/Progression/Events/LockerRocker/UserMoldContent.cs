/*
 * Looks up the figure recorded for the day among the saved trophies, waits until its mold and
 * modifier are loaded, then fills the listed casts in order, stopping at the first that cannot
 * show it.
 */
namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A figure of wax.</summary>
public sealed class UserMoldContent : UserContent
{
    public IReadOnlyList<MoldMakerMoldCast> MoldCasts { get; set; } = [];

    /// <param name="host">runs what this has to wait for</param>
    public IEnumerator<Step> Setup(Component host)
    {
        if (SaveUtil.Trophies.GetTrophies().Find(cast => cast.Id == MadeId) is not { } made)
            yield break;
        // Both loads have to end first, since the casts are filled straight after them.
        yield return Step.After(host.Run(Managers.Inventory.LoadType(InvType.Mold, [made.MoldId])));
        yield return Step.After(host.Run(Managers.Inventory.LoadType(InvType.MoldModifier, [made.ModifierId])));
        foreach (var cast in MoldCasts)
        {
            if (!cast.Show(made))
                yield break;
            cast.FX?.Node.SetLayerOfAll(Layers.Number("UI"));
            cast.ColliderRef.Enabled = false;
            cast.Align(MoldMakerMoldCastAlign.Bottom);
            cast.MoldData = made;
        }
    }
}
