using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Carousels;

public delegate void PageChangedDelegate(int oldIndex, int newIndex);
public delegate void PageEventDelegate(int index);

/// <summary>
/// Makes pages of what the scroll view beside it moves: a swipe turns one, and a slow drag goes on to the nearest. The content's
/// pivot belongs into its upper left corner, on the middle of the window.
/// </summary>
public sealed class PageSwipeScroll : Component, IBeginDrag, IDrag, IEndDrag, IPointerClick
{
    private readonly List<Node> _pages = [];
    private readonly List<Vector2> _pagePositions = [];
    private readonly List<Toggle?> _paginationIcons = [];
    private bool _initialized;
    private int _currPage = -1;
    private int _targetPage;
    private bool _animating;
    private PointerEvent? _drag;
    private Vector2 _dragStartPos;
    private double _dragStartTime;

    public required ScrollView ScrollRect { get; set; }

    /// <summary>
    /// Holds an icon for each page, of which the one of the current page is on. There are none unless both are set.
    /// </summary>
    public ToggleGroup? PaginationContainer { get; set; }
    public Template? PaginationIconTemplate { get; set; }

    /// <summary>What is left of the way to a page after 1/15 s.</summary>
    public float SmoothingFactor { get; set; } = 0.5f;

    /// <summary>A swipe takes less than this many seconds.</summary>
    public float FastSwipeTimeThreshold { get; set; } = 0.3f;

    /// <summary>A swipe goes further than this.</summary>
    public float FastSwipeDistThreshold { get; set; } = 150;
    public bool TapToGoNext { get; set; }

    /// <summary>Also told when the page that comes is the one that was there.</summary>
    public event PageChangedDelegate? PageChangedEvent;
    public event PageEventDelegate? PageMoveStartedEvent;
    public event PageEventDelegate? PageSettledEvent;

    /// <summary>The child wants to go on from the last page.</summary>
    public event PageEventDelegate? EndReachedEvent;

    // A view that scrolls the other way may have taken the drag over.
    public bool IsDragging => _drag is { IsDragging: true } && _drag.DragTarget == Node;

    private Node Content => ScrollRect.Content ?? throw new InvalidOperationException($"{this} has no scroll view with content.");

    /// <summary>Takes these children of the content as its pages.</summary>
    public void Init(IReadOnlyList<Node> pages)
    {
        _paginationIcons.ForEach(static icon => icon?.Node.Destroy());
        _paginationIcons.Clear();
        _pagePositions.Clear();
        _pages.Clear();
        _pages.AddRange(pages);
        _currPage = -1;
        Arranging.Rebuild(Content);

        var (min, max) = (Vector2.Zero, Vector2.Zero);
        foreach (var box in pages.Select(page => page.UseBox()))
        {
            _pagePositions.Add(box.Place);
            min = Vector2.Min(min, box.Place - box.Size / 2);
            max = Vector2.Max(max, box.Place + box.Size / 2);
            _paginationIcons.Add(AddIcon());
        }

        if (Content.UseBox().Size != Vector2.Zero)
            Content.UseBox().Size = max - min;
        JumpToPage(0);
        _initialized = true;
    }

    public void GoToNext()
    {
        var isLast = _currPage == _pages.Count - 1;
        GoToPage(_currPage + 1);
        if (isLast && _pages.Count > 0)
            EndReachedEvent?.Invoke(_currPage);
    }

    public void GoToPrev() => GoToPage(_currPage - 1);

    /// <summary>Glides there.</summary>
    public void GoToPage(int index)
    {
        if (_pages.Count == 0)
            return;
        index = Math.Clamp(index, 0, _pages.Count - 1);
        if (!IsDragging)
            PageMoveStartedEvent?.Invoke(index);
        _targetPage = index;
        SetCurrPage(index);
        _animating = true;
        UpdatePagination(index);
    }

    /// <summary>Is there at once.</summary>
    public void JumpToPage(int index)
    {
        if (_pages.Count == 0)
            return;
        index = Math.Clamp(index, 0, _pages.Count - 1);
        Content.UseBox().Place = GetContainerPosToShowPage(index);
        SetCurrPage(index);
        _animating = false;
        UpdatePagination(index);
    }

    public int GetCurrPage() => _currPage;

    /// <summary>Says which page is the current one, without moving anything.</summary>
    public void SetCurrPage(int index)
    {
        PageChangedEvent?.Invoke(_currPage, index);
        _currPage = index;
    }

    public int GetPageCount() => _pages.Count;
    public Node? GetPage(int index) => _pages.ElementAtOrDefault(index);

    /// <summary>-1 without pages.</summary>
    public int GetNearestPage()
    {
        var nearest = -1;
        for (var i = 0; i < _pages.Count; i++)
        {
            if (nearest < 0 || DistanceTo(i) < DistanceTo(nearest))
                nearest = i;
        }

        return nearest;
    }

    public Vector2 GetContainerPosToShowPage(int index) => -_pagePositions[index];

    public void UpdatePagination(int index)
    {
        if (_paginationIcons.Count > 0 && _paginationIcons[Math.Clamp(index, 0, _paginationIcons.Count - 1)] is { } icon)
            icon.IsOn = true;
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        _animating = false;
        (_drag, _dragStartPos, _dragStartTime) = (pointer, pointer.Position, Clock.Seconds);
        PageMoveStartedEvent?.Invoke(_currPage);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsDragging)
            UpdatePagination(GetNearestPage());
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        var way = pointer.Position.X - _dragStartPos.X;
        var isSwipe = Clock.Seconds - _dragStartTime < FastSwipeTimeThreshold && MathF.Abs(way) > FastSwipeDistThreshold;
        if (isSwipe && way < 0)
            GoToNext();
        else
            GoToPage(isSwipe ? _currPage - 1 : GetNearestPage());
        _drag = null;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (TapToGoNext && !pointer.IsDragging)
            GoToNext();
    }

    protected override void OnStart()
    {
        if (!_initialized)
            Init([.. Content.Children]);
    }

    protected override void LateUpdate()
    {
        if (!_animating)
            return;
        // The view would let the content glide on in its own way.
        ScrollRect.StopMovement();
        var box = Content.UseBox();
        var target = GetContainerPosToShowPage(_targetPage);
        var place = MathUtils.SmoothedVector(new(box.Place, 0), new(target, 0), SmoothingFactor, Clock.DeltaSeconds);
        box.Place = new(place.X, place.Y);
        if (Vector2.Distance(box.Place, target) >= 1)
            return;
        _animating = false;
        PageSettledEvent?.Invoke(_currPage);
        box.Place = target;
    }

    private float DistanceTo(int page) => Vector2.Distance(Content.UseBox().Place, GetContainerPosToShowPage(page));

    private Toggle? AddIcon()
    {
        if (PaginationContainer is not { } group || PaginationIconTemplate?.Spawn(group.Node).Find<Toggle>() is not { } icon)
            return null;
        icon.Group = group;
        return icon;
    }
}
