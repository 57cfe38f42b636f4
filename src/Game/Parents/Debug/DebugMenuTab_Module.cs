using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Debug;

/// <summary>The tab of a page.</summary>
public sealed class DebugMenuTab_Module : DialogModule
{
    public required Text Label { get; set; }

    /// <summary>Shown while the page is.</summary>
    public required Node Highlight { get; set; }
    public Color NormalText { get; set; } = Color.Black;
    public Color SelectedText { get; set; } = Color.White;
    public int SectionIndex { get; private set; }

    public void Select() => Parent.SelectModule(this);

    public void MarkSelected(bool isSelected)
    {
        Label.Color = isSelected ? SelectedText : NormalText;
        Highlight.IsSwitchedOn = isSelected;
    }

    public void SetData(string name, int index) => (Label.Content, SectionIndex) = (name, index);

    protected override void Initialize() => Highlight.IsSwitchedOn = false;
}
