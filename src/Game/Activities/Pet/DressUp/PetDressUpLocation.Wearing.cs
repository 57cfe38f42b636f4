using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.DressUp;

// What the pet wears, one thing of each type, and how things come on and off.
public sealed partial class PetDressUpLocation : IWardrobe
{
    private const string AccessoryDragLayer = "AccessoryDrag";

    /// <summary>In the pet's own units: even a moustache can be caught by a small finger.</summary>
    private const float SmallestGrip = 0.26f;

    private readonly Dictionary<string, CostumeModule?> _accessories = [];
    private readonly Dictionary<AccessoryType, string> _wearing = [];

    public required Template WearEffect { get; set; }
    public required Template RemoveEffect { get; set; }

    /// <summary>How the pet admires itself.</summary>
    public required StateMachine PetMoves { get; set; }

    public void RegisterAccessoryUI(CostumeModule cell) => _accessories[cell.Id] = cell;

    public void UnregisterAccessoryUI(AccessoryUIItem item)
    {
        if (_accessories.ContainsKey(item.Id))
            _accessories[item.Id] = null;
    }

    public bool IsWearingAccessory(string id, AccessoryType type) => !_wearing.TryAdd(type, "") && _wearing[type] == id;

    /// <summary>Puts a thing on, in place of those that it cannot be worn with.</summary>
    public void WearAccessory(string id, AccessoryType type)
    {
        if (IsWearingAccessory(id, type))
            return;
        var displaced = new List<AccessoryType>();
        PetBuilder.GetAccessoryTypesToRemoveForNewType(type, displaced);
        displaced.ForEach(other => RemoveAccessory(other, playEffect: false));
        if (_petBase.Exists())
            Managers.PetBuilder.ApplyAccessory(_petBase, id, pieces => pieces.ForEach(PlayWearAnimation));
        _wearing[type] = id;
        CellOf(id)?.Wear(animate: true);
    }

    public void RemoveAccessory(AccessoryType type, bool playEffect)
    {
        if (_wearing.GetValueOrDefault(type) is not { Length: > 0 } id)
            return;
        if (_petBase.Exists())
        {
            var pieces = new List<PetAccessory>();
            _petBase.GetAccessoryPartsForId(id, pieces);
            if (playEffect)
                pieces.ForEach(PlayRemovalAnimation);
            PetBuilder.RemoveAccessory(_petBase, id);
        }

        _wearing[type] = "";
        CellOf(id)?.Remove(animate: true);
    }

    public void RemoveAccessory(string accessoryId, bool playEffect) =>
        RemoveAccessory(_wearing.FirstOrDefault(worn => worn.Value == accessoryId).Key, playEffect);

    public void PrintAccessories()
    {
        Log.Message("-----  PET ACCESSORIES  -----");
        foreach (var (type, id) in _wearing)
            Log.Message($"{type}: {id}");
        Log.Message("-----  ACCESSORY UIs  -----");
        foreach (var (id, cell) in _accessories)
            Log.Message($"{id}: {cell}");
    }

    /// <summary>Only here can things be pulled off, so only here do they need a shape.</summary>
    private static void MakeGrippable(PetAccessory piece)
    {
        if (piece.Find<Model>()?.Mesh is not { } mesh)
            return;
        var grip = mesh.Bounds;
        // The straps of a backpack lie on the chest, which is there to turn the pet.
        if (piece.AccessoryType == AccessoryType.BACK)
            grip = Bounds.Between(grip.Min, grip.Max with { Z = MathF.Min(grip.Max.Z, 0) });
        piece.Node.Layer = Layers.Number(AccessoryDragLayer);
        piece.Node.Add(new BoxCollider { Center = grip.Center,
            Size = Vector3.Max(grip.Size, new(SmallestGrip)), IsTrigger = true });
    }

    /// <summary>
    /// What a finger takes hold of there. Through the pet it reaches nothing: a swipe over the belly turns it, whatever it has on
    /// its back. Only a suit is painted on the belly itself, and comes off by it.
    /// </summary>
    private PetAccessory? FindPiece(Vector2 position) =>
        Cam.CheckTouch(position, Layers.Mask(AccessoryDragLayer)) is { } hit && hit.Collider.Find<PetAccessory>() is { } piece
        && (piece.AccessoryType == AccessoryType.COSTUME || !Renderer.Current.IsCovered(Cam.Node.Position, hit.Point, IsOfBody))
            ? piece
            : null;

    private bool IsOfBody(Node node) => node.IsBelow(PetTarget) && node.FindInParents<PetAccessory>() == null;

    /// <summary>Where a finger can take hold of what was put on last; none when nothing is seen of what the pet wears.</summary>
    private Vector3? FindWorn()
    {
        var pieces = new List<PetAccessory>();
        _petBase?.GetAccessories(pieces);
        return pieces.Select(piece => piece.Find<BoxCollider>()).OfType<BoxCollider>()
            .Select(grip => (Vector3?)grip.Node.ToWorld(grip.Center))
            .LastOrDefault(place => FindPiece(Cam.WorldToScreen(place!.Value).AsVector2()) != null);
    }

    private void PutOnStage(Character pet)
    {
        (_pet, _petBase) = (pet, pet.Find<PetBase>());
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetMoves);
        if (_petBase == null)
        {
            Log.Error($"No PetBase found for petId = {CurrentPetId}!");
            return;
        }

        var pieces = new List<PetAccessory>();
        _petBase.GetAccessories(pieces);
        foreach (var piece in pieces)
        {
            MakeGrippable(piece);
            _wearing[piece.AccessoryType] = piece.AccessoryId;
            CellOf(piece.AccessoryId)?.Wear(animate: false);
        }
    }

    private CostumeModule? CellOf(string id) => _accessories.GetValueOrDefault(id) is var cell && cell.Exists() ? cell : null;

    private void PlayWearAnimation(PetAccessory piece)
    {
        MakeGrippable(piece);
        Puff(WearEffect, piece);
        Managers.SoundManager.PlaySound("Dressup_PutOn");
        // From the front nothing is seen of a jetpack, and from behind nothing of glasses.
        if (piece.AccessoryType == AccessoryType.BACK)
            RotatePet.ShowBack();
        else
            RotatePet.ShowFront();
        var reaction = Chance.Value switch { < 0.2f => "LookUp", < 0.4f => "DanceReact1", < 0.8f => "DanceReact2", _ => null };
        if (_pet.Exists() && reaction != null)
            _pet.AnimationController.GoToState(reaction);
    }

    private void PlayRemovalAnimation(PetAccessory piece)
    {
        Puff(RemoveEffect, piece);
        Managers.SoundManager.PlaySound("Dressup_TakeOff");
    }

    private void Puff(Template effect, PetAccessory piece)
    {
        var puff = effect.Spawn(PetTarget, PetTarget.ToLocal(Vector3.Lerp(piece.Node.Position, Cam.Node.Position, 0.25f)));
        Tween.Wait(2, puff.Destroy);
    }
}
