/*
 * Takes stock of a child's belongings, so that two moments of play can be compared. Read gathers
 * them from the managers and the save data into one set of labelled strings and two running
 * totals. Missing and Since then set one such record against another, the first for what was lost
 * and the second for what was gained.
 */
namespace Pelmora.Testing;

/// <summary>All that a child has made, and all that it was given.</summary>
/// <param name="Dust">that it has ever collected, whether or not a chest came of it</param>
/// <param name="Eggs">hatched or not</param>
public sealed record Ledger(HashSet<string> Things, int Dust, int Eggs)
{
    public static Ledger Empty => new([], 0, 0);

    public static Ledger Read()
    {
        // The word in front keeps ids of different kinds apart, as a pet 7 and a photo 7 would
        // otherwise be one entry in the set.
        HashSet<string> things =
        [
            .. Managers.PetBuilder.PetsList.Select(pet => $"pet {pet.Id} {pet.TexturePath}"),
            .. Drawings().Where(art => art.Thumb != null).Select(art => $"{art.Type} {art.PageId}"),
            .. Makings.Photos().Select(id => $"photo {id}"),
            .. SaveUtil.Plants.GetPlants().Where(plant => plant.IsUserCreated && plant.Growth
                != GardeningPlantData.GardeningPlantGrowthStage.None).Select(plant => $"plant {plant.Id} {plant.PlantType}"),
            .. SaveUtil.Trophies.GetTrophies().Select(cast => $"cast {cast.Id}"),
            .. SaveUtil.Crafting.Craftables.Select(craft => $"craft {craft.CraftableId}"),
            .. SaveUtil.Rewards.GetPlayerUnlocked().Select(item => $"item {item.Key}"),
            .. Managers.DataHub.GetData<QuestInformationData>()!.Quests.Where(quest => SaveUtil.Quests.HasSticker(quest.Id))
                .Select(quest => $"sticker {quest.Id}"),
            .. SaveUtil.Quests.CompletedTaskIDs.Concat(SaveUtil.Quests.UnviewedCompletedTaskIDs).Select(task => $"task {task}"),
            .. SaveUtil.Events.EarnedRewardIDs.Select(day => $"event {day}"),
            .. Managers.SaveManager.SaveFile!.SeenTutorials.Select(tutorial => $"tutorial {tutorial}"),
        ];
        // Companion pets are left out, as this number is added to the eggs. A hatched egg thus
        // moves from one count to the other and the sum stays the same.
        var pets = Managers.PetBuilder.PetsList.Count(pet => !PetBuilder.IsCompanionPet(pet.Id));
        // Full meters are turned back into dust: with a threshold of 100, 3 rewards and 40 in the
        // meter make 340.
        return new(things, SaveUtil.Rewards.TotalRewards * Managers.RewardManager.FillThreshold
            + SaveUtil.Rewards.CreativityMeter, SaveUtil.Rewards.Eggs + pets);
    }

    /// <summary>What was there before, and is not here.</summary>
    public IEnumerable<string> Missing(Ledger before)
    {
        // Things go by their labels, the totals by size, so a total is reported only when it has
        // shrunk.
        var missing = before.Things.Except(Things);
        if (Dust < before.Dust)
            missing = missing.Append($"dust: {Dust} of {before.Dust}");
        return Eggs < before.Eggs ? missing.Append($"eggs: {Eggs} of {before.Eggs}") : missing;
    }

    /// <summary>What is here, and was not there before.</summary>
    public Ledger Since(Ledger before) => new([.. Things.Except(before.Things)], Dust - before.Dust, Eggs - before.Eggs);

    /// <summary>
    /// Joins the four lists that the organizer keeps. Read passes over entries without a thumb.
    /// </summary>
    private static IEnumerable<ArtWorkSaveInfo> Drawings()
    {
        var art = Managers.ArtOrganizer;
        return [.. art.GetArtWorkInfo(), .. art.CreatedPixelPages, .. art.CraftableDrawingPages, .. art.SpellAndSprayPages];
    }
}
