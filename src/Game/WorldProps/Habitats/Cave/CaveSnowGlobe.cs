/*
 * Watches the drag of the globe for one fast move, then starts its animation, two sounds and a
 * snowfall. _activate allows a single snowfall for each drag: Drag sets it, and StartDrag and
 * EndDrop clear it.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>A snow globe that lets it snow in the whole cave when it is shaken hard.</summary>
public sealed class CaveSnowGlobe : EnvObject
{
    /// <summary>How far the finger has to come from one frame to the next.</summary>
    private const float ShakeDistance = 50;
    private const float SnowSeconds = 5;

    private bool _activate;

    public required SkeletonUtil SnowAnimation { get; set; }
    public required Template SnowEffect { get; set; }

    public override void StartDrag(Vector2 position)
    {
        base.StartDrag(position);
        _activate = false;
    }

    public override void Drag(Vector2 position, Vector2 delta)
    {
        base.Drag(position, delta);
        // A move of exactly 50 is still too little.
        if (_activate || delta.Length() <= ShakeDistance || !Initialized)
            return;

        _activate = true;
        Managers.SoundManager.PlaySound("Cave_SnowGlobeShake");
        SnowAnimation.PlayAnimation("shake", loop: true);
        LetItSnow(Map);
    }

    public override void EndDrop()
    {
        base.EndDrop();
        // Tested before the flag is cleared, as only a shaken globe has to go back to idle.
        if (_activate)
            SnowAnimation.PlayAnimation("idle", loop: true);
        _activate = false;
    }

    private void LetItSnow(EnvironmentMap map)
    {
        Log.Warning("SNOW!!!!", isRoutine: true);
        this.PlayOwnSound("Cave_SnowGLobeSnow");
        var snow = SnowEffect.Spawn(map.InstantiatedObjects, new(map.EnvCam.Node.Position.X, 10, 10));

        var weather = Tween.CreateSet("letItSnow", snow.Destroy);
        // The flow stops after 5 seconds, and flakes in the air get 5 more before the snow is
        // destroyed.
        weather.AddTrack(0).AddWait(SnowSeconds, () => snow.Get<Particles>().PerSecond = 0);
        weather.AddTrack(0).AddWait(SnowSeconds);
        weather.Play();
    }
}
