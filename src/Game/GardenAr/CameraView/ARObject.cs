namespace Pelmora.GardenAr.CameraView;

/// <summary>Marks what a touch may choose.</summary>
public sealed class ARObject : Component;
