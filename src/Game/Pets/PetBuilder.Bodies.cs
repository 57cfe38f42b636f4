namespace Pelmora.Pets;

/// <summary>Told when a body stands there with all that its pet wears, or with none when it cannot be built.</summary>
public delegate void InstantiatePetCallback(Node? pet);

/// <summary>Shows pets as they are.</summary>
public sealed partial class PetBuilder
{
    public Node? InstantiatePet(PetDefinition? pet, Node? parent, InstantiatePetCallback? onBuilt = null) =>
        InstantiatePet(pet, parent, Vector3.Zero, onBuilt);

    /// <summary>Bodies and parts are content items, so their kind must be loaded; without its body there is no pet.</summary>
    public Node? InstantiatePet(PetDefinition? pet, Node? parent, Vector3 offset, InstantiatePetCallback? onBuilt)
    {
        if (pet == null || FindPart(pet.BaseAsset) is not { } template)
        {
            onBuilt?.Invoke(null);
            return null;
        }

        var root = template.Spawn(parent);
        root.LocalPosition += offset;
        if (root.Find<PetBase>() is not { } body)
        {
            onBuilt?.Invoke(root);
            return root;
        }

        UpdatePet(pet, body);
        var left = pet.Accessories.Count;
        if (left == 0)
            onBuilt?.Invoke(root);
        foreach (var id in pet.Accessories.ToArray())
        {
            LoadAccessory(id, accessory =>
            {
                ApplyAccessory(body, accessory);
                if (--left == 0)
                    onBuilt?.Invoke(root);
            });
        }

        return root;
    }

    /// <summary>Gives a body the parts and the skin of a pet; what it has already stays on it.</summary>
    public void UpdatePet(PetDefinition pet, PetBase? body)
    {
        if (!body.Exists())
            return;
        body.PetDef = pet;
        foreach (var template in pet.Parts.Select(FindPart).OfType<Template>())
        {
            var part = template.Spawn(body.MeshParent ?? body.Node);
            if (part.Find<PetPart>() is { } grown)
                body.AddPart(grown);
            part.Destroy();
        }

        body.SetSkinTexture(Skins.Load(pet.TexturePath));
        if (WorldEnvironment.S_World_Environment != null && body.Find<Character>() is { } character)
            character.ModelObject.SetLayerOfAll(Layers.Number("Characters"));
    }

    private static Template? FindPart(string id) => Managers.Inventory.GetItem<PetPartItem>(InvType.PetPart, id)?.PartPrefab;
}
