/*
 * Leads a bird through a circle of callbacks. Tap chirps and counts; the tap that reaches
 * TapThreshold clears _ready and lets the chirp end in Fly, whose tween ends in Vanish, which
 * waits a second and calls Return. Taps do nothing while _ready is false, so the circle can't be
 * started twice.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>A seagull that squeaks at a tap, flies off when it has had enough, and pops up again behind its perch.</summary>
public sealed class BeachBird : Touchable
{
    private int _taps;
    private bool _ready = true;

    public int TapThreshold { get; set; } = 3;

    /// <summary>Its perch, which is also the origin of its parent.</summary>
    public required Node ReturnPoint { get; set; }
    public required SkeletonUtil Anim { get; set; }
    public float ReactRange { get; set; } = 10;

    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!_ready)
            return;

        Log.Message("Tap Bird: ");
        // With a threshold of 3 the third tap clears _ready, and only then does the chirp below
        // get Fly as its follow-up.
        if (++_taps == TapThreshold)
            (_ready, _taps) = (false, 0);
        Managers.SoundManager.PlaySound("SeagullSqueek", Id);
        Anim.PlayAnimation("chirp", loop: false, _ready ? null : Fly);
    }

    private void Fly()
    {
        Log.Message("Fly");
        Anim.PlayAnimation("fly", loop: true);
        Anim.SetDepth(1000);

        var flight = Tween.CreateSet("flyAnim", Vanish);
        var (path, perch) = (flight.AddTrack(0), ReturnPoint.Position);
        // Up, down below the perch, then away: 0.25 + 0.55 + 0.85 seconds make the 1.65 of the
        // sideways track, so both end together.
        path.AddMoveTo(Node, perch + Vector3.UnitY * Chance.Range(0.75f, 1.25f), 0.25f, EaseType.EaseOutQuad);
        path.AddMoveTo(Node, perch + Vector3.UnitY * Chance.Range(-1.5f, -1), 0.55f, EaseType.EaseInOutCubic);
        path.AddMoveTo(Node, perch + Vector3.UnitY * 8, 0.85f, EaseType.EaseInCubic);
        flight.AddTrack(1).AddMoveToModifier(Node, new(Chance.Range(-10f, -5f), 0, -3), 1.65f, EaseType.EaseInCubic);
        flight.Play();

        Managers.SoundManager.PlaySound("SeagullFly", Id);
        Signal.Send(SignalType.TriggerReaction,
            new ReactInfo { Source = Node, FaceSource = true, Range = ReactRange, ReactAnimOverride = AnimNames.PET_LookUp });
    }

    private void Vanish()
    {
        Anim.Loop(false);
        Anim.Node.IsSwitchedOn = false;
        Tween.Wait(1, Return);
    }

    /// <summary>
    /// Starts one unit below the parent's origin and rises by one, which ends exactly on the perch.
    /// </summary>
    private void Return()
    {
        (_ready, Node.LocalPosition, Anim.Node.IsSwitchedOn) = (true, -Vector3.UnitY, true);
        Anim.SetDepth(220);
        Anim.PlayAnimation("popup", loop: false);
        Tween.LocalMoveBy(Node, Vector3.UnitY, 0.5f, EaseType.EaseOutQuad);
    }
}
