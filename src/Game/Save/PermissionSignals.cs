namespace Pelmora.Save;

/// <summary>How a grown-up has answered our own question, and that of the system.</summary>
public static class PermissionSignals
{
    extension(SignalType)
    {
        public static SignalType<PermissionType> PermissionAskGranted => new();
        public static SignalType<PermissionType> PermissionAskDenied => new();
        public static SignalType<PermissionType> PermissionGranted => new();
        public static SignalType<PermissionType> PermissionDenied => new();
    }
}
