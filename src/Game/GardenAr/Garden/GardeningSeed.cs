namespace Pelmora.GardenAr.Garden;

/// <summary>A seed that falls out of its packet, and puffs when it meets the earth.</summary>
public sealed class GardeningSeed : Component, ITriggerEnter
{
    private const string Earth = "Dirt";

    private Node? _effect;
    private bool _hasCollided;

    public required Template EffectPrefab { get; set; }

    public void Reset()
    {
        _hasCollided = false;
        _effect?.Destroy();
        _effect = null;
    }

    public void OnTriggerEnter(Collider other)
    {
        if (_hasCollided || other.Node.Name != Earth)
            return;
        _hasCollided = true;
        // Beside the seed, which vanishes in the earth at once.
        _effect = EffectPrefab.Spawn(Node.Parent);
        _effect.LocalScale = new(2);
        _effect.Position = Node.Position + new Vector3(0, 0, 10);
    }

    protected override void OnEnabled() => Reset();
}
