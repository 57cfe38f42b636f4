/*
 * Lets a dragged bar follow the finger over the wall and the pet, and measures how long the pet is
 * scrubbed. DragUpdate only sets a target, and Update glides towards it. The trigger methods
 * lather the touched places and switch the scrubbing on and off, while Update adds up the time.
 * DragEnd decides whether the pet is soaped, then sends the bar home. The scrub time is shared by
 * all soaps through Scrubbing, so a change here affects each of them.
 */
namespace Pelmora.Activities.Pet.Wash;

/// <summary>
/// A bar of soap that slides over the pet and leaves suds in its two colours. It rests at the origin of its parent.
/// </summary>
public sealed class WashSoap : WashItem, ITriggerEnter, ITriggerExit
{
    private const float RequiredScrubTime = 2;
    private const float PositionSmoothing = 0.2f;
    private const float RotationSmoothing = 0.3f;
    private const float ShadowFadeDist = 2.5f;
    private const float HeadLookStrength = 0.5f;

    private readonly LoopSwitch _moveLoop;
    private readonly LoopSwitch _scrubLoop;
    private Vector3 _targetPos;
    private Quaternion _targetRot;
    private Vector2 _lastScreenPos;
    private Color _shadowBaseColor;
    private KivTween.Set? _endAnim;
    private bool _scrubbing;

    public WashSoap() => (_moveLoop, _scrubLoop) = (new(this, "PetWash_SoapMove_Loop"), new(this, "PetWash_SoapScrub_Loop"));

    /// <summary>The bar itself, which lies flat on whatever is under it.</summary>
    public required Node RotationObject { get; set; }

    /// <summary>At its resting place.</summary>
    public Drawable? Shadow { get; set; }

    /// <summary>What the pet looks at while it is scrubbed.</summary>
    public required Node LookTarget { get; set; }
    public Color PrimaryColor { get; set; } = Color.White;
    public Color SecondaryColor { get; set; } = Color.White;

    /// <summary>Its own foam.</summary>
    public List<Particles> PrimaryParticles { get; set; } = [];
    public List<Particles> SecondaryParticles { get; set; } = [];

    protected override PetWashLocation.WashState State => PetWashLocation.WashState.NEED_SOAP;

    private static Scrubbing AllSoaps => App.Current.Get<Scrubbing>();

    public override void DragStart()
    {
        base.DragStart();
        // A hop home that is still running would pull against the drag, so it ends before the
        // present place is read. That place is the first target; otherwise Update would glide to
        // the target of the last drag until the first DragUpdate.
        _endAnim?.ForceEnd();
        (_targetPos, _targetRot) = (Node.Position, RotationObject.Rotation);
        _moveLoop.Toggle(true);
    }

    public override void DragUpdate(Vector2 position)
    {
        // Where the ray meets no wall, the last target stays and the bar waits there.
        if (Location.DragWallCast(position) is { } hit)
            (_targetPos, _targetRot) = (hit.Point, Angles.Facing(-hit.Normal, Vector3.UnitY));
        var isMoving = position != _lastScreenPos;
        _moveLoop.Toggle(isMoving);
        _scrubLoop.Toggle(isMoving && _scrubbing);
        _lastScreenPos = position;
    }

    public override void DragEnd()
    {
        base.DragEnd();
        RotationObject.LocalRotation = Quaternion.Identity;
        // Time alone is not enough: suds must still cling to the pet, since the water may have
        // taken them off. Without pet effects the comparison with true fails as well.
        if (AllSoaps.CumulativeScrubTime > RequiredScrubTime && Location.PetEffects?.SudsActive() == true)
            Location.OnDidSoap();
        HopHome();
        _moveLoop.Toggle(false);
        _scrubLoop.Toggle(false);
    }

    public void OnTriggerEnter(Collider other)
    {
        // A bar that hops home across the pet leaves no suds.
        if (!IsDragging)
            return;
        // Suds come at a touch in whatever state the wash is; only the time in Update depends on
        // being asked for.
        other.Find<WashPetEffects>()?.SetSudsColors(PrimaryColor, SecondaryColor);
        if (!IsInterestArea(other))
            return;
        _scrubbing = true;
        Location.TriggerPetAnimation(AnimNames.PET_GroomScrub);
        Location.EnableHeadLook(LookTarget, HeadLookStrength);
        _scrubLoop.Toggle(true);
    }

    /// <summary>
    /// Does not ask for a drag, unlike the enter, so that a bar let go on the pet still ends the
    /// scrubbing when it leaves on its way home.
    /// </summary>
    public void OnTriggerExit(Collider other)
    {
        if (!IsInterestArea(other))
            return;
        _scrubbing = false;
        Location.EndPetAnimation(AnimNames.PET_GroomScrub);
        Location.DisableHeadLook();
        _scrubLoop.Toggle(false);
    }

    protected override void OnReset() => AllSoaps.CumulativeScrubTime = 0;

    protected override void OnStart()
    {
        _shadowBaseColor = Shadow?.Color ?? default;
        PrimaryParticles.ForEach(foam => foam.Color = PrimaryColor);
        SecondaryParticles.ForEach(foam => foam.Color = SecondaryColor);
        // The shared total lives outside this component, so it is cleared here and does not wait
        // for the first reset signal.
        OnReset();
    }

    protected override void Update()
    {
        if (IsDragging)
        {
            Node.Position = MathUtils.SmoothedVector(Node.Position, _targetPos, PositionSmoothing, Clock.DeltaSeconds);
            RotationObject.Rotation =
                MathUtils.SmoothedRotation(RotationObject.Rotation, _targetRot, RotationSmoothing, Clock.DeltaSeconds);
        }

        UpdateShadow();
        // Time runs from entering the interest area until leaving it, even while the finger rests.
        // The share shown stops at 1: 1.5 s give 0.75.
        if (!_scrubbing || !IsAskedFor)
            return;
        AllSoaps.CumulativeScrubTime += Clock.DeltaSeconds;
        Location.UpdateRequestProgress(MathF.Min(AllSoaps.CumulativeScrubTime / RequiredScrubTime, 1));
    }

    /// <summary>
    /// Fades with the distance from the resting place: 1 unit away leaves 60 % of the alpha, 2.5
    /// units or more leave none.
    /// </summary>
    private void UpdateShadow() =>
        Shadow?.Color =
            _shadowBaseColor.WithAlpha(_shadowBaseColor.A * MathF.Max(1 - Node.LocalPosition.Length() / ShadowFadeDist, 0));

    private void HopHome()
    {
        // Time and height grow with the distance up to 10 units. From 5 units away, far is 0.5:
        // the way takes 0.25 s and the hop is 1 high.
        var far = MathF.Min(Node.LocalPosition.Length() / 10, 1);
        var (seconds, hop) = (0.5f * far, new Vector3(0, 2 * far, 0));
        // Clearing the field at the end keeps DragStart from ending a set that is already over.
        _endAnim = Tween.CreateSet("WashSoapEnd", () => (Node.LocalPosition, _endAnim) = (Vector3.Zero, null));
        _endAnim.AddTrack(0).AddLocalMoveTo(Node, Vector3.Zero, seconds, EaseType.Linear);
        // The second modifier takes back what the first added, so the hop leaves the straight way
        // home unchanged.
        _endAnim.AddTrack(1).AddMoveToModifier(Node, hop, seconds / 2, EaseType.EaseOutCubic);
        _endAnim.AddTrack(1).AddMoveToModifier(Node, -hop, seconds / 2, EaseType.EaseInQuint);
        _endAnim.Play();
    }

    /// <summary>A child may change soaps as often as it likes; their seconds add up.</summary>
    private sealed class Scrubbing
    {
        public float CumulativeScrubTime { get; set; }
    }
}
