/*
 * Answers questions about the computer from .NET and SDL, and hands addresses and folders to the
 * system to be opened. OpenAddress and Reveal both end in Open, which logs a failure of SDL and
 * returns false. The id is read or made at its first use, and then stays in memory.
 */
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Text;
using Pelmora.Engine.Files;
using Pelmora.Engine.Running;
using static SDL.SDL3;

namespace Pelmora.Engine.Platform;

/// <summary>The computer itself.</summary>
public sealed unsafe class DesktopDevice : IDevice
{
    private readonly string _idFile = Path.Combine(App.Current.Settings.DataFolder, "device-id");
    private string? _id;

    public string Id => _id ??= ReadOrMakeId();
    public string Name => Environment.MachineName;
    public string Model => $"{System} {RuntimeInformation.OSArchitecture}";
    public string OperatingSystem => RuntimeInformation.OSDescription;
    public int MemoryMegabytes => SDL_GetSystemRAM();
    public int? ApiLevel => null;
    public bool IsOnline => NetworkInterface.GetIsNetworkAvailable();
    /// <summary>
    /// DoNotVerify gives the path even when the folder does not exist, so callers cannot count on
    /// it being there.
    /// </summary>
    public string PicturesFolder =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify);

    /// <summary>
    /// Takes the first locale that the user prefers: "de" with the country "AT" gives "de_AT", and
    /// without a country just "de". No list or an empty one gives "en". The texts are copied before
    /// the list is freed at the end.
    /// </summary>
    public string Language
    {
        get
        {
            using var locales = SDL_GetPreferredLocales();
            if (locales is not { Count: > 0 })
                return "en";
            var language = Marshal.PtrToStringUTF8((nint)locales[0].language) ?? "en";
            return Marshal.PtrToStringUTF8((nint)locales[0].country) is { Length: > 0 } country
                ? $"{language}_{country}"
                : language;
        }
    }

    public string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    /// <summary>
    /// The prefix global:: is needed because this property and OperatingSystem hide the names of
    /// the namespace and the class in here.
    /// </summary>
    private static string System =>
        global::System.OperatingSystem.IsWindows() ? "Windows" : global::System.OperatingSystem.IsMacOS() ? "Mac" : "Linux";

    public bool OpenAddress(string address)
    {
        if (WebAddress.TryParse(address, out var safe))
            return Open(safe);
        Log.Warning($"'{address}' is no web or mail address and is not opened.");
        return false;
    }

    /// <summary>
    /// A folder is opened itself, and for anything else the folder around it: "/a/b.txt" opens
    /// "/a", whether or not the file exists. If that folder is missing, the result is false and
    /// nothing is logged.
    /// </summary>
    public bool Reveal(string path)
    {
        var folder = Directory.Exists(path) ? path : Path.GetDirectoryName(Path.GetFullPath(path));
        return Directory.Exists(folder) && Open(new Uri(Path.GetFullPath(folder)));
    }

    /// <summary>No desktop can.</summary>
    public void Vibrate()
    {
    }

    private static bool Open(Uri address)
    {
        if (SDL_OpenURL(address.AbsoluteUri))
            return true;
        Log.Warning($"{address} could not be opened: {SDL_GetError()}");
        return false;
    }

    /// <summary>
    /// A stored text counts only if it parses as a Guid. When nothing is known, a new id of 32 hex
    /// digits is written before it is returned. If the file cannot be used, the id is still the
    /// same until the program ends, since the caller keeps it.
    /// </summary>
    private string ReadOrMakeId()
    {
        try
        {
            var known = SafeFile.ReadOrCopy(_idFile, static bytes =>
                Guid.TryParse(Encoding.UTF8.GetString(bytes), out _)
                    ? Encoding.UTF8.GetString(bytes)
                    : throw new InvalidDataException("no id"));
            if (known != null)
                return known;
            var id = Guid.NewGuid().ToString("N");
            SafeFile.Write(_idFile, Encoding.UTF8.GetBytes(id));
            return id;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{_idFile} cannot be kept, so this device gets a new name at each start: {exception.Message}");
            return Guid.NewGuid().ToString("N");
        }
    }
}
