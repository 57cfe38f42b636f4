namespace Pelmora.CloudClient.WebHooks;

/// <summary>An address that the cloud calls at events of one type.</summary>
public sealed class ApplicationWebHookDto
{
    public int? Id { get; set; }
    public string? Type { get; set; }
    public int? ApplicationId { get; set; }
    public string? Url { get; set; }
    public Guid? ApiKey { get; set; }
}

public class WebHookEvent
{
    public Guid? ApiKey { get; set; }
    public string? Type { get; set; }
    public UserDto? InvokingUser { get; set; }
}

public sealed class WebHookEvent<T> : WebHookEvent
{
    public T? Payload { get; set; }
}

/// <summary>The hook's own answer, which may be a refusal although the request went well.</summary>
public class WebHookResponse
{
    public bool Success { get; set; }
    public int StatusCode { get; set; }
}

public sealed class WebHookResponse<T> : WebHookResponse
{
    public T? Payload { get; set; }
}

/// <summary>The types of event that a hook can listen to.</summary>
public static class WebHookTypes
{
    public const string Custom = "custom";

    public static class Account
    {
        public const string LoggedIn = "account:logged-in";
        public const string Deleting = "account:deleting";
    }

    public static class Leaderboard
    {
        public const string Recurred = "leaderboard:recurred";
    }

    public static class Economy
    {
        public const string ItemConsumed = "economy:item:consumed";
    }

    public static class Cohorts
    {
        public const string Assigned = "cohorts:assigned";
        public const string Unassigned = "cohorts:unassigned";
        public const string Expired = "cohorts:expired";
    }

    public static class TestCases
    {
        public const string Assigned = "testcases:assigned";
        public const string Unassigned = "testcases:unassigned";
        public const string Expired = "testcases:expired";
    }
}
