namespace Pelmora.GardenAr.Tracking;

/// <summary>The light of the room, as far as it could be told in a frame.</summary>
/// <param name="AverageBrightness">1 is a clear morning.</param>
/// <param name="AverageColorTemperature">In kelvin.</param>
public readonly record struct ARLightEstimation(
    float? AverageBrightness = null, float? AverageColorTemperature = null, Color? ColorCorrection = null);

/// <summary>
/// Sees the room, and tells in each frame how light it is. The room is a toy one: the day comes in at its window, and clouds
/// pass by. While it works, the session tracks.
/// </summary>
public sealed class ARCameraManager : Component
{
    /// <summary>How much light the clouds take away.</summary>
    public float CloudShade { get; set; } = 0.1f;
    public float CloudSeconds { get; set; } = 24;
    public float Brightness { get; set; } = 1;

    /// <summary>In kelvin.</summary>
    public float Temperature { get; set; } = 6200;

    public Listeners<Action<ARLightEstimation>> FrameReceived { get; } = new();

    protected override void OnEnabled() => ARSession.Current.State = ARSessionState.SessionTracking;

    protected override void OnDisabled() => ARSession.Current.State = ARSessionState.Ready;

    protected override void Update()
    {
        var cloud = (1 - MathF.Cos((float)(Clock.Seconds / CloudSeconds % 1) * MathF.Tau)) / 2;
        FrameReceived.Tell(new ARLightEstimation(Brightness - CloudShade * cloud, Temperature + 900 * cloud));
    }
}
