using Pelmora.Engine.Running;

namespace Pelmora.Testing.Watching;

/// <summary>
/// What was made or won is still there in the next place, and when the game is opened again; unless the child has thrown it away.
/// </summary>
public sealed class NothingIsLost(TouchDiary diary) : Rule
{
    /// <summary>What was made in the last moment before a kill may be gone.</summary>
    private const float SecondsToKeep = 5;

    private static readonly string[] Bins = ["Bin", "TakeOut", "Delete"];

    /// <summary>By data folders, for the next game in each.</summary>
    private static readonly Dictionary<string, (Ledger Ledger, TouchDiary Diary)> Kept = [];

    private LocationController? _place;
    private Ledger? _latest;
    private double _latestAt = double.NegativeInfinity;

    private static string Folder => Path.GetFullPath(App.Current.Settings.DataFolder);

    /// <summary>A copy of a data folder holds the same.</summary>
    public static void Copy(string folder, string copy)
    {
        if (Kept.TryGetValue(Path.GetFullPath(folder), out var kept))
            Kept[Path.GetFullPath(copy)] = kept;
    }

    public override string? FindBreach()
    {
        if (Managers.GetManager<LocationManager>()
            is not { IsReady: true, CurrentLocation: { IsActive: true, OnlyWaits: false } place })
            return null;
        var now = App.Current.Clock.UnscaledSeconds;
        var binnedAt = diary.LatestOf(Bins);
        if (binnedAt > _latestAt)
        {
            Kept.Remove(Folder);
            if (now - binnedAt > SecondsToKeep)
                (_place, _latest, _latestAt) = (place, Ledger.Read(), now);
            return null;
        }

        if (_latest != null && now - _latestAt > SecondsToKeep)
            Kept[Folder] = (_latest, diary);
        if (place == _place)
            return null;
        var (before, lastTime) = _latest != null ? (_latest, null) : Kept.GetValueOrDefault(Folder);
        (_place, _latest, _latestAt) = (place, Ledger.Read(), now);
        var missing = before == null ? "" : string.Join(", ", _latest.Missing(before));
        return missing.Length == 0 ? null
            : lastTime == null ? $"lost before {place.Name}: {missing}"
            : $"lost since the last time: {missing}\n{lastTime}";
    }
}
