/*
 * Blends both lights between the default settings and those of the region at the camera's height,
 * using the same height limits by which districts are chosen. Two separate checks lighten the
 * load: one turns off particles on a single platform, the other measures the frame rate and
 * switches the second light. The blend keeps setting that light's colour and strength even while
 * it is off.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.World;

// The two lights change with the camera's height. A slow computer does without the second.
public sealed partial class WorldEnvironment
{
    private const int MeasuredFrames = 30;
    private const float LeastFramesPerSecond = 35;

    public required Light DirectionalLight1 { get; set; }
    public required Light DirectionalLight2 { get; set; }
    public required SceneLightingSettings DefaultLightingSettings { get; set; }
    public required SceneLightingSettings CaveLightingSettings { get; set; }
    public required SceneLightingSettings NeighborhoodLightingSettings { get; set; }
    public required SceneLightingSettings SpaceLightingSettings { get; set; }
    public IReadOnlyList<Particles> AmazonParticlesToNotDisable { get; set; } = [];

    private void UpdateLighting()
    {
        var y = CameraPosition.Y;
        // With the default heights, space light grows from 0 at 113 to 1 at 130, and cave light
        // from 0 at -3 to 1 at -14. In between, the cave share is negative, so the clamp below
        // leaves the default light.
        var (settings, share) = y > LoadSpaceHeight ? (SpaceLightingSettings, (y - (LoadSpaceHeight + 3)) / 17)
            : y > LoadNeighborhoodHeight ? (CaveLightingSettings, (LoadCaveHeight + 3 - y) / 11)
            : (NeighborhoodLightingSettings, 1);
        share = Math.Clamp(share, 0, 1);
        DirectionalLight1.Color = Color.Lerp(DefaultLightingSettings.Color1, settings.Color1, share);
        DirectionalLight1.Strength = float.Lerp(DefaultLightingSettings.Intensity1, settings.Intensity1, share);
        DirectionalLight2.Color = Color.Lerp(DefaultLightingSettings.Color2, settings.Color2, share);
        DirectionalLight2.Strength = float.Lerp(DefaultLightingSettings.Intensity2, settings.Intensity2, share);
    }

    private void DisableParticlesForLowEnd()
    {
        if (ManagerDirector.CurrentPlatform != Platform.Amazon)
            return;
        var all = Node.Scene.Roots.SelectMany(root => root.SelfAndDescendants()).SelectMany(node => node.Components.OfType<Particles>());
        // Only the base scene is searched; with an empty exception list, all its particles stop.
        foreach (var particles in all.Except(AmazonParticlesToNotDisable).ToArray())
            particles.Enabled = false;
    }

    private IEnumerator<Step> CheckForLowPerformanceRoutine()
    {
        yield return Step.Seconds(1);
        // The game's own steps are all of one length; it is the window that tells.
        var seconds = 0f;
        for (var i = 0; i < MeasuredFrames; i++)
        {
            yield return Step.NextFrame;
            // Adding durations lets slow frames weigh more: 15 at 60 and 15 at 20 per second take
            // 1 second, which gives 30, not 40.
            seconds += 1 / FrameRate.Current.PerSecond;
        }

        var isLowEnd = MeasuredFrames / seconds < LeastFramesPerSecond;
        (Managers.SaveManager.DeviceSave.IsLowEndDevice, DirectionalLight2.Enabled) = (isLowEnd, !isLowEnd);
    }
}
