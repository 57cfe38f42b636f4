using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>Fills the slide. It breaks for a pet of its colour, and cracks when another runs into it.</summary>
public sealed class RainbowRushWall : Component, IMetByRunner
{
    private const string DeleteTag = "delay_delete";
    private const float SecondsBroken = 2.5f;
    private const float SecondsCracked = 2;

    /// <summary>In front of the wall, where its cracks show and the pet is thrown back to.</summary>
    private const float CrackDepth = 4;

    private bool _isTriggered;

    public required IReadOnlyList<Drawable> Renderers { get; set; }
    public required Animator Animator { get; set; }

    /// <summary>Its pieces.</summary>
    public required Particles Particle { get; set; }
    public required Particles CrackParticles { get; set; }
    public RainbowRushSimpleColorName Color { get; private set; }

    public void SetColor(RainbowRushSimpleColorName color)
    {
        Color = color;
        Tints.Tint(Renderers, color);
        Particle.Colors = [color.GetPaint()];
    }

    public void SetFogTexture(Texture fogTexture) => Tints.SetFogTexture(Renderers, fogTexture);

    /// <summary>Lets the pet through. Gives the place to which the runner goes.</summary>
    public Vector3 Break()
    {
        Managers.SoundManager.PlaySound("RainbowRushSmashThroughWall");
        Tween.Wait(SecondsBroken, Node.Destroy, DeleteTag);
        Particle.Play(andBelow: false);
        Animator.SetTrigger("Destroy");
        return PlaceForRunner();
    }

    /// <summary>Stops the pet, which touches it at a place. Gives the place to which the runner is thrown back.</summary>
    public Vector3 Crack(Vector3 position)
    {
        Tween.Wait(SecondsCracked, Node.Destroy, DeleteTag);
        Animator.SetTrigger("Crack");
        CrackParticles.Play(andBelow: false);
        CrackParticles.Node.Position = position;
        CrackParticles.Node.LocalPosition = CrackParticles.Node.LocalPosition with { X = CrackDepth };
        return PlaceForRunner();
    }

    public void Hit() => OnRunnerEnter();

    public void OnRunnerEnter()
    {
        if (_isTriggered)
            return;
        // Its section may go before the last piece has fallen.
        Node.SetParent(null);
        _isTriggered = true;
        Signal.Send(SignalType.RainbowRushWall, this);
    }

    /// <summary>The slide leads along x, so this stays in its middle.</summary>
    private Vector3 PlaceForRunner() => Node.Position with { X = CrackParticles.Node.Position.X };
}
