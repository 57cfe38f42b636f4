/*
 * Loads the panels of suitable news, takes the picture out of each, and wipes from one to the next
 * on the screen material. OnCreated starts a load per news, and each that succeeds adds to
 * _newsData and _images together, so one index means the same news in both. Update counts down and
 * starts the wipes, and rests until the first picture is there. The loaded panels are let go when
 * the sign is destroyed.
 */
namespace Pelmora.Engagement.News;

/// <summary>A sign that shows the pictures of all current news in turn. A tap opens the news on display.</summary>
public sealed class NewsBillboard : Component
{
    private const float SecondsPerPicture = 8;
    private const float WipeSeconds = 1;
    private const float UnpackingSeconds = 1;

    private readonly List<Texture> _images = [];
    private readonly List<string> _loadedNewsObjects = [];

    /// <summary>What is behind each picture.</summary>
    private readonly List<NewsData> _newsData = [];
    private float _timer = SecondsPerPicture;
    private int _position;
    private Material? _screen;

    /// <summary>How many ways to wipe the shader knows.</summary>
    public int TransitionCount { get; set; } = 12;

    /// <summary>The last of its materials carries the pictures.</summary>
    public required Drawable Renderer { get; set; }

    public void OnClick()
    {
        if (!TutorialManager.ForcedTutorialComplete || _newsData.Count == 0 || Attention.IsTaken)
            return;
        var id = _newsData[_position].Id;
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.NEWS,
            new() { ["id"] = id, ["type"] = "billboard", ["location"] = Managers.LocationManager.CurrentLocationName });
        // Forced, so the limits on time and number do not hold back a child who asks.
        Managers.NewsManager.Run(Managers.NewsManager.ForceShowNews(id));
    }

    protected override void OnCreated()
    {
        if (Managers.AccountManager.IsEducationAccount)
        {
            Node.IsSwitchedOn = false;
            return;
        }

        // Set before any load starts: a picture is added only by Load, so whatever runs once there
        // are pictures can rely on the screen.
        _screen = Renderer.OwnMaterials()[^1];
        if (Managers.DataHub.GetData<NewsInformationData>() is not { } information)
            return;
        foreach (var item in Managers.NewsManager.News.Values)
        {
            // News with "session" in their type are taken even when they are not current. An
            // item's Type is matched with the Id of the news.
            if ((item.IsCurrent || item.Type.Contains("session", StringComparison.OrdinalIgnoreCase))
                && information.News.Find(news => news.Id == item.Type) is { } news)
            {
                Run(Load(news));
            }
        }
    }

    protected override void Update()
    {
        if (_images.Count == 0)
            return;
        _timer -= Clock.DeltaSeconds;
        var next = (_position + 1) % _images.Count;
        // It may have left the card since it was shown last, and the street must not stand still while it comes back.
        if (_timer < UnpackingSeconds)
            _images[next].Prepare();
        if (_timer > 0)
            return;
        // Adding keeps the beat: a timer at -0.1 becomes 7.9, not 8. The wipe runs within these
        // seconds.
        _timer += SecondsPerPicture;
        Run(WipeTo(next));
    }

    protected override void OnDestroyed()
    {
        foreach (var name in _loadedNewsObjects)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Template>(name);
    }

    /// <summary>The panel itself is never made; only its picture is wanted.</summary>
    private IEnumerator<Step> Load(NewsData news)
    {
        Template? panel = null;
        yield return Step.Through(
            Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(news.Prefab, false, found => panel = found));
        if (panel == null)
            yield break;
        // Noted before the picture is looked for, so that a panel without one is unloaded as well.
        _loadedNewsObjects.Add(news.Prefab);
        if (panel.AssetOf<NewsFeaturePrefab, Texture>(nameof(NewsFeaturePrefab.TextureGraphic)) is not { } picture)
            yield break;
        _newsData.Add(news);
        _images.Add(picture);
        // The newest picture is shown at once, and _position must follow it so that a tap opens
        // what is seen.
        _position = _images.Count - 1;
        Show(picture, picture);
    }

    private IEnumerator<Step> WipeTo(int next)
    {
        var (direction, picture) = (Chance.Range(0, 2), _images[next]);
        var old = _screen!.GetTexture("_TextureA");
        _screen.Set("_Frame", (float)Chance.Range(0, TransitionCount));
        _screen.Set("_Transition", (float)direction);
        if (direction == 1)
            Show(old, picture);
        else
            Show(picture, old);
        // The share runs from 0 to 1. With direction 1 the value falls from 1 to 0, from A (old)
        // to B (new); with 0 it rises from 0 to 1, from B (old) to A (new). Both end on the new
        // picture.
        yield return Step.Through(Gradually.Over(WipeSeconds, share => _screen.Set("_Transition", MathF.Abs(direction - share))));
        // Moved only after the wipe, so a tap during it still opens the old news. Both textures
        // then become the same, and the value of the transition no longer matters.
        _position = next;
        Show(picture, picture);
    }

    private void Show(Texture? a, Texture? b)
    {
        _screen!.Set("_TextureA", a);
        _screen.Set("_TextureB", b);
    }
}
