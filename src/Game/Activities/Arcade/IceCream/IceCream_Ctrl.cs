/*
 * Shows or hides the counter through the alpha of its group, which leaves the dialog itself
 * switched on.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>Counts the scoops on the cone.</summary>
public sealed class IceCream_Ctrl : DialogController
{
    public required CanvasGroup DialogGrp { get; set; }
    public required Text StackNumText { get; set; }

    public void ShowCounter(bool isShown) => DialogGrp.Alpha = isShown ? 1 : 0;
}
