namespace Pelmora.Presentation.Controls;

/// <summary>Shows that the child has not used something yet.</summary>
public sealed class NewContentBadge : Component
{
    private const string Tag = "BadgePop";
    private const float PopSeconds = 0.65f;

    private KivTween.Set? _motion;
    private bool _showing;

    /// <summary>The kinds that it watches where it stands for more than one thing.</summary>
    public IReadOnlyList<InvType> Types { get; set; } = [];

    /// <summary>It looks for itself: at its start, and after every reward.</summary>
    public bool ShowOnStart { get; set; }

    /// <summary>What is shown and hidden; its own node when none is named.</summary>
    public Node Badge { get => field ?? Node; set; }

    public void Initialize(bool pop) => Show(Types.Count > 0 && Managers.UnlocksManager.HasNewContent(Types.ToHashSet()), pop);
    public void Initialize(InvType type, string id, bool pop) => Show(Managers.UnlocksManager.IsNewContent(type, id), pop);

    public void Hide(bool bounce)
    {
        if (_showing)
            Show(false, bounce);
    }

    /// <summary>Draws the eye to it, whether or not anything is new.</summary>
    public void Pop(Vector3 startScale)
    {
        _motion?.Kill();
        (Badge.IsSwitchedOn, Badge.LocalScale) = (true, startScale);
        _motion = Tween.ScaleTo(Badge, 1, PopSeconds, EaseType.EaseOutElastic, tag: Tag);
    }

    protected override void OnStart()
    {
        if (!ShowOnStart)
            return;
        Initialize(pop: false);
        Listen(SignalType.RewardEarned, _ => Tween.Wait(1, () => Initialize(pop: true), Tag));
    }

    private void Show(bool show, bool pop)
    {
        _motion?.Kill();
        // One that was never shown would flash up only to shrink.
        if (!show && pop && _showing)
        {
            _motion = Tween.ScaleTo(Badge, 0, PopSeconds, EaseType.EaseOutElastic,
                () => Badge.IsSwitchedOn = _showing = false, tag: Tag);
            return;
        }

        (_showing, Badge.IsSwitchedOn, Badge.LocalScale) = (show, show, Vector3.One);
        if (show && pop)
            Pop(Vector3.Zero);
    }
}
