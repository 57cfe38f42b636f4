using Pelmora.Creations.Prototypes.PhotoFilter;

namespace Pelmora.Creations.Prototypes;

/// <summary>Opens the benches over the menu and closes them again, and brings touches and keys to the photo bench.</summary>
public sealed class DemoGame : Component, IDragListener
{
    [NamesLocation] private const string Brushes = "BrushProtoType";
    [NamesLocation] private const string Photos = "PhotoFilterTest";

    private Scene? _brushes;
    private Scene? _photos;

    /// <summary>The one that is there, or a new one.</summary>
    public static DemoGame Inst => SceneTree.Current.Find<DemoGame>() ?? new Node("GameInstance").Add<DemoGame>();

    /// <summary>The picture that the key A brings.</summary>
    [NamesAsset<Texture>] public string ImageToProcess { get; set; } = "PrototypeStillLife";

    /// <summary>Is hidden while a bench is open.</summary>
    public Node? Menu { get; set; }
    public PhotoSceneControl? PhotoScene { get; private set; }
    public TestBrush? TB { get; private set; }

    public void ManagersInitializationComplete()
    {
        Log.Message("Initialization Complete!");
        RegisterForInputs();
    }

    public void RegisterForInputs()
    {
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Ups, OnUp);
        Listen(Managers.InputManager.Drags, this);
        Managers.GetManager<KeystrokeManager>()?.AddKeyListener(OnKeyDown);
    }

    public void OnDown(Vector2 position)
    {
        Log.Message($"Touch Detected: {position}");
        PhotoScene?.FilterDialog.SelectPoint(position);
    }

    public void OnUp(Vector2 position) => TB?.EndDraw();

    // Whoever tries a new brush on the photo's page has its strokes here.
    public void OnDragStart(Vector2 position) { }
    public void OnDragUpdate(Vector2 position, Vector2 delta) { }
    public void OnDragEnd(Vector2 position) { }

    public void OnKeyDown(Keystroke key)
    {
        Log.Message($"Touch Detected: {key}");
        if (key == Keystroke.Q)
            ReturnToMain();
        else if (key == Keystroke.A)
            LoadImageForProcessing(ImageToProcess);
    }

    public void LoadImageForProcessing([NamesAsset<Texture>] string name) =>
        LoadImageForProcessing(Assets.Current.FindOrPlaceholder<Texture>(name, "the photo bench")!);

    public void LoadImageForProcessing(Texture image) => PhotoScene?.CapturePhoto(image);

    public void LoadDrawingProto() => Open(ref _brushes, Brushes);
    public void LoadPhotoFilterProto() => Open(ref _photos, Photos);

    public void ReturnToMain()
    {
        if (_brushes != null)
        {
            Close(ref _brushes);
        }
        else if (_photos != null)
        {
            Close(ref _photos);
            (PhotoScene, TB) = (null, null);
        }
    }

    public void ActivatePhotoScene(PhotoSceneControl controller) => (PhotoScene, TB) = (controller, new());

    /// <summary>Shows the photo as it was seen last, after its layers have changed.</summary>
    public void LastView() => PhotoScene?.FilterDialog.ViewLast();

    protected override void Update() => Managers.GetManager<KeystrokeManager>()?.CheckKeyboardInputs();

    protected override void OnDestroyed() => Managers.GetManager<KeystrokeManager>()?.RemoveKeyListener(OnKeyDown);

    private void Open(ref Scene? bench, string name)
    {
        bench ??= SceneTree.Current.Load(name);
        ShowMenu();
    }

    private void Close(ref Scene? bench)
    {
        SceneTree.Current.Unload(bench!);
        bench = null;
        ShowMenu();
    }

    private void ShowMenu() => Menu?.IsSwitchedOn = _brushes == null && _photos == null;
}
