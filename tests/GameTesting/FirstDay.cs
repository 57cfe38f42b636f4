namespace Pelmora.Testing;

/// <summary>For games that begin after a child's first steps.</summary>
public static class FirstDay
{
    /// <summary>
    /// The tutorials that every child is led through count as seen, so dust is earned. The game must have come up.
    /// </summary>
    public static void Skip() => TutorialManager.SkipForcedTutorials();

    /// <summary>
    /// The first prizes, and the first of each day, would come from a single round. The child has them already.
    /// </summary>
    public static void TakePrizes()
    {
        // What the meter held has become a prize, too.
        var prizes = SaveUtil.Rewards.TotalRewards + (SaveUtil.Rewards.CreativityMeter > 0 ? 1 : 0);
        (SaveUtil.Rewards.TotalRewards, SaveUtil.Rewards.CreativityMeter) = (Math.Max(20, prizes), 0);
        SaveUtil.Rewards.LastRewardTime = Managers.TimeManager.UtcNow.Ticks;
    }

    /// <summary>Gives the child pets of its own, and the companions that the title screen brings.</summary>
    public static void Hatch(int pets)
    {
        Managers.PetBuilder.BuildDefaultPets();
        for (var i = 0; i < pets; i++)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: true);
    }
}
