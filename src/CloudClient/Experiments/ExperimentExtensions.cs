/*
 * Forwards a user's id and the client's application id to CohortsSdk and TestCaseSdk. The
 * LocalUser forms go through SignedIn to the UserDto ones. None is async, so a failure before the
 * request, such as a null user, is thrown by the call itself and not through the task.
 */
namespace Pelmora.CloudClient.Experiments;

/// <summary>The cohorts of one user.</summary>
public static class UserCohortExtensions
{
    public static Task<List<UserCohortDto>?> EvaluateCohorts(this UserDto user, IKCloudClient client) =>
        client.Cohorts.Evaluate(client.AppId, user.Id);

    public static Task<List<UserCohortDto>?> EvaluateCohorts(this LocalUser user, IKCloudClient client) =>
        user.SignedIn.EvaluateCohorts(client);
}

/// <summary>The A/B tests of one user.</summary>
public static class UserTestCaseExtensions
{
    public static Task<List<UserTestCaseDto>?> EvaluateTestCases(this UserDto user, IKCloudClient client) =>
        client.TestCases.Evaluate(client.AppId, user.Id);

    public static Task<List<UserTestCaseDto>?> EvaluateTestCases(this LocalUser user, IKCloudClient client) =>
        user.SignedIn.EvaluateTestCases(client);
}
