namespace Pelmora.Drawing.Tools;

/// <summary>
/// Stands between the button for a clean page and the picture, which nothing brings back: two answers come up below it.
/// </summary>
public sealed class ClearPageQuestion : Component
{
    private const float SlideWay = 700;

    private KivTween.Set? _slide;

    /// <summary>Fills the screen, so that a touch anywhere else keeps the picture.</summary>
    public required Node Cover { get; set; }
    public required Node Answers { get; set; }

    public BoundEvent Confirmed { get; } = new();
    public bool IsOpen => Cover.IsSwitchedOn;

    public void Ask()
    {
        if (IsOpen)
            return;
        Cover.IsSwitchedOn = Answers.IsSwitchedOn = true;
        Answers.UseBox().Place = new(0, -SlideWay);
        _slide?.Kill();
        _slide = Tween.UIMoveBy(Answers, new(0, SlideWay), 0.8f, EaseType.EaseOutQuart);
        AskAgain();
    }

    public void AskAgain() => Managers.SoundManager.Ask(Cover, "Coloring_StartAgain");

    public void Keep()
    {
        if (!IsOpen)
            return;
        Cover.IsSwitchedOn = false;
        Managers.SoundManager.EndQuestion(Cover);
        _slide = Tween.UIMoveBy(Answers, new(0, -SlideWay), 0.3f, EaseType.EaseInQuart, () => Answers.IsSwitchedOn = false);
    }

    public void Clear()
    {
        if (!IsOpen)
            return;
        Keep();
        Managers.SoundManager.PlaySound("Coloring_CleanPage");
        Confirmed.Invoke();
    }

    protected override void OnDisabled() => Managers.SoundManager.EndQuestion(Cover);
}
