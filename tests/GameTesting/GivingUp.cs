namespace Pelmora.Testing;

/// <summary>A child who leaves what it has begun, and is asked whether it means it.</summary>
public static class GivingUp
{
    public static void GiveUp(this HeadlessGame game)
    {
        Managers.LocationManager.GoBack();
        game.Until(() => Managers.DialogManager.GetDialog("UnfinishedDialog") is { IsEntered: true });
        game.Tap("Panel/Leave");
    }
}
