namespace Pelmora.World.Furniture;

/// <summary>Two hints that there is more to see: above the main street, and below it. Who touches one is taken there.</summary>
public sealed class ExplorePrompt : Component
{
    private const float SecondsToEdge = 1.5f;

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

    /// <summary>Only just over the edge of the street. From there the camera flies on by itself.</summary>
    public void GoUp() => GoTo(world => world.CameraPosition with { Y = world.LoadCloudHeight - 19 });
    public void GoDown() => GoTo(world => new(LowerPrompt.Node.Position.X, world.LoadCaveHeight + 5, District.ViewDepth));

    /// <summary>Makes way for a dialog, and afterwards brings back what could be seen before it.</summary>
    public void SetVisibility(bool visible)
    {
        // A second dialog over the first finds both hints gone already.
        if (!visible && !_isCovered)
            (_upperPromptVisible, _lowerPromptVisible) = (UpperGroup.Alpha > 0, LowerGroup.Alpha > 0);
        _isCovered = !visible;
        UpperGroup.Alpha = visible && _upperPromptVisible ? 1 : 0;
        LowerGroup.Alpha = visible && _lowerPromptVisible ? 1 : 0;
        UpperGroup.BlocksPointers = LowerGroup.BlocksPointers = visible;
    }

    protected override void OnCreated() => SwitchOff();

    private static void GoTo(Func<WorldEnvironment, Vector3> edge)
    {
        if (WorldEnvironment.S_World_Environment is { CameraMovementDisabled: false } world)
            world.PanCamera(edge(world), SecondsToEdge, restartZoomHold: false, remember: false);
    }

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
