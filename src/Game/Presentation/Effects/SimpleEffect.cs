namespace Pelmora.Presentation.Effects;

/// <summary>A splash, a burst, a puff: plays for a while, fades, and goes back to where it came from.</summary>
public class SimpleEffect : Component
{
    private readonly Dictionary<Drawable, float> _alphas = [];
    private FrameTask? _playEffect;
    private FrameTask? _fadeEffect;
    private SpawnPool? _spawnPool;

    /// <summary>In seconds; with 0 it plays until its owner ends it.</summary>
    public float EffectTime { get; set; } = 1;

    /// <summary>How long it takes to vanish; 0 is at once.</summary>
    public float FadeTime { get; set; }
    public bool AutoPlay { get; set; } = true;

    /// <summary>Particles are not among them unless an effect says so: they just stop coming.</summary>
    protected virtual IEnumerable<Drawable> FadingParts => Node.FindAll<Sprite>(evenInactive: true);

    private bool IsPlaying => _playEffect is { Running: true } || _fadeEffect is { Running: true };

    /// <summary>Makes it as good as new.</summary>
    /// <param name="pool">Takes it back in the end; without one it is destroyed.</param>
    public void Setup(SpawnPool? pool = null)
    {
        _spawnPool = pool;
        foreach (var (part, alpha) in _alphas)
            part.SetAlpha(alpha);
        _alphas.Clear();
        SetEmitting(true);
        if (AutoPlay)
            Play();
    }

    public void Play()
    {
        if (IsPlaying || !Node.IsActive)
            return;
        Stop();
        _playEffect = Run(PlayEffect());
    }

    public void Stop()
    {
        _playEffect?.Stop();
        _fadeEffect?.Stop();
        (_playEffect, _fadeEffect) = (null, null);
    }

    public void FadeOut(bool despawn)
    {
        Stop();
        _fadeEffect = Run(FadeEffect(despawn));
    }

    /// <summary>Draws all its parts at one place among the flat things of the scene.</summary>
    public virtual void SetSpriteOrder(int layerIndex) =>
        Node.FindAll<Drawable>(evenInactive: true).ForEach(part => part.Order = layerIndex);

    protected virtual IEnumerator<Step> PlayEffect()
    {
        if (EffectTime <= 0)
            yield break;
        yield return Step.Seconds(EffectTime);
        if (FadeTime > 0)
            FadeOut(despawn: true);
        else
            Despawn();
    }

    public virtual void Despawn()
    {
        if (!Node.IsActive)
            return;
        if (_spawnPool != null)
            _spawnPool.Despawn(Node);
        else
            Node.Destroy();
    }

    private IEnumerator<Step> FadeEffect(bool despawn)
    {
        SetEmitting(false);
        // One that has begun to fade before goes on from there; Setup brings back what it was at first.
        var parts = FadingParts.Select(part => (part, part.Color.A)).ToArray();
        foreach (var (part, alpha) in parts)
            _alphas.TryAdd(part, alpha);
        for (var seconds = 0f; seconds < FadeTime; seconds += Clock.DeltaSeconds)
        {
            foreach (var (part, alpha) in parts)
                part.SetAlpha(alpha * (1 - seconds / FadeTime));
            yield return Step.NextFrame;
        }

        if (despawn)
            Despawn();
    }

    private void SetEmitting(bool isEmitting) =>
        Node.FindAll<Particles>(evenInactive: true).ForEach(particles => particles.IsEmitting = isEmitting);
}
