/*
 * Stands in for the hosted backend with only a database and an anonymous sign-in. Config,
 * functions and events are null, and the other account calls throw, so a test that strays into
 * them fails at once.
 */
namespace Pelmora.Testing;

/// <summary>A hosted backend without a network: it has the database that it is given, and everybody is the user "12".</summary>
public sealed class DatabaseOnly(IHostedDatabase database) : IHostedBackend, IHostedAuth
{
    public event EventHandler? StateChanged;

    public string? Problem => null;
    public IHostedAuth Auth => this;
    public IHostedDatabase? Database => database;
    public IHostedConfig? Config => null;
    public IHostedFunctions? Functions => null;
    public IHostedEvents? Events => null;
    public HostedUser? CurrentUser { get; private set; }

    public Task<HostedUser> SignInAnonymously()
    {
        // The user is set before the event is raised, so that listeners already find it; the task
        // returned is complete.
        CurrentUser = new("12", IsAnonymous: true);
        StateChanged?.Invoke(this, EventArgs.Empty);
        return Task.FromResult(CurrentUser);
    }

    public Task<HostedUser> SignIn(string email, string password) => throw new NotSupportedException();
    public Task<HostedUser> CreateUser(string email, string password) => throw new NotSupportedException();
    public Task UpdateEmail(string email) => throw new NotSupportedException();
    public void SignOut() => throw new NotSupportedException();
}
