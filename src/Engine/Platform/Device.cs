using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>
/// The computer that this game runs on; tests and the snapshot player put a <see cref="RecordingDevice"/> here.
/// </summary>
public sealed class Device
{
    private IDevice _device = new DesktopDevice();

    public static IDevice Current
    {
        get => App.Current.Get<Device>()._device;
        set => App.Current.Get<Device>()._device = value;
    }
}
