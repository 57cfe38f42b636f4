namespace Pelmora.Presentation.Motion;

/// <summary>Goes softly after another node.</summary>
public sealed class TransformFollower : Component
{
    private readonly DampenedVector3 _place = new();

    public Node? Target { get; set; }

    /// <summary>About how long it takes to arrive, in seconds.</summary>
    public float SmoothTime { get; set; } = 0.1f;

    protected override void Update()
    {
        if (!Target.Exists())
            return;
        (_place.CurrentValue, _place.SmoothTime) = (Node.Position, SmoothTime);
        Node.Position = _place.Update(Target.Position);
    }
}
