/*
 * Checks what happens around a request: signing, renewal of tokens, failures, timeouts and
 * headers. The tests let a Connection answer in a chosen way and compare the calls that reached
 * its server, or the session that is left. Where order matters, an answer is held back by a task,
 * or a small message loop runs the continuations on the test's own thread.
 */
using System.Collections.Concurrent;
using System.Text.Json;

namespace Pelmora.CloudClient.Tests;

public sealed class PipelineTests
{
    private const long Now = Connection.Now;

    /// <summary>
    /// The two numbers are seconds from Now to the end of the access token and of the refresh
    /// token. With 0 the end equals Now, which already counts as ended; with 1 the token is live. A
    /// null stays null through the addition and gives a refresh token without an end.
    /// </summary>
    [TestCase(1, 1, "ping Bearer access", TestName = "A live token signs")]
    [TestCase(0, 1, "refresh Bearer refresh, ping Bearer new", TestName = "A token that ends this second is renewed first")]
    [TestCase(0, 0, "ping Bearer access", TestName = "A refresh token that ends this second renews nothing")]
    [TestCase(0, null, "ping Bearer access", TestName = "Nor does one without an end")]
    [TestCase(0, 1, "ping Bearer access", false, TestName = "Renewal can be switched off")]
    public async Task Signing(int accessSeconds, int? refreshSeconds, string expected, bool renews = true)
    {
        using var cloud = new Connection(Connection.NewSession);
        (cloud.User.Session!.AccessTokenExpiresAt, cloud.User.Session.RefreshTokenExpiresAt) =
            (Now + accessSeconds, Now + refreshSeconds);
        cloud.Client.AutoRefreshAccessToken = renews;
        await cloud.Client.Ping();
        Assert.That(cloud.Signatures, Is.EqualTo(expected));
    }

    /// <summary>
    /// Three pings find the same ended token. They must wait for one renewal and then all sign with
    /// its result, and whoever listens to the session must hear of it on the caller's thread.
    /// </summary>
    [Test]
    public void RequestsInFlightShareOneRenewalAndEndOnTheCallersLoop()
    {
        using var cloud = new Connection(Connection.NewSession);
        using var loop = new Loop();
        var threads = new List<Thread>();
        cloud.User.Session!.AccessTokenExpiresAt = Now;
        cloud.User.SessionUpdated += _ => threads.Add(Thread.CurrentThread);

        // The pings start while the loop is the current context, so what they await can come back
        // through Post. RunUntil then works that off on this thread.
        loop.RunUntil(Task.WhenAll(cloud.Client.Ping(), cloud.Client.Ping(), cloud.Client.Ping()));

        Assert.That(cloud.Signatures, Is.EqualTo("refresh Bearer refresh, ping Bearer new, ping Bearer new, ping Bearer new"));
        // One entry means that the event came once, and on this thread.
        Assert.That(threads, Is.EqualTo(new[] { Thread.CurrentThread }));
    }

    /// <summary>
    /// A refusal, an empty answer and one that is not JSON: the last two have a good status, but no
    /// session can be read from them.
    /// </summary>
    [TestCase(401, "", typeof(ApiErrorException))]
    [TestCase(200, "", typeof(JsonException))]
    [TestCase(200, "<html>", typeof(JsonException))]
    public async Task AFailedRenewalFailsItsRequestButNoSignIn(int status, string body, Type failure)
    {
        // Just the renewal fails. The login gets a good session, so its success can be told from
        // the failure before it.
        using var cloud =
            new Connection(call => call.Path.EndsWith("refresh") ? new(status, body) : new(200, Connection.NewSession));
        var old = cloud.User.Session!;
        old.AccessTokenExpiresAt = Now;
        cloud.User.SessionUpdated += _ => Assert.Fail("Nothing was renewed.");

        Assert.That(await FailureOf(cloud.Client.Ping()), Is.InstanceOf(failure));
        Assert.That(cloud.User.Session, Is.SameAs(old));
        await cloud.Client.Accounts.LoginWithUserCredentials(new());

        // The ping was never sent, as its renewal failed. The login tried to renew once more,
        // because the old token was still there, and went on unsigned when that failed too.
        Assert.That(cloud.Signatures, Is.EqualTo("refresh Bearer refresh, refresh Bearer refresh, login unsigned"));
        Assert.That((cloud.User.Id, cloud.Client.ApplicationId), Is.EqualTo((8, 6)));
    }

    [Test]
    public async Task ALateRenewalDoesNotUndoASignOut()
    {
        var signedOut = new TaskCompletionSource();
        // The server holds its answer until signedOut is completed, which fixes the order: the
        // request leaves, the user signs out, the new session arrives.
        using var cloud = new Connection(_ => new(200, Connection.NewSession) { After = signedOut.Task });
        // Renewal must be forced, for the token still has a second to live. It is not awaited yet,
        // since it cannot end before the sign-out below.
        var renewal = cloud.Client.EnsureAccessTokenRefresh(forceRefresh: true);
        cloud.User.Session = null;
        signedOut.SetResult();
        await renewal;
        await cloud.Client.GetStatus();
        // Had the late answer been stored, the status call would carry the new token.
        Assert.That(cloud.Signatures, Is.EqualTo("refresh Bearer refresh, status unsigned"));
    }

    private static IEnumerable<TestCaseData> BadAnswers()
    {
        const string Nothing = ", ApiErrorCode: , ApiErrorMessage: ";
        static TestCaseData Row(string name, WebAnswer answer, string text) => new TestCaseData(answer, text).SetName(name);
        // A refusal keeps its HTTP status, and its error code is shown by name if known, else as a
        // number. A body that is cut off or one byte over the limit gives status 0, although the
        // server said 200.
        return
        [
            Row("A refusal", new(401, """{"statusCode":36,"message":"x"}"""),
                "401, ApiErrorCode: InvalidAuthentication, ApiErrorMessage: x"),
            Row("An unknown refusal", new(400, """{"statusCode":31}"""), "400, ApiErrorCode: 31, ApiErrorMessage: "),
            Row("A gateway's page", new(502, "<html>Bad gateway</html>"), "502" + Nothing),
            Row("A redirect", new(307) { Headers = ["Location: /elsewhere"] }, "307" + Nothing),
            Row("A cut body", new(200, Connection.NewSession) { CutAfterBytes = 9 }, "0" + Nothing),
            Row("A huge body", new(200, new byte[ApiService.MaxBodyBytes + 1]) { TellsLength = false }, "0" + Nothing),
        ];
    }

    [TestCaseSource(nameof(BadAnswers))]
    public async Task ABadAnswerFailsAndLeavesTheSession(WebAnswer answer, string text)
    {
        using var cloud = new Connection(_ => answer);
        var failure = await FailureOf(cloud.Client.Accounts.LoginWithUserCredentials(new() { Password = "secret" }));
        Assert.That(failure?.ToString(), Is.EqualTo("HttpStatusCode: " + text));
        // User 7 and application 5 are still those of the start. The single call shows that
        // nothing was tried again and the redirect was not followed.
        Assert.That((cloud.User.Id, cloud.Client.ApplicationId, cloud.Server.Calls.Count), Is.EqualTo((7, 5, 1)));
    }

    [Test]
    public async Task SilenceEndsAfterWholeSecondsWithStatusZero()
    {
        using var cloud = new Connection(_ => WebAnswer.Never);
        cloud.Service.RequestTimeout = TimeSpan.FromSeconds(6.9);
        var request = cloud.Service.Request(new("api/v1/ping"));
        // Works because Request has made its timer by the time it returns its task; without a
        // timer there would be no callback to run.
        cloud.TimeOut();
        // The 6.9 seconds were cut to 6, not rounded to 7.
        Assert.That(((await request).HttpStatusCode, cloud.Patience.TotalSeconds), Is.EqualTo((0L, 6.0)));
    }

    [Test]
    public async Task ARequestsOwnHeadersWinAndASecondKeyReplacesTheFirst()
    {
        using var cloud = new Connection();
        // The line break inside the value is taken out, so the rest stays part of the same header
        // and does not become one of its own.
        await cloud.Service.Request(new ApiRequest<int>("a", 1).WithHeader("x-api-key", "own\r\nEvil: 1")
            .WithHeader("Content-Type", "text/plain"));
        foreach (var key in new[] { "second", "" })
        {
            cloud.Service.Configure(cloud.Server.Address, key);
            Assert.That(await cloud.Client.Ping(), Is.Null);
        }

        // A header that was not sent prints as nothing, so the ping after the empty key leaves
        // just the bar.
        Assert.That(cloud.Server.Calls.Select(call => $"{call.Header("x-api-key")}|{call.Header("Content-Type")}"),
            Is.EqualTo(new[] { "ownEvil: 1|text/plain", "second|", "|" }));
    }

    /// <summary>
    /// Gives the failure as a result instead of throwing it, or null if the task succeeded.
    /// InnerException takes it out of the AggregateException that a task wraps around it.
    /// </summary>
    private static Task<Exception?> FailureOf(Task task) => task.ContinueWith(ended => ended.Exception?.InnerException);

    /// <summary>
    /// A message loop for one thread: Post may be called from any thread and queues the work, and
    /// RunUntil carries it out where it was called. It is current from its construction until
    /// Dispose puts the former context back.
    /// </summary>
    private sealed class Loop : SynchronizationContext, IDisposable
    {
        private readonly BlockingCollection<Action> _work = [];
        private readonly SynchronizationContext? _before = Current;

        public Loop() => SetSynchronizationContext(this);

        public override void Post(SendOrPostCallback callback, object? state) => _work.Add(() => callback(state));

        public void RunUntil(Task task)
        {
            // The empty action wakes the loop when the task has ended. Without it, Take could wait
            // forever for work that no longer comes.
            task.ContinueWith(_ => _work.Add(() => { }));
            while (!task.IsCompleted)
                _work.Take()();
        }

        public void Dispose() => SetSynchronizationContext(_before);
    }
}
