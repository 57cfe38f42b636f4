namespace Pelmora.Drawing.Library;

internal static class LibraryMessage
{
    /// <summary>Says that a library did not open, and leads back.</summary>
    public static void ShowFailure(string library) => GenericMessage_Ctrl.Show(
        "Sorry!", $"The {library} Library was not able to load. Please try connecting to WiFi and restarting your game.",
        () => Managers.LocationManager.GoTo("ColoringMap"));
}
