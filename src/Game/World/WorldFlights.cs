namespace Pelmora.World;

/// <summary>Dragged to the edge of a district, the camera flies on to the next one by itself.</summary>
public sealed class WorldFlights(WorldEnvironment world, WorldCamera camera)
{
    /// <summary>How far the camera sees to each side, and up and down, at the depth of the backdrops.</summary>
    private static readonly Vector2 ReachOfView = new(24, 18);

    /// <summary>Where the camera is flying by itself; none while it is not.</summary>
    public District? FlyingTo { get; private set; }

    /// <summary>The child has let go of something on the way, where no ground is. It comes along, and falls on arrival.</summary>
    public bool HasPassenger { get; private set; }

    /// <summary>Frees what the district before has used.</summary>
    public static IEnumerator<Step> UnloadAssets()
    {
        yield return Step.NextFrame;
        yield return Step.Through(Managers.AssetBundleHelperManager.UnloadUnusedAssets(isSeen: true));
        yield return Step.NextFrame;
    }

    /// <summary>Sends the camera on when a drag has brought it to where its district ends.</summary>
    public void FlyOnAtTheEdge(District district)
    {
        var (x, y) = (camera.CameraPosition.X, camera.CameraPosition.Y);
        if (district.Up is { } up && y > up.EdgeAt(world, x))
            Fly(up);
        else if (district.Down is { } down && y < down.EdgeAt(world, x))
            Fly(down);
    }

    /// <summary>The finger lets go. False while there is nothing to take along.</summary>
    public bool TakeAlong()
    {
        HasPassenger = FlyingTo != null && world.CurrentInteraction == InteractType.Drag;
        return HasPassenger;
    }

    /// <summary>The next finger has it again. False when there is no passenger.</summary>
    public bool GiveBack()
    {
        var hadPassenger = HasPassenger;
        HasPassenger = false;
        return hadPassenger;
    }

    private Vector3 LandingIn(District district)
    {
        var places = district == District.Space ? world.SpaceTransitionDestinations
            : district == District.Clouds ? world.CloudTransitionDestinations
            : district == District.MainStreet ? world.MainStreetTransitionDestinations
            : [];
        return places.MinBy(place => Vector3.DistanceSquared(place.Position, camera.CameraPosition))?.Position
            ?? district.Landing;
    }

    private IEnumerator<Step> FlyLeg(Leg leg, Leg? next, Func<bool> mayArrive, bool remember)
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
        var (middle, reach) = ((from + to).AsVector2() / 2, Vector2.Abs((to - from).AsVector2()) / 2 + ReachOfView);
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

    private void Fly(Flight flight)
    {
        var district = District.Named(flight.To)!;
        var landing = LandingIn(district);
        var departure = flight.Departure(world, (landing.X + camera.CameraPosition.X) / 2);
        Leg[] arrival = flight.LandingSeconds is { } seconds ? [.. flight.Arrival, new(landing, seconds)] : flight.Arrival;
        // A flight ends at a depth of its own, in the cave right before a crystal. From there the zoom region takes over.
        camera.EndManualZoom();
        camera.QueueCameraTask(Go());

        IEnumerator<Step> Go()
        {
            FlyingTo = district;
            try
            {
                var waiting = world.Run(WaitForSceneRoutine(district.Scene));
                for (var i = 0; i < departure.Length - 1; i++)
                    yield return Step.Through(FlyLeg(departure[i], departure[i + 1], () => true, remember: false));
                yield return Step.Through(FlyLeg(departure[^1], arrival[0], () => !waiting.Running, remember: false));
                world.Run(UnloadAssets());
                for (var i = 0; i < arrival.Length && !world.HasGivenUpLoading; i++)
                    yield return Step.Through(FlyLeg(arrival[i], arrival.ElementAtOrDefault(i + 1), () => true, remember: true));
            }
            finally
            {
                FlyingTo = null;
            }

            if (GiveBack())
                world.ReleaseDragged(Managers.InputManager.ActiveTouchPosition);
        }
    }

    private IEnumerator<Step> WaitForSceneRoutine(string sceneName)
    {
        yield return Step.Within(
            WorldEnvironment.LongestWaitSeconds, () => WorldDistricts.SceneLoaded(sceneName) || world.HasGivenUpLoading);
    }
}
