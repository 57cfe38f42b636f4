using Pelmora.Engine.Interface.Layouts;
using Pelmora.Parents.Page.Modules;

namespace Pelmora.Parents.Page;

/// <summary>
/// The page for grown-ups: long, with all that they may want to know, set or write. It is laid out anew from
/// <see cref="ParentPageData"/> for each visit.
/// </summary>
public sealed class ParentPage_Ctrl : DialogController, IParentPage
{
    public const string DialogName = "ParentPageDialog";

    private const float JumpSeconds = 0.4f;

    /// <summary>A page that is pulled the other way meanwhile must not hold up the next jump.</summary>
    private const float MostJumpSeconds = 1.5f;
    private const float JumpShare = 0.3f;
    private const float NearPixels = 5;
    private const float KeySpeed = 1600;

    private Action? _callback;
    private string _topic = "";
    private bool _busy;

    public required ScrollView Scroll { get; set; }
    public required Node Content { get; set; }

    /// <summary>Fades in when everything has found its place.</summary>
    public required CanvasGroup Page { get; set; }
    public required Template HeaderTopicPrefab { get; set; }
    public required Node TopicContainer { get; set; }

    /// <summary>What stands below the last row: links, each shown when there is something behind it.</summary>
    public required Node End { get; set; }
    public required Node PrivacyButton { get; set; }
    public required Node TermsButton { get; set; }
    public required Node RateButton { get; set; }

    /// <summary>What picture blocks can show.</summary>
    [NamesAsset<Picture>] public IReadOnlyList<string> ImageSprites { get; set; } = [];

    public List<ParentModuleModule> ParentModules { get; } = [];
    public List<ScrollMarker> ScrollMarkers { get; } = [];

    private static LinkSettings Links => ServiceSettings.Current.Links;

    private float ViewHeight => Scroll.Node.UseBox().Size.Y;
    private float Longest => Math.Max(0, Content.UseBox().Size.Y - ViewHeight);

    public void SetCallback(Action callback) => _callback = callback;

    public void SelectTopic(string topic)
    {
        _topic = topic;
        Log.Message($"User Selected Topic: {topic}");
        if (ParentModules.Find(module => string.Equals(module.Name, topic, StringComparison.CurrentCultureIgnoreCase))
            is { } wanted)
            Run(JumpToSectionRoutine(wanted.Top));
    }

    public void JumpToSection(ParentModuleModule module)
    {
        if (_busy)
            return;
        Scroll.StopMovement();
        _busy = true;
        var place = PlaceOf(module.Node);
        Tween.UIMoveBy(Content, new(0, place - Content.UseBox().Place.Y), JumpSeconds, EaseType.EaseOutQuint, () =>
        {
            _busy = false;
            Content.UseBox().Place = new(Content.UseBox().Place.X, place);
        }, tag: "sectionJump");
    }

    public void SelectPrivacy() => GrownUpGate.OpenAddress(Links.PrivacyPolicy);
    public void SelectTerms() => GrownUpGate.OpenAddress(Links.Terms);
    public void SelectRateApp() => ShowRatingFilter(null);
    public void SelectDebug() => Managers.DialogManager.DebugMenuTap();

    /// <summary>Asks for stars, before a store does.</summary>
    public void ShowRatingFilter(DialogModule? module, DialogTransitionDelegate? entered = null) =>
        Managers.DialogManager.ShowAsync<DialogController>(
            "RatingFilterDialog", "WidthLocked", dialog => (dialog as IRatingFilter)?.SetRatingModule(this, module), entered);

    /// <summary>Plays a film over the page: the one that came with the game, else that of the folder on the web.</summary>
    public void PlayVideo(string film)
    {
        Managers.DialogManager.ShowAsync<SingleVideoDialog>("SingleVideoDialog", "Dialog", dialog =>
        {
            dialog.SetFit(AspectMode.FitInParent);
            dialog.VideoURL = VideoFolders.PackagedOrRemote(film, Links.Videos);
            dialog.FallbackURL = VideoFolders.PathOf(VideoFolders.Packaged, film) ?? "";
            dialog.FadeMusic = true;
        });
    }

    public void ShowErrorMessage()
    {
        Log.Error("[Parent] Error: Could not Load Parent Page.");
        CloseDialog();
    }

    public void CloseDialog() => Managers.DialogManager.Remove(Name);

    public Picture? GetSprite(string name) => ImageSprites.Contains(name) ? Assets.Current.Find<Picture>(name) : null;

    public void OnScrollValueChanged(Vector2 position)
    {
        var height = (position.Y - 1) * Content.UseBox().Size.Y;
        for (var i = 0; i < ScrollMarkers.Count; i++)
            ScrollMarkers[i].SetActive(height);
    }

    /// <summary>Finds every row its height again, after something has grown or shrunk.</summary>
    public void UpdateContent()
    {
        Arranging.Rebuild(Content);
        foreach (var module in Modules)
            (module as ParentSectionModule)?.UpdateContent();
    }

    protected override void OnInitialize()
    {
        Page.Alpha = 0;
        PrivacyButton.IsSwitchedOn = Links.PrivacyPolicy.Length > 0;
        TermsButton.IsSwitchedOn = Links.Terms.Length > 0;
        RateButton.IsSwitchedOn = StoreRatingPrompt.MayShow;
        Listen(LocalizationService.LocaleChanged, FollowLanguage);
    }

    protected override void OnEnter() => Run(Open());

    protected override void OnExit()
    {
        _callback?.Invoke();
        Exited();
    }

    protected override void Update()
    {
        var input = InputState.Current;
        if (TextField.TakesKeys || !IsEntered)
            return;
        var place = Content.UseBox().Place.Y;
        var wanted = place;
        if (input.IsDown("Down"))
            wanted += KeySpeed * Clock.UnscaledDeltaSeconds;
        if (input.IsDown("Up"))
            wanted -= KeySpeed * Clock.UnscaledDeltaSeconds;
        if (input.WasPressed("PageDown") || input.WasPressed("Space"))
            wanted += ViewHeight * 0.9f;
        if (input.WasPressed("PageUp"))
            wanted -= ViewHeight * 0.9f;
        if (input.WasPressed("Home"))
            wanted = 0;
        if (input.WasPressed("End"))
            wanted = Longest;
        if (wanted == place)
            return;
        Scroll.StopMovement();
        Content.UseBox().Place = new(Content.UseBox().Place.X, Math.Clamp(wanted, 0, Longest));
    }

    private IEnumerator<Step> Open()
    {
        ParentPageData? data = null;
        var hasCome = false;
        Managers.DataHub.GetParentPageData(page => (data, hasCome) = (page, true));
        yield return Step.Until(() => hasCome);
        if (data is not { Sections.Count: > 0 })
            data = DataHub.LoadResourceData();
        if (data == null)
        {
            ShowErrorMessage();
            Entered();
            yield break;
        }

        yield return Step.Through(new PageLayout(this).Build(data));
        Page.Alpha = 1;
        if (_topic.Length > 0)
            SelectTopic(_topic);
        CheckForRateAppDialog();
    }

    private void CheckForRateAppDialog()
    {
        if (!RatingOffer.IsDue())
        {
            Entered();
            return;
        }

        Managers.AnalyticsManager.LogEvent("rate_prompt", new() { ["source"] = "parent_portal" });
        ShowRatingFilter(null, _ => Entered());
    }

    private IEnumerator<Step> JumpToSectionRoutine(Node target)
    {
        if (_busy)
            yield break;
        Scroll.StopMovement();
        _busy = true;
        var pixels = 1 / Managers.DialogManager.GetCanvasScale(Canvas);
        for (var seconds = 0f; seconds < MostJumpSeconds; seconds += Clock.DeltaSeconds)
        {
            var gap = PlaceOf(target) - Content.UseBox().Place.Y;
            if (seconds >= JumpSeconds && Math.Abs(gap) * pixels <= NearPixels)
                break;
            Content.UseBox().Place += new Vector2(0, gap * JumpShare);
            yield return Step.NextFrame;
        }

        _busy = false;
    }

    /// <summary>
    /// Where the page stands when the upper edge of something is at that of the view, or as near to it as the end of the page
    /// allows.
    /// </summary>
    private float PlaceOf(Node target)
    {
        var top = target.UseBox().Rect.Max.Y;
        for (var node = target; node != Content && node != null; node = node.Parent)
            top += node.LocalPosition.Y;
        return Math.Clamp(Content.UseBox().Rect.Max.Y - top, 0, Longest);
    }

    private void FollowLanguage(object sender, LocaleChangedEventArgs news) => Run(UpdateSoon());

    private IEnumerator<Step> UpdateSoon()
    {
        var list = ParentModules.OfType<ParentModuleSettingsCtrl>().FirstOrDefault()?.LanguageDropdown.Node;
        var before = list?.Position ?? default;
        // Every text has the new words by then.
        yield return Step.NextFrame;
        UpdateContent();
        Arranging.Rebuild(Content);
        // The rows above have other heights now, and whoever looks for a language taps the same arrow again.
        if (list != null)
            Content.Position += before - list.Position;
    }
}
