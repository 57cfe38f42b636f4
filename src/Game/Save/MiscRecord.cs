/*
 * Keeps a small list of keys with texts, reached through DataSet. SetValue changes the entry of a
 * known key or adds one, and GetValue reads it. Merge copies the entries of the cloud copy over
 * the local ones, so the cloud wins where both have a key.
 */
using System.Text.Json.Serialization;

namespace Pelmora.Save;

/// <summary>Texts by key, for whatever has no record of its own. Whoever changes one saves the record by force.</summary>
public sealed class MiscRecord : MergedRecord<MiscRecord>
{
    [JsonInclude] private DataSetData _dataSet = new();

    public override SaveRecordType RecordType => SaveRecordType.Misc;
    public DataSetData DataSet => _dataSet;

    protected override void Merge(MiscRecord server, RecordMerge merge)
    {
        merge.Section("Server Changes:");
        // Has to be worked out before the loop overwrites local texts. A key that the server lacks
        // gives null there and so counts as a difference.
        merge.ServerChanged = DataSet.Data.Any(entry => server.DataSet.GetValue(entry.Key) != entry.Value);
        merge.Section("Local Changes:");
        merge.LocalChanged = server.DataSet.Data.Count > 0;
        // Local a=1, b=2 and server b=3 end as a=1, b=3: keys that only the local side has are
        // kept.
        foreach (var entry in server.DataSet.Data)
            DataSet.SetValue(entry.Key, entry.Value);
    }

    public sealed class DataSetData
    {
        [JsonInclude] private List<KeyValueData> _data = [];

        public IReadOnlyList<KeyValueData> Data => _data;

        /// <summary>
        /// Null means that the key is unknown, which differs from an empty text.
        /// </summary>
        public string? GetValue(string key) => Find(key)?.Value;

        public void SetValue(string key, string value)
        {
            if (Find(key) is { } entry)
                entry.Value = value;
            else
                _data.Add(new() { Key = key, Value = value });
        }

        private KeyValueData? Find(string key) => _data.Find(entry => entry.Key == key);
    }

    public sealed class KeyValueData
    {
        [JsonInclude] private string _key = "";
        [JsonInclude] private string _value = "";

        public string Key { get => _key; set => _key = value; }
        public string Value { get => _value; set => _value = value; }
    }
}
