using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Pelmora.CloudClient;
using Pelmora.CloudClient.Experiments;
using Pelmora.CloudClient.Http;
using Pelmora.Engine.Files;
using TestCases = System.Collections.Generic.OrderedDictionary<string, Pelmora.Backend.ConfigOverride?>;

namespace Pelmora.Backend;

/// <summary>What an A/B test puts in the place of a remote value.</summary>
public sealed record ConfigOverride(string? ConfigId, string? Content);

/// <summary>
/// Asks the maker's cloud at the start which A/B tests this player is in, and lets them replace remote values. The last answer
/// is kept, and holds until there is a new one. An answer that is too slow for this start is for the next.
/// </summary>
public sealed class RemoteConfigManager : ManagerBase
{
    private const int LongestName = 20;

    /// <summary>Seconds since the start of the game, after which it is no longer kept waiting.</summary>
    private const float PatienceSeconds = 6;

    private TestCases _testCases = [];
    private List<string>? _variants;
    private bool _hasAnswer;
    private bool _isSettled;

    public static string SavePath => Path.Combine(App.Current.Settings.DataFolder, "TestCases.json");

    /// <summary>"2.5.1" is 2005001, and "2.5" one less than "2.5.0".</summary>
    public static int GetVersionInt(string text)
    {
        var version = Version.Parse(text);
        return version.Major * 1_000_000 + version.Minor * 1000 + version.Build;
    }

    public static string GetPlatform() => ManagerDirector.CurrentPlatform == Platform.Amazon ? "Amazon" : "Android";

    public override IEnumerator<Step> RunInitialization()
    {
        // The title brings its managers up at every visit, but a test does not change sides in the middle of a run.
        if (!_isSettled)
        {
            _testCases = ReadSaved();
            if (ServiceSettings.Current.Cloud.IsSetUp)
                yield return Step.Through(WaitForEvaluation());
            _isSettled = true;
        }

        Run(WaitForAnalyticsManager());
        InitState = InitState.Initialized;
    }

    /// <summary>Of several overrides of a key, the last one wins.</summary>
    public string GetConfigString(string key) =>
        _testCases.Values.LastOrDefault(test => test?.ConfigId == key) is { } last
            ? last.Content ?? ""
            : Managers.BackendManager.GetHostedValue(key);

    private static bool IsUp(ManagerBase? manager) => manager?.InitState is InitState.Initialized or InitState.Complete;

    /// <summary>Half a letter cannot be written as JSON.</summary>
    private static string Shortened(string name) =>
        name.Length <= LongestName ? name : name[..(char.IsHighSurrogate(name[LongestName - 1]) ? LongestName - 1 : LongestName)];

    private static string GetSavedTestString() => SafeFile.Peek(SavePath, Encoding.UTF8.GetString) ?? "";

    private static TestCases ReadSaved()
    {
        try
        {
            return GetSavedTestString() is { Length: > 0 } text ? JsonSerializer.Deserialize<TestCases>(text) ?? [] : [];
        }
        catch (JsonException)
        {
            Log.Message($"{SavePath} cannot be read, so no A/B test is known.");
            return [];
        }
    }

    private static ConfigOverride? OverrideIn(object? context)
    {
        var members = JsonSerializer.SerializeToNode(context);
        // A context may also come as a text that holds the object.
        if (members is JsonValue value && value.TryGetValue<string>(out var text))
            members = JsonNode.Parse(text);
        return (TextOf("ConfigId"), TextOf("Content")) is ({ Length: > 0 } id, { Length: > 0 } content) ? new(id, content) : null;

        string? TextOf(string name) => (members as JsonObject)?[name] is { } member
            ? member.GetValueKind() is (JsonValueKind.True or JsonValueKind.False) and var truth
                ? truth.ToString()
                : member.ToString()
            : null;
    }

    private static Task SetUserStats(IKCloudClient client) => client.Stats.SetUserStats(Managers.AccountManager.AppId, new()
    {
        Stats = [new() { Name = "Version", NumberValue = GetVersionInt(App.Current.Settings.Version) },
            new() { Name = "Platform", TextValue = GetPlatform() }],
    });

    private IEnumerator<Step> WaitForEvaluation()
    {
        var accounts = Managers.AccountManager;
        yield return Step.Until(() => IsUp(accounts));
        var evaluation = InitializeTask();
        // A cloud that has just let the sign-in wait gets no second turn, and a slow computer leaves a quick one its second.
        var patience = accounts.HasReachedCloud ? Math.Max(1, PatienceSeconds - (float)Clock.UnscaledSeconds) : 0;
        yield return Step.Within(patience, () => _hasAnswer || evaluation.IsCompleted);
        if (_hasAnswer)
            yield return Step.After(evaluation);
    }

    private async Task InitializeTask()
    {
        try
        {
            var client = Managers.AccountManager.KCloudClient
                ?? throw new InvalidOperationException("The cloud client is missing.");
            await SetUserStats(client);
            var (testCases, variants) = await EvaluateTestCases(client);
            if (!_isSettled)
                (_testCases, _variants, _hasAnswer) = (testCases, variants, true);
            var saved = JsonSerializer.SerializeToUtf8Bytes(testCases);
            await SafeFile.WriteLater(SavePath, () => saved);
        }
        catch (ApiErrorException error)
        {
            Log.Error($"RemoteConfigManager: API exception {error.ApiErrorResponse?.StatusCode}");
        }
        // Whatever goes wrong, the game starts with what it knew.
        catch (Exception exception)
        {
            Log.Error($"RemoteConfigManager: exception {exception}");
        }
    }

    private async Task<(TestCases, List<string> Variants)> EvaluateTestCases(IKCloudClient client)
    {
        // The cloud sorts the player into cohorts when asked, and the tests depend on those.
        await client.Accounts.LocalUser.EvaluateCohorts(client);
        _variants = [];
        List<string> variants = [];
        var assignments = await client.Accounts.LocalUser.EvaluateTestCases(client)
            ?? throw new JsonException("The answer holds no test cases.");
        var testCases = new TestCases();
        foreach (var assignment in assignments)
        {
            try
            {
                var name = assignment?.Name ?? throw new JsonException("It has no name.");
                testCases[Shortened(name)] = OverrideIn(assignment.Context);
                if (assignment is { ApplicationTestCaseVariantId: not null, VariantName: { } variant })
                    variants.Add(Shortened(variant));
            }
            catch (Exception exception) when (exception is JsonException or ArgumentException)
            {
                Log.Warning($"RemoteConfigManager: test case '{assignment?.Name}' is left out. {exception.Message}");
            }
        }

        return (testCases, variants);
    }

    private IEnumerator<Step> WaitForAnalyticsManager()
    {
        yield return Step.Until(() => IsUp(Managers.AnalyticsManager));
        Managers.AnalyticsManager.SetUserProperty("AB_Test_Groups", Listed(_testCases.Keys));
        Managers.AnalyticsManager.SetUserProperty("AB_Test_Variants", _variants == null ? "null" : Listed(_variants));

        static string Listed(IEnumerable<string> names) =>
            $"[{string.Join(',', names.Select(name => $"\"{JsonEncodedText.Encode(name)}\""))}]";
    }
}
