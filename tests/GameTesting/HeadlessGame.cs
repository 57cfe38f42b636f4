using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Input;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Notifications;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;
using Pelmora.Testing.Watching;

namespace Pelmora.Testing;

/// <summary>
/// The real game without a window or loudspeakers: with its content and that of the tests, real files, seeded chance, and a clock
/// that moves only by <see cref="HeadlessApp.Advance"/>. The same play always goes the same way.
/// </summary>
public sealed class HeadlessGame : DrawingApp
{
    private readonly Fingers _fingers;
    private readonly HashSet<string> _locations;
    private readonly SoundRecorder _recorder;
    private Watch? _watch;

    /// <param name="dataFolder">Kept afterwards; without one, the child plays for the first time.</param>
    /// <param name="adminCode">what the game is started with for its hidden tools</param>
    public HeadlessGame(int width = 1280, int height = 800, string dataFolder = "", int seed = 1, string adminCode = "")
        : base(SettingsFor(dataFolder, seed, adminCode, Assembly.GetCallingAssembly()), width, height)
    {
        GameLayers.NameAll();
        Device = new RecordingDevice();
        Engine.Platform.Device.Current = Device;
        NotificationCenter.Current.Display = Notifications;
        SystemPermissions.Current = Permissions;
        Webcams.Current = new DrawnWebcams();
        JobQueue.Instance.WaitsForWorkers = true;
        IdleManagers.Use(App);
        _locations = [.. Assets.Current.NamesOf<SceneContent>()];
        if (GameFolders.FindBuilt("test-content") is { } testContent)
        {
            var ofGame = Assets.Current.Bundles.Where(bundle => bundle.Name != BundleManifest.MapBundle).ToList();
            Assets.Current.MountFolder(testContent);
            if (ofGame.Except(Assets.Current.Bundles).FirstOrDefault() is { } hidden)
                throw new InvalidOperationException(
                    $"A folder of tests/content hides the game's bundle \"{hidden.Name}\": give it another name.");
            // Both have a map of their bundles, and that of the game is the one to test.
            Assets.Current.Mount(Path.Combine(GameFolders.Content, BundleManifest.MapBundle + ".bundle"),
                BundleManifest.MapBundle);
        }

        _recorder = App.Get<SoundRecorder>();
        _recorder.KeepsMix = false;
        _fingers = new(this);
        Diary = new();
    }

    /// <summary>The computer it believes to run on, and what it has asked of it.</summary>
    public RecordingDevice Device { get; }
    public RecordingNotifications Notifications { get; } = new();
    public RecordingPermissions Permissions { get; } = new();

    /// <summary>Unless this is set before the start, no tutorial takes the child by the hand, whatever it has seen.</summary>
    public bool ShowsTutorials { get; init; }

    /// <summary>Unless this is set before the start, no quest opens when the child comes to the world.</summary>
    public bool OffersQuests { get; init; }

    /// <summary>What fingers and keys have done last.</summary>
    public TouchDiary Diary { get; }

    /// <summary>Takes the tests' own content away, as players do not have it.</summary>
    public static void LeaveGameContentAlone()
    {
        var ofGame = BundleManifest.Read(Path.Combine(GameFolders.Content, BundleManifest.FileName)).Bundles.Select(bundle =>
            bundle.Name).ToHashSet();
        foreach (var bundle in Assets.Current.Bundles.Where(bundle => !ofGame.Contains(bundle.Name)).ToArray())
            Assets.Current.Unmount(bundle.Name);
    }

    /// <summary>What could be heard so far.</summary>
    public IEnumerable<string> Sounds => _recorder.Heard.Select(sound => sound.Name);

    private static Vector2 ScreenSize => App.Current.Get<Screen>().Size;

    /// <summary>
    /// Starts the game as the program does. A scene of the test content that is no location comes up by itself, without the game
    /// around it.
    /// </summary>
    public void Start(string location = "", IReadOnlyDictionary<string, string>? details = null)
    {
        if (location.Length == 0 || _locations.Contains(location)
            || Assets.Current.Find<SceneContent>(location)?.Holds<LocationController>() == true)
        {
            Launch.Begin(location, details);
            Managers.TutorialManager.ShowsTutorials = ShowsTutorials;
            Managers.QuestManager.OffersQuests = OffersQuests;
            _watch = new(Diary);
        }
        else if (SceneTree.Current.Load(location) == null)
        {
            throw new PlayException($"there is no location '{location}'");
        }

        Step();
    }

    /// <summary>
    /// A node by its name, or by the end of its path, such as "Door/Handle"; one that is switched on comes first.
    /// </summary>
    public static Node? Find(string name)
    {
        Node? hidden = null;
        foreach (var node in SceneTree.Current.All())
        {
            if (node.Name != name && !$"/{node.Path}".EndsWith($"/{name}", StringComparison.Ordinal))
                continue;
            if (node.IsActive)
                return node;
            hidden ??= node;
        }

        return hidden;
    }

    /// <param name="at">where <see cref="Fingers.PlaceOf"/> and cameras say that something is on the screen</param>
    /// <inheritdoc cref="Fingers.Touch"/>
    public void Touch(TouchPhase phase, Vector2 at, int finger = 0, int steps = 1) => _fingers.Touch(phase, at, finger, steps);

    public void Tap(Node node) => _fingers.Tap(Fingers.PlaceOf(node));
    public void Tap(string node) => Tap(Find(node) ?? throw new PlayException($"there is no node '{node}'"));

    /// <summary>Places are in shares of the window from the lower left, as everywhere below.</summary>
    public void Tap(float x, float y) => _fingers.Tap(new Vector2(x, y) * ScreenSize);

    public void Touch(TouchPhase phase, float x, float y, int finger = 0, int steps = 1) =>
        Touch(phase, new Vector2(x, y) * ScreenSize, finger, steps);

    /// <summary>As small fingers do: they rest for a while, and slip.</summary>
    public void TapClumsily(float x, float y) => Drag(0.7f, new(x, y), new(x + 0.01f, y - 0.01f));

    public void Drag(float seconds, params Vector2[] points) =>
        _fingers.Drag([.. points.Select(point => point * ScreenSize)], seconds);
    public void Drag(Node thing, Node to, float seconds = 0.2f) =>
        _fingers.Drag([Fingers.PlaceOf(thing), Fingers.PlaceOf(to)], seconds);
    public void Pinch(float x, float y, float factor) => _fingers.Pinch(new Vector2(x, y) * ScreenSize, factor);
    public void Twist(float x, float y, float degrees) => _fingers.Pinch(new Vector2(x, y) * ScreenSize, 1, degrees);

    /// <summary>A thumb holds the screen from now on, as it does while a child plays with the other hand.</summary>
    public void RestThumb(float x, float y)
    {
        Touch(TouchPhase.Began, x, y, finger: 9, steps: 30);
    }

    /// <summary>Waits for the hand that shows what to do, looks at it for a moment, and does just that.</summary>
    public void DoAsShown()
    {
        Until(() => Hands.Shown != null);
        var hand = Hands.Shown!;
        this.Advance(1.5f);
        hand.Obey(this);
    }

    public void Press(string key)
    {
        InputState.Current.FeedKey(key, true);
        Step();
        InputState.Current.FeedKey(key, false);
        Step();
    }

    public void Type(string text)
    {
        foreach (var letter in text)
        {
            InputState.Current.FeedText(letter.ToString());
            Step();
        }
    }

    /// <summary>Adds a manager that is up at once, to a game that was not started as a whole.</summary>
    public T Add<T>() where T : ManagerBase, new()
    {
        var manager = Managers.GetManager<T>() ?? (T)IdleManagers.Add(typeof(T));
        if (manager.InitState == InitState.Uninitialized)
        {
            manager.InitState = InitState.Initializing;
            manager.Run(manager.RunInitialization());
        }

        Until(() => manager.IsInitialized);
        return manager;
    }

    /// <summary>Adds the dialog manager and canvases of these names.</summary>
    public DialogManager AddDialogs(params string[] canvases)
    {
        foreach (var name in canvases)
        {
            var canvas = new Node(name);
            canvas.Add<Canvas>();
            canvas.Add<CanvasControl>();
        }

        return Add<DialogManager>();
    }

    /// <summary>Leaves in a new folder what this game would leave behind if it were killed right now.</summary>
    public string CopyAsKilled()
    {
        var killed = Directory.CreateTempSubdirectory("pelmora-killed-").FullName;
        foreach (var file in Directory.EnumerateFiles(DataFolder, "*", SearchOption.AllDirectories))
        {
            var copy = new FileInfo(Path.Combine(killed, Path.GetRelativePath(DataFolder, file)));
            copy.Directory!.Create();
            File.Copy(file, copy.FullName);
        }

        NothingIsLost.Copy(DataFolder, killed);
        return killed;
    }

    /// <summary>Plays on until something is so; throws when it does not come in time.</summary>
    /// <param name="what">for the message; by itself, how the condition is written</param>
    public void Until(Func<bool> isSo, float seconds = 60, [CallerArgumentExpression(nameof(isSo))] string what = "")
    {
        for (var steps = (int)(seconds * 60); !isSo(); steps--)
        {
            if (steps <= 0)
                throw new PlayException($"waited {seconds:0.##} s in vain for {what.Replace("() => ", "")}; {WhereTheChildIs()}");
            Step();
        }
    }

    public override void Step(int count = 1)
    {
        for (; count > 0; count--)
        {
            App.Step();
            SafeFile.WaitForAll();
            _watch?.Look();
        }
    }

    private static string WhereTheChildIs() => Managers.GetManager<LocationManager>()?.CurrentLocation switch
    {
        null => "the game is between two locations",
        { IsActive: true } location => $"the child is in {location.Name}",
        { IsExiting: true } location => $"{location.Name} has not called Exited() yet",
        var location => $"{location.Name} has not called Entered() yet",
    };

    /// <summary>The content of tests may name components of theirs.</summary>
    private static AppSettings SettingsFor(string dataFolder, int seed, string adminCode, Assembly test)
    {
        var settings = Launch.Settings(dataFolder);
        return settings with
        {
            Seed = seed,
            ThrowFailures = true,
            Assemblies = [.. settings.Assemblies, typeof(HeadlessGame).Assembly, test],
            IsDevelopment = true,
            AdminCode = adminCode,
        };
    }
}
