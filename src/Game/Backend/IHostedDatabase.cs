namespace Pelmora.Backend;

/// <summary>Keeps texts outside this computer, by paths such as "USERS/12/ADMIN". Failures are exceptions of the tasks.</summary>
public interface IHostedDatabase
{
    /// <summary>None while nobody is signed in.</summary>
    string? UserId { get; }

    /// <summary>Empty when there is nothing.</summary>
    Task<string> Read(string path);
    Task Write(string path, string json);
}
