namespace Pelmora.Save;

/// <summary>What the game needs to be allowed. Saves hold the numbers.</summary>
public enum PermissionType
{
    CAMERA,
    MICROPHONE,
    PHOTOLIB,
    LOCALNOTIFICATION,
}

public enum PermissionState
{
    NOT_ASKED,
    GRANTED,
    DENIED,
    PROVISIONAL,
    EPHEMERAL,
}

/// <summary>How a permission was answered.</summary>
public sealed class PermissionSetting
{
    public PermissionType Permission;
    public PermissionState State;
}
