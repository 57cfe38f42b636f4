/*
 * Turns the parts of a satellite by the distance dragged, within a range of degrees for the
 * antenna and one for the panels, while a whirr sounds from StartDrag until the fade that EndDrag
 * starts has run out.
 */
namespace Pelmora.WorldProps.Space;

/// <summary>A drag to the side turns its antenna, a drag up or down its panels.</summary>
public sealed class SpaceSatellite : Touchable
{
    private static readonly SoundId Whirr = "Space_Satellite_Positioning";

    private FrameTask? _fading;

    public required Node Antenna { get; set; }
    public Vector2 AntennaRotationRange { get; set; }
    public required IReadOnlyList<Node> SolarPanels { get; set; }
    public Vector2 SolarPanelsRotationRange { get; set; }

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        // A fade left over from the drag before would turn down and stop the new whirr.
        _fading?.Stop();
        Managers.SoundManager.StopSounds(Whirr);
        this.PlayOwnSound(Whirr);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        var (antenna, panels) = (Antenna.LocalAngles, SolarPanels[0].LocalAngles);
        Antenna.LocalAngles = antenna with { Z = Turned(antenna.Z, delta.X, AntennaRotationRange) };
        panels.X = Turned(panels.X, -delta.Y, SolarPanelsRotationRange);
        for (var i = 0; i < SolarPanels.Count; i++)
            SolarPanels[i].LocalAngles = panels;
    }

    public override void EndDrag(Vector2 position)
    {
        base.EndDrag(position);
        _fading = Run(FadeOutSound());
    }

    /// <summary>
    /// Reads the angle as signed, so 350 counts as -10: moved by 5 within -45 to 45 it gives -5. A
    /// range.X above range.Y makes Math.Clamp throw.
    /// </summary>
    private static float Turned(float degrees, float by, Vector2 range) =>
        Math.Clamp(Angles.Difference(0, degrees) + by, range.X, range.Y);

    private static IEnumerator<Step> FadeOutSound()
    {
        yield return Step.Through(Gradually.Over(0.25f, share => Managers.SoundManager.AdjustVolume(Whirr, 1 - share)));
        Managers.SoundManager.StopSounds(Whirr);
    }
}
