namespace Pelmora.World.Overworld;

/// <summary>
/// A flight passes so close by the earth that what the child carries would be behind it. A second camera draws that in front of
/// all else.
/// </summary>
public sealed class CarriedView : Component
{
    /// <summary>The camera that flies.</summary>
    public required Camera Eye { get; set; }

    private Camera View => field ??= Node.Find<Camera>()!;

    protected override void LateUpdate()
    {
        var carried = WorldEnvironment.S_World_Environment is { IsFlying: true, CurrentObject: { IsDestroyed: false } thing }
            ? thing.MoveTarget
            : null;
        (View.Subject, View.FieldOfView, View.Enabled) = (carried, Eye.FieldOfView, carried != null);
    }
}
