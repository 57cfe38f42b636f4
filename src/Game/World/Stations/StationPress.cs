namespace Pelmora.World.Stations;

/// <summary>What the signs of the world and the buttons of the menu do alike when they are pressed.</summary>
public static class StationPress
{
    /// <summary>The time that the name of an activity takes to say.</summary>
    public const float AnnouncementSeconds = 1.65f;

    private const float OutOfEggsSeconds = 4.5f;

    public static bool LacksEgg(PetActivityType activity) => activity == PetActivityType.Hatchery && SaveUtil.Rewards.Eggs < 1;

    /// <summary>Says that there are no eggs, and ends when it may be said again.</summary>
    public static IEnumerator<Step> SayOutOfEggs()
    {
        Managers.SoundManager.PlaySound("ActivitySound_OutOfEggs");
        yield return Step.Seconds(OutOfEggsSeconds);
    }

    /// <summary>
    /// The child is asked which pet sails: the boat does not take the one that was picked last for something else.
    /// </summary>
    public static void EmptyBoat(PetActivityType activity)
    {
        if (activity == PetActivityType.Travel)
            Managers.LocationManager.SetDestinationData(DestinationKey.PetId, "");
    }

    /// <summary>Companions wear no clothes.</summary>
    public static bool LacksPetToDress(PetActivityType activity) =>
        activity == PetActivityType.Dress && !Managers.PetBuilder.HasNonCompanionPet;

    public static IEnumerator<Step> HatchPetToDress()
    {
        Log.Message("User has no pets, so instead of going to PetActivityType.Dress, going to PetActivityType.Hatchery.");
        if (SaveUtil.Rewards.Eggs < 1)
        {
            SaveUtil.Rewards.Eggs = 1;
            yield return Step.Through(Managers.SaveManager.SavePlayerData(force: true));
        }

        Managers.ActivityLauncher.LaunchActivity(new("Hatchery"));
    }
}
