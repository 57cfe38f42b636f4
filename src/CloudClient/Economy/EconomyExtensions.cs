/*
 * Lets callers work from a user, an inventory or an item instead of passing ids to EconomySdk. The
 * application id comes from the client and the other ids from the object itself. Listing items and
 * consuming them first ask whether the owner is the one signed in, and pick the endpoint by that;
 * the other operations name the user outright.
 */
namespace Pelmora.CloudClient.Economy;

/// <summary>The inventories of one user. Here and below, every failure comes through the task.</summary>
public static class UserEconomyExtensions
{
    extension(UserDto user)
    {
        public async Task<List<UserInventoryDto>?> ListInventories(IKCloudClient client) =>
            await client.Economy.ListInventories(client.AppId, user.Id);

        public async Task<UserInventoryDto?> CreateInventory(IKCloudClient client, string name) =>
            await client.Economy.CreateInventory(client.AppId, user.Id, new() { Name = name });

        public async Task<UserInventoryDto?> GetOrCreateInventory(IKCloudClient client, string name) =>
            await client.Economy.GetOrCreateInventory(client.AppId, user.Id, new() { Name = name });
    }

    /// <summary>
    /// Each method passes through SignedIn to its UserDto twin. As they are async, a failure while
    /// reading SignedIn also ends up in the task.
    /// </summary>
    extension(LocalUser user)
    {
        public async Task<List<UserInventoryDto>?> ListInventories(IKCloudClient client) =>
            await user.SignedIn.ListInventories(client);

        public async Task<UserInventoryDto?> CreateInventory(IKCloudClient client, string name) =>
            await user.SignedIn.CreateInventory(client, name);

        public async Task<UserInventoryDto?> GetOrCreateInventory(IKCloudClient client, string name) =>
            await user.SignedIn.GetOrCreateInventory(client, name);
    }
}

public static class UserInventoryExtensions
{
    public static async Task<List<UserInventoryItemDto>?> ListItems(this UserInventoryDto inventory, IKCloudClient client)
    {
        var request = new ListInventoryItemsRequest { InventoryId = inventory.Id };
        // The parentheses make await apply to the chosen task and not to the condition. For an
        // inventory of user 7, the path has no user id if 7 is signed in, and otherwise contains
        // economy/7.
        return await (client.IsSignedInAs(inventory.UserId)
            ? client.Economy.ListInventoryItems(client.AppId, request)
            : client.Economy.ListInventoryItems(client.AppId, inventory.UserId, request));
    }
}

public static class UserInventoryItemExtensions
{
    /// <summary>
    /// On behalf of another user, the owner's id goes in the body. The item object is not changed,
    /// so its Quantity is out of date afterwards; list the items again to see what is left.
    /// </summary>
    public static async Task Consume(this UserInventoryItemDto item, IKCloudClient client, int quantity) =>
        await (client.IsSignedInAs(item.UserId)
            ? client.Economy.ConsumeItem(client.AppId, item, quantity)
            : client.Economy.ConsumeItemOnBehalf(
                client.AppId, new() { Quantity = quantity, UserId = item.UserId, UserInventoryItemId = item.Id }));
}

public static class ApplicationItemExtensions
{
    /// <summary>
    /// The receiver is the owner of the inventory, so no separate user is passed that could
    /// disagree with it.
    /// </summary>
    public static async Task<UserInventoryItemDto?> Grant(
        this ApplicationItemDto item, IKCloudClient client, UserInventoryDto inventory, int quantity) =>
        await client.Economy.GrantApplicationItem(
            client.AppId, inventory.UserId, inventory.Id, new() { ApplicationItemId = item.Id, Quantity = quantity });
}
