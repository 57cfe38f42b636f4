namespace Pelmora.Backend;

/// <summary>Signs the grown-ups in.</summary>
public sealed class AccountManager : ManagerBase
{
    /// <summary>The accounts are closed for repairs just now.</summary>
    public bool InMaintenanceWindow { get; set; }
    public bool IsCredentialAuthenticated { get; set; }

    /// <summary>The e-mail address of the account is confirmed.</summary>
    public bool IsUserVerified { get; set; }

    public void Logout() => IsCredentialAuthenticated = false;
}
