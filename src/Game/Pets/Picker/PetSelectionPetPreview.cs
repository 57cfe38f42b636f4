namespace Pelmora.Pets.Picker;

/// <summary>A small studio far outside of every scene, in which one pet stands for its card.</summary>
public sealed class PetSelectionPetPreview : Component
{
    private Node? _body;
    private Character? _pet;
    private KivTween.Set? _zoom;
    private KivTween.Set? _puff;

    /// <summary>Below <see cref="PetParent"/>, looking back at the pet along its z.</summary>
    public required Camera Camera { get; set; }
    public required Node PetParent { get; set; }

    /// <summary>Unseen until the pet vanishes.</summary>
    public required Drawable BackgroundPlane { get; set; }
    public required Node PetDeletionPoofParticles { get; set; }

    /// <summary>For the pet that is chosen.</summary>
    public required Particles Sparkles { get; set; }

    public RenderTarget? RenderTexture => Camera.Target;

    /// <param name="isAlone">no other pets are drawn beside it, and it is shown large</param>
    public void SetPet(PetDefinition definition, float x, bool isAlone = false)
    {
        _body?.Destroy();
        // What it wears may come later.
        _body = Managers.PetBuilder.InstantiatePet(definition, PetParent,
            dressed => dressed?.SetLayerOfAll(Layers.Number("Characters")));
        _pet = _body?.Find<Character>();
        // It only stands and moves its limbs.
        _pet?.Agent?.Destroy();
        (_pet?.Brain as Component)?.Destroy();
        _pet?.Persistence?.Destroy();
        _body?.SetLayerOfAll(Layers.Number("Characters"));
        PetParent.Position = new(x, -500, -500);
        RenderTexture?.Release();
        // Where the processor draws, smoothing a whole row would cost more than all the rest. A large pet alone is worth it.
        Camera.Target = new(614, 875, samples: isAlone ? 4 : Math.Min(2, Renderer.Current.Samples));
    }

    public void PlayPetAnimation(string state) => _pet?.AnimationController.GoToState(state);

    public void Sparkle() => Sparkles.Play(andBelow: false);

    /// <param name="target">how far the camera stands from the pet</param>
    public void ZoomRoutine(float target)
    {
        _zoom?.Kill();
        _zoom = Tween.LocalMoveTo(Camera.Node, Camera.Node.LocalPosition with { Z = target }, 0.15f, EaseType.Linear);
    }

    /// <summary>The pet vanishes in a puff.</summary>
    public void FadeOut()
    {
        _puff?.Kill();
        _puff = Tween.StepFunction(share => BackgroundPlane.Color = BackgroundPlane.Color.WithAlpha(share),
            0.15f, EaseType.Linear, () =>
            {
                PetDeletionPoofParticles.FindAll<Particles>().ForEach(particles => particles.Play(andBelow: false));
                Managers.SoundManager.PlaySound("General_Button_Release");
                _body?.IsSwitchedOn = false;
            });
    }

    /// <summary>Whoever leafs through many pets would soon fill the card.</summary>
    protected override void OnDestroyed() => RenderTexture?.Release();
}
