using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Shows what is chosen, and all there is to choose from while it is open.</summary>
public sealed class DropDown : Control, IPointerClick
{
    private readonly List<Toggle> _items = [];
    private IReadOnlyList<string> _options = [];
    private int _chosen;
    private Node? _cover;
    private (Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Place, Vector2 ExtraSize) _closedPlace;

    public IReadOnlyList<string> Options
    {
        get => _options;
        set
        {
            Close();
            _options = value;
            ShowChosen();
        }
    }

    /// <summary>The place of the chosen option in the list.</summary>
    public int Chosen
    {
        get => _chosen;
        set
        {
            if (SetSilently(value))
                Changed.Invoke(_chosen);
        }
    }

    public Text? Label { get; set; }

    /// <summary>What opens; it lies over everything else of the canvas then.</summary>
    public Node? List { get; set; }

    /// <summary>
    /// The node that the options come into, mostly with a column; the list itself when there is none. Otherwise the list
    /// becomes as high as this node, or as the canvas allows, and should be a scroll view.
    /// </summary>
    public Node? Items { get; set; }

    /// <summary>One option: a toggle with a text on it or below it.</summary>
    public Template? Item { get; set; }

    public BoundEvent<int> Changed { get; } = new();
    public bool IsOpen => _cover.Exists();

    /// <summary>Chooses without telling anybody; false when that changes nothing.</summary>
    public bool SetSilently(int chosen)
    {
        chosen = Math.Clamp(chosen, 0, Math.Max(_options.Count - 1, 0));
        var isNew = chosen != _chosen;
        _chosen = chosen;
        ShowChosen();
        return isNew;
    }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (IsUsable)
            Open();
    }

    public void Open()
    {
        if (IsOpen || !List.Exists() || Node.FindInParents<Canvas>() is not { } canvas)
            return;

        // A touch beside the list closes it, and does nothing else.
        _cover = new("Cover", canvas.Node);
        _cover.UseBox().Stretch();
        _cover.Add<Image>().Color = Color.Clear;
        _cover.Add<Button>().Clicked.Add(Close);
        Fill();
        List.IsSwitchedOn = true;
        Lift(List, canvas);
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        _cover?.Destroy();
        _cover = null;
        if (!List.Exists())
            return;
        List.IsSwitchedOn = false;
        List.SetParent(Node);
        var box = List.UseBox();
        (box.AnchorMin, box.AnchorMax, box.Place, box.ExtraSize) = _closedPlace;
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        ShowChosen();
        if (List.Exists())
            List.IsSwitchedOn = false;
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        Close();
    }

    private void ShowChosen()
    {
        if (Label.Exists())
            Label.Content = _chosen < _options.Count ? _options[_chosen] : "";
    }

    private void Fill()
    {
        while (_items.Count > _options.Count)
        {
            _items[^1].Node.Destroy();
            _items.RemoveAt(_items.Count - 1);
        }

        while (_items.Count < _options.Count && Item != null)
        {
            var place = _items.Count;
            var item = Item.Spawn<Toggle>(Items.Exists() ? Items : List);
            item.Changed.Add(_ => Choose(place));
            _items.Add(item);
        }

        for (var i = 0; i < _items.Count; i++)
        {
            _items[i].SetSilently(i == _chosen);
            if (_items[i].Node.FindInChildren<Text>(evenInactive: true) is { } words)
                words.Content = _options[i];
        }
    }

    private void Choose(int place)
    {
        Close();
        Chosen = place;
    }

    /// <summary>Brings the list to the top of the canvas and, if need be, up until all of it is on the screen.</summary>
    private void Lift(Node list, Canvas canvas)
    {
        // Leaves room for the rim that a frame has around its list.
        const float Edge = 40;
        Arranging.Rebuild(list);
        var box = list.UseBox();
        _closedPlace = (box.AnchorMin, box.AnchorMax, box.Place, box.ExtraSize);
        var (size, position) = (box.Size, list.Position);
        if (Items?.Box is { } items)
            size.Y = Math.Min(items.Size.Y, canvas.Size.Y - 2 * Edge);
        list.SetParent(canvas.Node);
        box.AnchorMin = box.AnchorMax = new(0.5f);
        box.ExtraSize = size;
        list.Position = position;
        var missing = canvas.Node.UseBox().Rect.Y + Edge - (list.LocalPosition.Y + box.Rect.Y);
        if (missing > 0)
            box.Place += new Vector2(0, missing);
        if (list.Find<ScrollView>() is { } scroll)
            scroll.Position = new(0, 1 - _chosen / Math.Max(_options.Count - 1f, 1));
    }
}
