using Pelmora.Engine.Running;
using Tmds.DBus.Protocol;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Tells when a Linux desktop has locked its screen or let it go dark. Each has a service of its own for it, but all say it
/// alike.
/// </summary>
internal sealed class LockedScreen : IDisposable
{
    private readonly DBusConnection? _bus;
    private volatile bool _isLocked;

    public LockedScreen()
    {
        if (!OperatingSystem.IsLinux() || DBusAddress.Session is not { } address)
            return;
        _bus = new(address);
        _ = Task.Run(Listen);
    }

    public bool IsLocked => _isLocked;

    public void Dispose() => _bus?.Dispose();

    private async Task Listen()
    {
        try
        {
            await _bus!.ConnectAsync();
            await _bus.AddMatchAsync(new() { Type = MessageType.Signal, Member = "ActiveChanged" },
                static (signal, _) => IsFromScreen(signal) ? signal.GetBodyReader().ReadBool() : (bool?)null,
                Hear, emitOnCapturedContext: false, ObserverFlags.None);
        }
        catch (Exception exception)
        {
            Log.Message($"The game does not hear when the screen is locked: {exception.Message}");
        }
    }

    private static bool IsFromScreen(Message signal) =>
        signal.InterfaceAsString?.EndsWith(".ScreenSaver", StringComparison.Ordinal) == true;

    private void Hear(Notification<bool?> isActive)
    {
        if (isActive is { HasValue: true, Value: { } isLocked })
            _isLocked = isLocked;
    }
}
