namespace Pelmora.Presentation.Controls;

/// <summary>Shows that the child has not used something yet.</summary>
public sealed class NewContentBadge : Component
{
    private KivTween.Set? _motion;

    public void Initialize(InvType type, string id, bool pop)
    {
        _motion?.Kill();
        Node.IsSwitchedOn = Managers.UnlocksManager.IsNewContent(type, id);
        Node.LocalScale = Vector3.One;
        if (!pop || !Node.IsSwitchedOn)
            return;
        Node.LocalScale = Vector3.Zero;
        _motion = Tween.ScaleTo(Node, 1, 0.3f, EaseType.EaseOutBack);
    }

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
}
