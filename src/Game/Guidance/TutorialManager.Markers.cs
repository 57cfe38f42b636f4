namespace Pelmora.Guidance;

// Finds the things that steps point at.
public sealed partial class TutorialManager
{
    /// <summary>The share of the view at each edge in which a thing is not yet worth pointing at.</summary>
    private const float ViewMargin = 0.15f;
    private const float FarthestMarker = 20000;

    /// <summary>Those of all scenes, the core scene last, switched off or not. An empty id finds all.</summary>
    public static TutorialMarker[] GetTutorialMarkers(string id) =>
    [
        .. SceneTree.Current.Scenes.Where(scene => scene != SceneTree.Current.Permanent).SelectMany(scene => scene.Roots)
            .Concat(KeptSceneAccessor.GetAllRootsOfKeptScene())
            .SelectMany(root => root.SelfAndDescendants()).SelectMany(node => node.Components.OfType<TutorialMarker>())
            .Where(marker => id.Length == 0 || marker.Id == id),
    ];

    /// <summary>The one nearest to the middle of the world's view; outside the world, the first.</summary>
    public static TutorialMarker? GetCenteredTutorialMarker(string id)
    {
        var markers = GetTutorialMarkers(id);
        if (WorldEnvironment.S_Env_Camera is not { } camera)
            return markers.FirstOrDefault();
        return markers.Where(marker => OffCenter(marker) < FarthestMarker).MinBy(OffCenter);

        float OffCenter(TutorialMarker marker)
        {
            var seen = camera.WorldToViewport(marker.Node.Position);
            return MathF.Abs(0.5f - seen.X) + MathF.Abs(0.5f - seen.Y);
        }
    }

    internal static bool IsWellInView(Node thing, Camera camera) => IsWellInView(thing.Position, camera);
    internal static bool IsWellInView(Vector3 place, Camera camera) =>
        camera.WorldToViewport(place) is { X: > ViewMargin and < 1 - ViewMargin, Y: > ViewMargin and < 1 - ViewMargin };
}
