/*
 * Checks the requests that the client's operations put on the wire, and the records made from the
 * answers. One test finds the operations by reflection and compares their calls with an embedded
 * table, so a new operation needs a new line there. The others go through the shortcuts on records
 * and users, which have to choose path and body from the ids at hand. Each test has its own
 * Connection, where user 7 of application 5 is signed in.
 */
using System.Reflection;
using System.Text.Json;
using Pelmora.CloudClient.Administration;
using Pelmora.CloudClient.CloudStore;
using Pelmora.CloudClient.Economy;
using Pelmora.CloudClient.Experiments;
using Pelmora.CloudClient.Leaderboards;
using Pelmora.CloudClient.RemoteStorage;
using Pelmora.CloudClient.Stats;
using Pelmora.CloudClient.UserGroups;

namespace Pelmora.CloudClient.Tests;

public sealed class WireTests
{
    private const string Others = "00000000-0000-0000-0000-0000000000ab";
    /// <summary>
    /// Someone other than the signed-in user 7, so that calls for this user must take the path on
    /// behalf of others.
    /// </summary>
    private static readonly UserDto Other = new() { Id = 9, Uuid = new(Others) };

    /// <summary>
    /// Each property found here becomes a test case of its own. A service is recognised by the end
    /// of its type's name, so one named otherwise would go unchecked.
    /// </summary>
    private static IEnumerable<PropertyInfo> Services => typeof(IKCloudClient).GetProperties()
        .Where(property => property.Name != nameof(IKCloudClient.Authentication) && property.PropertyType.Name.EndsWith("Sdk"));

    /// <summary>Each operation is called with 11, 22, 33 for its ids, an awkward name and a new record.</summary>
    [TestCaseSource(nameof(Services))]
    public async Task EveryOperationSendsWhatTheTableSays(PropertyInfo service)
    {
        var sent = new List<string>();
        foreach (var declared in service.PropertyType.GetMethods()
            .Where(method => method.ReturnType.IsAssignableTo(typeof(Task))))
        {
            // A generic operation cannot be invoked while its types are open, so string stands in
            // for each of them. Its result may then be a string as well, which the answer below
            // allows for.
            var types = declared.GetGenericArguments().Select(_ => typeof(string)).ToArray();
            var operation = types.Length > 0 ? declared.MakeGenericMethod(types) : declared;
            var result = operation.ReturnType.GenericTypeArguments.FirstOrDefault();
            // The answer has to fit the result type, or reading it would fail: a list gets one
            // empty record, a string gets a JSON string, and everything else, even an operation
            // without a result, gets a session object.
            using var cloud =
                new Connection(result?.Name switch { "List`1" => "[{}]", "String" => "\"prize\"", _ => Connection.NewSession });
            var parameters = operation.GetParameters();
            // These operations are passed over before anything is sent, so the table must have no
            // lines for them.
            if (parameters.Any(parameter => parameter.Name == "webHook"))
                continue;

            var task = (Task)operation.Invoke(service.GetValue(cloud.Client), [.. parameters.Select(ArgumentFor)])!;
            await task;

            var call = cloud.Server.Calls.Single();
            var names = string.Join(", ", parameters.Select(parameter => parameter.Name));
            // A line has service, operation, number of type arguments, parameter names, and then
            // the call with its body. Renaming a parameter therefore changes the line too.
            sent.Add($"{service.Name}.{operation.Name}{(types.Length > 0 ? $"<{types.Length}>" : "")}({names}) {cloud.OnlyCall}");
            // The key goes with every call. LogAnonymous alone must be unsigned, though a user is
            // signed in, and a content type is sent just where there is a body.
            Assert.That(
                (call.Header("x-api-key"), call.Header("Authorization"), call.Header("Content-Type")),
                Is.EqualTo(("key", operation.Name == "LogAnonymous" ? null : "Bearer access", call.Body == ""
                    ? null
                    : "application/json")),
                sent[^1]);
            // The result type is known only at run time, hence dynamic.
            if (result != null)
                Assert.That(((dynamic)task).Result, Is.Not.Null, sent[^1]);
        }

        // The order of lines does not matter, but a missing, surplus or doubled one fails. Lines
        // are split at the line feed alone, so a carriage return in the table would stay in the
        // text and spoil the match.
        using var table = new StreamReader(typeof(WireTests).Assembly.GetManifestResourceStream("Operations.txt")!);
        Assert.That(sent, Is.EquivalentTo(table.ReadToEnd().Split('\n').Where(line => line.StartsWith(service.Name + "."))));
    }

    /// <summary>
    /// Each row pairs a shortcut with the start of the call it must make, without the common path
    /// of application 5. Many come in twos: a record of user 7 takes the plain path, one of user 9
    /// the path on behalf. Consuming an item, for instance, goes to consume for 7, but to
    /// consumeOnBehalf with "userId":9 for 9.
    /// </summary>
    private static IEnumerable<TestCaseData> Conveniences()
    {
        static TestCaseData Row(string expected, Func<IKCloudClient, LocalUser, Task> call) =>
            new TestCaseData(call, expected).SetName(expected);

        return
        [
            Row("""POST cloudstore/user/7/set {"key":"k","group":"g","data":{"Big":1},"version":null}""", (client, me) =>
            {
                // The entry has a user and an application, and the user decides: the path is
                // user/7/set, and the 99 appears nowhere. With an application alone, as in the
                // next row, it is app/set, still under the client's application 5.
                var entry = me.CreateCloudStoreEntry<Dictionary<string, int>>("k", "g");
                (entry.Data, entry.ApplicationId) = (new() { ["Big"] = 1 }, 99);
                return entry.Save(client);
            }),
            Row($$"""POST cloudstore/app/set {"key":null,"group":null,"data":2,"version":"{{Others}}"}""",
                (client, _) => new CloudStoreEntryDto { ApplicationId = 99, Data = 2, Version = new(Others) }.Save(client)),
            Row("DELETE cloudstore/user/9/3", (client, _) => new CloudStoreEntryDto { Id = 3, UserId = 9 }.Delete(client)),
            Row("POST cloudstore/app/3/delete",
                (client, _) => new CloudStoreEntryDto { Id = 3, ApplicationId = 99 }.Delete(client)),
            Row("POST cloudstore/user/9/3/getCurrentVersion",
                (client, _) => new CloudStoreEntryDto { Id = 3, UserId = 9 }.GetCurrentVersion(client)),
            Row("""POST stats/user/set {"stats":[{"id":null,"userId":7,""",
                (client, me) => me.SetStats(client, new UserStatDto())),
            Row("""POST stats/user/setOnBehalf {"stats":[{"id":null,"userId":9,""",
                (client, _) => Other.SetStats(client, new UserStatDto())),
            Row("POST cohorts/user/7/evaluate", (client, me) => me.EvaluateCohorts(client)),
            Row("POST testcases/user/7/evaluate", (client, me) => me.EvaluateTestCases(client)),
            Row("""POST remotestorage/user/7/upload {"filePath":"a/b","base64EncodedFileContent":"+/8="}""",
                (client, me) => me.UploadFile(client, "a/b", [251, 255])),
            Row("""POST economy/inventory/listItems {"inventoryId":3}""",
                (client, _) => new UserInventoryDto { Id = 3, UserId = 7 }.ListItems(client)),
            Row("""POST economy/9/inventory/listItems {"inventoryId":3}""",
                (client, _) => new UserInventoryDto { Id = 3, UserId = 9 }.ListItems(client)),
            Row("""POST economy/inventory/consume {"userInventoryItemId":3,"quantity":2}""",
                (client, _) => new UserInventoryItemDto { Id = 3, UserId = 7 }.Consume(client, 2)),
            Row("""POST economy/inventory/consumeOnBehalf {"userInventoryItemId":3,"quantity":2,"userId":9}""",
                (client, _) => new UserInventoryItemDto { Id = 3, UserId = 9 }.Consume(client, 2)),
            Row("""POST economy/9/inventory/3/grantItem {"applicationItemId":4,"quantity":2}""",
                (client, _) => new ApplicationItemDto { Id = 4 }.Grant(client, new() { Id = 3, UserId = 9 }, 2)),
            Row("""POST leaderboards/top/report {"score":1.5,"context":null}""",
                (client, me) => me.ReportLeaderboardScore(client, "top", 1.5, null)),
            Row($$"""POST leaderboards/top/reportOnBehalf {"entries":[{"identifier":"{{Others}}","amount":1.5,"context":"x"}]}""",
                (client, _) => Other.ReportLeaderboardScore(client, "top", 1.5, "x")),
            Row("""POST leaderboards/top/increment {"amount":1.5,""",
                (client, me) => me.IncrementLeaderboardScore(client, "top", 1.5, null)),
            Row("POST leaderboards/top/incrementOnBehalf",
                (client, _) => Other.IncrementLeaderboardScore(client, "top", 1.5, null)),
            Row("""POST accounts/7/userGroups {"name":null,"provisionType":0,"applicationItemId":null,"userInventoryName":null,"fixedMemberCount":null,"parentUserGroupId":3}""",
                (client, me) => me.CreateSubgroup(client, new() { Id = 3 }, new())),
            Row("POST accounts/7/userGroups/3/leave", (client, me) => me.LeaveGroup(client, new() { Id = 3 })),
            Row("POST webhooks/9/delete",
                (client, _) => client.WebHooks.DeleteWebHook(5, new WebHooks.ApplicationWebHookDto { Id = 9 })),
        ];
    }

    [TestCaseSource(nameof(Conveniences))]
    public async Task ARecordAtHandFindsItsPath(Func<IKCloudClient, LocalUser, Task> call, string expected)
    {
        // The answers are empty here, so the shortcuts must also cope with a success that has no
        // body.
        using var cloud = new Connection();
        await call(cloud.Client, cloud.User);
        // Replace takes out the path of application 5 and no other. Had a 99 from the record got
        // into the address, it would stay and the start would not match.
        Assert.That(cloud.OnlyCall.Replace("/api/v1/applications/5/", ""), Does.StartWith(expected));
    }

    /// <summary>
    /// A call that lacks an id, or whose text would change the path, must fail before it reaches
    /// the server. Some operations throw at once and others return a failed task, and callers can
    /// see that difference, so both ways are pinned down.
    /// </summary>
    [Test]
    public void WhatCannotBeAddressedIsNotSent()
    {
        using var cloud = new Connection();
        var client = cloud.Client;
        // As a path segment, ".." means one level up, so the request would go to another address.
        Assert.Throws<ArgumentException>(() => client.Leaderboards.DeleteLeaderboard(5, ".."));
        // This entry has neither a user nor an application, so there is no path to choose.
        Assert.Throws<NotImplementedException>(() => new CloudStoreEntryDto().Delete(client));
        Assert.Throws<InvalidOperationException>(() => client.WebHooks.DeleteWebHook(5, new WebHooks.ApplicationWebHookDto()));
        // Without a session there is no user id to put into the path.
        Assert.Throws<InvalidOperationException>(() => new LocalUser().ListStats(client));

        // From here on the client does not know its application, which these paths need.
        client.ApplicationId = null;
        Assert.Throws<InvalidOperationException>(() => Other.GetGroups(client));
        Task[] throughTheTask =
        [
            Other.ListInventories(client), Other.DownloadFile(client, "a"), new LocalUser().FetchLeaderboardScore(client, "top"),
        ];
        // Exception is null for a task that is still running, so this also demands that the tasks
        // have failed already.
        Assert.That(throughTheTask.Select(task => task.Exception?.InnerException),
            Is.All.InstanceOf<InvalidOperationException>());
        Assert.That(cloud.Server.Calls, Is.Empty);
    }

    [Test]
    public async Task AnswersBecomeRecords()
    {
        // One answer serves all the calls below, and each record takes the fields it knows. "KEY"
        // must be found in spite of its capitals, "unknown" must do no harm, and the score comes
        // as text because JSON has no number for infinity.
        using var cloud = new Connection("""
            {"KEY":"k","data":[1,2],"unknown":1,"base64EncodedFileContent":"+/8=","player":"p","score":"-Infinity","rank":3,"project_id":5}
            """);
        var entry = await cloud.User.GetCloudStoreEntry<int[]>(cloud.Client, "k");
        var score = await cloud.User.FetchLeaderboardScore(cloud.Client, "top");

        // 1 + 2 gives the 3. Seen as the base type, the same entry has no data, so code that wants
        // the value needs the typed entry.
        Assert.That((entry!.Key, entry.Data!.Sum(), ((CloudStoreEntryDto)entry).Data), Is.EqualTo(("k", 3, (object?)null)));
        // The identifier is not the "p" of the answer but the empty Guid; user 7 was set up
        // without a Uuid.
        Assert.That((score!.Identifier, score.Score, score.Rank),
            Is.EqualTo((Guid.Empty.ToString(), double.NegativeInfinity, 3L)));
        // The same body that gave the signed-in user a score gives none for another user.
        Assert.That(await Other.FetchLeaderboardScore(cloud.Client, "top"), Is.Null);
        Assert.That(await cloud.User.DownloadFile(cloud.Client, "a"), Is.EqualTo(new byte[] { 251, 255 }));
        Assert.That((await cloud.Client.Exchange.Redeem<HiveTaskResponse>(5, new()))!.ProjectId, Is.EqualTo(5));
    }

    [Test]
    public async Task ALargeFileComesBack()
    {
        // 10 << 20 is 10,485,760 bytes, which Base64 turns into 13,981,016 characters. The limit
        // for a body has to leave room for that.
        var file = new byte[10 << 20];
        using var cloud = new Connection($$"""{"base64EncodedFileContent":"{{Convert.ToBase64String(file)}}"}""");
        Assert.That(await cloud.User.DownloadFile(cloud.Client, "a"), Has.Length.EqualTo(file.Length));
    }

    [Test]
    public void AStoredUserIsItsSession()
    {
        var json = new ApiServiceSerializer();
        // Three ids compete, and the 7 inside the session must win over 1 and 2. The stored
        // username is wrong on purpose: "Fox" and 0 make "Fox0", so "Owl" must not come back.
        var user = json.Deserialize<LocalUser>("""
            {"id":1,"isValid":true,"user":{"id":2},"session":{"user":{"id":7,"usernameEntries":[{"baseName":"Fox","numericSuffix":0,"username":"Owl"}]}}}
            """)!;
        // Single also checks that the session is the only property written.
        var again = JsonDocument.Parse(json.Serialize(user)).RootElement.EnumerateObject().Single();

        Assert.That((user.Id, again.Name), Is.EqualTo((7, "session")));
        Assert.That(again.Value.GetRawText(),
            Does.Contain("""{"id":0,"applicationId":0,"baseName":"Fox","numericSuffix":0,"username":"Fox0","activeState":0}"""));
    }

    /// <summary>
    /// Position counts from zero, so the first three parameters would get 11, 22 and 33, and ids
    /// that change places show up in the table. The text holds characters that have a meaning in an
    /// address and must be escaped. Other types need a constructor without parameters.
    /// </summary>
    private static object ArgumentFor(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(int) ? 11 * (parameter.Position + 1)
        : parameter.ParameterType == typeof(string) ? "../a b?ü#"
        : Activator.CreateInstance(parameter.ParameterType)!;
}
