namespace Pelmora.WorldProps.Crystals;

/// <summary>
/// Takes a new shard to where it lands. It is the shard's own doing, so that it also lands when the cave goes meanwhile.
/// </summary>
public sealed class ShardFlight : Component
{
    private const float Seconds = 0.6f;
    private const float Height = 1.5f;

    /// <summary>It has its full size after a quarter of the way.</summary>
    private const float GrowthPace = 4;

    public required ConstrainedEnvObject Shard { get; set; }

    public void Fly(Vector3 target, Curve motion, Curve verticalMotion) => Run(Flight(target, motion, verticalMotion));

    private IEnumerator<Step> Flight(Vector3 target, Curve motion, Curve verticalMotion)
    {
        Managers.SoundManager.PlaySound("Cave_ChipSpawn");
        var start = Node.Position;
        SetLanded(false);
        yield return Step.Through(Gradually.Over(Seconds, share =>
        {
            Node.Position = Vector3.Lerp(start, target, Math.Clamp(motion.At(share), 0, 1))
                + Vector3.UnitY * (Height * verticalMotion.At(share));
            Node.LocalScale = new(Math.Clamp(motion.At(share * GrowthPace), 0, 1));
        }));
        (Node.Position, Node.LocalScale) = (target, Vector3.One);
        SetLanded(true);
        Shard.ShadowManager?.UpdateShadow(loose: false);
    }

    private void SetLanded(bool hasLanded)
    {
        Shard.Enabled = hasLanded;
        Shard.Collider?.Enabled = hasLanded;
        Shard.ShadowManager?.Node.IsSwitchedOn = hasLanded;
    }
}
