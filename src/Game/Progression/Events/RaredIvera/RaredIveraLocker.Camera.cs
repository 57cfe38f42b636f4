using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.RaredIvera;

// The locker also leads the eye. All places are those of the world, and the camera looks along -z.
public sealed partial class RaredIveraLocker
{
    private const float CameraDelaySeconds = 0.15f;
    private const float CameraSeconds = 0.5f;

    private FrameTask? _pan;

    public required Camera Camera { get; set; }

    /// <summary>How a pan goes, from 0 to 1.</summary>
    public Curve AnimationCurve { get; set; } = Curve.EaseInOut;

    /// <summary>Brings what the camera is to look at out from among the rest.</summary>
    public required ClipPlayer Room { get; set; }

    /// <summary>To the water bottle, beside the locker.</summary>
    public void FrameWaterBottle()
    {
        Room.Play("bottle");
        Run(PanCameraXRoutine(25));
        Run(PanCameraYRoutine(-10));
        Run(PanCameraZRoutine(250));
        Run(RotateCameraYRoutine(200));
    }

    public IEnumerator<Step> PanCameraXRoutine(float target) =>
        Move(() => Camera.Node.Position.X, target, x => Camera.Node.Position = Camera.Node.Position with { X = x });

    public IEnumerator<Step> PanCameraYRoutine(float target) =>
        Move(() => Camera.Node.Position.Y, target, y => Camera.Node.Position = Camera.Node.Position with { Y = y });

    public IEnumerator<Step> PanCameraZRoutine(float target) =>
        Move(() => Camera.Node.Position.Z, target, z => Camera.Node.Position = Camera.Node.Position with { Z = z });

    public IEnumerator<Step> RotateCameraYRoutine(float target) =>
        Move(() => Camera.Node.LocalAngles.Y, target, y => Camera.Node.LocalAngles = Camera.Node.LocalAngles with { Y = y });

    /// <summary>Only one at a time moves the camera to a side: opening and closing take turns.</summary>
    private FrameTask PanCameraX(float target)
    {
        _pan?.Stop();
        return _pan = Run(PanCameraXRoutine(target));
    }

    private IEnumerator<Step> Move(Func<float> read, float target, Action<float> show)
    {
        yield return Step.Seconds(CameraDelaySeconds);
        var start = read();
        for (var elapsed = 0f; elapsed < CameraSeconds; elapsed += Clock.DeltaSeconds)
        {
            show(start + (target - start) * Math.Clamp(AnimationCurve.At(elapsed / CameraSeconds), 0, 1));
            yield return Step.NextFrame;
        }

        show(target);
    }
}
