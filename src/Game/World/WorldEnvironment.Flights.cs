namespace Pelmora.World;

// Dragged to the edge of a district, the camera flies on to the next one by itself.
public sealed partial class WorldEnvironment
{
    private const float ShaftX = -13.75f;

    /// <summary>How far the camera sees to each side, and up and down, at the depth of the backdrops.</summary>
    private static readonly Vector2 SeenFromTheWay = new(24, 18);

    private District? _flyingTo;

    // Of each, the one nearest to the camera is taken.
    public IReadOnlyList<Node> MainStreetTransitionDestinations { get; set; } = [];
    public IReadOnlyList<Node> CloudTransitionDestinations { get; set; } = [];
    public IReadOnlyList<Node> SpaceTransitionDestinations { get; set; } = [];

    /// <summary>Frees what the district before has used, while the camera stands still.</summary>
    private static IEnumerator<Step> UnloadAssets()
    {
        yield return Step.NextFrame;
        yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets(isSeen: true));
        yield return Step.NextFrame;
    }

    private void FlyOnAtTheEdge(District district)
    {
        var (x, y) = (CameraPosition.X, CameraPosition.Y);
        if (district == District.Space && y < LoadSpaceHeight + 330)
        {
            var landing = NearestOf(CloudTransitionDestinations, District.Clouds);
            Fly([Pan(new(-10, LoadSpaceHeight - 1, -5), 1.5f)], District.Clouds, [UnloadAssets(), Land(landing, 2)]);
        }
        else if (district == District.Clouds && y > LoadSpaceHeight - 30)
        {
            var landing = NearestOf(SpaceTransitionDestinations, District.Space);
            Fly([Pan(new(-10, 120, -6), 1)], District.Space, [UnloadAssets(), Land(new(-10, 485, -30), 3), WaitRoutine(0.5f), Land(landing, 1)]);
        }
        else if (district == District.Clouds && y < LoadCloudHeight + (IsUnderLowClouds(x) ? -5 : 2))
        {
            var landing = NearestOf(MainStreetTransitionDestinations, District.MainStreet);
            Fly([Pan(new((landing.X + x) / 2, 38, 0), 1)], District.MainStreet, [UnloadAssets(), Land(landing, 3)]);
        }
        else if (district == District.MainStreet && y < LoadCaveHeight + 6.1f && x is > -20 and < -8)
        {
            Fly([Pan(new(ShaftX, -10, -10), 1.5f)], District.Cave, [UnloadAssets(), Land(District.Cave.Landing, 2)]);
        }
        else if (district == District.MainStreet && y > LoadCloudHeight - 20)
        {
            var landing = NearestOf(CloudTransitionDestinations, District.Clouds);
            Fly([Pan(new((landing.X + x) / 2, 51, -5), 1.5f)], District.Clouds, [UnloadAssets(), Land(landing, 2)]);
        }
        else if (district == District.Cave && y > LoadCaveHeight - 18)
        {
            Fly([Pan(new(ShaftX, -24, -10), 0.5f), Pan(new(ShaftX, LoadCaveHeight + 1, -10), 1)], District.MainStreet, [UnloadAssets(), Land(new(ShaftX, 4, -15), 2)]);
        }
    }

    private Vector3 NearestOf(IReadOnlyList<Node> destinations, District district) =>
        destinations.MinBy(place => Vector3.DistanceSquared(place.Position, CameraPosition))?.Position ?? district.Landing;

    private IEnumerator<Step> Pan(Vector3 position, float seconds) => Leg(position, seconds, remember: false);
    private IEnumerator<Step> Land(Vector3 position, float seconds) => Leg(position, seconds, remember: true);

    private IEnumerator<Step> Leg(Vector3 position, float seconds, bool remember)
    {
        var pictures = PicturesOnTheWay(CameraPosition, position);
        var unpacking = Run(Unpack(pictures));
        yield return Step.Through(PanRoutine(position, seconds, restartZoomHold: false, remember));
        unpacking.Stop();
        if (remember)
            pictures.ForEach(picture => picture.ForgetUnpacked());
    }

    private static List<Texture> PicturesOnTheWay(Vector3 from, Vector3 to)
    {
        if (!Renderer.Current.HasWindow)
            return [];
        var (middle, reach) = ((from + to).AsVector2() / 2, Vector2.Abs((to - from).AsVector2()) / 2 + SeenFromTheWay);
        return SceneTree.Current.FindAll<Drawable>()
            .Where(thing => thing is Sprite or Model
                && Vector2.LessThanAll(Vector2.Abs(thing.Bounds.Center.AsVector2() - middle), reach + thing.Bounds.Size.AsVector2() / 2))
            .OrderBy(thing => Vector2.DistanceSquared(thing.Bounds.Center.AsVector2(), from.AsVector2()))
            .SelectMany(thing => thing.Materials.Select(material => material.GetTexture("_MainTex")).Append((thing as Sprite)?.Picture?.Texture))
            .OfType<Texture>().Distinct().ToList();
    }

    private static IEnumerator<Step> Unpack(List<Texture> pictures)
    {
        // A scene that has just come lets go of what it has not shown yet.
        while (true)
        {
            Renderer.Current.KeepFlowing(pictures);
            yield return Step.NextFrame;
        }
    }

    private void Fly(IEnumerator<Step>[] departure, District district, IEnumerator<Step>[] arrival)
    {
        // A flight ends at a depth of its own, in the cave nose to nose with a crystal. From there the region takes over.
        EndManualZoom();
        // A toy that belongs to the district would vanish from the finger when that goes. It falls back to where it can be found again.
        if (CurrentObject is { IsDestroyed: false } carried && carried.Node.Scene != Node.Scene)
            ReleaseDragged(InputState.Current.Pointer);
        QueueCameraTask(Flight());

        IEnumerator<Step> Flight()
        {
            _flyingTo = district;
            try
            {
                foreach (var leg in departure)
                    yield return Step.Through(leg);
                yield return Step.Through(WaitForSceneRoutine(district.Scene));
                if (HasGivenUpLoading)
                    yield break;
                foreach (var leg in arrival)
                    yield return Step.Through(leg);
            }
            finally
            {
                _flyingTo = null;
            }
        }
    }
}
