using Pelmora.Engine.Animation;

namespace Pelmora.Guidance;

/// <summary>Frames the view while a tutorial shows the world from far away.</summary>
public sealed class FtuePeekDialog_Ctrl : DialogController
{
    private const float PartSeconds = 0.8f;

    public required ClipPlayer Moves { get; set; }

    // It belongs to the view, behind whoever speaks or points.
    protected override void OnInitialize() => Managers.DialogManager.MoveToBack(Name);

    protected override void OnExit()
    {
        Moves.Play("part");
        Tween.Wait(PartSeconds, Exited);
    }
}
