namespace Pelmora.World.Furniture;

/// <summary>Water that splashes where a finger touches it.</summary>
public sealed class Splashing : Touchable
{
    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        if (EnvironmentMap.Current is { SplashPrefab: { } splash } map)
            splash.Spawn(map.Node, map.Node.ToLocal(hitPoint));
    }
}
