using System.Text.Json;

namespace Pelmora.Backend;

/// <summary>
/// Connects the game to the hosted backend, if one is set up: sign-in, copies of the saves, remote configuration and callable
/// functions. Its limits count the time of frames, and an answer that comes after its limit is ignored.
/// </summary>
public sealed partial class FirebaseBackendManager : BackendManager
{
    private const float kTimeOut = 8;
    private const float StartSeconds = 8.5f;

    private bool _active;

    /// <summary>None while no backend is set up. Tests put their own here before the start.</summary>
    public IHostedBackend? Hosted { get; set; }

    /// <summary>The backend came up in time; that does not say that anybody is signed in.</summary>
    public bool FirebaseActive => _active;
    public bool IsWorldEnabled => true;
    public bool WorldTimerEnabled => false;

    /// <summary>Whether <see cref="CallCloudFunction{T}"/> has anybody to call.</summary>
    public bool HasCloudFunctions => Hosted?.Functions != null;

    public override IEnumerator<Step> RunInitialization()
    {
        Log.Message("Initializing Firebase Backend Manager");
        if (ServiceSettings.Current.HostedBackend is { IsSetUp: true } settings)
            Hosted ??= new WebBackend(settings);
        if (Hosted != null)
        {
            var starting = Run(InitializeFirebase(Hosted));
            yield return Step.Within(StartSeconds, () => !starting.Running);
            if (starting.Running)
            {
                Log.Message("Firebase Initialization Timed Out.");
                _active = false;
            }
        }

        InitState = InitState.Initialized;
    }

    /// <summary>Fails when there is no backend, the call fails, or its result is no <typeparamref name="T"/>.</summary>
    /// <exception cref="IOException"/>
    public async Task<T?> CallCloudFunction<T>(string name, IReadOnlyDictionary<string, object> data)
    {
        var functions = Hosted?.Functions ?? throw new HostedBackendException("No functions are set up.", 0);
        var result = await functions.Call(name, data);
        try
        {
            return result.Deserialize<T>();
        }
        catch (JsonException)
        {
            throw new HostedBackendException($"The result of {name} is no {typeof(T).Name}.", 200);
        }
    }

    /// <summary>Requests answer the backend's failures themselves, so what one throws is a fault of the code.</summary>
    private static IEnumerator<Step> Report(Task<Outcome> request, string whenTimedOut, ServerResponse? response)
    {
        yield return Step.Within(kTimeOut, () => request.IsCompleted);
        var (status, message) = request.IsCompleted ? request.GetAwaiter().GetResult() : new(StatusCode.eCanceled, whenTimedOut);
        response?.Invoke(status, message);
    }

    private static void HandleError(IOException failure) => Log.Warning(
        $"[FirebaseBackendManager] {failure.Message} Error code: {(failure as HostedBackendException)?.ErrorCode ?? 0}");

    private IEnumerator<Step> InitializeFirebase(IHostedBackend hosted)
    {
        Log.Message("Setting up Firebase Auth");
        _active = hosted.Problem == null;
        if (!_active)
        {
            Log.Warning($"Could not resolve all Firebase dependencies: {hosted.Problem}");
            yield break;
        }

        Log.Message("Passed Check and Fix Dependencies.");
        Run(InitializeRemoteConfig());
        hosted.Auth.StateChanged -= AuthStateChanged;
        hosted.Auth.StateChanged += AuthStateChanged;
        AuthStateChanged(this, EventArgs.Empty);
        yield return Step.Through(AuthenticateUser(AuthenticationType.Anonymous, isNewUser: false, (status, message) =>
        {
            if (status != StatusCode.eSuccess)
                Log.Warning($"[FirebaseBackendManager] {message}");
        }));
        if (_active)
            yield return Step.Through(InitializeRemoteConfig());
    }

    private readonly record struct Outcome(StatusCode Status, string Message);
}
