/*
 * Holds the shapes of the economy: catalogue items and their prices, users' inventories and what
 * lies in them, the history of transactions, and the requests that change these. An
 * ApplicationItemDto describes a kind of item, while a UserInventoryItemDto is a quantity of that
 * kind held by one user, linked by ApplicationItemId. Several create requests merely inherit the
 * shape they create.
 */
namespace Pelmora.CloudClient.Economy;

/// <summary>An item of the catalogue.</summary>
public class ApplicationItemDto
{
    public int Id { get; set; }
    public string? Name { get; set; }
    public string? Description { get; set; }
    public int? QuantityLimit { get; set; }
    public bool Consumable { get; set; }
    public object? Context { get; set; }
    public List<ApplicationItemPriceDto>? ApplicationItemPrices { get; set; }
}

/// <summary>What a quantity of an item costs in other items.</summary>
public class ApplicationItemPriceDto
{
    public int? Id { get; set; }
    /// <summary>
    /// The items to be paid. If Quantity is 5 and the one entry here asks for 100 of item 3, then
    /// five units of the priced item cost 100 of item 3.
    /// </summary>
    public List<ApplicationItemPriceEntryDto>? RequiredItems { get; set; }
    public int ApplicationItemId { get; set; }
    public int Quantity { get; set; } = 1;
    /// <summary>
    /// Free is the enum's zero value, so a price whose type is never set counts as free.
    /// </summary>
    public ApplicationItemPriceType PriceType { get; set; }
    public string? DeepLink { get; set; }
    public bool? Archived { get; set; }
}

public class ApplicationItemPriceEntryDto
{
    public int? Id { get; set; }
    public int ApplicationItemPriceId { get; set; }
    public int ApplicationItemId { get; set; }
    /// <summary>
    /// Has no default of 1, unlike the quantity of the price itself; left alone it is 0.
    /// </summary>
    public int Quantity { get; set; }
}

public enum ApplicationItemPriceType { Free, ApplicationItem }

public sealed class UserInventoryDto
{
    public int Id { get; set; }
    public string? Name { get; set; }
    public int UserId { get; set; }
}

public sealed class UserInventoryItemDto
{
    public int Id { get; set; }
    public int UserId { get; set; }
    /// <summary>
    /// Points to the catalogue item, whereas Id names this holding. Consuming needs Id, granting
    /// needs the catalogue id.
    /// </summary>
    public int ApplicationItemId { get; set; }
    public string? Name { get; set; }
    public int Quantity { get; set; }
}

/// <summary>One entry in the history of an inventory.</summary>
public sealed class UserItemTransactionDto
{
    public int Id { get; set; }
    public int UserId { get; set; }
    public int UserInventoryId { get; set; }
    /// <summary>
    /// This and the fields down to TransferredToUserId are nullable because one shape serves
    /// consumption, grants and transfers. Read Type first, and expect the fields of the other kinds
    /// to be empty.
    /// </summary>
    public int? ConsumedApplicationItemId { get; set; }
    public int? ConsumedQuantity { get; set; }
    public int? GrantedApplicationItemId { get; set; }
    public int? GrantedQuantity { get; set; }
    public int? TransferredApplicationItemId { get; set; }
    public int? TransferredQuantity { get; set; }
    public int? TransferredFromUserInventoryId { get; set; }
    public int? TransferredFromUserId { get; set; }
    public int? TransferredToUserInventoryId { get; set; }
    public int? TransferredToUserId { get; set; }
    public UserItemTransactionType Type { get; set; }
    public UserItemTransactionStatus Status { get; set; }
    public DateTime CreatedAt { get; set; }
    public DateTime? CompletedAt { get; set; }
}

/// <summary>
/// The value 1 is skipped: Consume is 2, so Grant is 3 and Transfer is 4. Removing the explicit
/// number would shift all three.
/// </summary>
public enum UserItemTransactionType { None, Consume = 2, Grant, Transfer }

public enum UserItemTransactionStatus { None, InProgress, Completed, Failed }

public sealed class ListInventoryItemsRequest
{
    public int InventoryId { get; set; }
}

public class CreateUserInventoryRequest
{
    public string? Name { get; set; }
}

/// <summary>
/// Adds nothing to its base, but gives get-or-create a request type of its own.
/// </summary>
public sealed class GetOrCreateUserInventoryRequest : CreateUserInventoryRequest;

public class ConsumeUserInventoryItemRequest
{
    public int UserInventoryItemId { get; set; }
    /// <summary>
    /// Starts at 1, so a request that sets only the item consumes a single unit.
    /// </summary>
    public int Quantity { get; set; } = 1;
}

public sealed class ConsumeUserInventoryItemOnBehalfRequest : ConsumeUserInventoryItemRequest
{
    public int UserId { get; set; }
}

public sealed class GrantApplicationItemRequest
{
    public int ApplicationItemId { get; set; }
    public int Quantity { get; set; } = 1;
}

/// <summary>
/// Inherits Id as well, which is a plain int and goes out as 0 unless it is set.
/// </summary>
public sealed class CreateApplicationItemRequest : ApplicationItemDto;

public sealed class CreateApplicationItemPriceRequest : ApplicationItemPriceDto;

public sealed class CreateApplicationItemPriceEntryRequest : ApplicationItemPriceEntryDto;

public sealed class ArchiveApplicationItemPriceRequest
{
    public int ApplicationItemPriceId { get; set; }
}

/// <summary>What one unit of the base currency is worth in others.</summary>
public sealed class FixerApiResponse
{
    public string? Base { get; set; }
    public string? Date { get; set; }
    /// <summary>
    /// Multiply to leave the base currency, divide to return to it: with a rate of 1.25, 20 units
    /// of the base are 25 of the other. May be null, so check before looking up a currency.
    /// </summary>
    public Dictionary<string, float>? Rates { get; set; }
    public bool Success { get; set; }
    public long Timestamp { get; set; }
}
