using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>
/// Chases the runner: it swings out in turns, looks wider the faster it goes, and glides closer when the pet has come to rest.
/// </summary>
public sealed class RainbowRushCamera : Component
{
    private const float WidestSwing = 5;
    private const float LooseSideways = 0.5f;

    private Vector3 _smoothCameraFollowPosition;
    private float _baseFOV;

    /// <summary>Hangs on the rig, which is what moves.</summary>
    public required Camera Camera { get; set; }
    public required RainbowRushCharacter Character { get; set; }

    /// <summary>Where the camera wants to be, below the runner.</summary>
    public required Node CameraPosition { get; set; }
    public required Node CameraEndPosition { get; set; }

    /// <summary>What it looks at, for the most part.</summary>
    public required Node PetPosition { get; set; }
    public required Node CameraFollowPosition { get; set; }

    /// <summary>Added to the way it looks, to see what is coming.</summary>
    public Vector3 CameraForwardOffset { get; set; }

    private Node Rig => Camera.Node.Parent!;

    public void Reset()
    {
        Rig.Position = _smoothCameraFollowPosition = CameraPosition.Position;
        Face(PetPosition.Position - Rig.Position + CameraForwardOffset);
    }

    /// <param name="direction">By how many degrees the pet has turned in this frame.</param>
    public void FollowUpdate(float direction)
    {
        var anchor = CameraPosition.LocalPosition;
        var swing = Approach(anchor.X, -2 * direction, 2);
        CameraPosition.LocalPosition = anchor with { X = Approach(anchor.X, Math.Clamp(swing, -WidestSwing, WidestSwing), 8) };

        var way = CameraPosition.Position - _smoothCameraFollowPosition;
        var along = Vector3.Dot(way, Rig.Forward) * Rig.Forward;
        var aside = way - along;
        if (aside.Length() is > LooseSideways and var length)
            aside *= (LooseSideways + (length - LooseSideways) * Math.Clamp(Clock.DeltaSeconds, 0, 1)) / length;
        _smoothCameraFollowPosition = Approach(_smoothCameraFollowPosition + along + aside, CameraPosition.Position, 3);
    }

    /// <summary>Comes closer, frame by frame, to a pet that has stopped.</summary>
    public void PullIn() => _smoothCameraFollowPosition = Approach(_smoothCameraFollowPosition, CameraEndPosition.Position, 1);

    /// <summary>Whether the finger or the mouse is on a button or the like.</summary>
    public static bool IsOverUI() =>
        PointerRouter.Current.Find(InputState.Current.Pointer) is { IsInterface: true };

    protected override void OnCreated()
    {
        var anchor = CameraPosition.LocalPosition;
        anchor.Y = Math.Clamp(anchor.Y, 0, 7);
        if (anchor != Vector3.Zero)
            anchor *= Math.Clamp(anchor.Length(), 10, 50) / anchor.Length();
        CameraPosition.LocalPosition = anchor;
        CameraForwardOffset = CameraForwardOffset with { Y = Math.Clamp(CameraForwardOffset.Y, -5, 5) };
        _baseFOV = Camera.FieldOfView = Math.Clamp(Camera.FieldOfView, 10, 50);
        _smoothCameraFollowPosition = CameraPosition.Position;
    }

    protected override void LateUpdate()
    {
        var (pet, ahead) = (PetPosition.Position - Rig.Position, CameraFollowPosition.Position - Rig.Position);
        var target = pet + (ahead - pet) * new Vector3(0.2f, 0.1f, 0.2f) + CameraForwardOffset;
        Rig.Position = Approach(Rig.Position, _smoothCameraFollowPosition, 10);
        Face(Approach(Rig.Forward, target, 10));
        var speedShare = Math.Clamp(Character.CurrentSpeed / Character.Speed, 0, 1);
        Camera.FieldOfView = Approach(Camera.FieldOfView, float.Lerp(_baseFOV / 3, _baseFOV, speedShare), 10);
    }

    private static float Approach(float from, float to, float perSecond) =>
        float.Lerp(from, to, Math.Clamp(perSecond * Clock.DeltaSeconds, 0, 1));
    private static Vector3 Approach(Vector3 from, Vector3 to, float perSecond) =>
        Vector3.Lerp(from, to, Math.Clamp(perSecond * Clock.DeltaSeconds, 0, 1));

    private void Face(Vector3 forward)
    {
        if (forward.LengthSquared() > 1e-6f)
            Rig.Rotation = Angles.Facing(forward, Vector3.UnitY);
    }
}
