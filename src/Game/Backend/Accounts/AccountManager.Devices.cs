using System.Text.Json;
using Pelmora.CloudClient.CloudStore;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Platform;

namespace Pelmora.Backend.Accounts;

// The list of an account's devices. Only an account with a confirmed address has one.
public sealed partial class AccountManager
{
    private const string DeviceKey = "DeviceData";

    public DeviceData? DeviceData { get; set; }

    private static DeviceData.Device ThisDevice => new(Device.Current.Id, Device.Current.Name);

    /// <summary>Reads the list, and adds this device if it is missing.</summary>
    public async Task GetDeviceData()
    {
        if (!IsUserVerified)
            return;

        try
        {
            var entry = await Client.CloudStore.GetUserCloudStoreEntry<DeviceData>(
                ApplicationId ?? AppId, Client.Accounts.LocalUser.Id, new CloudStoreGetRequest { Key = DeviceKey });
            // Taking no entry for an empty list would write over the real one.
            DeviceData = (entry ?? throw new JsonException("The answer holds no entry.")).Data ?? new();
        }
        catch (ApiErrorException error) when (error.ApiErrorResponse?.StatusCode == ApiErrorCode.CloudStoreKeyNotFound)
        {
            DeviceData = new();
        }

        SetEducator(DeviceData.UserType == "educator");
        DeviceData.RemoveDuplicates();
        if (DeviceData.Add(ThisDevice))
            await SaveDeviceData();
    }

    /// <summary>A failure is only logged: the next write sends the whole list again.</summary>
    public async Task SaveDeviceData()
    {
        if (!IsUserVerified)
            return;

        DeviceData ??= new() { Devices = [ThisDevice] };
        DeviceData.RemoveDuplicates();
        try
        {
            var request = new CloudStoreSetDataRequest { Key = DeviceKey, Group = "Device", Data = DeviceData };
            await Client.CloudStore.CreateOrUpdateUserCloudStoreEntry(ApplicationId ?? AppId,
                Client.Accounts.LocalUser.Id, request);
        }
        catch (Exception failure) when (failure.IsOfTheCloud)
        {
            Log.Error(
                $"Account Manager: Error writing device data {(failure as ApiErrorException)?.ApiErrorResponse?.StatusCode}");
        }
    }

    /// <summary>Takes another device off the list. This one leaves it only by signing out.</summary>
    public void RemoveDevice(string deviceId)
    {
        if (deviceId == ThisDevice.ID || DeviceData == null)
            return;

        DeviceData.Remove(deviceId);
        DeviceData.Add(ThisDevice);
        Begin(SaveDeviceData());
    }
}
