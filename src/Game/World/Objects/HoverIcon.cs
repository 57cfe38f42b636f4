namespace Pelmora.World.Objects;

/// <summary>Lets an icon bob up and down.</summary>
public sealed class HoverIcon : Component
{
    public required Node Hover { get; set; }

    /// <summary>How high it goes.</summary>
    public float Amount { get; set; } = 0.25f;

    /// <summary>How often in a second it turns round.</summary>
    public float Speed { get; set; } = 1;

    public void StartAnim()
    {
        var anim = Tween.CreateSet("hover", StartAnim);
        var track = anim.AddTrack(0);
        track.AddMoveBy(Hover, Vector3.UnitY * Amount, 1 / Speed, EaseType.EaseInOutSine);
        track.AddMoveBy(Hover, Vector3.UnitY * -Amount, 1 / Speed, EaseType.EaseInOutSine);
        anim.Play();
    }

    protected override void OnStart() => StartAnim();
}
