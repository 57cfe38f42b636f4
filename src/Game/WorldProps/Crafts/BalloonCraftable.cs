namespace Pelmora.WorldProps.Crafts;

/// <summary>The child's hot-air balloon, on a rope that stretches.</summary>
public sealed class BalloonCraftable : WindCraftable
{
    private float _startRopeDistance = 1;

    /// <summary>The lower end of the rope, which turns and stretches with it.</summary>
    public Node? RopeRotation { get; set; }

    /// <summary>Where the rope reaches to.</summary>
    public Node? RopePosition { get; set; }

    protected override SoundId DragSound => "Craftable_Hot_Air_Balloon_Movement";
    protected override string FadeTag => "balloon_fade";

    protected override void OnCreated()
    {
        base.OnCreated();
        if (RopeRotation != null && RopePosition != null)
            _startRopeDistance = Vector3.Distance(RopeRotation.Position, RopePosition.Position);
    }

    protected override void Update()
    {
        if (!IsDragging)
            Node.Position += (StartPosition + FloatDistance * Wind - Node.Position) * Math.Clamp(Clock.DeltaSeconds * 0.5f, 0, 1);
        if (RopeRotation == null || RopePosition == null)
            return;
        var way = RopePosition.Position - RopeRotation.Position;
        RopeRotation.Rotation = Quaternion.Normalize(Angles.Between(RopeRotation.Up, way) * RopeRotation.Rotation);
        RopeRotation.LocalScale = new(1, way.Length() / MathF.Max(_startRopeDistance, 1e-5f), 1);
    }
}
