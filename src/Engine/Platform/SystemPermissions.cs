using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

public enum PermissionAnswer
{
    /// <summary>Refused, and the system will not ask again.</summary>
    Denied,
    Granted,
    ShouldAsk,
}

/// <summary>The names of what may be asked for.</summary>
public static class AndroidPermissions
{
    public const string Camera = "android.permission.CAMERA";
    public const string RecordAudio = "android.permission.RECORD_AUDIO";
    public const string WriteExternalStorage = "android.permission.WRITE_EXTERNAL_STORAGE";
    public const string PostNotifications = "android.permission.POST_NOTIFICATIONS";
}

/// <summary>What the system allows the game, by the names of <see cref="AndroidPermissions"/>.</summary>
public interface ISystemPermissions
{
    PermissionAnswer Check(string permission);

    /// <summary>A request would make the system put a question of its own.</summary>
    bool HasQuestion(string permission);

    /// <summary>The game goes on while the system asks; without a question the answer comes inside the call.</summary>
    void Request(string permission, Action<bool> answered);

    /// <summary>Takes back what nobody but the game itself has granted. What the system guards, its settings change.</summary>
    void Withdraw(string permission);

    /// <summary>False where the system has no page for it.</summary>
    bool OpenSettings();
}

/// <summary>The permissions of this game; a test may put its own here.</summary>
public sealed class SystemPermissions
{
    private ISystemPermissions _permissions = new DesktopPermissions();

    public static ISystemPermissions Current
    {
        get => App.Current.Get<SystemPermissions>()._permissions;
        set => App.Current.Get<SystemPermissions>()._permissions = value;
    }
}
