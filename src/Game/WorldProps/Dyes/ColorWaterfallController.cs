/*
 * Dyes a waterfall and hands the dye on to the lake. SetColor takes the dye's number from a caller
 * or, through OnStart, from the saved world; it stores the number, starts the burst and runs
 * Transition, which fades tank, bubbles, falling water, froth and splashes to the colours of
 * _target. The lake gets the number only when that fade has gone through, so it changes after the
 * waterfall. Between calls, _target keeps the last valid dye and _transition the latest fade.
 */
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
    public required DyeColors MainColor { get; set; }
    public required DyeColors EdgeColor { get; set; }
    public required Drawable TankWaterRenderer { get; set; }

    // Those of the falling water; the lake names its own alike.
    public required DyeColors WaterColorA { get; set; }
    public required DyeColors WaterColorB { get; set; }
    public required DyeColors WaterColorE { get; set; }
    public required DyeColors ColorFroth { get; set; }
    public required IReadOnlyList<Drawable> WaterfallRenderers { get; set; }
    public required IReadOnlyList<Drawable> WaterfallFroth { get; set; }
    public required DyeColors SplashColorMin { get; set; }
    public required DyeColors SplashColorMax { get; set; }
    public required IReadOnlyList<Particles> SplashParticles { get; set; }
    public required DyeColors BubbleColor { get; set; }

    /// <summary>Only the first is dyed.</summary>
    public required IReadOnlyList<Drawable> BubbleRenderers { get; set; }
    public Particles? BurstDye { get; set; }
    public required DyeColors DyeColor { get; set; }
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

    /// <summary>
    /// Null while there is no ManagerDirector; a dye is then neither stored nor restored, but still
    /// shown.
    /// </summary>
    private static WorldSaveFile? Saved => ManagerDirector.Inst == null ? null : Managers.SaveManager.WorldSave;

    public void SetColor(int color)
    {
        Saved?.AddWorldIntEntry(Id, color);
        // An unknown number, say 9, leaves _target as it was and starts no burst; the fade then
        // goes to the dye kept there.
        if (Enum.IsDefined((Dye)color))
        {
            _target = (Dye)color;
            if (_target != Dye.Default)
                ShowDyeComing(_target);
        }

        // A second call within the second ends the first fade before it reaches the lake, which
        // then gets only the later dye.
        _transition?.Stop();
        _transition = Run(Transition(color));
    }

    protected override void OnStart()
    {
        // Goes the same way as a new dye, so burst and fade play again and the lake gets its share
        // too.
        if (Saved is { } saved && saved.HasIntEntryForId(Id))
            SetColor(saved.GetWorldIntForId(Id));
    }

    private void ShowDyeComing(Dye dye)
    {
        // Indexed by the dye's number, so the order must be that of Dye: Blue is 3 and finds
        // PSDyeBlue.
        Particles?[] extras = [null, PSDyeRed, PSDyeYellow, PSDyeBlue, PSDyeGreen, PSDyeWhite];
        extras[(int)dye]?.Play();
        BurstDye?.StartIn(DyeColor.Of(dye));
        BurstDye?.Play();
        ButtonAnimator.SetTrigger(dye.ToString());
    }

    private IEnumerator<Step> Transition(int color)
    {
        var change = new ColorChange()
            .AddTank([TankWaterRenderer], MainColor.Of(_target), EdgeColor.Of(_target), DyeColors.OpacityOf(_target))
            .Add([.. BubbleRenderers.Take(1)], "_TintColor", BubbleColor.Of(_target))
            .Add(WaterfallRenderers, "_BaseColorA", WaterColorA.Of(_target))
            .Add(WaterfallRenderers, "_BaseColorB", WaterColorB.Of(_target))
            .Add(WaterfallRenderers, "_ColorEmissive", WaterColorE.Of(_target))
            .Add(WaterfallFroth, "_EmissiveColor", ColorFroth.Of(_target))
            .Add(SplashParticles, SplashColorMin.Of(_target), SplashColorMax.Of(_target), SplashPace);
        yield return Step.Through(Gradually.Over(TransitionSeconds, change.Show));
        if (ColorA)
            Lake?.SetColorA(color);
        else
            Lake?.SetColorB(color);
    }
}
