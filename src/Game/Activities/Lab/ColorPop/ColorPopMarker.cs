/*
 * Keeps colour and state apart: SetColor only tints Fill, while SetEmpty alone chooses which of
 * the two nodes is switched on.
 */
namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>A marker that gets its colour in the show.</summary>
public sealed class ColorPopMarker : Component
{
    public required Image Fill { get; set; }
    public required Node Colored { get; set; }
    public required Node Empty { get; set; }
    public bool IsEmpty { get; private set; }

    public void SetColor(Color color) => Fill.Color = color;
    public void SetEmpty(bool isEmpty) => (IsEmpty, Colored.IsSwitchedOn, Empty.IsSwitchedOn) = (isEmpty, !isEmpty, isEmpty);
}
