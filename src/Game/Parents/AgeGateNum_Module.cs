/*
 * Shows one digit and marks whether its slot is the next to be filled.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>The slot for one typed digit.</summary>
public sealed class AgeGateNum_Module : DialogModule
{
    public required Text NumText { get; set; }
    public required Image Fill { get; set; }
    public required Image Outline { get; set; }
    public Color NormalColor { get; set; } = Color.White;
    public Color SelectedColor { get; set; } = Color.White;
    public Color TextNormalColor { get; set; } = Color.White;

    /// <summary>
    /// A selected slot has one colour for outline and digit; otherwise each returns to its own
    /// normal colour.
    /// </summary>
    public void ToggleSelect(bool isSelected)
    {
        Outline.Color = isSelected ? SelectedColor : NormalColor;
        NumText.Color = isSelected ? SelectedColor : TextNormalColor;
    }
}
