/*
 * Keeps the space constrainer informed of what is inside the bubble and draws a ripple at each
 * spot where something passes or bumps. Trigger events go through Counts, which picks what
 * matters, and HandleTrigger, which enters it in the field or takes it out; contacts skip that and
 * go straight to the impact. Both end in StartRipple, which hands out five ripple slots in turn.
 */
namespace Pelmora.WorldProps.Space;

/// <summary>
/// The station's bubble of air. Nothing floats in its trigger, and it ripples where it is passed or bumped into.
/// </summary>
public sealed class ForceField : Component, ITriggerEnter, ITriggerExit, IContact
{
    private const int IndexMax = 4;
    /// <summary>
    /// The shift comes before the or: SpaceObjects is a layer number that becomes a bit, while
    /// Touchables is already a mask.
    /// </summary>
    private const int Bumpers = 1 << GameLayers.SpaceObjects | MapLayers.Touchables;

    private readonly FrameTask?[] _rippleCoroutine = new FrameTask?[IndexMax + 1];
    private bool _soundsEnabled;

    public required Drawable Renderer { get; set; }
    public float RippleTime { get; set; } = 1;
    public float RippleAmplitude { get; set; } = 1;
    public required Curve RippleCurve { get; set; }

    /// <summary>The ripple that the next impact takes.</summary>
    public int IndexCurrent { get; private set; }

    /// <summary>For trying the look: each of the two switches makes one impact, at the next of these points.</summary>
    public IReadOnlyList<Node> TestPoints { get; set; } = [];
    public bool TestImpactBounce { get; set; }
    public bool TestImpactPenetrate { get; set; }

    private Material Material => Renderer.OwnMaterial;
    private SpaceFloatConstrainer? SpaceConstrainer => field ??= SpaceFloatConstrainer.FindLoaded();
    private Vector3 TestPoint => (TestPoints.ElementAtOrDefault(IndexCurrent) ?? Node).Position;

    public void OnTriggerEnter(Collider other) => HandleTrigger(other, entering: true);
    public void OnTriggerExit(Collider other) => HandleTrigger(other, entering: false);

    public void OnContact(Collider other)
    {
        if (IsOn(other, Bumpers))
            ImpactBounce(other.Node.Position);
    }

    public void ImpactBounce(Vector3 impactPosition) => ImpactPenetrate(impactPosition);

    public void ImpactPenetrate(Vector3 impactPosition)
    {
        if (_soundsEnabled)
            Managers.SoundManager.PlaySound("Space_Forcefield", position: impactPosition);
        StartRipple(impactPosition);
    }

    // Whoever is there when the district comes has not just passed through.
    protected override void OnStart() => Tween.Wait(1, () => _soundsEnabled = true);

    protected override void Update()
    {
        if (TestImpactBounce)
            ImpactBounce(TestPoint);
        if (TestImpactPenetrate)
            ImpactPenetrate(TestPoint);
        TestImpactBounce = TestImpactPenetrate = false;
    }

    /// <summary>
    /// A layer number is turned into its bit first: layer 3 is 8, which a mask of 12 contains and a
    /// mask of 4 does not.
    /// </summary>
    private static bool IsOn(Collider collider, int layers) => (1 << collider.Node.Layer & layers) != 0;

    /// <summary>
    /// The arms are tried in order, so a train counts on any layer, and a pet is judged as a pet
    /// even if it has an EnvObject too. A pet held somewhere counts just while it is dragged.
    /// </summary>
    private static bool Counts(Collider other) => other.Node switch
    {
        { Tag: "Train" } => true,
        var node when node.FindInParents<Character>() is { } pet => IsOn(other, MapLayers.Objects)
            && (!pet.CurrentlyConstrained || pet.IsDragging),
        var node => node.FindInParents<EnvObject>() != null && IsOn(other, MapLayers.Objects | MapLayers.Obstacles)
            && node.Name != "MoveTarget",
    };

    private void HandleTrigger(Collider other, bool entering)
    {
        if (!Counts(other))
            return;
        if (other.Node.FindInParents<IConstrainable>() is { } constrainable)
        {
            if (entering)
                SpaceConstrainer?.SetConstrainableInField(constrainable);
            else
                SpaceConstrainer?.RemoveConstrainableFromField(constrainable);
        }

        ImpactPenetrate(other.Node.Position);
    }

    private void StartRipple(Vector3 impactPosition)
    {
        // After five impacts the oldest slot is taken again; its ripple has to stop, or two would
        // write the same intensity.
        _rippleCoroutine[IndexCurrent]?.Stop();
        Material.Set($"_Position{IndexCurrent}", new Vector4(impactPosition, 0));
        _rippleCoroutine[IndexCurrent] = Run(Ripple(IndexCurrent));
        IndexCurrent = IndexCurrent == IndexMax ? 0 : IndexCurrent + 1;
    }

    private IEnumerator<Step> Ripple(int index)
    {
        var intensity = $"_OffsetIntensity{index}";
        yield return Step.Through(
            Gradually.Over(RippleTime, share => Material.Set(intensity, RippleCurve.At(share) * RippleAmplitude)));
        // The curve need not end at 0, and a rest would stay on the bubble.
        Material.Set(intensity, 0);
    }
}
