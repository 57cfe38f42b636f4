using Pelmora.Engine.Animation;

namespace Pelmora.Drawing.Effects;

/// <summary>A flat figure that appears with up to two movements and then repeats a third, each at a speed of its own.</summary>
public sealed class SkeletonEffect : BaseSpawnEffect
{
    public SkeletonUtil? Skeleton { get; set; }
    [NamesClip(nameof(Skeleton))] public string StartAnim { get; set; } = "";
    [NamesClip(nameof(Skeleton))] public string SecondAnim { get; set; } = "";
    [NamesClip(nameof(Skeleton))] public string LoopAnim { get; set; } = "";

    /// <summary>The slowest and the fastest; 1 is as the movements were made.</summary>
    public Vector2 SpeedRange { get; set; } = Vector2.One;

    public override void Init(Vector3 position, int drawOrder) => Skeleton?.SetDepth(drawOrder);

    protected override void OnStart() => Play(StartAnim, false, () => Play(SecondAnim, false, () => Play(LoopAnim, true, null)));

    private void Play(string animation, bool loops, Action? next)
    {
        if (animation.Length == 0)
            next?.Invoke();
        else
            Skeleton?.PlayAnimation(animation, loops, next, Chance.Range(SpeedRange.X, SpeedRange.Y));
    }
}
