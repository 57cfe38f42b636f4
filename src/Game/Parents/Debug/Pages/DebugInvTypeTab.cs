/*
 * Shows one kind of items as a button and passes its id to the inventory page when touched. It
 * does not light itself up: the page calls ToggleActive on the old and the new tab.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug.Pages;

/// <summary>Chooses the kind of items that is listed.</summary>
public sealed class DebugInvTypeTab : Component
{
    private const float Height = 85;
    private const float WidthWhenOn = 440;
    private const float WidthWhenOff = 380;

    private string _id = "";
    private DebugInventoryContent? _ctrl;

    public required Image Background { get; set; }
    public required Text Label { get; set; }
    public Color OnColor { get; set; } = new(0.96f, 1, 0.77f);
    public Color OffColor { get; set; } = new(0.85f, 0.85f, 0.42f);

    public void SetUp(string id, string caption, DebugInventoryContent page)
    {
        (_id, _ctrl, Label.Content) = (id, page, caption);
        ToggleActive(false);
    }

    public void Select() => _ctrl?.SelectTab(_id);

    public void ToggleActive(bool isOn)
    {
        Background.Color = isOn ? OnColor : OffColor;
        // The chosen tab is 440 wide and the others 380, at the same height of 85.
        Node.UseBox().Size = new(isOn ? WidthWhenOn : WidthWhenOff, Height);
    }
}
