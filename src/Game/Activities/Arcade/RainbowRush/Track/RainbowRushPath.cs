namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>One way through a section, and what follows at its end.</summary>
public sealed class RainbowRushPath
{
    public required Node AttachPoint { get; set; }
    public BezierTrack? Path { get; set; }
    public float TotalLength => Path?.TotalLength ?? 0;

    /// <summary>Whatever is put here lies down just where this one ends.</summary>
    public RainbowRushBaseSlideSection? NextSection
    {
        get => field.Exists() ? field : null;
        set
        {
            field = value;
            if (value == null)
                return;
            value.Node.SetParent(AttachPoint, keepWorldPlace: false);
            (value.Node.LocalPosition, value.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        }
    }

    public Vector3 GetPosition(float distance) => Path?.GetPosition(distance) ?? Vector3.Zero;
}
