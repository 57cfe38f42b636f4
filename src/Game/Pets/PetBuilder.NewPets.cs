namespace Pelmora.Pets;

/// <summary>Where new pets come from.</summary>
public sealed partial class PetBuilder
{
    private const string Antenna1 = "PetPart_Antenna_01";
    private const string Antenna2 = "PetPart_Antenna_02";
    private const string Tail = "PetPart_Tail_01";

    private static readonly PetPartType[] GrownParts =
        [PetPartType.HEAD, PetPartType.TOP_HEAD, PetPartType.SIDE_HEAD, PetPartType.BODY, PetPartType.TAIL];

    private readonly List<string> _baseColorOptions = [];

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        _baseColorOptions.Clear();
        LoadEggColors();
        yield return Step.NextFrame;
    }

    /// <summary>The friends that come with the game; those that are there already stay as they are.</summary>
    public void BuildDefaultPets()
    {
        BuildDefaultPet("CompanionPrism", [Antenna1, Tail], [], "9081F7", "CompanionPetPrism");
        BuildDefaultPet("CompanionHuey", [Tail], [], "0B7289", "CompanionPetHuey");
        BuildDefaultPet("CompanionTibbit", [Antenna2, Tail], [], "01B77D", "CompanionPetTibbit");
        BuildDefaultPet("CompanionComet", [Antenna1, Tail], ["Ears_Comet"], "FFE700", "CompanionPetComet");
    }

    public void BuildDefaultPet(
        string id, IReadOnlyList<string> parts, IReadOnlyList<string> accessories, string baseColor, string baseAsset) =>
        AddUserPet(
            new() { Id = id, BaseAsset = baseAsset, BaseColor = baseColor, Parts = [.. parts], Accessories = [.. accessories] },
            save: true);

    /// <summary>A pet for habitats that would be empty; it is not added yet.</summary>
    public static PetDefinition GenerateDefaultPet() =>
        new() { Id = NewId(), BaseAsset = "PetBasePrefab", BaseColor = "8955D6", Parts = [Antenna1, Tail] };

    /// <summary>A pet as it comes out of an egg: one part of each kind, drawn by weight. It is not added yet.</summary>
    public PetDefinition GenerateRandomPet()
    {
        // The colours are read later than the pets.
        if (_baseColorOptions.Count == 0)
            LoadEggColors();
        var options = Managers.DataHub.GetData<PetOptionsData>() ?? new();
        return new()
        {
            Id = NewId(),
            BaseAsset = options.BaseAssetId,
            Parts = [.. GrownParts.Select(options.PickRandomPart).OfType<PetPartData>().Select(part => part.Id)],
            BaseColor = _baseColorOptions.Count > 0 ? Chance.Pick(_baseColorOptions) : "",
        };
    }

    public void LoadEggColors()
    {
        if (Managers.DataHub.GetData<ColorsData>() is { } data)
            _baseColorOptions.AddRange(data.EggColors.Select(id => data.Colors.Find(color => color.Id == id)).OfType<SwatchData>()
                .Select(color => color.Color));
    }

    private static string NewId() => Guid.NewGuid().ToString();
}
