using Pelmora.Engine.Files;

namespace Pelmora.Frame.Files;

public delegate void DataLoadDelegate<in T>(T? data, bool success);
public delegate void DataWriteDelegate(bool success);

/// <summary>
/// The game's own files, one record in each, as JSON or compressed. A folder ends with "/". Failures are logged and give
/// none or false; what cannot be written stays in memory for now. The forms that take a callback work beside the game and call
/// back on its thread.
/// </summary>
public static class Data
{
    /// <summary>The folder of all that is kept on this computer, with the slash of this system at its end.</summary>
    public static string PDP_PATH => App.Current.Settings.DataFolder + Path.DirectorySeparatorChar;

    /// <summary>
    /// None when there is no such file yet. A damaged file is set aside, and its last good version is given instead, as it is
    /// while another program holds the file.
    /// </summary>
    public static T? LoadData<T>(string location, string name, bool binary = false) where T : class
    {
        var path = location + name;
        var kind = binary ? "Binary" : "JSON";
        try
        {
            var record = SafeFile.Read(path, bytes => Decode<T>(bytes, binary));
            if (record == null)
                Log.Message($"Error: unable to load {kind} File: {path} - there is none.");
            return record;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Error: unable to load {kind} File: {path} - {exception}");
            return SafeFile.ReadCopyIfOpen(path, bytes => Decode<T>(bytes, binary));
        }
    }

    public static bool WriteData<T>(T data, string location, string name, bool binary = false) where T : class =>
        Succeeds(() => SafeFile.Write(location + name, Encode(data, binary), holds: true), binary);

    public static void LoadDataAsync<T>(string location, string name, bool binary, DataLoadDelegate<T>? onComplete)
        where T : class
    {
        Log.Warning("Start Load", isRoutine: true);
        JobQueue.Instance.AddBackgroundJob(new DelegateJob(() =>
        {
            var record = LoadData<T>(location, name, binary);
            CallBack("Load Complete", onComplete == null ? null : () => onComplete(record, record != null));
        }));
    }

    /// <summary>
    /// The record must stay as it is until the callback. Writes to one file happen in the order of these calls.
    /// </summary>
    public static void WriteDataAsync<T>(T data, string location, string name, bool binary, DataWriteDelegate? onComplete)
        where T : class
    {
        // The file is asked for now, so that its turn does not depend on which worker is free first.
        var writing = SafeFile.WriteLater(location + name, () => Encode(data, binary), holds: true);
        JobQueue.Instance.AddBackgroundJob(new DelegateJob(() =>
        {
            var success = Succeeds(() => writing.GetAwaiter().GetResult(), binary);
            CallBack("Write Complete", onComplete == null ? null : () => onComplete(success));
        }));
    }

    /// <summary>A record that comes with the game, as a text of its content.</summary>
    public static T? LoadFromResources<T>(string fileName) where T : class
    {
        if (Assets.Current.Find<TextAsset>(fileName) is not { } asset)
        {
            Log.Error($"Warning: Error textasset [{fileName}] is null");
            return null;
        }

        try
        {
            return RecordJson.Read<T>(asset.Text);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"Warning: Error from getting resrouce [{fileName}] exception: {exception.Message}");
            return null;
        }
    }

    /// <summary>The record as a compressed file holds it.</summary>
    public static byte[] CompressObject(object record) => Lzf.Compress(RecordJson.WriteBytes(record));

    /// <param name="fileName">for the log</param>
    public static T? DecompressObject<T>(byte[] bytes, string fileName) where T : class
    {
        try
        {
            return Decode<T>(bytes, binary: true);
        }
        catch (InvalidDataException exception)
        {
            Log.Message($"Warning: Error decompressing {fileName} object exception: {exception.Message}\n{exception}");
            return null;
        }
    }

    /// <summary>All that is left of a stream.</summary>
    public static byte[] ReadStreamFullyToBytes(Stream stream)
    {
        using var all = new MemoryStream();
        stream.CopyTo(all);
        return all.ToArray();
    }

    private static byte[] Encode(object record, bool binary) =>
        binary ? CompressObject(record) : RecordJson.WriteBytes(record);

    private static T Decode<T>(byte[] bytes, bool binary) where T : class =>
        RecordJson.Read<T>(binary ? Lzf.Decompress(bytes) : bytes);

    private static bool Succeeds(Action write, bool binary)
    {
        try
        {
            write();
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Error: cannot {(binary ? "convert Binary File to Json" : "save json file.")} - {exception}");
            return false;
        }
    }

    private static void CallBack(string news, Action? callback)
    {
        if (callback == null)
            return;
        JobQueue.Instance.AddMainThreadJob(new DelegateJob(() =>
        {
            Log.Warning(news, isRoutine: true);
            callback();
        }), forceSynchronous: true);
    }
}
