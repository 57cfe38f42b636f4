namespace Pelmora.Navigation.QuickMenu;

/// <summary>A menu of activities, as its buttons see it and the prize that flies into it.</summary>
public interface IQuickNav
{
    bool OpenOnEnter { get; set; }

    /// <summary>One of its buttons is at work.</summary>
    bool ButtonPressed { get; set; }
    Node Node { get; }

    void EnableTouch(bool isOn);

    /// <summary>Where in the window the section shows what is new; zero for one that the menu does not have.</summary>
    Vector3 GetRewardViewPortPoint(GameSection section);
    void GiveNewReward(GameSection section);
    void AnimateMenu(bool open);

    /// <param name="restore">the menu's own button comes back when it closes</param>
    void AnimateMenuWithIcon(bool open, bool restore);

    /// <param name="animate">the menu closes</param>
    void OnPressStationButton(QuickNavButtonData data, bool animate);
}

internal static class RewardPoint
{
    /// <summary>Where in the window a place of a menu is seen; zero for none.</summary>
    public static Vector3 Of(Vector3? place) =>
        place is { } position && Managers.DialogManager.GetCanvasControl("Dialog")?.MyCamera is { } camera
            ? camera.WorldToViewport(position)
            : Vector3.Zero;
}
