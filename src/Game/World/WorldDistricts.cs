namespace Pelmora.World;

/// <summary>The district at the camera's height is loaded, and no other.</summary>
public sealed class WorldDistricts(WorldEnvironment world, WorldCamera camera, WorldFlights flights)
{
    private const int MostLoadAttempts = 3;
    private const float SecondsBetweenAttempts = 1;

    private readonly List<string> _loadedScenes = [];
    private FrameTask? _sceneLoadCoroutine;
    private FrameTask? _transitionSoundRoutine;
    private District? _wanted;
    private District? _lastLoaded;
    private int _failedAttempts;

    /// <summary>The number of the frame in which the last load began.</summary>
    private long _loadBegunAt;

    /// <summary>Also a scene that is still loading.</summary>
    public IReadOnlyList<string> LoadedScenes => _loadedScenes;
    public bool SubSceneLoaded => _loadedScenes.Exists(SceneLoaded);
    public bool IsInSpace => SceneLoaded(District.Space.Scene);

    public bool HasGivenUpLoading => _failedAttempts >= MostLoadAttempts;

    /// <summary>Unlike the location manager's, this one is false while the scene is still being put together.</summary>
    public static bool SceneLoaded(string sceneName)
    {
        var scenes = SceneTree.Current.Scenes;
        for (var i = 0; i < scenes.Count; i++)
        {
            if (scenes[i].Name == sceneName)
                return true;
        }

        return false;
    }

    public static bool SceneLoading(string sceneName) => SceneTree.Current.Find(sceneName) is { IsLoading: true };
    public static string? GetAudioBundleForScene(string sceneName) => District.Named(sceneName)?.AudioBundle;

    /// <summary>What belongs to the base scene is in the district at its height.</summary>
    public string GetWorldSceneNameForObject(Node thing)
    {
        if (thing.Scene != world.Node.Scene)
            return thing.Scene.Name;
        var height = thing.Position.Y + 1;
        var district = height > world.LoadSpaceHeight ? District.Space
            : height > world.LoadCloudHeight ? District.Clouds
            : height > world.LoadMainStreetHeight ? District.MainStreet
            : height > world.LoadNeighborhoodHeight ? District.Cave
            : District.Neighborhood;
        return district.Scene;
    }

    /// <summary>Whether the camera can ever show this place.</summary>
    public bool IsInADistrict(Vector3 place)
    {
        const float UnitsSeenAbove = 15;
        const float UnitsSeenBelow = 8;
        const float FrontZ = -3;
        var heights = world.BoundAround(place).YBounds;
        return place.Z > FrontZ && place.Z < world.SpriteSortBackWall && place.Y > heights.X - UnitsSeenBelow
            && place.Y < heights.Y + UnitsSeenAbove
            && world.KeepBetweenEnds(place, halfWidth: 0) == place;
    }

    /// <summary>Loads one scene at a time. Whatever else is asked for meanwhile is not done.</summary>
    public void LoadScene(string sceneName, Action? onComplete = null)
    {
        if (_sceneLoadCoroutine is { Running: true } || SceneLoaded(sceneName) || SceneLoading(sceneName))
            return;
        _loadBegunAt = Renderer.Current.WindowsDrawn;
        _sceneLoadCoroutine = world.Run(LoadSceneRoutine(sceneName, onComplete));
    }

    public void UnloadScene(string sceneName)
    {
        if (SceneLoaded(sceneName))
        {
            Signal.Send(SignalType.WorldUnloadScene, sceneName);
            Forget(sceneName);
        }

        if (sceneName == District.MainStreet.Scene)
            world.ExplorePrompt?.HidePrompts(2);
    }

    public void StreamDistricts()
    {
        // Memory is not tidied during a flight, nor while the camera waits for a district: it would halt the picture.
        if (flights.FlyingTo != null)
            Renderer.Current.KeepFlowing([]);
        // Beside the low clouds a flight passes their lower edge a second
        // time, and would go back and forth between two districts.
        var district = flights.FlyingTo != null && flights.FlyingTo == _wanted
            ? flights.FlyingTo
            : world.DistrictAt(camera.CameraPosition);
        if (district != _wanted)
            (_wanted, _failedAttempts) = (district, 0);

        if (SceneLoaded(district.Scene))
            _lastLoaded = district;
        else if (!HasGivenUpLoading)
            BringIn(district);
        else if (!camera.IsTravelling)
            RetreatFrom(district);

        if (!world.CameraMovementDisabled && !world.IsDialogShowing && !HasGivenUpLoading)
            flights.FlyOnAtTheEdge(district);
    }

    /// <summary>Also a district that is still loading, which would come up in the middle of the next location.</summary>
    public void UnloadDistricts()
    {
        _sceneLoadCoroutine?.Stop();
        while (_loadedScenes is [.., var last])
        {
            if (SceneLoaded(last))
                UnloadScene(last);
            else
                Forget(last);
        }
    }

    /// <summary>
    /// Whether the window has shown another frame since this one, so that heavy work is spread over several. Always true when
    /// nobody is watching.
    /// </summary>
    private static bool HasDrawnSince(long frame) =>
        !Renderer.Current.HasWindow || SceneTree.Current.LoadsInAHurry || Renderer.Current.WindowsDrawn > frame;

    private void BringIn(District district)
    {
        if (district == District.MainStreet || !SceneLoading(district.Scene))
        {
            WorldEnvironment.StopSoundEffects();
            if (!district.Arrival.IsNone && _transitionSoundRoutine is not { Running: true })
                _transitionSoundRoutine = world.Run(PlaySound(district.Arrival, district.ArrivalDelay));
            if (district != District.MainStreet)
                world.LocationController.MusicId = district.Music;
            world.PlayMusic(district.Music);
        }

        LoadScene(district.Scene);
        // Starting the music takes the time of a whole frame, so the others are unloaded in a later one.
        if (!HasDrawnSince(_loadBegunAt))
            return;
        foreach (var other in District.All)
        {
            if (other != district)
                UnloadScene(other.Scene);
        }
    }

    /// <summary>
    /// Takes the child back to where it came from when a district cannot be loaded, rather than leaving it in an empty sky.
    /// </summary>
    private void RetreatFrom(District district)
    {
        var refuge = new[] { _lastLoaded, District.MainStreet, District.Clouds }.First(
            other => other != null && other != district)!;
        world.LocationController.MusicId = refuge.Music;
        camera.JumpTo(refuge.Landing with { Z = District.ViewDepth });
    }

    private IEnumerator<Step> LoadSceneRoutine(string sceneName, Action? onComplete)
    {
        yield return Step.NextFrame;
        // By then the district before has closed. Two of them are not to be in memory together.
        yield return Step.Until(() => HasDrawnSince(_loadBegunAt + 1));
        if (_lastLoaded != null)
            yield return Step.Through(WorldFlights.UnloadAssets());
        var scene = Managers.AssetBundleHelperManager.LoadSceneAsyncFromMap(sceneName);
        if (scene != null)
        {
            if (Managers.SaveManager.DeviceSave.VisitedWorlds is var visited && !visited.Contains(sceneName))
                visited.Add(sceneName);
            if (GetAudioBundleForScene(sceneName) is { } bundle)
                world.Run(Managers.SoundManager.LoadAudioBundle(bundle));
            world.TrainController.SetActiveTrack(sceneName);
            _loadedScenes.Add(sceneName);
            yield return Step.Until(() => !scene.IsLoading);
        }

        // Waking the scene has taken the time of a whole frame, so all else waits for the next one.
        var wokeAt = Renderer.Current.WindowsDrawn;
        yield return Step.Until(() => HasDrawnSince(wokeAt));
        if (scene is not { IsLoaded: true })
        {
            Log.Error($"The district '{sceneName}' could not be loaded.");
            if (scene != null)
                Forget(sceneName);
            if (sceneName == _wanted?.Scene)
                _failedAttempts++;
            yield return Step.Seconds(SecondsBetweenAttempts);
            yield break;
        }

        Signal.Send(SignalType.WorldLoadedScene, sceneName);
        world.Run(SettleToys(sceneName));
        _sceneLoadCoroutine = null;
        onComplete?.Invoke();
    }

    private IEnumerator<Step> SettleToys(string sceneName)
    {
        // By then they are back where they were left, some of them on top of each other.
        yield return Step.Seconds(0.1f);
        world.ReconstituteStacksOnLoad();
        foreach (var toy in world.EnvObjects.ToArray())
        {
            if (!toy.Exists() || GetWorldSceneNameForObject(toy.MoveTarget) != sceneName)
                continue;
            world.BringIntoView(toy);
            // To look at all toys would be too much for one frame.
            yield return Step.NextFrame;
        }
    }

    private void Forget(string sceneName)
    {
        if (SceneTree.Current.Find(sceneName) is { } scene)
            SceneTree.Current.Unload(scene);
        _loadedScenes.Remove(sceneName);
        Managers.AssetBundleHelperManager.UnloadSceneFromMap(sceneName);
        if (GetAudioBundleForScene(sceneName) is { } bundle)
            Managers.SoundManager.UnloadAudioBundle(bundle);
    }

    private static IEnumerator<Step> PlaySound(SoundId sound, float delay)
    {
        if (delay > 0)
            yield return Step.Seconds(delay);
        yield return Step.Until(() => Managers.SoundManager.GetAudioItem(sound) != null);
        Managers.SoundManager.PlaySound(sound);
        yield return Step.Seconds(2);
    }
}
