namespace Pelmora.Testing;

/// <summary>
/// A child who leaves what it has begun, and is asked whether it means it; and one who no longer wants what it has.
/// </summary>
public static class GivingUp
{
    public static void GiveUp(this HeadlessGame game)
    {
        Managers.LocationManager.GoBack();
        game.Until(() => Managers.DialogManager.GetDialog("UnfinishedDialog") is { IsEntered: true });
        game.Tap("Panel/Leave");
    }

    /// <summary>Does to what a child has what a bin would do, so that nobody thinks it lost.</summary>
    public static void ThrowAway(this HeadlessGame game, Action what)
    {
        game.Diary.Write("Bin");
        what();
    }
}
