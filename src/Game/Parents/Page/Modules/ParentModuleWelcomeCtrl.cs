/*
 * Shows the newest works on a strip of five pages and turns it on request or by timer. SetContent
 * loads the pictures and lights the first dot. After that SelectNext, SelectPrevious and Update
 * all go through Turn, which slides the strip and hands over to SetPage when the slide is done.
 * _busy, set in Turn and cleared in SetPage, drops a turn that is asked for during a slide.
 */
namespace Pelmora.Parents.Page.Modules;

/// <summary>Turns the pages of what the child has made last.</summary>
public sealed class ParentModuleWelcomeCtrl : ParentModuleModule
{
    private const int LastPage = 4;
    private const float PageWidth = 540;
    private const float WholeStrip = 5 * PageWidth;
    private const float Seconds = 0.4f;

    private List<ArtWorkSaveInfo> _orderedArt = [];
    private int _current;
    private int _prev;
    private float _ticker;
    private bool _busy;

    /// <summary>The strip of pages.</summary>
    public required Node Content { get; set; }
    public IReadOnlyList<Image> Images { get; set; } = [];

    /// <summary>
    /// The first page once more before itself and the last one behind itself: there the strip stops when it has run back to its
    /// other end.
    /// </summary>
    public IReadOnlyList<Image> EdgeImages { get; set; } = [];

    /// <summary>A dot for each page.</summary>
    public IReadOnlyList<Image> Pages { get; set; } = [];
    public Color PageColor { get; set; } = Color.White;
    public float AutoAdvanceSpeed { get; set; } = 5;

    public override IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        yield return Step.Through(base.SetContent(content, panel));
        LoadImages();
        SetPage();
    }

    public void SelectNext()
    {
        if (_current > LastPage - 1)
            Turn(0, WholeStrip);
        else
            Turn(_current + 1, -PageWidth);
    }

    public void SelectPrevious()
    {
        if (_current < 1)
            Turn(LastPage, -WholeStrip);
        else
            Turn(_current - 1, PageWidth);
    }

    protected override void Update()
    {
        _ticker += Clock.DeltaSeconds;
        if (_ticker < AutoAdvanceSpeed)
            return;
        _ticker -= AutoAdvanceSpeed;
        SelectNext();
    }

    private void LoadImages()
    {
        _orderedArt = [.. Managers.ArtOrganizer.GetWorksToShow().OrderByDescending(art => art.LastUpdated)];
        for (var i = 0; i < Math.Min(Images.Count, _orderedArt.Count); i++)
            Images[i].Picture = _orderedArt[i].Thumb;
        if (EdgeImages is [var before, var behind])
            (before.Picture, behind.Picture) = (Images[0].Picture, Images[^1].Picture);
    }

    private void Turn(int next, float way)
    {
        if (_busy)
            return;
        // A turn by hand starts the wait for the automatic one anew.
        _ticker = 0;
        // After a run to the other end the strip rests on an edge image: from page 4 it goes from
        // -2160 by 2700 to 540. The next turn first puts it on the real page, here at 0, which has
        // the same picture.
        Content.UseBox().Place = new(-PageWidth * _current, 0);
        _busy = true;
        (_prev, _current) = (_current, next);
        Tween.UIMoveBy(Content, new(way, 0), Seconds, EaseType.EaseInOutQuint, SetPage, tag: "slide");
    }

    private void SetPage()
    {
        _busy = false;
        // Dims before it lights: on the first call both indexes are 0, and that dot must end up
        // lit.
        Pages[_prev].Color = PageColor.WithAlpha(0.2f);
        Pages[_current].Color = PageColor;
    }
}
