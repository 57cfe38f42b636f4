namespace Pelmora.Pets;

/// <summary>The pets that the child has last played with, which are the first to come into the world.</summary>
public static class RecentPets
{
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
