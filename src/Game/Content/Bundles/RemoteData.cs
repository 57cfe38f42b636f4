/*
 * Remembers which versions of the content are cached, previous and current, as one JSON text in
 * the preferences. LoadOrCreate reads it at the start or stores a fresh record, and Save writes it
 * back. Setting a property changes only the object in memory, so Save must follow for the change
 * to last.
 */
using System.Text.Json.Serialization;
using Pelmora.Engine.Files;

namespace Pelmora.Content.Bundles;

/// <summary>The versions of the content on this computer. "NONE" is the one that came with the game.</summary>
public sealed class RemoteData
{
    public const string kDataVersion = "DATA_VERSION";
    public const string kPrevDataVersion = "PREV_DATA_VERSION";
    public const string kPendingDataVersion = "PENDING_DATA_VERSION";
    public const string kDefaultDataVersion = "NONE";

    private const string PreferenceName = "REMOTE_DATA";

    /// <summary>
    /// The JSON uses the names of these private fields, so renaming one would lose the value that
    /// players have stored.
    /// </summary>
    [JsonInclude] private string m_cachedDataVersion = kDefaultDataVersion;
    [JsonInclude] private string m_prevDataVersion = kDefaultDataVersion;
    [JsonInclude] private string m_currentDataVersion = kDefaultDataVersion;

    /// <summary>The one whose cache folder was made last.</summary>
    public string CachedDataVersion { get => m_cachedDataVersion; set => m_cachedDataVersion = value; }
    public string PrevDataVersion { get => m_prevDataVersion; set => m_prevDataVersion = value; }
    public string CurrentDataVersion { get => m_currentDataVersion; set => m_currentDataVersion = value; }

    public static RemoteData LoadOrCreate()
    {
        if (Preferences.Current.Has(PreferenceName))
        {
            try
            {
                return RecordJson.Read<RemoteData>(Preferences.Current.Get(PreferenceName));
            }
            catch (InvalidDataException exception)
            {
                // Unreadable text is not fatal: after the log entry the code goes on below, and a
                // record with "NONE" throughout overwrites it.
                Log.Error($"Remote Manager could not parse REMOTE_DATA: {exception}");
            }
        }

        var data = new RemoteData();
        data.Save();
        return data;
    }

    public void Save() => Preferences.Current.Set(PreferenceName, RecordJson.Write(this));
}
