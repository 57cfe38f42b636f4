using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>The figures that the child has cast in molds, the oldest first.</summary>
public sealed class TrophiesRecord : MergedRecord<TrophiesRecord>
{
    [JsonInclude] private int _trophyCount;
    [JsonInclude] private List<TrophyData> _trophies = [];

    public override SaveRecordType RecordType => SaveRecordType.Trophies;
    public IReadOnlyList<TrophyData> Trophies => _trophies;

    public int TrophyCount
    {
        get => _trophyCount;
        set
        {
            _trophyCount = value;
            MarkDirty();
        }
    }

    /// <summary>Whoever adds one raises the count, which marks the record as changed.</summary>
    public void AddTrophy(MoldMakerCastData cast) =>
        _trophies.Add(new(cast.Id, cast.CastColor, cast.MoldId, cast.ModifierId, cast.Date));

    public List<MoldMakerCastData> GetTrophies() => [.. _trophies.Select((trophy, place) => trophy.ToCast(place))];

    protected override void Merge(TrophiesRecord server, RecordMerge merge)
    {
        NameOldCasts(_trophies);
        NameOldCasts(server._trophies);
        merge.Section("Server Trophies Changes:");
        merge.Offer(_trophies, server._trophies, trophy => trophy.CastId);
        merge.Section("Local Trophies Changes:");
        _trophies = merge.Take(_trophies, server._trophies, trophy => trophy.CastId);
        _trophyCount = _trophies.Count;
    }

    /// <summary>
    /// Casts of old saves have no ids. Each takes its mold's, and a number when another has it already, so that none is
    /// taken for another and both sides name them alike.
    /// </summary>
    private static void NameOldCasts(List<TrophyData> trophies)
    {
        foreach (var trophy in trophies.Where(trophy => trophy.CastId.Length == 0))
        {
            var id = trophy.MoldId;
            for (var number = 2; trophies.Exists(other => other.CastId == id); number++)
                id = $"{trophy.MoldId} {number}";
            trophy.CastId = id;
        }
    }
}

/// <summary>A cast as it is stored.</summary>
public sealed class TrophyData
{
    [JsonInclude] private string Id = "";
    public string Color = "";
    public string MoldId = "";
    public string ModifierId = "";
    [Ticks] public long Date;

    public TrophyData() { }

    public TrophyData(string id, Color color, string moldId, string modifierId, long date) =>
        (Id, Color, MoldId, ModifierId, Date) = (id, color.ToHex(), moldId, modifierId, date);

    public string CastId { get => Id; internal set => Id = value; }

    internal MoldMakerCastData ToCast(int index) => new(Id, index, StoredColor.Read(Color), MoldId, ModifierId, Date);
}

/// <summary>Colours as creations store them, RRGGBBAA; what is no colour is white.</summary>
internal static class StoredColor
{
    public static Color Read(string text)
    {
        // As on web pages, one digit may stand for two.
        var digits = text.Length is 3 or 4 ? string.Concat(text.Select(digit => new string(digit, 2))) : text;
        return Color.TryParse(digits, out var color) ? color : Color.White;
    }
}
