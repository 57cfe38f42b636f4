namespace Pelmora.Presentation.Motion;

/// <summary>For trying out a floor: the walker beside it goes after a node, wherever that is put.</summary>
public sealed class TestAgent : Component
{
    public required Node Target { get; set; }

    protected override void Update() => Find<FloorWalker>()?.GoTo(Target.Position);
}
