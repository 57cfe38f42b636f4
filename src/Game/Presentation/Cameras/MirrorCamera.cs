namespace Pelmora.Presentation.Cameras;

/// <summary>Shows what the camera of its node sees as in a mirror.</summary>
public sealed class MirrorCamera : Component
{
    protected override void OnStart() => Node.Get<Camera>().IsMirrored = true;
}
