/*
 * Animates a crayon on the slide, reports once when the runner meets it, and chooses which of
 * several places shows one. A set first gets its colour through Initialize, and SetActive then
 * uses the remembered match with the pet to decide whether a crayon may appear.
 */
using Pelmora.Activities.Arcade.RainbowRush.Meter;
using Pelmora.Activities.Arcade.RainbowRush.Track;

namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>A crayon that turns and bobs until the pet gets it.</summary>
public sealed class RainbowRushCollectable : Component, IMetByRunner
{
    /// <summary>
    /// Phase of the bobbing in radians, kept below a full turn.
    /// </summary>
    private float _time;
    private bool _isTriggered;

    /// <summary>Ups and downs in a second.</summary>
    public float BounceSpeed { get; set; } = 1;
    /// <summary>
    /// Reach to each side of the middle, so 0.3 gives a path 0.6 high.
    /// </summary>
    public float BounceMagnitude { get; set; } = 0.3f;

    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = 360;

    /// <summary>All of it that moves.</summary>
    public required Node Object { get; set; }
    public required IReadOnlyList<Drawable> Renderers { get; set; }
    public required RR_Collectible_FX Effects { get; set; }
    public RainbowRushSimpleColorName Color { get; private set; }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        Color = color;
        Effects.SetColor(color);
        Tints.Tint(Renderers, color);
    }

    public void SetFogTexture(Texture fogTexture) => Tints.SetFogTexture(Renderers, fogTexture);

    /// <summary>
    /// Only the first meeting counts. The drawables vanish at once, but the node lives a second
    /// longer so that the burst has time to play.
    /// </summary>
    public void OnRunnerEnter()
    {
        if (_isTriggered)
            return;
        _isTriggered = true;
        Effects.Burst();
        foreach (var renderer in Renderers)
            renderer.Enabled = false;
        Signal.Send(SignalType.RainbowRushCollect, this);
        Tween.Wait(1, Node.Destroy, "delete_delay");
    }

    /// <summary>
    /// A random start keeps neighbouring crayons from bobbing in step.
    /// </summary>
    protected override void OnCreated() => _time = Chance.Range(0, MathF.PI);

    protected override void Update()
    {
        // At speed 1, a quarter second adds a quarter turn, taking the height from 0 to the full
        // 0.3.
        _time = (_time + MathF.Tau * BounceSpeed * Clock.DeltaSeconds) % MathF.Tau;
        Object.LocalRotation *= Angles.Turn(0, RotationSpeed * Clock.DeltaSeconds, 0);
        Object.LocalPosition = Object.LocalPosition with { Y = MathF.Sin(_time) * BounceMagnitude };
    }
}

/// <summary>The places where one crayon may lie.</summary>
public sealed class RainbowRushCollectableSet
{
    public required IReadOnlyList<RainbowRushCollectable> Collectables { get; set; }

    /// <summary>It has the colour of the pet.</summary>
    public bool IsCorrectColor { get; private set; }

    public void Initialize(RainbowRushSimpleColorName color, bool isCorrectColor)
    {
        IsCorrectColor = isCorrectColor;
        foreach (var crayon in Collectables)
        {
            // A collected crayon destroys its node but stays in this list.
            if (crayon.Exists())
                crayon.SetColor(color);
        }
    }

    /// <summary>Shows it at one of its places, if at all.</summary>
    public void SetActive(bool isActive, RainbowRushSlideSectionRules rules)
    {
        // The place is picked first, so at most one crayon shows; a wrong colour also needs the
        // section's permission.
        var chosen = App.Current.Get<Chance>().Pick(Collectables);
        foreach (var crayon in Collectables)
            crayon.Node.IsSwitchedOn = crayon == chosen && isActive && (IsCorrectColor || rules.AllowWrongColors);
    }
}
