/*
 * Holds the shapes for redeemable codes: the stored code with its limits, the request that creates
 * one and the request that redeems it.
 */
namespace Pelmora.CloudClient.Exchange;

/// <summary>A code that users can redeem.</summary>
public sealed class ApplicationExchangeEntryDto
{
    public int Id { get; set; }
    public string? Code { get; set; }
    public string? Description { get; set; }
    public string? Data { get; set; }
    public int? UsesLeft { get; set; }
    public int? MaxUses { get; set; }
    public int? MaxUsesPerUser { get; set; }
    public DateTime? ExpiresAt { get; set; }
}

public sealed class ExchangeCreateRequest
{
    public string? Code { get; set; }
    public string? Description { get; set; }
    /// <summary>
    /// With both limits left alone the code works once. For a code that many users share, raise
    /// this one and keep MaxUsesPerUser at 1.
    /// </summary>
    public int? MaxUses { get; set; } = 1;
    public int? MaxUsesPerUser { get; set; } = 1;
    public object? Data { get; set; }
    /// <summary>
    /// A number here but a DateTime in the stored entry, so the two can't be assigned to each
    /// other.
    /// </summary>
    public long? ExpiresAt { get; set; }
}

public sealed class ExchangeRedeemRequest
{
    public string? Code { get; set; }
}
