namespace Pelmora.World;

/// <summary>Dragged to the edge of a district, the camera flies on to the next one by itself.</summary>
public sealed class WorldFlights(WorldEnvironment world, WorldCamera camera)
{
    private const float ShaftX = -13.75f;

    /// <summary>Under the earth, in units a second. Faster, nobody could see where it goes.</summary>
    private const float SidewaysSpeed = 45;

    /// <summary>On a flight beyond these heights, nothing of the clouds or of the street is in view any more.</summary>
    private const float CloudsOutOfView = 50;
    private const float StreetOutOfView = 40;

    /// <summary>How far the camera sees to each side, and up and down, at the depth of the backdrops.</summary>
    private static readonly Vector2 SeenFromTheWay = new(24, 18);

    /// <summary>Where the camera is flying by itself; none while it is not.</summary>
    public District? FlyingTo { get; private set; }

    /// <summary>It may come in, since the district before has gone out of view.</summary>
    public bool IsHalfway => FlyingTo == District.MainStreet && camera.CameraPosition.Y is > 25 and < CloudsOutOfView
        || FlyingTo == District.Clouds && camera.CameraPosition.Y is > StreetOutOfView and < 60;

    /// <summary>The child has let go of something on the way, where no ground is. It comes along, and falls on arrival.</summary>
    public bool HasPassenger { get; private set; }

    /// <summary>Frees what the district before has used.</summary>
    public static IEnumerator<Step> UnloadAssets()
    {
        yield return Step.NextFrame;
        yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets(isSeen: true));
        yield return Step.NextFrame;
    }

    /// <summary>
    /// Sends the camera on when a drag has brought it to where its district ends; the README of this folder lists these places.
    /// From the main street to the cave the only way is the well.
    /// </summary>
    public void FlyOnAtTheEdge(District district)
    {
        var (x, y) = (camera.CameraPosition.X, camera.CameraPosition.Y);
        var (isBelow, isAbove) = (y < LowerEdge(district, x), y > UpperEdge(district));
        if (district == District.Space && isBelow)
        {
            var landing = NearestOf(world.CloudTransitionDestinations, District.Clouds);
            Fly([new(new(-10, world.LoadSpaceHeight - 1, -5), 1.5f)], District.Clouds, [new(landing, 2)]);
        }
        else if (district == District.Clouds && isAbove)
        {
            var (above, landing) = (new Vector3(-10, 485, -30), NearestOf(world.SpaceTransitionDestinations, District.Space));
            Fly(
                [new(new(-10, 120, -6), 1)], District.Space,
                [new(above, 3), new(above, 0.5f), new(landing, 1)]);
        }
        else if (district == District.Clouds && isBelow)
        {
            var landing = NearestOf(world.MainStreetTransitionDestinations, District.MainStreet);
            Fly([new(new((landing.X + x) / 2, 38, 0), 1)], District.MainStreet, [new(landing, 3)]);
        }
        else if (district == District.MainStreet && isBelow && x is > -20 and < -8)
        {
            Fly([new(new(ShaftX, -10, -10), 1.5f)], District.Cave, [new(District.Cave.Landing, 2)]);
        }
        else if (district == District.MainStreet && isAbove)
        {
            var landing = NearestOf(world.CloudTransitionDestinations, District.Clouds);
            Fly([new(new((landing.X + x) / 2, 51, -5), 1.5f)], District.Clouds, [new(landing, 2)]);
        }
        else if (district == District.Cave && isAbove)
        {
            var secondsToShaft = MathF.Max(0.5f, MathF.Abs(x - ShaftX) / SidewaysSpeed);
            Fly(
                [new(new(ShaftX, -24, -10), secondsToShaft), new(new(ShaftX, world.LoadCaveHeight + 1, -10), 1)],
                District.MainStreet, [new(new(ShaftX, 4, -15), 2)]);
        }
    }

    /// <summary>The finger lets go. False while there is nothing to take along.</summary>
    public bool TakeAlong() => HasPassenger = FlyingTo != null && world.CurrentInteraction == InteractType.Drag;

    /// <summary>The next finger has it again. False when there is no passenger.</summary>
    public bool GiveBack()
    {
        var hadPassenger = HasPassenger;
        HasPassenger = false;
        return hadPassenger;
    }

    private float UpperEdge(District district) =>
        district == District.Clouds ? world.LoadSpaceHeight - 30
        : district == District.MainStreet ? world.LoadCloudHeight - 20
        : district == District.Cave ? world.LoadCaveHeight - 18
        : float.MaxValue;

    private float LowerEdge(District district, float x) =>
        district == District.Space ? world.LoadSpaceHeight + 330
        : district == District.Clouds ? world.LoadCloudHeight + (WorldEnvironment.IsUnderLowClouds(x) ? -5 : 2)
        : district == District.MainStreet ? world.LoadCaveHeight + 6.1f
        : float.MinValue;

    private Vector3 NearestOf(IReadOnlyList<Node> destinations, District district) =>
        destinations.MinBy(place => Vector3.DistanceSquared(place.Position, camera.CameraPosition))?.Position ?? district.Landing;

    private IEnumerator<Step> Go(Leg leg, Leg? next, Func<bool> mayArrive, bool remember)
    {
        var pictures = PicturesOnTheWay(camera.CameraPosition, leg.To);
        var unpacking = world.Run(Unpack(pictures));
        yield return Step.Through(camera.FlyRoutine(leg.To, leg.Seconds, SpeedAfter(leg, next), mayArrive, remember));
        unpacking.Stop();
        if (remember)
            pictures.ForEach(picture => picture.ForgetUnpacked());
    }

    /// <summary>With this speed the camera goes over into the next leg.</summary>
    private Vector3 SpeedAfter(Leg leg, Leg? next)
    {
        if (next == null)
            return default;
        var (mean, nextMean) = ((leg.To - camera.CameraPosition) / leg.Seconds, (next.To - leg.To) / next.Seconds);
        var speed = WorldCamera.FastestEnd * nextMean;
        return speed * MathF.Min(mean.Length() / MathF.Max(speed.Length(), 0.1f), 1);
    }

    private static List<Texture> PicturesOnTheWay(Vector3 from, Vector3 to)
    {
        if (!Renderer.Current.HasWindow)
            return [];
        var (middle, reach) = ((from + to).AsVector2() / 2, Vector2.Abs((to - from).AsVector2()) / 2 + SeenFromTheWay);
        return SceneTree.Current.FindAll<Drawable>()
            .Where(thing => thing is Sprite or Model
                && Vector2.LessThanAll(
                    Vector2.Abs(thing.Bounds.Center.AsVector2() - middle), reach + thing.Bounds.Size.AsVector2() / 2))
            .OrderBy(thing => Vector2.DistanceSquared(thing.Bounds.Center.AsVector2(), from.AsVector2()))
            .SelectMany(thing => thing.Materials.Select(material => material.GetTexture("_MainTex"))
                .Append((thing as Sprite)?.Picture?.Texture))
            .OfType<Texture>().Distinct().ToList();
    }

    private static IEnumerator<Step> Unpack(List<Texture> pictures)
    {
        // Pictures that were not drawn yet are thrown out of memory again, so they are asked for in every frame.
        while (true)
        {
            Renderer.Current.KeepFlowing(pictures);
            yield return Step.NextFrame;
        }
    }

    private void Fly(Leg[] departure, District district, Leg[] arrival)
    {
        // A flight ends at a depth of its own, in the cave right before a crystal. From there the zoom region takes over.
        camera.EndManualZoom();
        camera.QueueCameraTask(Flight());

        IEnumerator<Step> Flight()
        {
            FlyingTo = district;
            try
            {
                var waiting = world.Run(WaitForSceneRoutine(district.Scene));
                for (var i = 0; i < departure.Length - 1; i++)
                    yield return Step.Through(Go(departure[i], departure[i + 1], () => true, remember: false));
                yield return Step.Through(Go(departure[^1], arrival[0], () => !waiting.Running, remember: false));
                world.Run(UnloadAssets());
                for (var i = 0; i < arrival.Length && !world.HasGivenUpLoading; i++)
                    yield return Step.Through(Go(arrival[i], arrival.ElementAtOrDefault(i + 1), () => true, remember: true));
            }
            finally
            {
                FlyingTo = null;
            }

            if (GiveBack())
                world.ReleaseDragged(InputState.Current.Pointer);
        }
    }

    private IEnumerator<Step> WaitForSceneRoutine(string sceneName)
    {
        yield return Step.Within(
            WorldEnvironment.LongestWaitSeconds, () => WorldDistricts.SceneLoaded(sceneName) || world.HasGivenUpLoading);
    }

    private sealed record Leg(Vector3 To, float Seconds);
}
