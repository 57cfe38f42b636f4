using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>One row in the list of an account's devices.</summary>
public sealed class DeviceView : Component
{
    public string DeviceId { get; set; } = "";
    public required Node RemoveButton { get; set; }
    public required Text FriendlyName { get; set; }

    public void RemoveDevice() => Managers.AccountManager.RemoveDevice(DeviceId);
}
