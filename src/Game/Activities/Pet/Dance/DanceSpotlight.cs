namespace Pelmora.Activities.Pet.Dance;

/// <summary>A lamp over the stage. It swings to the music, the more often and the faster the more instruments play.</summary>
public sealed class DanceSpotlight : DanceTouchable
{
    /// <summary>The beats between two swings, for one instrument and more.</summary>
    private static readonly int[] BeatIntervals = [16, 12, 8, 4, 4];

    private int _beatCount;
    private bool _dragging;

    /// <summary>The beam: a flat picture that hangs down from its node.</summary>
    public required Node LightSprite { get; set; }
    public required Light Spotlight { get; set; }

    public override void OnTap(Vector2 position)
    {
        base.OnTap(position);
        Managers.SoundManager.PlaySound("PetDance_Lamp");
    }

    public override void OnDragStart(Vector2 position)
    {
        base.OnDragStart(position);
        StopAnimating();
        _dragging = true;
    }

    public override void OnDragEnd(Vector2 position)
    {
        base.OnDragEnd(position);
        _dragging = false;
    }

    public void OnBeat(int instruments)
    {
        _beatCount++;
        if (instruments == 0 || _dragging || !IsOn || _beatCount % BeatIntervals[instruments - 1] != 0)
            return;
        _beatCount = 0;
        Animate(ConvertScreenToWorldPlanePos(new(Chance.Range(0, (int)ScreenSize.X), Chance.Range(0, (int)ScreenSize.Y))),
            instruments);
    }

    protected override KivTween.Set OnAnim() => WithLight(base.OnAnim(), isLit: true);
    protected override KivTween.Set OffAnim() => WithLight(base.OffAnim(), isLit: false);

    /// <summary>Turns the beam about its length, so that it is never seen from the edge.</summary>
    protected override void LateUpdate()
    {
        var along = MoveObject.Forward;
        LightSprite.Rotation = Angles.Facing(Vector3.UnitZ - along * along.Z, -along);
    }

    private KivTween.Set WithLight(KivTween.Set set, bool isLit)
    {
        set.AddTrack(set.TrackCount + 1).AddWait(0, () => LightSprite.IsSwitchedOn = Spotlight.Enabled = isLit);
        return set;
    }

    private void Animate(Vector3 point, int instruments)
    {
        StopAnimating();
        var target = Angles.Facing(point - MoveObject.Position, Vector3.UnitY);
        var seconds = (1 - instruments / (float)BeatIntervals.Length) * 0.5f + 0.25f;
        Tween.StepFunction(
            share => MoveObject.Rotation = Quaternion.Slerp(MoveObject.Rotation, target, Math.Clamp(share, 0, 1)),
            seconds, EaseType.EaseInOutBack, tag: "AnimateSpotlight");
    }

    private void StopAnimating() => Tween.Kill("AnimateSpotlight");
}
