using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.Matching;

/// <summary>A box of cards that stands for one way to play. It can be chosen once each time that it is shown.</summary>
public sealed class MatchingGameModeSelector : Component
{
    private bool _selectable;

    public required Node SelectionIndicator { get; set; }
    public required Animator Animator { get; set; }
    public required PopIn PopIn { get; set; }
    public required MatchingLocation Location { get; set; }

    // The lid of the box and its edge, and the colours that they take.
    public IReadOnlyList<Sprite> PrimarySpriteRenderers { get; set; } = [];
    public IReadOnlyList<Sprite> SecondarySpriteRenderers { get; set; } = [];
    public Color PrimaryColor { get; set; } = Color.White;
    public Color SecondaryColor { get; set; } = Color.White;

    public bool IsSelected { get; private set; }

    public void SetSelectable(bool isSelectable) => _selectable = isSelectable;

    /// <summary>The boxes have no way in or out: they stand there as soon as their screen does.</summary>
    public void AnimateTransition(bool animateIn) { }

    public void OnSelect(GameType mode)
    {
        if (!_selectable)
            return;
        var sounds = Managers.SoundManager;
        sounds.PlaySound("ColorMatch_card_box_selection");
        IsSelected = true;
        _ = mode switch
        {
            GameType.Practice => sounds.PlaySound("ColorMatch_Practice"),
            GameType.Versus => sounds.PlaySound("ColorMatch_TwoPlayer"),
            GameType.Classic => sounds.PlaySound("ColorMatch_SinglePlayer"),
            _ => "",
        };
        Location.SelectMode(mode);
        SelectionIndicator.IsSwitchedOn = true;
        Animator.SetTrigger("Play");
        PopIn.Pop();
        _selectable = false;
    }

    protected override void OnCreated()
    {
        foreach (var sprite in PrimarySpriteRenderers)
            sprite.Color = PrimaryColor;
        foreach (var sprite in SecondarySpriteRenderers)
            sprite.Color = SecondaryColor;
    }

    protected override void OnEnabled() => (SelectionIndicator.IsSwitchedOn, _selectable, IsSelected) = (false, true, false);
}
