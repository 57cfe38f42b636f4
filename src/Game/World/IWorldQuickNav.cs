namespace Pelmora.World;

/// <summary>The dialog "WorldQuickNavDialog", as the world that shows it sees it.</summary>
public interface IWorldQuickNav
{
    void Initialize();

    /// <summary>The section in whose tab an activity is listed, if it is.</summary>
    GameSection SectionOf(PetActivityType activity);

    /// <param name="open">the menu's button comes in; else it leaves</param>
    /// <param name="remove">the dialog goes when the button has arrived</param>
    IEnumerator<Step> SlideButtonRoutine(bool open, float time, bool remove);
}
