namespace Pelmora.Presentation.Controls;

/// <summary>Shows that the child has not used something yet.</summary>
public sealed class NewContentBadge : Component
{
    private KivTween.Set? _motion;

    /// <summary>The kinds that it watches where it stands for more than one thing.</summary>
    public IReadOnlyList<InvType> Types { get; set; } = [];

    public void Initialize(bool pop) => Show(Types.Count > 0 && Managers.UnlocksManager.HasNewContent(Types.ToHashSet()), pop);
    public void Initialize(InvType type, string id, bool pop) => Show(Managers.UnlocksManager.IsNewContent(type, id), pop);

    public void Hide(bool bounce)
    {
        if (!Node.IsSwitchedOn)
            return;
        _motion?.Kill();
        if (bounce)
            _motion = Tween.ScaleTo(Node, 0, 0.3f, EaseType.EaseInBack, () => Node.IsSwitchedOn = false);
        else
            Node.IsSwitchedOn = false;
    }

    private void Show(bool isNew, bool pop)
    {
        _motion?.Kill();
        Node.IsSwitchedOn = isNew;
        Node.LocalScale = Vector3.One;
        if (!pop || !isNew)
            return;
        Node.LocalScale = Vector3.Zero;
        _motion = Tween.ScaleTo(Node, 1, 0.3f, EaseType.EaseOutBack);
    }
}
