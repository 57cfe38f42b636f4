namespace Pelmora.Pets;

/// <summary>The pets that the child has last played with, which are the first to come into the world.</summary>
public static class RecentPets
{
    /// <summary>Strikes those that were deleted or are named twice, and gives what is left.</summary>
    public static IReadOnlyList<string> Tidy()
    {
        var (recent, seen) = (Managers.SaveManager.DeviceSave.RecentPets, new HashSet<string>());
        recent.RemoveAll(id => !seen.Add(id) || !Managers.PetBuilder.IsPet(id));
        return recent;
    }

    public static void PutFirst(string petId)
    {
        if (petId.Length == 0)
            return;
        var recent = Managers.SaveManager.DeviceSave.RecentPets;
        recent.RemoveAll(id => id == petId);
        recent.Insert(0, petId);
        if (recent.Count > WorldEnvironment.PetMaxCount)
            recent.RemoveRange(WorldEnvironment.PetMaxCount, recent.Count - WorldEnvironment.PetMaxCount);
    }
}
