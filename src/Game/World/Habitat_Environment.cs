namespace Pelmora.World;

/// <summary>A place where pets live.</summary>
public static class Habitat_Environment
{
    /// <summary>The pet that the next habitat is to show, and whether it comes there for the first time.</summary>
    public static string S_TargetPetId { get => Coming.PetId; set => Coming.PetId = value; }
    public static bool S_NewPet { get => Coming.IsNew; set => Coming.IsNew = value; }

    private static Arrival Coming => App.Current.Get<Arrival>();

    private sealed class Arrival
    {
        public string PetId { get; set; } = "";
        public bool IsNew { get; set; }
    }
}
