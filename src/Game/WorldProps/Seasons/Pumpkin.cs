/*
 * Hides a pumpkin when it is smashed, gives it new random looks while it is out of sight, and
 * brings it back after a wait. SmashPumpkin either starts that wait itself or reports to its
 * stack, which calls StartRegrow on each pumpkin once all are smashed. The Regrow task then undoes
 * in two steps what SmashPumpkin switched off. IsJackOLantern has to be settled before
 * GenerateRandom runs, as it decides on face and candle.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Seasons;

/// <summary>Bursts with a splat and grows again in another shape; at Halloween with a new face and a candle.</summary>
public sealed class Pumpkin : Touchable
{
    private const float LatestFlicker = 1000;

    private FrameTask? _regrowing;

    public required Drawable PumpkinRenderer { get; set; }
    public required Drawable Shadow { get; set; }
    public required Node PumpkinScale { get; set; }
    public required Animator PumpkinAnimator { get; set; }
    public required Node Candlelight { get; set; }
    public required Particles SplatParticle { get; set; }

    public FaceFeature Eyes { get; set; } = new() { Offset = new(0.125f, 0.83f), Interval = new(0.25f, 0.125f), Columns = 4 };
    public FaceFeature Mouth { get; set; } = new() { Offset = new(0.125f, -0.75f), Interval = new(0.25f, 0.125f), Columns = 4 };
    public FaceFeature Nose { get; set; } = new() { Offset = new(0.0625f, 0.5f), Interval = new(0.125f, 0.125f), Columns = 8 };

    public Vector3 ScaleMin { get; set; } = Vector3.One;
    public Vector3 ScaleMax { get; set; } = Vector3.One;
    public float GrowDelay { get; set; } = 1;
    public float GrowAnimationDuration { get; set; } = 0.5f;
    public bool IsJackOLantern { get; private set; } = true;

    /// <summary>The stack that it belongs to, which then says when it grows.</summary>
    public NestedPumpkins? NestedPumpkinGroup { get; set; }

    private BoxCollider PumpkinCollider => field ??= Node.Get<BoxCollider>();

    public void SmashPumpkin()
    {
        PumpkinCollider.Enabled = PumpkinRenderer.Enabled = Shadow.Enabled = false;
        Candlelight.IsSwitchedOn = false;
        SplatParticle.Play();
        // Has to come after the renderer is off, or the old pumpkin would be seen to change shape.
        GenerateRandom();
        // Alone, with the defaults, it asks for 1 + 0.5 = 1.5 seconds, of which Regrow waits 1 and
        // grows for 0.5. A stack waits for GrowDelay itself and passes only the animation's
        // duration, so there Regrow's first wait is 0.
        if (NestedPumpkinGroup is { } stack)
            stack.CountSmash();
        else
            StartRegrow(GrowDelay + GrowAnimationDuration);
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "pumpkin");
    }

    /// <param name="seconds">until it is whole; it shows and grows in the last of them</param>
    public void StartRegrow(float seconds)
    {
        // A second call starts the wait afresh; two tasks would each show the pumpkin and set the
        // trigger.
        _regrowing?.Stop();
        _regrowing = Run(Regrow(seconds));
    }

    public void GenerateRandom()
    {
        var size = new Vector3(Chance.Range(ScaleMin.X, ScaleMax.X), Chance.Range(ScaleMin.Y, ScaleMax.Y),
            Chance.Range(ScaleMin.Z, ScaleMax.Z));
        // The collider takes the same size and is raised by half its height, so that its bottom
        // stays at the node's origin: a height of 1.2 puts the centre at 0.6.
        PumpkinScale.LocalScale = size;
        (PumpkinCollider.Size, PumpkinCollider.Center) = (size, new(0, size.Y / 2, 0));

        var skin = PumpkinRenderer.OwnMaterial;
        skin.Set("_FaceDelete", IsJackOLantern ? 0 : 1);
        if (!IsJackOLantern)
        {
            Candlelight.IsSwitchedOn = false;
            return;
        }

        Eyes.Carve(skin, "_EyesOffsetU", "_EyesOffsetV", Chance);
        Mouth.Carve(skin, "_MouthOffsetU", "_MouthOffsetV", Chance);
        Nose.Carve(skin, "_NoseOffsetU", "_NoseOffsetV", Chance);
        skin.Set("_FlickerOffset", Chance.Range(0, LatestFlicker));
    }

    protected override void OnCreated()
    {
        // With no ManagerDirector there is no theme to ask, and the pumpkin keeps its initial
        // value, a face.
        if (ManagerDirector.Inst != null)
            IsJackOLantern = Managers.ThemeManager.CurrentThemeType == ThemeType.Halloween;
    }

    protected override void OnStart()
    {
        base.OnStart();
        GenerateRandom();
    }

    private IEnumerator<Step> Regrow(float seconds)
    {
        yield return Step.Seconds(seconds - GrowAnimationDuration);
        PumpkinRenderer.Enabled = Shadow.Enabled = true;
        PumpkinAnimator.SetTrigger("Grow");
        yield return Step.Seconds(GrowAnimationDuration);
        // Candle and collider wait for the full size, while renderer and shadow are already on
        // during the animation.
        Candlelight.IsSwitchedOn = IsJackOLantern;
        PumpkinCollider.Enabled = true;
    }

    /// <summary>Where the choices for one part of the face lie in their table, which goes round at its edges.</summary>
    public sealed class FaceFeature
    {
        /// <summary>
        /// Lies one interval before the first choice, because Carve counts its steps from 1.
        /// </summary>
        public Vector2 Offset { get; set; }
        public Vector2 Interval { get; set; }
        public int Columns { get; set; }
        public int Rows { get; set; } = 8;

        /// <summary>
        /// Picks column and row independently. The default eyes get 0.125 + 0.25 × 1 to 4 across,
        /// which is 0.375, 0.625, 0.875 or 1.125; the last passes 1 and comes round to 0.125.
        /// </summary>
        internal void Carve(Material skin, string across, string down, Chance chance)
        {
            skin.Set(across, Offset.X + Interval.X * chance.Range(1, Columns + 1));
            skin.Set(down, Offset.Y + Interval.Y * chance.Range(1, Rows + 1));
        }
    }
}
