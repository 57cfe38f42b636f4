using Pelmora.Engine.Platform;

namespace Pelmora.Presentation.Cameras;

/// <summary>Shakes a camera when it is asked to, or whenever the child touches the screen.</summary>
public sealed class CameraShakeUtil : Component, ICameraShake
{
    public enum ShakeActivateType
    {
        Custom,
        AnyTouch,
        AnyTap,
    }

    private Camera? _camera;

    /// <summary>How far the shakes of this component hold the camera from its place.</summary>
    private Vector3 _offset;

    /// <summary>None is the first in the scene.</summary>
    public Camera? CameraToShake { get; set; }
    public ShakeActivateType ActivateOn { get; set; }
    public bool Vibrate { get; set; }
    public float Intensity { get; set; }

    /// <summary>How many times it moves in a tenth of a second.</summary>
    public float Frequency { get; set; }

    /// <summary>In seconds.</summary>
    public float Durration { get; set; }

    /// <summary>A shake looks as strong through any lens.</summary>
    private float Scale => _camera!.IsOrthographic ? _camera.Size / 20 : 10 / _camera.FieldOfView;

    public void Shake()
    {
        _camera ??= CameraToShake ?? SceneTree.Current.Find<Camera>();
        if (!_camera.Exists())
            return;
        Log.Message("Shake it");
        var shake = Tween.CreateSet("Shake");
        var track = shake.AddTrack(0);
        var from = Vector3.Zero;
        foreach (var (to, seconds) in ShakePath.Plan(Durration, Frequency, new Vector3(1, 1, 0) * Intensity * Scale))
        {
            // Only differences are added, since the camera may move by itself, and another shake may be under way.
            var (start, last) = (from, from);
            track.AddStepFunction(
                share =>
                {
                    var now = Vector3.Lerp(start, to, share);
                    Move(now - last);
                    last = now;
                },
                seconds,
                EaseType.Linear);
            from = to;
        }

        shake.Play();
        if (Vibrate)
            Device.Current.Vibrate();
    }

    protected override void OnStart()
    {
        if (ActivateOn == ShakeActivateType.AnyTouch)
            Listen(Managers.InputManager.Downs, OnTouch);
        if (ActivateOn == ShakeActivateType.AnyTap)
            Listen(Managers.InputManager.Taps, OnTouch);
    }

    protected override void OnDestroyed() => Move(-_offset);

    private void OnTouch(Vector2 position) => Shake();

    private void Move(Vector3 way)
    {
        if (!_camera.Exists())
            return;
        _camera.Node.Position += way;
        _offset += way;
    }
}
