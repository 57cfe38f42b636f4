using System.Collections.Concurrent;
using Pelmora.Engine.Running;
using Tmds.DBus.Protocol;

namespace Pelmora.Engine.Notifications;

/// <summary>The notifications of a Linux desktop. It connects when there first is something to show.</summary>
public sealed class SessionBusNotifications : INotificationDisplay, IDisposable
{
    private const string Service = "org.freedesktop.Notifications";
    private const string ObjectPath = "/org/freedesktop/Notifications";
    private const string ProgramName = "Pelmora";

    /// <summary>The action that stands for a click on the notification itself.</summary>
    private const string Click = "default";

    private readonly ConcurrentDictionary<int, uint> _serviceIds = [];
    private readonly ConcurrentQueue<int> _taps = [];
    private DBusConnection? _bus;
    private Task _work = Task.CompletedTask;
    private volatile bool _isDisposed;

    public bool IsAvailable => OperatingSystem.IsLinux() && HasSessionBus();

    public void Show(SentNotification notification, bool isSilent) => InTurn(async bus =>
        _serviceIds[notification.Id] = await bus.CallMethodAsync(Notify(bus, notification, isSilent),
            static (reply, _) => reply.GetBodyReader().ReadUInt32()));

    public void Dismiss(int id) => InTurn(bus =>
    {
        // No answer is asked for: the service may have taken it away by itself, and then complains.
        if (_serviceIds.TryRemove(id, out var serviceId))
            bus.TrySendMessage(CloseNotification(bus, serviceId));
        return Task.CompletedTask;
    });

    public int? TakeTap() => _taps.TryDequeue(out var id) ? id : null;

    public void Dispose()
    {
        _isDisposed = true;
        _bus?.Dispose();
    }

    private static bool HasSessionBus() => DBusAddress.Session != null;

    private static MessageBuffer CloseNotification(DBusConnection bus, uint serviceId)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, ObjectPath, Service, "CloseNotification", "u", MessageFlags.NoReplyExpected);
        writer.WriteUInt32(serviceId);
        return writer.CreateMessage();
    }

    private MessageBuffer Notify(DBusConnection bus, SentNotification notification, bool isSilent)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, ObjectPath, Service, "Notify", "susssasa{sv}i");
        writer.WriteString(ProgramName);
        writer.WriteUInt32(_serviceIds.GetValueOrDefault(notification.Id));
        writer.WriteString(notification.Record.LargeIcon is { Length: > 0 } icon ? icon : "applications-games");
        writer.WriteString(notification.Record.Title ?? "");
        writer.WriteString(notification.Record.Text ?? "");
        writer.WriteArray(new[] { Click, ProgramName });
        writer.WriteDictionary(new Dictionary<string, VariantValue> { ["suppress-sound"] = isSilent });
        // How long it stays is left to the desktop.
        writer.WriteInt32(-1);
        return writer.CreateMessage();
    }

    /// <summary>Beside the game, and one after another, since a later call needs the id that an earlier one gets.</summary>
    private void InTurn(Func<DBusConnection, Task> call)
    {
        var before = _work;
        _work = Task.Run(async () =>
        {
            await before;
            try
            {
                await call(_bus ?? await Connect());
            }
            catch (Exception exception)
            {
                // Whatever it was, the next call starts afresh and must not inherit the failure.
                _bus?.Dispose();
                _bus = null;
                if (!_isDisposed)
                    Log.Warning($"The desktop shows no notification: {exception.Message}");
            }
        });
    }

    private async Task<DBusConnection> Connect()
    {
        var bus = _bus = new(DBusAddress.Session!);
        await bus.ConnectAsync();
        await bus.WatchSignalAsync(Service, ObjectPath, Service, "ActionInvoked",
            static (signal, _) => signal.GetBodyReader().ReadUInt32(),
            Hear, ObserverFlags.None, emitOnCapturedContext: false);
        return bus;

        void Hear(Notification<uint> action)
        {
            foreach (var (id, serviceId) in _serviceIds)
            {
                if (action.HasValue && action.Value == serviceId)
                    _taps.Enqueue(id);
            }
        }
    }
}
