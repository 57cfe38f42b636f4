namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A drum that can be carried about.</summary>
public sealed class HabitatDrum : EnvObject
{
    private KivTween.Set? _anim;

    /// <summary>How every drum gives way under a blow.</summary>
    public static KivTween.Set Beat(Component owner, Node drum, Vector3 restScale)
    {
        var beat = owner.Tween.CreateSet();
        beat.AddTrack(0).AddScaleTo(drum, restScale * 0.6f, 0.1f, EaseType.EaseOutQuad);
        beat.AddTrack(0).AddScaleTo(drum, restScale, 0.55f, EaseType.EaseOutBounce);
        beat.Play();
        return beat;
    }

    public void AnimateDrum()
    {
        _anim?.Kill();
        _anim = Beat(this, MoveTarget, RestScale);
    }
}
