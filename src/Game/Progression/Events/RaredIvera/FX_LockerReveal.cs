/*
 * Drives the particles, the shine and the arrival animations of the locker. The outer effect runs
 * from ExteriorFXPlay until ExteriorFXStop, which does nothing unless the other was called before.
 * InteriorFX flashes the inside and packs three things on a timetable, while InteriorWithoutStack
 * only flashes it. The shines write to the materials frame by frame through Ramp, and the things
 * that arrive are looked up by id in a table of animators.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>Makes the locker shine: outside while it waits to be opened, inside when something arrives.</summary>
public sealed class FX_LockerReveal : Component
{
    /// <summary>The thing arrives.</summary>
    public const string Enter = "Enter";

    /// <summary>It is there already.</summary>
    public const string Stay = "Stay";

    private const string ShineBrightness = "_ShineBrightness";
    private const string ShineRemapMin = "_ShineRemapMin";
    private const float Faint = 0.15f;
    private const float Bright = 0.5f;

    /// <summary>How much of the surface is left out of the shine.</summary>
    private const float UnlitShare = 0.53f;

    /// <summary>
    /// Filled once, by OnCreated or by the first trigger, whichever comes first. A null value marks
    /// an id that is known but has nothing to animate; only an id missing here is logged.
    /// </summary>
    private readonly Dictionary<string, Animator?> _animators = [];
    private bool _exteriorFXShowing;

    public IReadOnlyList<Particles> ParticlesExterior { get; set; } = [];
    public required Particles ParticleInterior { get; set; }
    public IReadOnlyList<Drawable> RenderersExt { get; set; } = [];
    public IReadOnlyList<Drawable> RenderersInt { get; set; } = [];

    // The things that arrive.
    public Animator? Lunchbox { get; set; }
    public Animator? Laptop { get; set; }
    public Animator? Polaroid { get; set; }
    public Animator? Pizza { get; set; }
    public Animator? Waterbottle { get; set; }
    public Animator? Backpack { get; set; }
    public Animator? Shoes { get; set; }

    // In seconds.
    public float ExtShineOnTime { get; set; } = 1;
    public float ExtShineOffTime { get; set; } = 1;
    public float RevealShineUpTime { get; set; } = 1;
    public float RevealShineDownTime { get; set; } = 1;

    // When the first things arrive, from the opening on.
    public float TimeLunchbox { get; set; } = 1;
    public float TimeLaptop { get; set; } = 1.5f;
    public float TimePolaroid { get; set; } = 2;

    public void SetAnimatorTrigger(string id, [NamesParameter] string trigger)
    {
        if (_animators.Count == 0)
            FillAnimators();
        if (_animators.TryGetValue(id, out var animator))
            animator?.SetTrigger(trigger);
        else
            Log.Error($"Locker FX: missing animator {id} ");
    }

    public void ExteriorFXPlay()
    {
        _exteriorFXShowing = true;
        foreach (var particles in ParticlesExterior)
            particles.Play();
        Run(ExteriorShineOn());
    }

    public void ExteriorFXStop()
    {
        // Without this, a stop with no play before it would flash the outside up to 0.15 before
        // fading it.
        if (!_exteriorFXShowing)
            return;
        foreach (var particles in ParticlesExterior)
            particles.Stop();
        Run(ExteriorShineOff());
        _exteriorFXShowing = false;
    }

    /// <summary>The first opening: the locker is packed before the child's eyes.</summary>
    public void InteriorFX()
    {
        ParticleInterior.Play();
        Managers.SoundManager.PlaySound("PetWash_AllCleanSpin");
        Run(OpenRevealShine());
        Run(PackLocker());
    }

    public void InteriorWithoutStack()
    {
        ParticleInterior.Play();
        Run(OpenRevealShine());
    }

    public IEnumerator<Step> ExteriorShineOn() => Ramp(ExtShineOnTime, share =>
    {
        var value = Faint * share;
        SetAll(RenderersExt, value);
        // The inside rises along to 0.15, which is the level where OpenRevealShine takes over.
        SetFirst(ShineBrightness, value);
    });

    public IEnumerator<Step> ExteriorShineOff() => Ramp(ExtShineOffTime, share => SetAll(RenderersExt, Faint * (1 - share)));

    public IEnumerator<Step> OpenRevealShine()
    {
        // Brightness climbs from 0.15 to 0.5 while the unlit share falls from 0.53 to 0; halfway
        // they are 0.325 and 0.265. The second ramp then takes them to 0 and back to 0.53.
        yield return Step.Through(
            Ramp(RevealShineUpTime, share => Shine(Faint + (Bright - Faint) * share, UnlitShare * (1 - share))));
        yield return Step.Through(Ramp(RevealShineDownTime, share => Shine(Bright * (1 - share), UnlitShare * share)));

        void Shine(float brightness, float remap)
        {
            SetFirst(ShineBrightness, brightness);
            SetFirst(ShineRemapMin, remap);
        }
    }

    public IEnumerator<Step> PackLocker()
    {
        // Times count from the start of packing, not from one thing to the next, so they have to
        // ascend: with 1, 1.5 and 2 the laptop comes half a second after the lunchbox. A smaller
        // time further down would fire at once.
        var elapsed = 0f;
        foreach (var (time, id) in new[] { (TimeLunchbox, "LunchBox"), (TimeLaptop, "Laptop"), (TimePolaroid, "Poloroid") })
        {
            while (elapsed < time)
            {
                yield return Step.NextFrame;
                elapsed += Clock.DeltaSeconds;
            }

            SetAnimatorTrigger(id, Enter);
        }
    }

    protected override void OnCreated()
    {
        if (_animators.Count == 0)
            FillAnimators();
    }

    /// <summary>
    /// Eases in and out: a quarter of the way through, 0.25 becomes 0.0625 * 2.5 = 0.156. The clamp
    /// makes the last call exactly 1, however long the frame. With zero seconds or less, show is
    /// not called and no end value is set.
    /// </summary>
    private static IEnumerator<Step> Ramp(float seconds, Action<float> show)
    {
        for (var elapsed = 0f; elapsed < seconds;)
        {
            elapsed += Clock.DeltaSeconds;
            var share = Math.Clamp(elapsed / seconds, 0, 1);
            show(share * share * (3 - 2 * share));
            yield return Step.NextFrame;
        }
    }

    private static void SetAll(IReadOnlyList<Drawable> drawables, float brightness)
    {
        foreach (var drawable in drawables)
        {
            foreach (var material in drawable.OwnMaterials())
            {
                if (material.Has(ShineBrightness))
                    material.Set(ShineBrightness, brightness);
            }
        }
    }

    private void SetFirst(string property, float value)
    {
        // Only the first material of each drawable shines, so each needs at least one.
        foreach (var drawable in RenderersInt)
            drawable.OwnMaterials()[0].Set(property, value);
    }

    private void FillAnimators()
    {
        _animators["LunchBox"] = Lunchbox;
        _animators["Laptop"] = Laptop;
        _animators["Poloroid"] = Polaroid;
        _animators["Pizza"] = Pizza;
        _animators["Bottle"] = Waterbottle;
        _animators["Backpack"] = Backpack;
        _animators["Shoe"] = Shoes;
        // ShowReward sends a trigger for the sticker too; the null entries keep these ids from
        // being logged as missing.
        _animators["Locker"] = _animators["Sticker"] = null;
    }
}
