/*
 * Answers from plain settable values, and turns requests to open, reveal or vibrate into lines of
 * text in the order of the calls, so the desktop, the browser and the real clipboard stay
 * untouched.
 */
namespace Pelmora.Engine.Platform;

/// <summary>A computer that is always the same and only writes down what it is asked to do.</summary>
public sealed class RecordingDevice : IDevice
{
    private readonly List<string> _requests = [];

    public string Id { get; set; } = "0123456789abcdef0123456789abcdef";
    public string Name { get; set; } = "Playroom";
    public string Model { get; set; } = "Test";
    public string OperatingSystem { get; set; } = "Test 1.0";
    public int MemoryMegabytes { get; set; } = 8192;
    public int? ApiLevel { get; set; }
    public string Language { get; set; } = "en_US";
    public bool IsOnline { get; set; }
    /// <summary>
    /// Read once, when the device is made, so App.Current must already have its settings by then.
    /// </summary>
    public string PicturesFolder { get; set; } = Path.Combine(Running.App.Current.Settings.DataFolder, "Pictures");

    public string Clipboard { get; set; } = "";
    public bool HasBrowser { get; set; } = true;

    /// <summary>Such as "open https://example.org/".</summary>
    public IReadOnlyList<string> Requests => _requests;

    public bool OpenAddress(string address)
    {
        // A refused address leaves no line in the list; an accepted one is listed as TryParse
        // gives it back, not as it came in.
        if (!HasBrowser || !WebAddress.TryParse(address, out var safe))
            return false;
        _requests.Add($"open {safe}");
        return true;
    }

    /// <summary>
    /// Succeeds even for a path that does not exist, since the disk is not looked at.
    /// </summary>
    public bool Reveal(string path)
    {
        _requests.Add($"reveal {path}");
        return true;
    }

    public void Vibrate() => _requests.Add("vibrate");
}
