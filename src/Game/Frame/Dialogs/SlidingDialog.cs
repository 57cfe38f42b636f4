namespace Pelmora.Frame.Dialogs;

/// <summary>The base of dialogs that come down from above the window and leave the same way.</summary>
public abstract class SlidingDialog : DialogController
{
    private const float Height = 1200;
    private const float Seconds = 0.5f;

    protected virtual float EnterDelaySeconds => 0;

    protected override void OnInitialize() => Node.UseBox().Place += new Vector2(0, Height);
    protected override void OnEnter() => SlideDown(Node, Height, Seconds, Entered, EnterDelaySeconds);
    protected override void OnExit() => SlideUp(Node, Height, Seconds, Exited);
}
