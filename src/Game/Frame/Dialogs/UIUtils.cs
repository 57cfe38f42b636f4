using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

public static class UIUtils
{
    /// <summary>Lets a group of controls be used or not; when wanted, it also fades or is switched off as a whole.</summary>
    public static void ToggleCanvasGrp(this CanvasGroup group, bool enabled, bool alpha = false, bool gameObj = false)
    {
        (group.IsInteractable, group.BlocksPointers) = (enabled, enabled);
        if (alpha)
            group.Alpha = enabled ? 1 : 0;
        if (gameObj)
            group.Node.IsSwitchedOn = enabled;
    }

    /// <summary>Turns a distance that was chosen for a screen of another density into one that feels the same on ours.</summary>
    public static float GetDPIAdjustedValue(float value, float baseDPI) =>
        baseDPI <= 0 ? value : value * Math.Min(Screen.Dpi, 4 * baseDPI) / baseDPI;

    /// <summary>Gives a text a shadow, so that it reads well on anything.</summary>
    public static void EnableUnderlay(this Text text, float xOffset, float yOffset, float alpha)
    {
        text.ShadowOffset = new(xOffset, yOffset);
        text.ShadowColor = text.ShadowColor.WithAlpha(alpha);
    }
}
