namespace Pelmora.Drawing.Library;

/// <summary>Turns as long as it is seen.</summary>
public sealed class LoadSpinner : Component
{
    private const float DegreesPerFrame = 6;

    protected override void Update() => Node.LocalAngles = new(0, 0, Node.LocalAngles.Z - DegreesPerFrame);
}
