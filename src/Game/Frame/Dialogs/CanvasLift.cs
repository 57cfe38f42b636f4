namespace Pelmora.Frame.Dialogs;

/// <summary>
/// Lifts a canvas that has a camera of its own over the canvases of the screen, for as long as a <see cref="LiftsCanvas"/> on it
/// is switched on. Those that are to stay above it are shown by a further camera meanwhile.
/// </summary>
public sealed class CanvasLift : Component
{
    private int _holders;
    private int _restingDepth;

    /// <summary>That of the canvas.</summary>
    public required Camera Camera { get; set; }

    /// <summary>Looks at things as the screen's own does, and is off while it is not needed.</summary>
    public required Camera UpperCamera { get; set; }
    public IReadOnlyList<Canvas> UpperCanvases { get; set; } = [];

    internal void Hold()
    {
        if (_holders++ > 0)
            return;
        _restingDepth = Camera.Depth;
        Arrange(UpperCamera.Depth - 1, UpperCamera);
    }

    internal void Release()
    {
        if (--_holders == 0 && !IsDestroyed)
            Arrange(_restingDepth, null);
    }

    private void Arrange(int depth, Camera? upper)
    {
        Camera.Depth = depth;
        UpperCamera.Node.IsSwitchedOn = upper != null;
        foreach (var canvas in UpperCanvases)
            canvas.Camera = upper;
    }
}

/// <summary>Its node must be seen, and touched, before all that a location shows.</summary>
public sealed class LiftsCanvas : Component
{
    private CanvasLift? _lift;

    protected override void OnEnabled() => (_lift = Node.FindInParents<CanvasLift>())?.Hold();
    protected override void OnDisabled() => _lift?.Release();
}
