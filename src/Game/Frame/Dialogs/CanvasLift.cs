namespace Pelmora.Frame.Dialogs;

/// <summary>
/// Lifts a canvas that has a camera of its own over the canvases of the screen, for as long as a <see cref="LiftsCanvas"/> on it
/// is switched on. Those that are to stay above it are shown by a further camera meanwhile.
/// </summary>
public sealed class CanvasLift : Component
{
    private readonly List<LiftsCanvas> _holders = [];
    private int _restingDepth;

    /// <summary>The camera that shows the canvas.</summary>
    public required Camera Camera { get; set; }

    /// <summary>Looks at things as the screen's own does, and is off while it is not needed.</summary>
    public required Camera UpperCamera { get; set; }
    public IReadOnlyList<Canvas> UpperCanvases { get; set; } = [];

    internal void Hold(LiftsCanvas holder)
    {
        if (_holders.Count == 0)
            _restingDepth = Camera.Depth;
        _holders.Add(holder);
        Arrange();
    }

    internal void Release(LiftsCanvas holder)
    {
        if (_holders.Remove(holder) && !IsDestroyed)
            Arrange();
    }

    private void Arrange()
    {
        var upper = _holders.Count > 0 ? UpperCamera : null;
        Camera.Depth = upper?.Depth - 1 ?? _restingDepth;
        Camera.CoversAll = _holders.Exists(holder => holder.CoversAll);
        UpperCamera.Node.IsSwitchedOn = upper != null;
        foreach (var canvas in UpperCanvases)
            canvas.Camera = upper;
    }
}

/// <summary>Its node must be seen, and touched, before all that a location shows.</summary>
public sealed class LiftsCanvas : Component
{
    private CanvasLift? _lift;

    /// <summary>Nothing can be seen through it, which spares a slow computer the drawing of the location.</summary>
    public bool CoversAll { get; set; }

    protected override void OnEnabled() => (_lift = Node.FindInParents<CanvasLift>())?.Hold(this);
    protected override void OnDisabled() => _lift?.Release(this);
}
