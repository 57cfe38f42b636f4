namespace Pelmora.Activities;

/// <summary>The base of games with loose pieces: it has effects to spare, and lets go of what is held at a pause.</summary>
public abstract class PieceGameLocation : ActivityLocation
{
    private readonly SpawnPool _effectsSpawnPool = new();

    /// <summary>Whether the switches for trying things out may act.</summary>
    protected static bool IsDevelopment => App.Current.Settings.IsDevelopment;

    /// <summary>An override ends with this one.</summary>
    public override void Terminate()
    {
        DestroyAllEffects();
        base.Terminate();
    }

    /// <summary>None without a template.</summary>
    public SimpleEffect? SpawnEffect(Template? template, Vector3 position)
    {
        if (template == null || _effectsSpawnPool.Spawn(template)?.Find<SimpleEffect>() is not { } effect)
            return null;
        effect.Node.Position = position;
        effect.Setup(_effectsSpawnPool);
        effect.Node.FindAll<Particles>().ForEach(particles => particles.Play(andBelow: false));
        return effect;
    }

    public void DespawnEffect(SimpleEffect effect) => _effectsSpawnPool.Despawn(effect.Node);
    public void DestroyAllEffects() => _effectsSpawnPool.DestroyAll();

    protected void KillAllAnimations() => Tween.KillAll();

    /// <summary>The game is put away or loses the focus: what the child holds is let go of at this place of the screen.</summary>
    protected virtual void Drop(Vector2 position) { }

    protected override void OnPaused(bool isPaused)
    {
        if (isPaused)
            DropAtPointer();
    }

    protected override void OnFocused(bool hasFocus)
    {
        if (!hasFocus)
            DropAtPointer();
    }

    private void DropAtPointer() => Drop(Managers.InputManager.ActiveTouchPosition);
}
