/*
 * Passes its own Num to the listeners of OnClick, so that one handler can serve a whole pad.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents;

/// <summary>One key of a pad of numbers.</summary>
public sealed class AgeGateNumButton_Module : DialogModule
{
    public required Image ButtonFill { get; set; }
    public required Text NumText { get; set; }
    public int Num { get; set; }

    public event Action<int>? OnClick;

    public void OnClickButton() => OnClick?.Invoke(Num);
}
