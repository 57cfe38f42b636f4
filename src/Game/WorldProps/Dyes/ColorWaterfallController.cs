using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Dyes;

/// <summary>A waterfall that takes the dye of its buttons, pours it into the lake, and is still so at the next visit.</summary>
public sealed class ColorWaterfallController : Component
{
    private const float TransitionSeconds = 1;
    private const float SplashPace = 2;

    private Dye _target;
    private FrameTask? _transition;

    /// <summary>Its key in the saved world.</summary>
    public string Id { get; set; } = "";
    public required IReadOnlyList<FallingDye> Palette { get; set; }
    public required Drawable TankWaterRenderer { get; set; }
    public required IReadOnlyList<Drawable> WaterfallRenderers { get; set; }
    public required IReadOnlyList<Drawable> WaterfallFroth { get; set; }
    public required IReadOnlyList<Particles> SplashParticles { get; set; }

    /// <summary>Only the first is dyed.</summary>
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public Particles? BurstDye { get; set; }
    public Particles? PSDyeRed { get; set; }
    public Particles? PSDyeYellow { get; set; }
    public Particles? PSDyeBlue { get; set; }
    public Particles? PSDyeGreen { get; set; }
    public Particles? PSDyeWhite { get; set; }

    /// <summary>Has a trigger named after each dye but clear water.</summary>
    public required Animator ButtonAnimator { get; set; }
    public LakeColorBlend? Lake { get; set; }

    /// <summary>It is the lake's first input, and else its second.</summary>
    public bool ColorA { get; set; } = true;

    private static WorldSaveFile? Saved => ManagerDirector.Inst == null ? null : Managers.SaveManager.WorldSave;

    public void SetColor(int color)
    {
        Saved?.AddWorldIntEntry(Id, color);
        if (Enum.IsDefined((Dye)color))
        {
            _target = (Dye)color;
            if (_target != Dye.Default)
                ShowDyeComing(_target);
        }

        _transition?.Stop();
        _transition = Run(Transition(color));
    }

    protected override void OnStart()
    {
        if (Saved is { } saved && saved.HasIntEntryForId(Id))
            SetColor(saved.GetWorldIntForId(Id));
    }

    private void ShowDyeComing(Dye dye)
    {
        Particles?[] extras = [null, PSDyeRed, PSDyeYellow, PSDyeBlue, PSDyeGreen, PSDyeWhite];
        extras[(int)dye]?.Play();
        BurstDye?.StartIn(Palette[(int)dye].DyeColor);
        BurstDye?.Play();
        ButtonAnimator.SetTrigger(dye.ToString());
    }

    private IEnumerator<Step> Transition(int color)
    {
        var dye = Palette[(int)_target];
        var change = dye.ChangeOf([TankWaterRenderer], [.. BubbleRenderers.Take(1)], TankDye.OpacityOf(_target))
            .Add(WaterfallRenderers, "_BaseColorA", dye.ColorA)
            .Add(WaterfallRenderers, "_BaseColorB", dye.ColorB)
            .Add(WaterfallRenderers, "_ColorEmissive", dye.ColorE)
            .Add(WaterfallFroth, "_EmissiveColor", dye.ColorFroth)
            .Add(SplashParticles, dye.SplashColorMin, dye.SplashColorMax, SplashPace);
        yield return Step.Through(Gradually.Over(TransitionSeconds, change.Show));
        if (ColorA)
            Lake?.SetColorA(color);
        else
            Lake?.SetColorB(color);
    }

    public sealed class FallingDye : TankDye
    {
        public required Color ColorA { get; set; }
        public required Color ColorB { get; set; }
        public required Color ColorE { get; set; }
        public required Color ColorFroth { get; set; }
        public required Color SplashColorMin { get; set; }
        public required Color SplashColorMax { get; set; }
    }
}
