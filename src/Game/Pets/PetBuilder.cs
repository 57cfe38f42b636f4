namespace Pelmora.Pets;

/// <summary>
/// Keeps the child's pets, and builds their bodies for every scene that shows one. Whoever changes a pet's record calls
/// <see cref="SaveUserPets"/> afterwards.
/// </summary>
public sealed partial class PetBuilder : ManagerBase
{
    private const string ListFile = "UserPets.txt";
    private const string HabitatsFile = "HabitatAssignments.txt";
    private const string FirstHabitat = "HabitatBeach";

    /// <summary>Pictures that the game has not packed by then wait for the next start.</summary>
    private const float MostSecondsOfPacking = 5;

    private UserPets _userPets = new();
    private PetHabitatAssignments _habitatAssignments = new();

    /// <summary>The live list; the newest pet is the last.</summary>
    public List<PetDefinition> PetsList => _userPets.Pets;
    public string UserPetsPath { get; private set; } = "";
    public string UserPetsTexturePath => Skins.Folder;
    public PetSkins Skins { get; private set; } = new("");

    /// <summary>True when one of the pets hatched here and did not come with the game.</summary>
    public bool HasNonCompanionPet => PetsList.Exists(pet => !IsCompanionPet(pet.Id));

    public override IEnumerator<Step> RunInitialization()
    {
        UserPetsPath = Data.PDP_PATH + "UserPets/";
        Skins = new(UserPetsPath + "Textures/");
        LoadUserPets();
        LoadHabitatAssignments();
        Run(MigratePetTextures());
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override void OnFullyInitialized()
    {
        if (PetsList.Count > 0)
            return;
        var pet = GenerateDefaultPet();
        AddUserPet(pet, save: true);
        SetHabitatAssignment(pet.Id, FirstHabitat, save: true);
    }

    public void LoadUserPets() => _userPets = Load<UserPets>(ListFile, "UserPets") ?? _userPets;

    public void LoadHabitatAssignments() =>
        _habitatAssignments = Load<PetHabitatAssignments>(HabitatsFile, "HabitatAssignment") ?? _habitatAssignments;

    /// <summary>False, and a line in the log, when the file cannot be written.</summary>
    public bool SaveUserPets() => Save(_userPets, ListFile, "UserPets");
    public void SaveHabitatAssignments() => Save(_habitatAssignments, HabitatsFile, "HabitatAssignment");

    /// <summary>Does nothing when there is a pet of this id already.</summary>
    public void AddUserPet(PetDefinition pet, bool save)
    {
        if (IsPet(pet.Id))
            return;
        PetsList.Add(pet);
        if (save)
            SaveUserPets();
    }

    /// <summary>Deletes a pet with its drawing. Companions stay.</summary>
    public IEnumerator<Step> RemoveUserPet(string petId)
    {
        if (IsCompanionPet(petId) || GetUserPet(petId) is not { } pet)
            yield break;
        Remove(pet);
        yield return Step.NextFrame;
        SaveUserPets();
        yield return Step.NextFrame;
        SaveHabitatAssignments();
        Signal.Send(SignalType.PetDeleted, petId);
    }

    /// <summary>Deletes the companions too.</summary>
    public IEnumerator<Step> RemoveAllUserPets()
    {
        for (var i = PetsList.Count - 1; i >= 0; i--)
            Remove(PetsList[i]);
        yield return Step.NextFrame;
        SaveUserPets();
        yield return Step.NextFrame;
        SaveHabitatAssignments();
    }

    /// <summary>
    /// Gives a pet the skin that came with the game under its id. The name of the file; empty when there is no such skin.
    /// </summary>
    public string CopyDefaultPetTexture(string petId) => Skins.CopyPackaged(petId);

    /// <summary>Only the file name counts, whatever stands before it.</summary>
    public void DeleteTexture(string skinName) => Skins.Delete(skinName);

    public PetDefinition? GetUserPet(string petId) => PetsList.Find(pet => pet.Id == petId);
    public bool IsPet(string petId) => GetUserPet(petId) != null;
    public static bool IsCompanionPet(string petId) => petId.Contains("Companion", StringComparison.Ordinal);
    public List<string> GetUserPetIds() => PetsList.ConvertAll(pet => pet.Id);
    public PetDefinition? GetLatestUsesrPet() => PetsList.LastOrDefault();

    /// <summary>A companion only when there are no others.</summary>
    public PetDefinition? GetRandomUserPet()
    {
        var pets = PetsList.FindAll(pet => !IsCompanionPet(pet.Id)) is { Count: > 0 } own ? own : PetsList;
        return pets.Count > 0 ? Chance.Pick(pets) : null;
    }

    public void SetHabitatAssignment(string petId, string habitatId, bool save)
    {
        var assignment = FindHabitatAssignment(petId);
        if (assignment == null)
            _habitatAssignments.Assignments.Add(assignment = new() { PetId = petId });
        assignment.HabitatId = habitatId;
        if (save)
            SaveHabitatAssignments();
    }

    public PetHabitatAssignment? FindHabitatAssignment(string petId) =>
        _habitatAssignments.Assignments.Find(assignment => assignment.PetId == petId);

    /// <summary>Adds the pets that live there to the list.</summary>
    public void FindPetIdsForHabitat(string habitatId, List<string> petIds) => petIds.AddRange(_habitatAssignments.Assignments
        .Where(assignment => assignment.HabitatId == habitatId && IsPet(assignment.PetId))
        .Select(assignment => assignment.PetId));

    private void Remove(PetDefinition pet)
    {
        DeleteTexture(pet.TexturePath);
        if (FindHabitatAssignment(pet.Id) is { } assignment)
            _habitatAssignments.Assignments.Remove(assignment);
        PetsList.Remove(pet);
    }

    /// <summary>
    /// Drawings that came as PNG are packed for quick loading, one in each frame, those of the newest pets first.
    /// </summary>
    private IEnumerator<Step> MigratePetTextures()
    {
        var clock = Clock;
        var end = clock.UnscaledSeconds + MostSecondsOfPacking;
        foreach (var pet in PetsList.FindAll(pet => pet.TexturePath.EndsWith(".png", StringComparison.OrdinalIgnoreCase))
            .AsEnumerable().Reverse())
        {
            if (clock.UnscaledSeconds >= end)
                yield break;
            var png = pet.TexturePath;
            if (Skins.Pack(png) is { Length: > 0 } packed)
            {
                pet.TexturePath = packed;
                if (SaveUserPets())
                    DeleteTexture(png);
            }

            yield return Step.NextFrame;
        }
    }

    private T? Load<T>(string file, string what) where T : DataFile
    {
        var isThere = File.Exists(UserPetsPath + file);
        var record = Data.LoadData<T>(UserPetsPath, file);
        if (record == null && isThere)
            Log.Error($"Error loading {what} data!");
        return record;
    }

    private bool Save(DataFile record, string file, string what)
    {
        var isWritten = Data.WriteData(record, UserPetsPath, file);
        if (!isWritten)
            Log.Error($"Error writing {what} data!");
        return isWritten;
    }
}
