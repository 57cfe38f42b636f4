/*
 * Lists, creates and deletes A/B tests, evaluates them for a user and reads their counts, each
 * with one request through the client.
 */
namespace Pelmora.CloudClient.Experiments;

/// <summary>Keeps the A/B tests of an application, and asks which variants a user has drawn.</summary>
public sealed class TestCaseSdk(IKCloudClient client)
{
    /// <summary>
    /// Sends only the ids and leaves the draw to the service. The list may hold records without a
    /// variant.
    /// </summary>
    public Task<List<UserTestCaseDto>?> Evaluate(int appId, int userId) =>
        client.Request<List<UserTestCaseDto>>($"api/v1/applications/{appId}/testcases/user/{userId}/evaluate");

    public Task<List<ApplicationTestCaseDto>?> ListApplicationTestCases(int appId) =>
        client.Request<List<ApplicationTestCaseDto>>($"api/v1/applications/{appId}/testcases");

    /// <summary>
    /// The expressions and variants travel inside the test, so one call creates the whole.
    /// </summary>
    public Task<ApplicationTestCaseDto?> CreateApplicationTestCase(int appId, ApplicationTestCaseDto request) =>
        client.Request<ApplicationTestCaseDto>($"api/v1/applications/{appId}/testcases/create", request);

    public Task DeleteApplicationTestCase(int appId, int testCaseId) =>
        client.Request($"api/v1/applications/{appId}/testcases/{testCaseId}/delete");

    /// <summary>
    /// Gives counts for the test as a whole, not for each variant.
    /// </summary>
    public Task<GetApplicationTestCaseStatsResponse?> GetApplicationTestCaseStats(int appId, int testCaseId) =>
        client.Request<GetApplicationTestCaseStatsResponse>($"api/v1/applications/{appId}/testcases/{testCaseId}/stats");
}
