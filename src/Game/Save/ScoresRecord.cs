/*
 * Keeps whole and fractional scores in two separate lists of keys and values, and joins them with
 * the server's copy. Merge first compares both sides, then stores the higher score for each key
 * the server has; keys found only here stay as they are. The setters store what they are given,
 * without comparing it or marking the record as changed.
 */
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>The best scores by key. Whoever changes one saves the record by force.</summary>
public sealed class ScoresRecord : MergedRecord<ScoresRecord>
{
    /// <summary>
    /// The attribute lets the serializer reach this private field; without it the scores would be
    /// left out of the saved text.
    /// </summary>
    [JsonInclude] private DataSetData _dataSet = new();

    public override SaveRecordType RecordType => SaveRecordType.Scores;
    public DataSetData DataSet => _dataSet;

    protected override void Merge(ScoresRecord server, RecordMerge merge)
    {
        var (ours, theirs) = (DataSet, server.DataSet);
        merge.Section("Server Changes:");
        // This has to come before the loops below, which overwrite our values. With 70 here and 50
        // there it is true, and 70 stays; with 30 here it is true as well, though 50 is then
        // taken. A key the server lacks reads as 0, so a 0 here is no difference.
        merge.ServerChanged = ours.IntData.Any(entry => theirs.GetIntScore(entry.Key) != entry.Value)
            || ours.FloatData.Any(entry => theirs.GetFloatScore(entry.Key) != entry.Value);
        merge.Section("Local Changes:");
        // True as soon as the server holds any score, even one equal to ours.
        merge.LocalChanged = theirs.IntData.Count + theirs.FloatData.Count > 0;
        // A child may have played better meanwhile, without a connection.
        foreach (var entry in theirs.IntData)
            ours.SetIntScore(entry.Key, Math.Max(entry.Value, ours.GetIntScore(entry.Key)));
        foreach (var entry in theirs.FloatData)
            ours.SetFloatScore(entry.Key, Math.Max(entry.Value, ours.GetFloatScore(entry.Key)));
    }

    public sealed class DataSetData
    {
        [JsonInclude] private List<IntScoreData> _intData = [];
        [JsonInclude] private List<FloatScoreData> _floatData = [];

        public IReadOnlyList<IntScoreData> IntData => _intData;
        public IReadOnlyList<FloatScoreData> FloatData => _floatData;

        /// <summary>0 when there is none.</summary>
        public int GetIntScore(string key) => _intData.Find(entry => entry.Key == key)?.Value ?? 0;
        /// <summary>
        /// A result of 0 can mean a missing key or a stored 0.
        /// </summary>
        public float GetFloatScore(string key) => _floatData.Find(entry => entry.Key == key)?.Value ?? 0;

        /// <summary>
        /// A lower score replaces a higher one: 50 after 80 leaves 50. Merge therefore takes the
        /// maximum before it calls this.
        /// </summary>
        public void SetIntScore(string key, int score)
        {
            if (_intData.Find(entry => entry.Key == key) is { } known)
                known.Value = score;
            else
                _intData.Add(new() { Key = key, Value = score });
        }

        public void SetFloatScore(string key, float score)
        {
            // The entry is a class instance, so this changes the one in the list and the key keeps
            // a single entry.
            if (_floatData.Find(entry => entry.Key == key) is { } known)
                known.Value = score;
            else
                _floatData.Add(new() { Key = key, Value = score });
        }
    }

    public sealed class IntScoreData
    {
        [JsonInclude] private string _key = "";
        [JsonInclude] private int _value;

        public string Key { get => _key; set => _key = value; }
        public int Value { get => _value; set => _value = value; }
    }

    public sealed class FloatScoreData
    {
        [JsonInclude] private string _key = "";
        [JsonInclude] private float _value;

        public string Key { get => _key; set => _key = value; }
        public float Value { get => _value; set => _value = value; }
    }
}
