/*
 * Lets the cart do its own update, then eases the handle towards its lowered or its unturned
 * rotation.
 */
namespace Pelmora.WorldProps.Rides;

/// <summary>A cart whose handle comes down while it is pulled.</summary>
public sealed class WagonController : PullAlongController
{
    private const float HandleRate = 5;

    private static readonly Quaternion Lowered = Angles.Turn(0, 0, 100);

    public Node? HandleObject { get; set; }

    protected override void Update()
    {
        base.Update();
        // Without a handle the right side is not evaluated, so HandleObject is not null there.
        HandleObject?.LocalRotation =
            Quaternion.Lerp(HandleObject.LocalRotation, IsDragging ? Lowered : Quaternion.Identity,
                MathF.Min(HandleRate * Clock.DeltaSeconds, 1));
    }
}
