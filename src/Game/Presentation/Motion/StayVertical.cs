namespace Pelmora.Presentation.Motion;

/// <summary>Keeps a node upright, however its parent turns.</summary>
public sealed class StayVertical : Component
{
    protected override void LateUpdate() => Node.Rotation = Quaternion.Identity;
}
