namespace Pelmora.World;

// The district at the camera's height is loaded, and no other.
public sealed partial class WorldEnvironment
{
    /// <summary>Nobody waits longer than this for a district.</summary>
    public const float LongestWaitSeconds = 15;

    private const int MostLoadAttempts = 3;
    private const float SecondsBetweenAttempts = 1;

    private readonly List<string> _loadedScenes = [];
    private FrameTask? _sceneLoadCoroutine;
    private FrameTask? _transitionSoundRoutine;
    private District? _wanted;
    private District? _lastLoaded;
    private int _failedAttempts;

    /// <summary>When the last load began, in pictures of the window.</summary>
    private long _loadBegunAt;

    // Where each district begins, from below; for cave and neighbourhood, where they end.
    public float LoadSpaceHeight { get; set; } = 110;
    public float LoadCloudHeight { get; set; } = 45;
    public float LoadCaveHeight { get; set; } = -6;
    public float LoadNeighborhoodHeight { get; set; } = -1000;

    /// <summary>What stands lower than this in the base scene counts as being in the cave.</summary>
    public float LoadMainStreetHeight { get; set; } = -6;

    /// <summary>Also the one that is on its way.</summary>
    public IReadOnlyList<string> LoadedScenes => _loadedScenes;
    public bool SubSceneLoaded => _loadedScenes.Exists(SceneLoaded);
    public bool IsInSpace => SceneLoaded(District.Space.Scene);

    private bool HasGivenUpLoading => _failedAttempts >= MostLoadAttempts;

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
        if (thing.Scene != Node.Scene)
            return thing.Scene.Name;
        var height = thing.Position.Y + 1;
        var district = height > LoadSpaceHeight ? District.Space
            : height > LoadCloudHeight ? District.Clouds
            : height > LoadMainStreetHeight ? District.MainStreet
            : height > LoadNeighborhoodHeight ? District.Cave
            : District.Neighborhood;
        return district.Scene;
    }

    /// <summary>Whether the camera can ever show this place.</summary>
    public bool IsInADistrict(Vector3 place)
    {
        const float SeenAbove = 15;
        const float SeenBelow = 8;
        const float Front = -3;
        var heights = BoundAround(place).YBounds;
        return place.Z > Front && place.Z < SpriteSortBackWall && place.Y > heights.X - SeenBelow && place.Y < heights.Y + SeenAbove 
            && KeepBetweenEnds(place, halfWidth: 0) == place;
    }

    /// <summary>Two fingers may bring the camera nearer or farther, but it does not stay there.</summary>
    protected internal override (Vector3 Left, Vector3 Right) FindStandpoints(Vector3 place)
    {
        var (sides, height) = (BoundAround(place).GetXBounds(place.Y), place.Y + HeightAboveStation);
        return (new(sides.X, height, District.ViewDepth), new(sides.Y, height, District.ViewDepth));
    }

    /// <summary>One at a time: what is asked for meanwhile is dropped.</summary>
    public void LoadScene(string sceneName, Action? onComplete = null)
    {
        if (_sceneLoadCoroutine is { Running: true } || SceneLoaded(sceneName) || SceneLoading(sceneName))
            return;
        _loadBegunAt = Renderer.Current.WindowsDrawn;
        _sceneLoadCoroutine = Run(LoadSceneRoutine(sceneName, onComplete));
    }

    public void UnloadScene(string sceneName)
    {
        if (SceneLoaded(sceneName))
        {
            Signal.Send(SignalType.WorldUnloadScene, sceneName);
            Forget(sceneName);
        }

        if (sceneName == District.MainStreet.Scene)
            ExplorePrompt?.HidePrompts(2);
    }

    /// <summary>Work that would be too much for one picture is spread over several, unless nobody sees them.</summary>
    private static bool HasDrawnSince(long picture) =>
        !Renderer.Current.HasWindow || SceneTree.Current.LoadsInAHurry || Renderer.Current.WindowsDrawn > picture;

    /// <summary>What stands on the ground belongs to the district above it.</summary>
    private WorldBound BoundAround(Vector3 place) => GetBound(place + Vector3.UnitY);

    /// <summary>Over the square the clouds hang lower.</summary>
    private static bool IsUnderLowClouds(float x) => x is > -10 and < 20;

    private District DistrictAt(Vector3 place) =>
        place.Y >= LoadSpaceHeight ? District.Space
        : place.Y >= LoadCloudHeight - (IsUnderLowClouds(place.X) ? 6 : 0) ? District.Clouds
        : place.Y > LoadCaveHeight ? District.MainStreet
        : place.Y > LoadNeighborhoodHeight ? District.Cave
        : District.Neighborhood;

    private void StreamDistricts()
    {
        // Also while the camera waits for a district, which then comes into view at once.
        if (_flyingTo != null)
            Renderer.Current.KeepFlowing([]);
        // Beside the low clouds a flight passes their lower edge a second time, and would go back and forth between two districts.
        var district = _flyingTo != null && _flyingTo == _wanted ? _flyingTo : DistrictAt(CameraPosition);
        if (district != _wanted)
            (_wanted, _failedAttempts) = (district, 0);

        if (SceneLoaded(district.Scene))
            _lastLoaded = district;
        else if (!HasGivenUpLoading)
            BringIn(district);
        else if (_executeRoutine is not { Running: true })
            RetreatFrom(district);

        if (!CameraMovementDisabled && !HasGivenUpLoading)
            FlyOnAtTheEdge(district);
    }

    private void BringIn(District district)
    {
        if (district == District.MainStreet || !SceneLoading(district.Scene))
        {
            StopSoundEffects();
            if (!district.Arrival.IsNone && _transitionSoundRoutine is not { Running: true })
                _transitionSoundRoutine = Run(PlaySound(district.Arrival, district.ArrivalDelay));
            if (district != District.MainStreet)
                LocationController.MusicId = district.Music;
            Managers.MusicManager.PlayMusic(district.Music, 1);
        }

        LoadScene(district.Scene);
        // To begin the new music is work enough for one picture.
        if (!HasDrawnSince(_loadBegunAt))
            return;
        foreach (var other in District.All)
        {
            if (other != district)
                UnloadScene(other.Scene);
        }
    }

    /// <summary>Back to where the child came from, rather than leaving it in an empty sky.</summary>
    private void RetreatFrom(District district)
    {
        var refuge = new[] { _lastLoaded, District.MainStreet, District.Clouds }.First(other => other != null && other != district)!;
        LocationController.MusicId = refuge.Music;
        JumpTo(refuge.Landing with { Z = District.ViewDepth });
    }

    private IEnumerator<Step> LoadSceneRoutine(string sceneName, Action? onComplete)
    {
        yield return Step.NextFrame;
        // By then the district before has closed. Two of them are not to be in memory together.
        yield return Step.Until(() => HasDrawnSince(_loadBegunAt + 1));
        if (_lastLoaded != null)
            yield return Step.Through(UnloadAssets());
        var scene = Managers.AssetBundleHelperManager.LoadSceneAsyncFromMap(sceneName);
        if (scene != null)
        {
            if (Managers.SaveManager.DeviceSave.VisitedWorlds is var visited && !visited.Contains(sceneName))
                visited.Add(sceneName);
            if (GetAudioBundleForScene(sceneName) is { } bundle)
                Run(Managers.SoundManager.LoadAudioBundle(bundle));
            TrainController.SetActiveTrack(sceneName);
            _loadedScenes.Add(sceneName);
            yield return Step.Until(() => !scene.IsLoading);
        }

        // That it woke was work enough for one picture.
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
        Run(SettleToys(sceneName));
        _sceneLoadCoroutine = null;
        onComplete?.Invoke();
    }

    private IEnumerator<Step> SettleToys(string sceneName)
    {
        // By then they are back where they were left, some of them on top of each other.
        yield return Step.Seconds(0.1f);
        ReconstituteStacksOnLoad();
        foreach (var toy in EnvObjects.ToArray())
        {
            if (!toy.Exists() || GetWorldSceneNameForObject(toy.MoveTarget) != sceneName)
                continue;
            BringIntoView(toy);
            // To look for all of them would be too much for one picture.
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

    /// <summary>Also one that is on its way, which would come up in the middle of the next location.</summary>
    private void UnloadDistricts()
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

    private static IEnumerator<Step> PlaySound(SoundId sound, float delay)
    {
        if (delay > 0)
            yield return Step.Seconds(delay);
        yield return Step.Until(() => Managers.SoundManager.GetAudioItem(sound) != null);
        Managers.SoundManager.PlaySound(sound);
        yield return Step.Seconds(2);
    }
}
