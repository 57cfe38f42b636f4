/*
 * Runs sign-ins as coroutines and keeps track of who is signed in. The public methods with a
 * callback go through Begin to AuthenticateUser, which takes the lock in _authenticationStatus,
 * starts the request (for email, after a form) and lets Report wait for it. Attempt turns the
 * backend's exceptions into outcomes, so that Report has a status and a message to pass on. The
 * user does not come from those outcomes: AuthStateChanged copies it from the backend's auth into
 * _user whenever that raises StateChanged.
 */
namespace Pelmora.Backend;

// Signing in with the hosted backend, one attempt at a time. The grown-ups' accounts of the maker's cloud are another matter.
public sealed partial class FirebaseBackendManager
{
    private const string AccountDialog = "AccountInfoDialog";

    /// <summary>
    /// Works as a lock: eNone means free, eWorking means that an attempt is under way. Whoever sets
    /// eWorking must set eNone again in a finally block, or later attempts are refused.
    /// </summary>
    private StatusCode _authenticationStatus;
    /// <summary>
    /// Follows Auth.CurrentUser by way of AuthStateChanged. WebAuth raises that event before its
    /// sign-in task ends, so the new user is here by the time a callback hears of success.
    /// </summary>
    private HostedUser? _user;

    public HostedUser? User => _user;

    /// <summary>Nothing in the game depends on a sign-in here, so nobody counts as authenticated.</summary>
    public bool HasAuthenticatedUser => false;

    /// <summary>The end of the user's id, short enough to read out; empty without a user.</summary>
    public string ShortUserId => _user?.UserId is { } id ? id[Math.Max(0, id.Length - 8)..] : "";
    public StatusCode SocialAuthStatusCode { get; set; }

    /// <summary>
    /// The order matters: an anonymous user has an empty Email as well and would count as Google if
    /// that case came first. A user with an address falls through to Email.
    /// </summary>
    public AuthenticationType CurrentAuthType => _user switch
    {
        null => AuthenticationType.None,
        { IsAnonymous: true } => AuthenticationType.Anonymous,
        { Email.Length: 0 } => AuthenticationType.Google,
        _ => AuthenticationType.Email,
    };

    /// <summary>Always empty; the id is that of <see cref="User"/>.</summary>
    public override string GetUserID() => "";

    /// <summary>Does nothing, since the start has seen to it.</summary>
    public override void AuthenticateAnonymously() { }

    /// <summary>
    /// Contacts nobody; the result can be read at once from SocialAuthStatusCode.
    /// </summary>
    public override void SocialAuthenticate()
    {
        Log.Message("SocialAuthenticate: Social Authenticate");
        SocialAuthStatusCode = StatusCode.eNotSupported;
    }

    public void AuthenticateAnonymously(ServerResponse? callback) =>
        Begin(nameof(AuthenticateAnonymously), AuthenticationType.Anonymous, callback);
    public void AuthenticateWithEmail(ServerResponse? callback) =>
        Begin(nameof(AuthenticateWithEmail), AuthenticationType.Email, callback);
    public void AuthenticateWithGoogle(ServerResponse? callback) =>
        Begin(nameof(AuthenticateWithGoogle), AuthenticationType.Google, callback);
    public void CreateNewEmailUser(ServerResponse? callback) =>
        Begin(nameof(CreateNewEmailUser), AuthenticationType.Email, callback, isNewUser: true);

    /// <summary>The time that a grown-up takes over the form does not count towards the limit.</summary>
    public IEnumerator<Step> AuthenticateUser(AuthenticationType type, bool isNewUser, ServerResponse callback)
    {
        if (VerifyAuthenticateCall() is not { } auth)
        {
            callback(StatusCode.eCanceled, "Backend Manager Cannot Authenticate Anonymously. Requirements Not Met.");
            yield break;
        }

        // This outcome stands if the form goes away without being submitted, since then no request
        // is made and nothing replaces it.
        var outcome = new Outcome(StatusCode.eCanceled, $"Authenticate User: {type} Failed: The form was closed.");
        // No step is yielded between the check above and this line, so two attempts cannot both
        // find the way free.
        _authenticationStatus = StatusCode.eWorking;
        try
        {
            // Null stands for a request that has yet to be made, because email needs the form
            // first. The other types have their task at once, and an unsupported one is already
            // finished with eError.
            var request = type switch
            {
                AuthenticationType.Email => null,
                AuthenticationType.Anonymous => InternalAuthenticateAnonymously(auth),
                AuthenticationType.Google => InternalAuthenticateWithGoogle(),
                _ => Task.FromResult(new Outcome(StatusCode.eError, $"Authentication Failed: {type} is not supported.")),
            };
            if (request == null)
            {
                // Should the form submit twice, ??= keeps the first request and starts no second
                // one.
                yield return Step.Through(AskForEmail(isNewUser, (email, password) =>
                    request ??= isNewUser
                        ? InternalCreateEmailUser(auth, email, password)
                        : InternalAuthenticateWithEmail(auth, email, password)));
            }

            // The limit counts from here, after the form is gone. Running out of time ends the
            // wait but does not cancel the request.
            if (request != null)
                yield return Step.Through(Report(request, $"Authenticate User: {type} Failed: Server Timed Out!",
                    (status, message) => outcome = new(status, message)));
        }
        finally
        {
            // In a finally block, so the lock is also released when the request throws or the
            // iterator is disposed halfway.
            _authenticationStatus = StatusCode.eNone;
        }

        // Called after the lock is released, so the callback may begin another attempt itself.
        callback(outcome.Status, outcome.Message);
    }

    /// <summary>Without a form and without a report; <see cref="User"/> tells how it went.</summary>
    public IEnumerator<Step> AutoAuthenticateWithEmail(string email, string password)
    {
        if (VerifyAuthenticateCall() is not { } auth)
            yield break;

        _authenticationStatus = StatusCode.eWorking;
        try
        {
            // Waits for the task itself and not through Report, so kTimeOut does not apply, and
            // the outcome is dropped.
            yield return Step.After(InternalAuthenticateWithEmail(auth, email, password));
        }
        finally
        {
            _authenticationStatus = StatusCode.eNone;
        }
    }

    public void SignOutCurrentUser()
    {
        // Without a current user there is nothing to end, and WebAuth would raise StateChanged all
        // the same.
        if (Hosted?.Auth is { CurrentUser: not null } auth)
            auth.SignOut();
    }

    /// <summary>
    /// Ends when the dialog is gone, whether it was submitted or closed; only a submission calls
    /// submitted.
    /// </summary>
    private static IEnumerator<Step> AskForEmail(bool isNewUser, Action<string, string> submitted)
    {
        var (title, button) = isNewUser ? ("Create New User", "Create") : ("Sign in with your email", "Sign In");
        var dialogs = Managers.DialogManager;
        yield return Step.After(dialogs.ShowAsync<AcountInfo_Ctrl>(AccountDialog, "Dialog",
            form => form.SetData(title, button, "Email...", (email, password) =>
            {
                // Removing and submitting happen in one call, so the wait below cannot end between
                // them and miss the request.
                dialogs.Remove(AccountDialog);
                submitted(email, password);
            })));
        yield return Step.Until(() => !dialogs.IsActiveUI(AccountDialog));
    }

    /// <summary>
    /// HostedBackendException is an IOException and ends as eError. Exceptions of other kinds pass
    /// through and surface where Report takes the result.
    /// </summary>
    private static async Task<Outcome> Attempt(string what, Func<Task<string>> signIn)
    {
        try
        {
            return new(StatusCode.eSuccess, await signIn());
        }
        catch (OperationCanceledException)
        {
            return new(StatusCode.eCanceled, $"{what} was canceled.");
        }
        catch (IOException failure)
        {
            return new(StatusCode.eError, $"{what} encountered an error: {failure.Message}");
        }
    }

    private static Task<Outcome> InternalAuthenticateAnonymously(IHostedAuth auth) => Attempt("Anonymous sign-in", async () =>
    {
        var user = await auth.SignInAnonymously();
        Log.Message($"User signed in successfully: {user.DisplayName} ({user.UserId})");
        return $"User signed in successfully: {user.DisplayName} - {user.UserId}";
    });

    /// <summary>
    /// The task is already finished, so Report passes on eNotSupported without waiting for a
    /// server.
    /// </summary>
    private static Task<Outcome> InternalAuthenticateWithGoogle() =>
        Task.FromResult(new Outcome(StatusCode.eNotSupported, "Authentication with Google is currently not supported."));

    /// <summary>
    /// An empty address or password is answered with eError here, and no request is sent.
    /// </summary>
    private static Task<Outcome> InternalAuthenticateWithEmail(IHostedAuth auth, string email, string password) =>
        email.Length == 0 || password.Length == 0
            ? Task.FromResult(new Outcome(StatusCode.eError, "Email sign-in failed: no email credential could be made."))
            : Attempt("Credential sign-in", async () =>
            {
                var user = await auth.SignIn(email, password);
                return $"Email User signed in successfully: {user.DisplayName}, {user.UserId}";
            });

    /// <summary>
    /// The exception for an empty form is thrown inside Attempt, so it arrives as eError with "User
    /// creation encountered an error: An address and a password are needed."
    /// </summary>
    private static Task<Outcome> InternalCreateEmailUser(IHostedAuth auth, string email, string password) =>
        Attempt("User creation", async () =>
        {
            // The backend would take an empty form for the wish to be anonymous.
            if (email.Length == 0 || password.Length == 0)
                throw new HostedBackendException("An address and a password are needed.", 0);

            // The account must exist and be signed in first, since UpdateEmail works on the
            // current user.
            return await InternalUpdateUserEmail(auth, await auth.CreateUser(email, password), email);
        });

    /// <summary>
    /// A failed update is caught here and returned as text, so Attempt still reports eSuccess: the
    /// account has been made by then.
    /// </summary>
    private static async Task<string> InternalUpdateUserEmail(IHostedAuth auth, HostedUser user, string email)
    {
        try
        {
            await auth.UpdateEmail(email);
            return "New User Account was Created Successfully. UserId: " + user.UserId;
        }
        catch (Exception failure) when (failure is IOException or OperationCanceledException)
        {
            Log.Warning("UpdateEmail was not successful");
            return "New User Creation succeded, but email update failed.";
        }
    }

    /// <summary>
    /// Without a callback no sign-in is started, unlike GetData, which goes on reading.
    /// </summary>
    private void Begin(string operation, AuthenticationType type, ServerResponse? callback, bool isNewUser = false)
    {
        if (callback == null)
            Log.Error($"{operation} Error: callback cannont be null");
        else
            Run(AuthenticateUser(type, isNewUser, callback));
    }

    /// <summary>The way to sign in, if it is free.</summary>
    private IHostedAuth? VerifyAuthenticateCall()
    {
        if (!_active)
            return null;
        if (_authenticationStatus == StatusCode.eNone)
            return Hosted?.Auth;
        Log.Warning("Backend Manager is already attempting authentication.");
        return null;
    }

    private void AuthStateChanged(object? sender, EventArgs arguments)
    {
        // The former user is kept so that a sign-out can still be logged with its id.
        var (before, now) = (_user, Hosted?.Auth.CurrentUser);
        _user = now;
        // Compares references because HostedUser is a record, whose == compares values. A changed
        // email makes a new object and is logged as a sign-in. In the sign-out case before cannot
        // be null, or both would be null and the first case would apply.
        Log.Message(
            ReferenceEquals(before, now) ? now == null ? "Current User is null" : "Current User stayed the same: " + now.UserId :
            now == null ? "*** Signed out " + before!.UserId :
            $"*** Signed in {now.UserId}{(now.IsAnonymous ? "Anonymously" : "")}");
    }
}
