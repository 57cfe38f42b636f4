using Pelmora.Engine.Texts;

namespace Pelmora.Startup;

/// <summary>Lists who plays here. Each new player gets a sample name.</summary>
public sealed class UserSetupDialog_Ctrl : SlidingDialog
{
    private static readonly string[] Names =
        ["Ada", "Ben", "Cleo", "Dani", "Emil", "Fay", "Gus", "Hana", "Ivo", "June", "Kim", "Leo", "Mia", "Noah", "Olive"];

    private int _userCount;

    /// <summary>One for each player, switched off until the player is there. The name goes into its text.</summary>
    public IReadOnlyList<Node> UserSlots { get; set; } = [];

    public void OnAddUser()
    {
        if (_userCount == UserSlots.Count)
            return;
        var slot = UserSlots[_userCount++];
        slot.IsSwitchedOn = true;
        slot.FindInChildren<Text>()?.Content = Chance.Pick(Names);
    }
}
