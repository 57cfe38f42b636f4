/*
 * Lists, creates, deletes and redeems codes, each with one request through the client.
 */
namespace Pelmora.CloudClient.Exchange;

/// <summary>Keeps codes, and redeems them.</summary>
public sealed class ExchangeSdk(IKCloudClient client)
{
    public Task<List<ApplicationExchangeEntryDto>?> ListApplicationExchangeEntries(int appId) =>
        client.Request<List<ApplicationExchangeEntryDto>>($"api/v1/applications/{appId}/exchange/list");

    public Task DeleteApplicationExchangeEntry(int appId, int exchangeEntryId) =>
        client.Request($"api/v1/applications/{appId}/exchange/{exchangeEntryId}/delete");

    public Task<ApplicationExchangeEntryDto?> CreateApplicationExchangeEntry(int appId, ExchangeCreateRequest request) =>
        client.Request<ApplicationExchangeEntryDto>($"api/v1/applications/{appId}/exchange/create", request);

    /// <summary>
    /// The caller names T to match the data stored with the code, as no argument reveals it. For a
    /// value type, T? is T itself, so a missing answer can't be recognised by null.
    /// </summary>
    public Task<T?> Redeem<T>(int appId, ExchangeRedeemRequest request) =>
        client.Request<T>($"api/v1/applications/{appId}/exchange/redeem", request);
}
