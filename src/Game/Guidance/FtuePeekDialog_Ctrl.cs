namespace Pelmora.Guidance;

/// <summary>Frames the view while a tutorial shows the world from far away.</summary>
public sealed class FtuePeekDialog_Ctrl : DialogController
{
    // It belongs to the view, behind whoever speaks or points.
    protected override void OnInitialize() => Managers.DialogManager.MoveToBack(Name);
}
