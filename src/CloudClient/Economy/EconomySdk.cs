/*
 * Turns each economy operation into one request to the service, with the client as its only state.
 * Inventory operations often come in pairs: the form without a user id acts for the one signed in,
 * and the form with it puts that id in the path. The rest manages the catalogue of items and their
 * prices. UserInventoryExtensions and UserInventoryItemExtensions choose between the paired forms
 * for callers who hold a record.
 */
namespace Pelmora.CloudClient.Economy;

/// <summary>Inventories, items and prices. An operation that names no user acts for the one who is signed in.</summary>
public sealed class EconomySdk(IKCloudClient client)
{
    public Task<List<UserInventoryDto>?> ListInventories(int appId) =>
        client.Request<List<UserInventoryDto>>($"api/v1/applications/{appId}/economy/inventory/list");

    /// <summary>
    /// Two ints select this overload, and the second is the user, not an inventory.
    /// </summary>
    public Task<List<UserInventoryDto>?> ListInventories(int appId, int userId) =>
        client.Request<List<UserInventoryDto>>($"api/v1/applications/{appId}/economy/{userId}/inventory/list");

    /// <summary>
    /// The inventory id goes in the body, so the path is the same for all inventories of the one
    /// signed in.
    /// </summary>
    public Task<List<UserInventoryItemDto>?> ListInventoryItems(int appId, ListInventoryItemsRequest request) =>
        client.Request<List<UserInventoryItemDto>>($"api/v1/applications/{appId}/economy/inventory/listItems", request);

    /// <summary>
    /// The user in the path should be the owner of the inventory named in the body; the ListItems
    /// extension takes both from the same record.
    /// </summary>
    public Task<List<UserInventoryItemDto>?> ListInventoryItems(int appId, int userId, ListInventoryItemsRequest request) =>
        client.Request<List<UserInventoryItemDto>>($"api/v1/applications/{appId}/economy/{userId}/inventory/listItems", request);

    /// <summary>
    /// The history comes in pages, so one call may return only part of it. This is the one path
    /// here on the second version of the API.
    /// </summary>
    public Task<PaginatedResponse<UserItemTransactionDto>?> ListInventoryTransactions(
        int appId, int userId, int inventoryId, PaginatedRequest request) =>
        client.Request<PaginatedResponse<UserItemTransactionDto>>(
            $"api/v2/applications/{appId}/economy/{userId}/inventory/{inventoryId}/transactions", request);

    public Task<UserInventoryDto?> CreateInventory(int appId, CreateUserInventoryRequest request) =>
        client.Request<UserInventoryDto>($"api/v1/applications/{appId}/economy/inventory/create", request);

    /// <summary>
    /// Exists only in the form that names a user, so the id is needed even for the one signed in.
    /// </summary>
    public Task<UserInventoryDto?> GetOrCreateInventory(int appId, int userId, GetOrCreateUserInventoryRequest request) =>
        client.Request<UserInventoryDto>($"api/v1/applications/{appId}/economy/{userId}/inventory/getOrCreate", request);

    public Task<UserInventoryDto?> CreateInventory(int appId, int userId, CreateUserInventoryRequest request) =>
        client.Request<UserInventoryDto>($"api/v1/applications/{appId}/economy/{userId}/inventory/create", request);

    /// <summary>
    /// Returns no item: the task ends without a result, and the remaining quantity has to be listed
    /// again.
    /// </summary>
    public Task ConsumeItem(int appId, ConsumeUserInventoryItemRequest request) =>
        client.Request($"api/v1/applications/{appId}/economy/inventory/consume", request);

    /// <summary>
    /// The path has no user id, unlike the other operations for a named user; the owner is given by
    /// UserId in the request.
    /// </summary>
    public Task ConsumeItemOnBehalf(int appId, ConsumeUserInventoryItemOnBehalfRequest request) =>
        client.Request($"api/v1/applications/{appId}/economy/inventory/consumeOnBehalf", request);

    /// <summary>
    /// Sends only the item's id and the quantity and drops its UserId, so it suits items of the one
    /// signed in. The Consume extension checks this before it calls here.
    /// </summary>
    public Task ConsumeItem(int appId, UserInventoryItemDto item, int quantity) =>
        ConsumeItem(appId, new() { UserInventoryItemId = item.Id, Quantity = quantity });

    public Task<List<ApplicationItemDto>?> ListApplicationItems(int appId) =>
        client.Request<List<ApplicationItemDto>>($"api/v1/applications/{appId}/economy/items/list");

    /// <summary>
    /// The path says who receives and into which inventory; the body says what and how many.
    /// </summary>
    public Task<UserInventoryItemDto?> GrantApplicationItem(
        int appId, int userId, int inventoryId, GrantApplicationItemRequest request) =>
        client.Request<UserInventoryItemDto>(
            $"api/v1/applications/{appId}/economy/{userId}/inventory/{inventoryId}/grantItem", request);

    public Task<FixerApiResponse?> FixerGetExchangeRates(int appId) =>
        client.Request<FixerApiResponse>($"api/v1/applications/{appId}/economy/providers/fixer/getExchangeRates");

    public Task<ApplicationItemDto?> CreateApplicationItem(int appId, CreateApplicationItemRequest request) =>
        client.Request<ApplicationItemDto>($"api/v1/applications/{appId}/economy/items/create", request);

    /// <summary>
    /// The id is taken from the item and placed in the path, so pass an item that was listed or
    /// created before. A fresh one has Id 0 and would ask for items/0/update.
    /// </summary>
    public Task<ApplicationItemDto?> UpdateApplicationItem(int appId, ApplicationItemDto item) =>
        client.Request<ApplicationItemDto>($"api/v1/applications/{appId}/economy/items/{item.Id}/update", item);

    /// <summary>
    /// Takes the id of the catalogue item, not that of a user's holding.
    /// </summary>
    public Task DeleteApplicationItem(int appId, int applicationItemId) =>
        client.Request($"api/v1/applications/{appId}/economy/items/{applicationItemId}/delete");

    public Task<ApplicationItemPriceDto?> CreateApplicationItemPrice(int appId, CreateApplicationItemPriceRequest request) =>
        client.Request<ApplicationItemPriceDto>($"api/v1/applications/{appId}/economy/items/prices/create", request);

    public Task DeleteApplicationItemPrice(int appId, int applicationItemPriceId) =>
        client.Request($"api/v1/applications/{appId}/economy/items/prices/{applicationItemPriceId}/delete");

    /// <summary>
    /// The price id goes in the body here, whereas deleting a price puts it in the path.
    /// </summary>
    public Task ArchiveItemPrice(int appId, ArchiveApplicationItemPriceRequest request) =>
        client.Request($"api/v1/applications/{appId}/economy/items/prices/archive", request);
}
