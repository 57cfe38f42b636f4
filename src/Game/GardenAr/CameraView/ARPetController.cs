/*
 * Spawns a few pets at the start and keeps track of which one is selected and which one is being
 * dragged. Touching a pet makes it both; lifting the finger or leaving the surfaces ends the drag,
 * while the selection stays until something else is touched or the pet is removed. During a drag
 * only the position changes, and the release finds free room and anchors the pet there.
 */
using Pelmora.GardenAr.Tracking;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Lets up to three of the child's pets join it in the room, to be found, moved, turned and made larger or smaller.
/// </summary>
public sealed class ARPetController : ARObjectController
{
    private const int MostPets = 3;

    private readonly List<ARPet> _pets = [];
    private ARPet? _selectedPet;
    private ARPet? _draggingPet;

    /// <summary>The surface over which a pet is being carried.</summary>
    private ARPlane? _ground;
    private bool _isTouching;

    public required Camera Camera { get; set; }
    public required Template PetPrefabObject { get; set; }

    /// <summary>All pets that have come along, also while they hide.</summary>
    public IReadOnlyList<ARPet> Pets => _pets;

    protected override IResizable? Selected => _selectedPet;

    public void Initialize() => SpawnPets();

    public void SpawnPets()
    {
        var all = Managers.PetBuilder.PetsList;
        // A random start and neighbours after it, wrapping at the end, give different pets: of 5
        // with start 4, those at 4, 0 and 1.
        var (first, count) = (Chance.Range(0, all.Count), Math.Min(all.Count, MostPets));
        for (var id = 0; id < count; id++)
        {
            var pet = PetPrefabObject.Spawn<ARPet>(Node);
            pet.Initialize(all[(first + id) % all.Count], Camera, InputController, WorldMapController, id, count);
            _pets.Add(pet);
        }
    }

    public override void SelectObject(Node? thing)
    {
        ReleaseSelectedPet();
        if (thing?.Find<ARPet>() is { } pet)
            SelectPet(pet);
    }

    public void SelectPet(ARPet pet)
    {
        ReleaseSelectedPet();
        _draggingPet = _selectedPet = pet;
        pet.SetSelected(true);
        pet.Greet();
    }

    public void ReleaseSelectedPet()
    {
        if (_selectedPet.Exists())
            _selectedPet.SetSelected(false);
        _selectedPet = null;
        ReleaseDraggedPet();
    }

    /// <summary>
    /// Without ground the pet was not carried and is anchored where it stands. Either way it counts
    /// as placed by the user and no longer moves by itself.
    /// </summary>
    public void ReleaseDraggedPet()
    {
        var pet = _draggingPet;
        _draggingPet = null;
        if (!pet.Exists())
            return;
        // The mark stays after a drag, but goes when the selection was cleared first.
        pet.SetSelected(pet == _selectedPet);
        pet.SetPosition(_ground == null ? pet.Node.Position : FindRoom(_ground, pet.Node.Position, pet), isUserPlaced: true);
        _ground = null;
    }

    public override void RemoveSelected()
    {
        if (_selectedPet is not { } pet)
            return;
        (_selectedPet, _draggingPet) = (null, null);
        _pets.Remove(pet);
        pet.Remove();
    }

    protected override void Update()
    {
        // Comes before the check for a single finger, so that a lifted finger still drops the pet.
        if (InputController.IsInputEnd)
            ReleaseDraggedPet();
        if (!InputController.IsSingleInput)
            return;
        _isTouching = InputController.GetTouchHit(out ARRaycastHit _);
        if (!_isTouching)
        {
            ReleaseDraggedPet();
        }
        else if (_draggingPet.Exists() && InputController.IsMoving && FindGround(out var place) is { } ground)
        {
            _ground = ground;
            _draggingPet.Node.Position = ground.RestAt(place, _draggingPet.Breadth);
            _draggingPet.LookAt(Camera.Node.Position);
        }
    }
}
