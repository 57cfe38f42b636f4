/*
 * Each frame the link under the pointer is looked up and takes the hover colour, while the one
 * before it gives that colour up. A click looks again at its own position, not at the link last
 * coloured, and hands that link's id to the device as an address.
 */
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Texts;

namespace Pelmora.Presentation.Controls;

/// <summary>Opens the addresses that the links of a text lead to, and colours the link under the pointer.</summary>
public sealed class SdfUrlLink : Component, IPointerClick
{
    private Canvas? _canvas;
    private TextLink? _currentLink;

    public bool DoesColorChangeOnHover { get; set; } = true;
    public Color HoverColor { get; set; } = new(60 / 255f, 120 / 255f, 1);

    public bool IsLinkHighlighted => _currentLink != null;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (FindLink(pointer.Position) is { } link)
            Device.Current.OpenAddress(link.Id);
    }

    protected override void LateUpdate()
    {
        var link = FindLink(InputState.Current.Pointer);
        if (link == _currentLink || Find<Text>() is not { } text)
            return;
        // The old link is reset whatever DoesColorChangeOnHover says by now, so switching that off
        // in mid-hover leaves no colour behind.
        if (_currentLink is { } left)
            text.ColorCharacters(left.Start, left.Length, null);
        _currentLink = link;
        if (link != null && DoesColorChangeOnHover)
            text.ColorCharacters(link.Start, link.Length, HoverColor);
    }

    private TextLink? FindLink(Vector2 screen)
    {
        _canvas ??= Node.FindInParents<Canvas>();
        return _canvas?.PointOn(Node, screen) is { } point && Node.UseBox().Rect.Contains(point)
            ? Find<Text>()?.LinkAt(point)
            : null;
    }
}
