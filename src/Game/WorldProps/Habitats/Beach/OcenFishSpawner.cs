/*
 * Spawns a jumping fish where a ray through the tapped point of the screen meets a touchable.
 */
namespace Pelmora.WorldProps.Habitats.Beach;

/// <summary>The sea: a fish jumps where it is tapped.</summary>
public sealed class OcenFishSpawner : Touchable
{
    private const float Reach = 80;

    public required Template FishPrefab { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        Log.Message("Tap in ocean.");
        // No fish appears without a map or when nothing lies within 80 units.
        if (Map is EnvironmentMap map
            && PhysicsWorld.Current.Ray(map.EnvCam.ScreenRay(position), Reach, MapLayers.Touchables) is { } hit)
            FishPrefab.Spawn(Node, Node.ToLocal(hit.Point)).IsSwitchedOn = true;
    }
}
