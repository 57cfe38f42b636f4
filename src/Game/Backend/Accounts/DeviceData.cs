namespace Pelmora.Backend.Accounts;

/// <summary>The devices that are signed in with an account, in the order in which they came, as the cloud keeps them.</summary>
public sealed class DeviceData
{
    /// <summary>The cloud's word for the kind of account; the game only carries it along.</summary>
    public string? UserType { get; set; }

    public List<Device> Devices { get; set => field = value ?? []; } = [];

    /// <summary>False when it is on the list already.</summary>
    public bool Add(Device device)
    {
        if (Devices.Exists(listed => listed.ID == device.ID))
            return false;
        Devices.Add(device);
        return true;
    }

    public void Remove(string deviceId) => Devices.RemoveAll(device => device.ID == deviceId);

    /// <summary>Keeps the first of each id.</summary>
    public void RemoveDuplicates() => Devices = [.. Devices.OfType<Device>().DistinctBy(device => device.ID)];

    public sealed record Device(string ID, string? FriendlyName)
    {
        /// <summary>Not every device tells one.</summary>
        public string FriendlyName { get; init; } = FriendlyName ?? "";
    }
}
