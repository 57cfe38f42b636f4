namespace Pelmora.WorldProps.Rides;

/// <summary>Turns a Ferris wheel, whose lamps change colour with each other.</summary>
public sealed class FerrisWheelController : Component
{
    private const float FlashSeconds = 0.5f;

    /// <summary>In degrees a second.</summary>
    public float RotationSpeed { get; set; } = 12;

    /// <summary>Turns about its own y axis.</summary>
    public required Node Frame { get; set; }

    /// <summary>Its second and third material are the lamps.</summary>
    public required Drawable FrameRenderer { get; set; }

    protected override void OnStart() => Run(FlashLightsRoutine());

    protected override void Update() =>
        Frame.LocalRotation = Quaternion.Normalize(Frame.LocalRotation * Angles.Turn(0, RotationSpeed * Clock.DeltaSeconds, 0));

    private IEnumerator<Step> FlashLightsRoutine()
    {
        Material[] materials = [.. FrameRenderer.Materials];
        FrameRenderer.Materials = materials;
        while (true)
        {
            yield return Step.Seconds(FlashSeconds);
            (materials[1], materials[2]) = (materials[2], materials[1]);
        }
    }
}

/// <summary>A gondola, which stays upright however its wheel turns.</summary>
public sealed class FerrisWheelSeat : Component
{
    /// <summary>Stays to its left.</summary>
    public required Node LookTarget { get; set; }

    protected override void LateUpdate()
    {
        var right = (Node.Position - LookTarget.Position).Level.Direction;
        if (right != Vector3.Zero)
            Node.Rotation = Angles.Facing(Vector3.Cross(right, Vector3.UnitY), Vector3.UnitY);
    }
}
