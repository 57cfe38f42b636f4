/*
 * Sets out what a backend must offer, a user id and two ways to sign in, and the status codes that
 * a ServerResponse callback receives with a message.
 */
namespace Pelmora.Backend;

/// <summary>What a grown-up's account keeps outside this computer.</summary>
public abstract class BackendManager : ManagerBase
{
    public enum StatusCode
    {
        eNone,
        eWorking,
        eSuccess,
        eError,
        eCanceled,
        eNotSupported,
    }

    public abstract string GetUserID();
    public abstract void AuthenticateAnonymously();
    public abstract void SocialAuthenticate();
}

public delegate void ServerResponse(BackendManager.StatusCode status, string message);
