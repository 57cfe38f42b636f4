namespace Pelmora.Presentation.Motion;

/// <summary>Lets a node pop up, or away.</summary>
public sealed class PopIn : Component
{
    private KivTween.Set? _popTween;
    private Vector3 _originalScale;

    // Times its own size.
    public float ScaleUp { get; set; } = 1.1f;
    public float ScaleDown { get; set; } = 0.9f;
    public bool PlayOnStart { get; set; } = true;

    /// <param name="reverse">
    /// For a farewell: whoever asks for it hides the node at the end, when it has its size again for the next time.
    /// </param>
    public KivTween.Set Pop(bool reverse = false)
    {
        if (_popTween != null)
        {
            _popTween.Kill();
            Node.LocalScale = _originalScale;
        }

        _originalScale = Node.LocalScale;
        if (!reverse)
            Node.LocalScale *= ScaleDown;
        _popTween = Tween.CreateSet("popup", () =>
        {
            _popTween = null;
            if (Node.Exists())
                Node.LocalScale = _originalScale;
        });
        var track = _popTween.AddTrack(0);
        track.AddScaleTo(Node, _originalScale * ScaleUp, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(Node, _originalScale * (reverse ? ScaleDown : 1), 0.06f, EaseType.EaseInQuad);
        _popTween.Play();
        return _popTween;
    }

    protected override void OnStart()
    {
        if (PlayOnStart)
            Pop();
    }
}
