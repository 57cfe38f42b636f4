/*
 * Blends two directional lights by camera height, turns particles off on one platform, and
 * measures the frame rate to decide whether the second light stays on. The blend keeps writing the
 * second light's colour and strength, while the measurement alone switches it on or off.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.World;

/// <summary>The two lights of the world change with the camera's height. A slow computer does without the second.</summary>
public sealed class WorldLight(WorldEnvironment world)
{
    private const int MeasuredFrames = 30;
    private const float LeastFramesPerSecond = 35;

    public void UpdateLighting()
    {
        var y = world.CameraPosition.Y;
        // Space blends in from 3 above LoadSpaceHeight (share 0) to 20 above it (share 1). The
        // cave share grows downwards, from 0 at LoadCaveHeight + 3 to 1 at 8 below it. Lowest
        // down, the neighborhood settings apply in full.
        var (settings, share) = y > world.LoadSpaceHeight ? (world.SpaceLightingSettings, (y - (world.LoadSpaceHeight + 3)) / 17)
            : y > world.LoadNeighborhoodHeight ? (world.CaveLightingSettings, (world.LoadCaveHeight + 3 - y) / 11)
            : (world.NeighborhoodLightingSettings, 1);
        // Outside those stretches the quotient leaves 0 to 1, and Lerp would overshoot the
        // settings.
        share = Math.Clamp(share, 0, 1);
        world.DirectionalLight1.Color = Color.Lerp(world.DefaultLightingSettings.Color1, settings.Color1, share);
        world.DirectionalLight1.Strength = float.Lerp(world.DefaultLightingSettings.Intensity1, settings.Intensity1, share);
        world.DirectionalLight2.Color = Color.Lerp(world.DefaultLightingSettings.Color2, settings.Color2, share);
        world.DirectionalLight2.Strength = float.Lerp(world.DefaultLightingSettings.Intensity2, settings.Intensity2, share);
    }

    public void DisableParticlesForLowEnd()
    {
        if (ManagerDirector.CurrentPlatform != Platform.Amazon)
            return;
        var all = world.Node.Scene.Roots.SelectMany(root => root.SelfAndDescendants()).SelectMany(
            node => node.Components.OfType<Particles>());
        foreach (var particles in all.Except(world.AmazonParticlesToNotDisable).ToArray())
            particles.Enabled = false;
    }

    public IEnumerator<Step> CheckForLowPerformanceRoutine()
    {
        yield return Step.Seconds(1);
        // The game's clock always steps by the same time, so only the window tells how slow the computer is.
        var seconds = 0f;
        for (var i = 0; i < MeasuredFrames; i++)
        {
            yield return Step.NextFrame;
            // Adding up frame times lets slow frames weigh more: 30 frames at 30 per second make 1
            // second, so 30 < 35 counts as low.
            seconds += 1 / FrameRate.Current.PerSecond;
        }

        var isLowEnd = MeasuredFrames / seconds < LeastFramesPerSecond;
        (Managers.SaveManager.DeviceSave.IsLowEndDevice, world.DirectionalLight2.Enabled) = (isLowEnd, !isLowEnd);
    }
}
