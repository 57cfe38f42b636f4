/*
 * Marks the chosen animal: SetSelected switches the indicator, and selecting also pops and clicks,
 * while deselecting stays silent.
 */
namespace Pelmora.Activities.Learning.Matching;

/// <summary>An animal that a child can play as.</summary>
public sealed class MatchingGameAvatar : Component
{
    public required Sprite SpriteRenderer { get; set; }
    public required Node SelectedIndicator { get; set; }
    public required PopIn PopIn { get; set; }

    public Picture? AvatarSprite => SpriteRenderer.Picture;

    public void SetSelected(bool isSelected)
    {
        SelectedIndicator.IsSwitchedOn = isSelected;
        if (!isSelected)
            return;
        Pop();
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    public void Pop()
    {
        // An avatar that is switched off does not pop.
        if (Node.IsActive)
            PopIn.Pop();
    }

    /// <summary>
    /// A selection does not outlast being switched off and on again.
    /// </summary>
    protected override void OnEnabled() => SelectedIndicator.IsSwitchedOn = false;
}
