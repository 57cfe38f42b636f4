namespace Pelmora.Pets.Bodies;

/// <summary>What the pet wears.</summary>
public sealed partial class PetBase
{
    private const string DanceOff = "SimonDanceGame";

    private readonly List<PetAccessory> _accessories = [];

    public void AddAccessory(PetAccessory piece)
    {
        if (piece.RemoveForDanceOff && Managers.LocationManager.CurrentLocationName == DanceOff)
            return;
        _accessories.Add(piece);
        Hang(piece.Node, GetSocketTransform(piece.TargetSocket) ?? MeshRoot);
        HideCoveredParts();
        ShowOverlay(piece);
    }

    public void RemoveAccessory(PetAccessory piece)
    {
        if (!_accessories.Remove(piece))
            return;
        HideCoveredParts();
        if (piece.TextureOverlay != null)
        {
            Cover(piece.TextureOverlayType, null);
            // Another piece may have lain below it.
            foreach (var other in _accessories.Where(other => other.TextureOverlayType == piece.TextureOverlayType))
                ShowOverlay(other);
        }

        piece.Node.Destroy();
    }

    public void RemoveAccessory(string accessoryId) => RemoveAll(piece => piece.AccessoryId == accessoryId);
    public void RemoveAccessoriesOfType(AccessoryType type) => RemoveAll(piece => piece.AccessoryType == type);

    public bool IsWearing(PetAccessory piece) => _accessories.Contains(piece);

    // These add to the list of the caller, in the order in which the things were put on.
    public void GetAccessories(List<PetAccessory> pieces) => pieces.AddRange(_accessories);
    public void GetAccessoryIds(List<string> ids) =>
        ids.AddRange(_accessories.Select(piece => piece.AccessoryId).Distinct().Except(ids).ToArray());
    public void GetAccessoryPartsForId(string accessoryId, List<PetAccessory> pieces) =>
        pieces.AddRange(_accessories.Where(piece => piece.AccessoryId == accessoryId));

    /// <summary>What is worn on a socket; none when it is free.</summary>
    public string? GetAccessoryPartID(PetSocket socket) => _accessories.Find(piece => piece.TargetSocket == socket)?.AccessoryId;

    private void RemoveAll(Predicate<PetAccessory> isMeant) => _accessories.FindAll(isMeant).ForEach(RemoveAccessory);

    /// <summary>Two hats may cover the same ears, so each part asks all that is worn.</summary>
    private void HideCoveredParts()
    {
        foreach (var type in _partMeshMap.Keys)
        {
            var isCovered = _accessories.Exists(piece => piece.PartsToHide.Contains(type));
            foreach (var model in _partMeshMap[type])
                model.Enabled = !isCovered;
        }
    }

    private void ShowOverlay(PetAccessory piece)
    {
        if (piece.TextureOverlay != null)
            Cover(piece.TextureOverlayType, piece.TextureOverlay, piece.TextureOverlayExludeParts);
    }

    private void Cover(PetMaterialType type, Texture? overlay, IReadOnlyList<PetPartType>? without = null)
    {
        if (type == PetMaterialType.TAIL)
            SetMaterialOverlayTexture(PetPartType.TAIL, overlay);
        else
            SetMaterialOverlayTexture(type, overlay, without);
        // A pale belly has the colour of the face, to which no suit reaches up.
        if (type == PetMaterialType.BODY)
            SetMaterialOverlayTexture(PetMaterialType.FACE, overlay);
    }
}
