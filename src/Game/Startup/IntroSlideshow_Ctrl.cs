/*
 * Builds one slide for each entry in Data and lets the PageSwipeScroll move between them. Its
 * events drive the rest: a page change stops the old film and starts the new one, a starting move
 * sends the title away, and a settled page brings it back with new text. A film that ends turns
 * the page, and the end of the pages raises EndReachedEvent. Data is read when the slides are
 * added, so it has to be filled before the dialog is entered.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Startup;

/// <summary>
/// Shows what the game has to offer, slide by slide. Whoever opens it hears when the child has come to the end.
/// </summary>
public sealed class IntroSlideshow_Ctrl : DialogController
{
    private const float TitleSeconds = 0.5f;
    private const float TitleHeight = 200;

    /// <summary>
    /// Set at the end of AddSlides. It keeps a second entry from adding the slides and event
    /// handlers twice.
    /// </summary>
    private bool _initialized;
    /// <summary>
    /// The size the pages were last laid out for; Update compares it with the present one.
    /// </summary>
    private Vector2 _canvasSize;
    /// <summary>
    /// Where the title rests. Moves are reckoned from here and not from where the title happens to
    /// be, so a move cut short does not shift the later ones.
    /// </summary>
    private Vector2 _titleBasePos;
    private KivTween.Set? _titleTween;

    public IntroData Data { get; set; } = new();
    public PageSwipeScroll? PageSwipeScroll { get; set; }
    public Node? TitleContainer { get; set; }
    public Text? TitleText { get; set; }

    public event Action? EndReachedEvent;

    private IEnumerable<IntroSlide_Module> AllSlides => Modules.OfType<IntroSlide_Module>();

    public IntroSlide_Module? GetPageModule(int page) => PageSwipeScroll?.GetPage(page)?.Find<IntroSlide_Module>();

    public void OnPageVideoFinished(IntroSlide_Module slide)
    {
        // While a finger holds the pages, a film that ends must not pull them away.
        if (PageSwipeScroll is { IsDragging: false } pages)
            pages.GoToNext();
    }

    protected override void OnInitialize() => _titleBasePos = TitleContainer?.UseBox().Place ?? default;

    protected override void OnEnter()
    {
        Node.UseBox().Place = Vector2.Zero;
        if (_initialized)
            PageSwipeScroll?.JumpToPage(0);
        else
            AddSlides();
        // Called by hand, so that the first title is set on entering without waiting for a page to
        // move.
        OnPageSettled(0);
        Entered();
    }

    protected override void OnExit()
    {
        foreach (var slide in AllSlides)
            slide.PauseVideo();
        var leave = Tween.CreateSet("IntroSlideShowExit", Exited);
        // Slides out to the left by its own width; Exited is handed to the set as its callback, so
        // leaving is reported through the tween.
        leave.AddTrack(0).AddUIMoveBy(Node, new(-Node.UseBox().Size.X, 0), 0.5f, EaseType.EaseOutQuart);
        leave.Play();
    }

    protected override void OnTerminate()
    {
        foreach (var slide in AllSlides)
            slide.StopVideo();
    }

    protected override void Update()
    {
        // The window may get another shape.
        if (!_initialized || CanvasSize == _canvasSize || PageSwipeScroll is not { } pages)
            return;
        // Noted before the pages are laid out anew, so that the child can be put back on the same
        // slide.
        var page = pages.GetCurrPage();
        foreach (var slide in AllSlides)
            slide.Fit();
        ShowPages(pages);
        pages.JumpToPage(page);
    }

    private Vector2 CanvasSize => Node.FindInParents<Canvas>()?.Size ?? default;

    private void AddSlides()
    {
        // Without a place for the slides nothing is marked as done, and the next entry tries
        // again.
        if (PageSwipeScroll is not { ScrollRect.Content: { } content } pages)
            return;
        foreach (var slide in Data.Slides)
        {
            var module = AddModule<IntroSlide_Module>(nameof(IntroSlide_Module), content);
            module?.Run(module.Setup(slide, Data.BaseURL));
        }

        pages.PageChangedEvent += OnPageChanged;
        pages.EndReachedEvent += OnEndReached;
        pages.PageMoveStartedEvent += OnPageMoveStarted;
        pages.PageSettledEvent += OnPageSettled;
        ShowPages(pages);
        _initialized = true;
    }

    private void ShowPages(PageSwipeScroll pages)
    {
        _canvasSize = CanvasSize;
        pages.Init([.. AllSlides.Select(slide => slide.Node)]);
    }

    private void OnPageChanged(int oldPage, int newPage)
    {
        // When both numbers are the same, the film is not stopped, but it is told to play.
        if (oldPage != newPage)
            GetPageModule(oldPage)?.StopVideo();
        GetPageModule(newPage)?.StartVideo();
    }

    private void OnPageMoveStarted(int page) => MoveTitle("TitleAnimOut", new(0, TitleHeight));

    private void OnPageSettled(int page)
    {
        if (GetPageModule(page) is not { } slide)
            return;
        TitleText?.SetLocalizedText(slide.TitleString);
        MoveTitle("TitleAnimIn", default);
    }

    private void OnEndReached(int page)
    {
        foreach (var slide in AllSlides)
            slide.PauseVideo();
        EndReachedEvent?.Invoke();
    }

    private void MoveTitle(string tag, Vector2 fromBase)
    {
        if (TitleContainer == null)
            return;
        // The former move is ended first, so that two tweens do not pull at the title at once.
        _titleTween?.ForceEnd();
        _titleTween = Tween.CreateSet(tag);
        _titleTween.AddTrack(0).AddUIMoveTo(TitleContainer, _titleBasePos + fromBase, TitleSeconds, EaseType.EaseOutQuint);
        _titleTween.Play();
    }
}
