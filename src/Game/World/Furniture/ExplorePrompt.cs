namespace Pelmora.World.Furniture;

/// <summary>Two hints that there is more to see: above the main street, and below it.</summary>
public sealed class ExplorePrompt : Component
{
    private bool _upperPromptVisible;
    private bool _lowerPromptVisible;
    private bool _isCovered;

    // Each has a canvas group on its node.
    public required PopIn UpperPrompt { get; set; }
    public required PopIn LowerPrompt { get; set; }

    /// <summary>Also while something else covers it.</summary>
    public bool IsShown => UpperPrompt.Node.IsSwitchedOn || LowerPrompt.Node.IsSwitchedOn;

    private CanvasGroup UpperGroup => UpperPrompt.Node.FindOrAdd<CanvasGroup>();
    private CanvasGroup LowerGroup => LowerPrompt.Node.FindOrAdd<CanvasGroup>();

    public void ShowPrompt(bool upper)
    {
        ResetScales();
        var prompt = upper ? UpperPrompt : LowerPrompt;
        prompt.Node.IsSwitchedOn = true;
        prompt.Pop();
    }

    public void HidePrompts(float delaySeconds)
    {
        if (Node.IsActive)
            Run(HideRoutine(delaySeconds));
    }

    /// <summary>Makes way for a dialog, and afterwards brings back what could be seen before it.</summary>
    public void SetVisibility(bool visible)
    {
        // A second dialog over the first finds both hints gone already.
        if (!visible && !_isCovered)
            (_upperPromptVisible, _lowerPromptVisible) = (UpperGroup.Alpha > 0, LowerGroup.Alpha > 0);
        _isCovered = !visible;
        UpperGroup.Alpha = visible && _upperPromptVisible ? 1 : 0;
        LowerGroup.Alpha = visible && _lowerPromptVisible ? 1 : 0;
    }

    protected override void OnCreated() => SwitchOff();

    private IEnumerator<Step> HideRoutine(float delaySeconds)
    {
        yield return Step.Seconds(delaySeconds);
        UpperPrompt.Pop(reverse: true);
        var shrinking = LowerPrompt.Pop(reverse: true);
        yield return Step.Until(() => !shrinking.Active);
        ResetScales();
        SwitchOff();
    }

    private void ResetScales() => UpperPrompt.Node.LocalScale = LowerPrompt.Node.LocalScale = Vector3.One;
    private void SwitchOff() => UpperPrompt.Node.IsSwitchedOn = LowerPrompt.Node.IsSwitchedOn = false;
}
