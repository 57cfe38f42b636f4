/*
 * Starts a node 200 units below its place, unseen, and after Delay raises it within 0.15 seconds
 * while the primary drawables and canvas groups fade in. FadeIn sets the starting state and runs
 * AnimateIn, which moves the node frame by frame and shows the secondary drawables at the end.
 * Both work from the place remembered in _startPosition.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Lets a node rise into its place while it fades in.</summary>
public sealed class FadedEntrance : Component
{
    private const float Seconds = 0.15f;
    private static readonly Vector3 Depth = new(0, 200, 0);

    private Vector3? _startPosition;
    private FrameTask? _entrance;

    public IReadOnlyList<Drawable> PrimarySpriteRenderers { get; set; } = [];

    /// <summary>They appear only when it has arrived.</summary>
    public IReadOnlyList<Drawable> SecondarySpriteRenderers { get; set; } = [];
    public IReadOnlyList<CanvasGroup> CanvasGroups { get; set; } = [];

    /// <summary>In seconds.</summary>
    public float Delay { get; set; }
    public SoundId Sound { get; set; }
    public bool FadeInOnEnable { get; set; } = true;

    public void FadeIn()
    {
        _entrance?.Stop();
        // Kept from the first time on, so that an entrance begun again halfway does not take the
        // lowered position for its place.
        _startPosition ??= Node.LocalPosition;
        Show(0, 0);
        Node.LocalPosition = _startPosition.Value - Depth;
        _entrance = Run(AnimateIn(_startPosition.Value));
    }

    protected override void OnCreated() => _startPosition = Node.LocalPosition;

    protected override void OnEnabled()
    {
        if (FadeInOnEnable)
            FadeIn();
    }

    private IEnumerator<Step> AnimateIn(Vector3 place)
    {
        if (!Sound.IsNone)
            Managers.SoundManager.PlaySound(Sound);
        yield return Step.Seconds(Delay);
        for (var seconds = 0f; seconds < Seconds; seconds += Clock.DeltaSeconds)
        {
            // After 0.075 seconds the share is 0.5: the node is 100 units below its place and half
            // faded in.
            var share = seconds / Seconds;
            Node.LocalPosition = place - Depth * (1 - share);
            Show(share, 0);
            yield return Step.NextFrame;
        }

        // The loop ends before the share is used at 1, so the last state is set here.
        Node.LocalPosition = place;
        Show(1, 1);
    }

    private void Show(float alpha, float secondaryAlpha)
    {
        foreach (var renderer in PrimarySpriteRenderers)
            renderer.SetAlpha(alpha);
        foreach (var renderer in SecondarySpriteRenderers)
            renderer.SetAlpha(secondaryAlpha);
        foreach (var group in CanvasGroups)
            group.Alpha = alpha;
    }
}
