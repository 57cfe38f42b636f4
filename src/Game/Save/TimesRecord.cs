using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>When something happened last, and how often, by key. Whoever changes one saves the record by force.</summary>
public sealed class TimesRecord : MergedRecord<TimesRecord>
{
    [JsonInclude] private DataSetData _dataSet = new();

    public override SaveRecordType RecordType => SaveRecordType.Times;
    public DataSetData DataSet => _dataSet;

    protected override void Merge(TimesRecord server, RecordMerge merge)
    {
        merge.Section("Server Changes:");
        merge.ServerChanged = DataSet.Data.Any(entry => server.DataSet.GetTime(entry.Key) != entry.Time);
        merge.Section("Local Changes:");
        merge.LocalChanged = server.DataSet.Data.Count > 0;
        foreach (var entry in server.DataSet.Data)
            DataSet.SetTime(entry.Key, entry.Time, entry.Count);
    }

    public sealed class DataSetData
    {
        [JsonInclude] private List<TimeData> _data = [];

        public IReadOnlyList<TimeData> Data => _data;

        /// <summary>In ticks of 100 ns, in UTC; 0 when it never happened.</summary>
        public long GetTime(string key) => Find(key)?.Time ?? 0;

        /// <summary>-1 when it never happened.</summary>
        public int GetCount(string key) => Find(key)?.Count ?? -1;

        /// <param name="count">How often it has happened; a negative number adds one to what is known.</param>
        public void SetTime(string key, long time, int count)
        {
            var entry = Find(key);
            if (entry == null)
                _data.Add(entry = new() { Key = key });
            entry.Time = time;
            entry.Count = count < 0 ? entry.Count + 1 : count;
        }

        /// <summary>Whether it has not happened yet on this day.</summary>
        public bool HasBeenDay(string key) => Waiting.HasBeenDay(GetTime(key), App.Current.Clock.LocalNow);

        private TimeData? Find(string key) => _data.Find(entry => entry.Key == key);
    }

    public sealed class TimeData
    {
        [JsonInclude] private string _key = "";
        [JsonInclude, Ticks] private long _time;
        [JsonInclude] private int _count;

        public string Key { get => _key; set => _key = value; }
        public long Time { get => _time; set => _time = value; }
        public int Count { get => _count; set => _count = value; }
    }
}
