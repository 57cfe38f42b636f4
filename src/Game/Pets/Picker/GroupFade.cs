namespace Pelmora.Pets.Picker;

/// <summary>Fades one part of the pet picker: gently in, quickly out.</summary>
/// <param name="movesButtons">the buttons in it stop giving way while it is gone</param>
internal sealed class GroupFade(Component owner, CanvasGroup group, bool movesButtons = false)
{
    private KivTween.Set? _fade;

    public void Fade(bool fadeIn, Action? end = null)
    {
        _fade?.Kill();
        var (from, to) = (group.Alpha, fadeIn ? 1 : 0);
        _fade = owner.Tween.StepFunction(share => group.Alpha = float.Lerp(from, to, share),
            fadeIn ? 0.33f : 0.1f, EaseType.Linear, () =>
            {
                Set(fadeIn);
                end?.Invoke();
            });
    }

    public void Set(bool isShown)
    {
        _fade?.Kill();
        (group.Alpha, group.IsInteractable, group.BlocksPointers) = (isShown ? 1 : 0, isShown, isShown);
        if (movesButtons)
            group.Node.FindAll<BtnUtil>().ForEach(button => button.Interactable = isShown);
    }
}
