namespace Pelmora.GardenAr.CameraView;

/// <summary>Keeps a part of the interface that stands in the room as large on the screen as any other button.</summary>
public sealed class SteadySize : Component
{
    public required Camera Camera { get; set; }

    protected override void LateUpdate()
    {
        var distance = Vector3.Dot(Node.Position - Camera.Node.Position, Camera.Node.Forward);
        Node.WorldScale = new(2 * MathF.Max(distance, Camera.Near) * MathF.Tan(float.DegreesToRadians(Camera.FieldOfView / 2)) / Screen.Height);
    }
}
