/*
 * Sends a ship from StartMarker to EndMarker in a loop, which Restart keeps up by being the
 * callback of its own tween. Select breaks in with the sinking, whose end calls Restart too.
 * _tween holds whichever of the two was started last, so that Select can kill it.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A ship that crosses the sea again and again, and sinks when it is touched.</summary>
public sealed class BeachSailingShip : Touchable
{
    private bool _selected;
    private KivTween.Set? _tween;

    public required SkeletonUtil Figure { get; set; }
    public required Node Ship { get; set; }
    public required Node StartMarker { get; set; }
    public required Node EndMarker { get; set; }

    /// <summary>The seconds of one crossing.</summary>
    public float TransitTime { get; set; } = 60;
    public required Node BubbleFX { get; set; }

    /// <summary>One that sinks already is silent.</summary>
    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!_selected)
            base.Tap(position, hitPoint);
    }

    public void Select()
    {
        _tween?.Kill();
        (_selected, BubbleFX.IsSwitchedOn) = (true, true);
        _tween = Tween.CreateSet("sink ship", Restart);
        _tween.AddTrack(0).AddWait(0.75f, () =>
        {
            Figure.Reset();
            Figure.PlayAnimation("sinking", loop: false);
        });
        // Keeps the set going while the ship sinks; without it Restart would put the ship back at
        // the start too early.
        _tween.AddTrack(0).AddWait(4.5f);
        _tween.AddTrack(1).AddMoveBy(Ship, new(-0.75f, 0, 0), 0.75f, EaseType.EaseOutQuad);
        _tween.Play();
    }

    protected override void OnStart()
    {
        base.OnStart();
        Restart();
    }

    /// <summary>
    /// After sinking as after arriving, the ship begins a whole new crossing and takes taps again.
    /// </summary>
    private void Restart()
    {
        (Ship.Position, BubbleFX.IsSwitchedOn, _selected) = (StartMarker.Position, false, false);
        Figure.PlayAnimation("sailing", loop: false);
        _tween = Tween.MoveTo(Ship, EndMarker.Position, TransitTime, EaseType.Linear, Restart, tag: "sail");
    }
}
