/*
 * Lets a finger pull a floating thing about within a ball around its first place, to a sound that
 * fades in and out. StartDrag, Drag and EndDrag keep IsDragging and that sound, while a subclass
 * moves the node in its own Update, from StartPosition, FloatDistance and Wind, as long as
 * IsDragging is false. OnCreated has to run first, since pull and float are both measured from
 * StartPosition.
 */
namespace Pelmora.WorldProps.Crafts;

/// <summary>
/// Something that the child has built and that floats in the wind. It can be pulled about, not far from its place.
/// </summary>
public abstract class WindCraftable : Touchable
{
    private const float FadeSeconds = 1;

    private string _dragAudio = "";

    public float WindRate { get; set; } = 1;

    /// <summary>How far a finger can pull it, in units.</summary>
    public float DragRadius { get; set; } = 5;

    /// <summary>Where a breath of wind takes it.</summary>
    public Vector3 FloatDistance { get; set; }

    protected abstract SoundId DragSound { get; }
    protected abstract string FadeTag { get; }
    protected Vector3 StartPosition { get; private set; }
    protected bool IsDragging { get; private set; }

    /// <summary>Rises from 0 to 1 and falls again.</summary>
    protected float Wind
    {
        get
        {
            // At a rate of 1, 3.25 seconds leave a phase of 1.25, which is folded back to 0.75.
            var phase = (float)(Clock.Seconds * WindRate % 2);
            return phase > 1 ? 2 - phase : phase;
        }
    }

    private static Camera? EnvCam => WorldEnvironment.S_Env_Camera;

    public override void StartDrag(Vector2 position)
    {
        IsDragging = true;
        // The last sound may still be fading out, and once its id is overwritten nothing here
        // could stop it.
        Managers.SoundManager.StopSound(_dragAudio);
        _dragAudio = this.PlayOwnSound(DragSound);
        Fade(static progress => progress);
        base.StartDrag(position);
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        if (EnvCam is { } camera)
        {
            // Both points are taken at the node's own depth and only their difference is added, so
            // the node keeps its offset from the finger.
            var depth = MathF.Abs(camera.Node.Position.Z - Node.Position.Z);
            var way = camera.ScreenToWorld(new(position + delta, depth)) - camera.ScreenToWorld(new(position, depth));
            Node.Position = Hold(Node.Position + way);
        }

        base.Drag(position, delta);
    }

    public override void EndDrag(Vector2 position)
    {
        IsDragging = false;
        Fade(static progress => 1 - progress, () => Managers.SoundManager.StopSound(_dragAudio));
        base.EndDrag(position);
    }

    protected override void OnCreated() => StartPosition = Node.Position;

    private Vector3 Hold(Vector3 place)
    {
        var way = place - StartPosition;
        // With a radius of 5, a place 8 units away is drawn back to 5 in the same direction. The
        // middle case keeps a zero vector from Normalize when the radius is almost nothing.
        return way.Length() <= DragRadius ? place : way.Length() < 1e-5f ? StartPosition
            : StartPosition + Vector3.Normalize(way) * DragRadius;
    }

    private void Fade(Func<float, float> volume, Action? end = null)
    {
        // A fade the other way that still runs would set the same volume.
        Tween.Kill(FadeTag);
        Tween.StepFunction(progress => Managers.SoundManager.AdjustVolume(_dragAudio, volume(progress)), FadeSeconds,
            EaseType.Linear, end, tag: FadeTag);
    }
}
