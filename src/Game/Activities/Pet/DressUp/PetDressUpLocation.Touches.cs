/*
 * Turns touches into dressing: a tap on a cell puts its thing on or takes it off, and a cell
 * dropped over the pet is worn. A drag in the room either pulls off the piece under the finger or,
 * if there is none, turns the pet. OnDragStart chooses between the two by setting
 * _dragOffAccessoryType, which OnDragUpdate follows and OnDragEnd clears. These paths also report
 * to StopOnboardingPrompt, which ends the hint for adding and then starts the one for removing.
 */
namespace Pelmora.Activities.Pet.DressUp;

// What a finger does in the room and with the row of things, and the hints that teach it.
public sealed partial class PetDressUpLocation : IDragListener
{
    private enum PetDressUpOnboardingStep
    {
        AddAccessory,
        RemoveAccessory,
    }

    private const string PetDropLayer = "DragIntercept";
    private const float HintDelaySeconds = 10;
    private const float DragIconDepth = 7;

    /// <summary>
    /// NONE means that the finger holds no piece, and so that a drag turns the pet.
    /// </summary>
    private AccessoryType _dragOffAccessoryType;
    private string _dragOffAccessoryId = "";
    private Vector2 _dragOffStart;
    private bool _playedAddAccessory;
    private bool _playedRemoveAccessory;
    /// <summary>
    /// Tells a real dressing from a mere touch, so that the first hint is not counted as learned
    /// too early.
    /// </summary>
    private bool _addedCostume;

    /// <summary>Follows the finger that has pulled a thing off the pet.</summary>
    public required Sprite FakeDragIcon { get; set; }

    /// <summary>
    /// A tenth of the screen's width: on a screen 2000 pixels wide a piece comes off after more
    /// than 200.
    /// </summary>
    private static float DragOffDist => App.Current.Get<Screen>().Width * 0.1f;

    public void HandleSelectPetAccessory(AccessoryItem accessory)
    {
        if (!IsWearingAccessory(accessory.Id, accessory.Type))
            return;
        RemoveAccessory(accessory.Type, playEffect: true);
        StopOnboardingPrompt(PetDressUpOnboardingStep.RemoveAccessory);
    }

    public void OnDragStart(Vector2 position)
    {
        // Nothing to take hold of here leaves the type at NONE, and the updates that follow turn
        // the pet.
        if (FindPiece(position) is not { } piece)
            return;
        (_dragOffAccessoryType, _dragOffAccessoryId, _dragOffStart) = (piece.AccessoryType, piece.AccessoryId, position);
        Managers.InputManager.Hold();
        if (!_playedRemoveAccessory)
            StopOnboardingPrompt(PetDressUpOnboardingStep.RemoveAccessory);
    }

    /// <summary>
    /// A held piece stays on until the finger has gone farther than DragOffDist, so a slight slip
    /// does not undress the pet. Once the icon is on, the removal is not repeated.
    /// </summary>
    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_dragOffAccessoryType == AccessoryType.NONE)
        {
            RotatePet.Drag(-delta);
        }
        else if (!FakeDragIcon.Node.IsSwitchedOn && Vector2.Distance(_dragOffStart, position) > DragOffDist)
        {
            RemoveAccessory(_dragOffAccessoryId, playEffect: true);
            if (Managers.Inventory.GetItem<AccessoryUIItem>(InvType.AccessoryUI, _dragOffAccessoryId) is { } item)
                (FakeDragIcon.Picture, FakeDragIcon.Node.IsSwitchedOn) = (item.Icon, true);
        }

        // Checked apart from the branch above, so that the icon is already under the finger in the
        // update that switches it on.
        if (FakeDragIcon.Node.IsSwitchedOn)
            FakeDragIcon.Node.Position = Cam.ScreenToWorld(new(position, DragIconDepth));
    }

    public void OnDragEnd(Vector2 position)
    {
        // Let go over the pet, a pulled piece goes on again; elsewhere it stays off. One that
        // never came off is still worn, and WearAccessory returns early for it.
        if (_dragOffAccessoryType != AccessoryType.NONE && IsOverPet(position))
            Dress(_dragOffAccessoryId, _dragOffAccessoryType);
        (_dragOffAccessoryType, _dragOffAccessoryId) = (AccessoryType.NONE, "");
        (FakeDragIcon.Picture, FakeDragIcon.Node.IsSwitchedOn) = (null, false);
        StopOnboardingPrompt(PetDressUpOnboardingStep.AddAccessory);
    }

    private void HandleAccesssoryUISelect(CostumeModule cell)
    {
        Log.Message($"Selected Costume: {cell.Id}");
        if (IsWearingAccessory(cell.Id, cell.Type))
            RemoveAccessory(cell.Type, playEffect: true);
        else
            Dress(cell.Id, cell.Type);
        StopOnboardingPrompt(PetDressUpOnboardingStep.AddAccessory);
    }

    private void HandleAccessoryUIDrop(Vector2 position, CostumeModule cell)
    {
        Log.Message($"Dropped Costume: {cell.Id} at {position}");
        // Tells the cell how to go back to the row, and has to be set on each drop, as the answer
        // of an earlier one would otherwise remain.
        cell.InstantReturnOnRelease = IsOverPet(position);
        if (cell.InstantReturnOnRelease)
            Dress(cell.Id, cell.Type);
        StopOnboardingPrompt(PetDressUpOnboardingStep.AddAccessory);
    }

    private void OnDragCostume(CostumeModule cell) => StopOnboardingPrompt(PetDressUpOnboardingStep.AddAccessory);

    private bool IsOverPet(Vector2 position) => Cam.CheckTouch(position, Layers.Mask(PetDropLayer)) != null;

    /// <summary>
    /// Call this before StopOnboardingPrompt, which completes the hint for adding only if
    /// _addedCostume is already set.
    /// </summary>
    private void Dress(string id, AccessoryType type)
    {
        WearAccessory(id, type);
        _addedCostume = true;
    }

    private void StartOnboardingDelayPrompt(PetDressUpOnboardingStep step) =>
        Hints.Start(step, HintDelaySeconds, () => ShowOnboardingStep(step),
            isOptional: step == PetDressUpOnboardingStep.RemoveAccessory);

    /// <summary>
    /// Each hint is completed once. A drop that misses the pet before anything was worn stops the
    /// gesture on the screen but leaves the hint for adding open; after the first dressing the same
    /// call completes it and starts the wait for the hint for removing.
    /// </summary>
    private void StopOnboardingPrompt(PetDressUpOnboardingStep step)
    {
        if (step == PetDressUpOnboardingStep.RemoveAccessory && !_playedRemoveAccessory)
        {
            _playedRemoveAccessory = true;
            Hints.Complete(step);
        }
        else if (step == PetDressUpOnboardingStep.AddAccessory && !_playedAddAccessory && _addedCostume)
        {
            _playedAddAccessory = true;
            Hints.Complete(step);
            StartOnboardingDelayPrompt(PetDressUpOnboardingStep.RemoveAccessory);
        }

        Managers.OnboardingManager.Stop();
    }

    /// <summary>
    /// The hint for removing needs a visible piece to point at. While FindWorn gives none, it waits
    /// another HintDelaySeconds and looks again.
    /// </summary>
    private void ShowOnboardingStep(PetDressUpOnboardingStep step)
    {
        if (step == PetDressUpOnboardingStep.AddAccessory)
            ShowDrag("DressUp_Add", OnScreen(0.5f, 0.15f), OnScreen(0.5f, 0.5f));
        else if (FindWorn() is { } thing)
            ShowDrag("DressUp_Remove", thing, OnScreen(0.25f, 0.5f));
        else
            StartOnboardingDelayPrompt(step);
    }

    private void ShowDrag(SoundId words, Vector3 from, Vector3 to)
    {
        Managers.SoundManager.PlaySound(words);
        Managers.OnboardingManager.Play(Cam,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [from, to], Time: 0.75f, Delay: 0.5f));
    }

    /// <summary>
    /// Takes shares of the screen, with 0.5 and 0.5 as its middle. The depth is the camera's
    /// distance from the plane Z = 0, so a camera at Z -14 asks for a point 14 units away.
    /// </summary>
    private Vector3 OnScreen(float x, float y) => Cam.ViewportToWorld(new(x, y, MathF.Abs(Cam.Node.Position.Z)));
}
