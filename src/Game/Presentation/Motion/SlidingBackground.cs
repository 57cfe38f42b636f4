namespace Pelmora.Presentation.Motion;

/// <summary>Slides a backdrop sideways while the camera goes from one limit to the other.</summary>
public sealed class SlidingBackground : Component
{
    public bool Active { get; set; }
    public required Node CameraObj { get; set; }
    public required Node SlidingObj { get; set; }

    // In the world.
    public float CameraLeftLimit { get; set; }
    public float CameraRightLimit { get; set; }

    /// <summary>Where the backdrop is when the camera stands at the right limit.</summary>
    public float BasePosition { get; set; }

    /// <summary>How much further it is when the camera stands at the left limit.</summary>
    public float LocalSlideRightAmount { get; set; }

    protected override void Update()
    {
        if (!Active || !CameraObj.Exists() || !SlidingObj.Exists())
            return;
        var share = MathUtils.RemapValue(CameraObj.Position.X, CameraRightLimit, CameraLeftLimit, 0, 1);
        SlidingObj.LocalPosition = new(BasePosition + LocalSlideRightAmount * Math.Clamp(share, 0, 1), 0, 0);
    }
}
