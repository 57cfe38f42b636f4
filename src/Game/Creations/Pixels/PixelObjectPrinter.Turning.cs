using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Creations.Pixels;

// The finished figure sways until a finger turns it. Beyond an angle it resists, as if held by a rubber band.
public sealed partial class PixelObjectPrinter
{
    private const float FreeDegrees = 40;
    private const float FarthestDegrees = 80;

    private bool _isDragging;

    /// <summary>Where the figure can be taken hold of.</summary>
    public required PointerEvents EventTrigger { get; set; }

    /// <summary>How many times in a second it turns from one side to the other.</summary>
    public float RotationSpeed { get; set; } = 0.1f;
    public float RotationAngle { get; set; } = 25;

    /// <summary>From -180 to 180.</summary>
    private float Yaw => Angles.Difference(0, ObjectPosition.WorldAngles.Y);

    public void OnDragStart() => _isDragging = !_isPrinting;
    public void OnDragEnd() => _isDragging = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (!_isDragging)
            return;
        Tween.Kill(RotateTag);
        var (yaw, turn) = (Yaw, -Math.Clamp(pointer.Movement.X / 10, -FreeDegrees, FreeDegrees));
        var give = yaw * turn > 0 ? MathF.Min((FarthestDegrees - MathF.Abs(yaw)) / (FarthestDegrees - FreeDegrees), 1) : 1;
        SetObjectRotation(Angles.Full(Math.Clamp(yaw + give * give * give * turn, -FarthestDegrees, FarthestDegrees)));
    }

    /// <param name="yaw">from 0 to 360</param>
    public void SetObjectRotation(float yaw)
    {
        ObjectPosition.WorldAngles = new(0, yaw, 0);
        var shadowYaw = yaw > 180 ? 360 - yaw : yaw;
        ShadowImage.Node.WorldAngles = new(0, shadowYaw, shadowYaw / 10);
    }

    protected override void OnStart()
    {
        Listen(EventTrigger.Drag, OnDrag);
        Listen(EventTrigger.BeginDrag, OnDragStart);
        Listen(EventTrigger.EndDrag, OnDragEnd);
    }

    protected override void Update()
    {
        var yaw = Yaw;
        if (_isDragging || _isPrinting || MathF.Abs(yaw) <= FreeDegrees)
            return;
        var pull = (MathF.CopySign(FreeDegrees, yaw) - yaw) / FreeDegrees;
        SetObjectRotation(Angles.Full(yaw + pull * Clock.DeltaSeconds * 10));
    }

    private void Sway()
    {
        var sway = Tween.CreateSet(RotateTag);
        AddSway(sway.AddTrack(0), ObjectPosition, new(0, RotationAngle, 0), new(0, 360, 0));
        AddSway(sway.AddTrack(1), ShadowImage.Node, new(0, RotationAngle, RotationAngle / 10), new(0, 360, 360));
        sway.Play();
    }

    /// <param name="home">Angles read back as 0 to 360, so the way home from a negative one leads up to a full turn.</param>
    private void AddSway(KivTween.Track track, Node node, Vector3 side, Vector3 home)
    {
        track.AddLocalRotateTo(node, side, 0.5f / RotationSpeed, EaseType.Linear);
        track.AddLocalRotateTo(node, -side, 1 / RotationSpeed, EaseType.Linear);
        track.AddLocalRotateTo(node, home, 1 / RotationSpeed, EaseType.Linear);
        track.Loop();
    }
}
