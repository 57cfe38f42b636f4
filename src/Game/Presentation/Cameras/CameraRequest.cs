using Pelmora.Engine.Platform;

namespace Pelmora.Presentation.Cameras;

/// <summary>What a screen asks of the computer's cameras, and on which devices it asks for that.</summary>
public sealed record CameraRequest
{
    public PlatformKind Platform { get; set; } = PlatformKind.IPhone;

    /// <summary>A part of the device's model name, in any letters; empty for all models.</summary>
    public string PlatformID { get; set; } = "";

    /// <summary>In megabytes.</summary>
    public int MinSystemMemory { get; set; }
    public bool PreferFrontCamera { get; set; } = true;

    /// <summary>Only told in the log: nothing is chosen by it.</summary>
    public string? PreferCameraVendor { get; set; }
    public int Width { get; set; } = 1280;
    public int Height { get; set; } = 720;
    public int Fps { get; set; } = 30;

    public bool FitsThisDevice => Platform == PlatformText.Current && MinSystemMemory <= Device.Current.MemoryMegabytes
        && Device.Current.Model.Contains(PlatformID, StringComparison.OrdinalIgnoreCase);

    public override string ToString() =>
        $"[CameraRequest: Platform: {Platform}, PlatformID: {PlatformID}, minSystemMemory: {MinSystemMemory}, " +
        $"preferFrontCamera: {PreferFrontCamera}, preferCameraVendor: {PreferCameraVendor}, width: {Width}, height: {Height}, fps: {Fps}]";
}
