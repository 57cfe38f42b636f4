/*
 * Lists, creates and deletes cohorts, and evaluates them for a user, each with one request through
 * the client.
 */
namespace Pelmora.CloudClient.Experiments;

/// <summary>Keeps the cohorts of an application, and asks which of them a user is in.</summary>
public sealed class CohortsSdk(IKCloudClient client)
{
    /// <summary>
    /// The rules are applied by the service; only the two ids are sent.
    /// </summary>
    public Task<List<UserCohortDto>?> Evaluate(int appId, int userId) =>
        client.Request<List<UserCohortDto>>($"api/v1/applications/{appId}/cohorts/user/{userId}/evaluate");

    public Task<List<ApplicationCohortDto>?> ListApplicationCohorts(int appId) =>
        client.Request<List<ApplicationCohortDto>>($"api/v1/applications/{appId}/cohorts");

    /// <summary>
    /// Takes the same shape that it returns. Id is nullable, so a new cohort can leave it out and
    /// read it from the answer.
    /// </summary>
    public Task<ApplicationCohortDto?> CreateApplicationCohort(int appId, ApplicationCohortDto request) =>
        client.Request<ApplicationCohortDto>($"api/v1/applications/{appId}/cohorts/create", request);

    public Task DeleteApplicationCohort(int appId, int cohortId) =>
        client.Request($"api/v1/applications/{appId}/cohorts/{cohortId}/delete");
}
