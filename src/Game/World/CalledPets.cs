namespace Pelmora.World;

/// <summary>Pets come and go, and the child calls one of them before the camera.</summary>
public sealed class CalledPets(WorldEnvironment world, WorldCamera camera)
{
    public const float PickedPetDistance = 12;

    /// <summary>
    /// In units: a called pet lands on a floor that is no farther above, below or beside its place. Without one it hangs in the
    /// air.
    /// </summary>
    private const float ReachOfCalledPet = 7;

    /// <summary>
    /// In units, how far a floor is looked for in all directions. With the view drawn back, all floors lie far behind the pet's
    /// place.
    /// </summary>
    private const float DepthOfCalledPet = 30;
    private const float LongestSecondsInTheAir = 7;
    private const float ReachOfSpace = 40;

    private static readonly string[] Cheers =
        [AnimNames.PET_HappySpin, AnimNames.PET_Happy, AnimNames.PET_HappySpin, AnimNames.PET_HappySpin];

    private PetHold? _lastCall;

    private static Clock Clock => App.Current.Clock;

    /// <summary>The body of a pet, which is made when it has none. Where that makes too many, the last one goes home.</summary>
    public Character? SpawnPetIfNecessary(string petId)
    {
        if (world.GetPetCharacter(petId) is { } present)
            return present;
        if (world.CreatePet(petId) is not { } pet)
            return null;

        // The caller says where it stands, so it must not go to the place that was saved.
        pet.Persistence?.GoesBackAtStart = false;
        pet.DragEnvObject?.Initialize(world);
        world.Characters.Insert(0, pet);
        if (world.Characters.Count > WorldEnvironment.PetMaxCount)
            DespawnLastPet();
        Signal.Send(SignalType.WorldPetSpawned, petId);
        return pet;
    }

    /// <summary>Opens the pet picker; the pet that is picked comes before the camera.</summary>
    public void ShowPetSelection()
    {
        if (!world.CameraMovementDisabled)
            world.Run(ShowPetSelectionRoutine());
    }

    /// <param name="snap">the pet is put on the nearest floor</param>
    /// <param name="pan">the camera goes to it when it has arrived on the ground</param>
    /// <param name="distance">before the camera</param>
    /// <param name="air">the pet arrives with a little show; far from all floors it first hangs in the air, where the child can
    /// take it</param>
    public IEnumerator<Step> TeleportSelectedPet(string petId, bool snap, bool pan, float distance, bool air)
    {
        if (SpawnPetIfNecessary(petId) is not { } pet)
            yield break;

        // One that still hangs in the air makes room.
        _lastCall?.Dispose();
        using (var hold = _lastCall = CallAway(pet))
        {
            yield return Step.NextFrame;
            var view = camera.CameraPosition;
            // From high up, or with the view drawn back, no floor is near.
            if (snap && !air)
                view = new(view.X, world.DistrictAt(view).Landing.Y, District.ViewDepth);
            var front = view + world.EnvCam.Node.Forward * distance;
            if (air)
                yield return Step.Through(ArriveThroughTheAir(pet, hold, front, pan));
            else if ((snap ? world.NearestNavPosition(front) : front) is var place && world.IsInADistrict(place) && !hold.IsOver)
                pet.PutAt(place);
            yield return Step.NextFrame;
        }

        // The child may have picked the pet up meanwhile.
        if (pet.IsDestroyed || pet.IsDragging)
            yield break;
        // Only one that falls will have a floor later.
        yield return Step.Until(() => !air || pet is { IsDestroyed: true } or { Agent.IsOnFloor: true });
        if (pet is not { IsDestroyed: false, Agent.IsOnFloor: true })
            yield break;

        pet.SetDestination(pet.Node.Position);
        Signal.Send(SignalType.WorldPetTeleported, petId);
    }

    /// <summary>The pet that the child comes back with is glad to be home. A new one has its own arrival.</summary>
    public IEnumerator<Step> GreetTargetPet()
    {
        if (world.TargetPet is not { IsDestroyed: false } pet || Habitat_Environment.S_NewPet)
            yield break;

        using var hold = pet.Hold();
        yield return Step.Seconds(1);
        foreach (var cheer in Cheers.TakeWhile(_ => !hold.IsOver))
        {
            pet.AnimationController.GoToState(cheer);
            yield return Step.Seconds(1);
        }
    }

    private static void ShowShadow(Character pet, bool isShown)
    {
        if (pet.Exists())
            pet.DragEnvObject?.ShadowManager?.Sprite.Node.IsSwitchedOn = isShown && !pet.CurrentlyConstrained;
    }

    private void DespawnLastPet()
    {
        var last = world.Characters[^1];
        world.Characters.RemoveAt(world.Characters.Count - 1);
        if (last.IsDestroyed)
        {
            Log.Error("Pet to despawn unexpectedly null.");
            return;
        }

        var petId = last.Id;
        last.Node.Destroy();
        Signal.Send(SignalType.WorldPetDespawned, petId);
    }

    private IEnumerator<Step> ShowPetSelectionRoutine()
    {
        using var hold = camera.HoldCamera();
        Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog", picker => picker.SetActivity(
            () => world.Run(TeleportSelectedPet(picker.SelectedPetId, snap: true, pan: true, PickedPetDistance, air: true)),
            PetActivityType.Teleport));
        Managers.AnalyticsManager.LogEvent(
            "UI_Open", new() { [AnalyticsStrings.name] = "PetSelectionDialog" }, AnalyticsFlags.ALL);
        yield return Step.Seconds(0.5f);
    }

    /// <summary>Takes a pet out of whatever it is doing, and keeps it still.</summary>
    private PetHold CallAway(Character pet)
    {
        pet.Node.IsSwitchedOn = true;
        world.WorldPetDirector.KillActiveCoroutineForPet(pet.Id);
        pet.EngagedWithObject?.Disengage(pet, immediate: true);
        if (pet.DragEnvObject is PetDrag drag)
        {
            drag.Unsquash();
            drag.DropAnimation?.ForceEnd();
            drag.LeaveIntercept();
            drag.SelectPet();
        }

        if (pet.CurrentlyConstrained)
            pet.ReleaseConstrained(reset: false, enableBehavior: false);
        pet.FaceChild();
        return pet.Hold();
    }

    private IEnumerator<Step> ArriveThroughTheAir(Character pet, PetHold hold, Vector3 place, bool pan)
    {
        ShowShadow(pet, false);
        // In space a pet floats where things are carried, which is farther off. Nearer to the child it would fall.
        var view = (place, world.EnvCam.Node.Forward);
        if (world.IsInSpace && PhysicsWorld.Current.Ray(view, ReachOfSpace, MapLayers.Walls) is { } wall)
            place = wall.Point;
        pet.PutAt(FloorMap.Current.Nearest(place, DepthOfCalledPet) is { } floor
            && Vector2.Distance(floor.AsVector2(), place.AsVector2()) < ReachOfCalledPet ? floor : place);
        // Switched on for a moment, the part that walks finds out whether there is a floor below.
        pet.SetNavigationEnabled(true);
        pet.SetNavigationEnabled(false);
        pet.AnimationController.GoToState(AnimNames.GENERIC_Idle);
        var seconds = 0f;
        if (pet.Agent is { IsOnFloor: false })
            yield return Step.Through(HangInTheAir(pet, hold, hung => seconds = hung));

        if (!hold.IsOver)
            yield return Step.Through(seconds < 1 ? Alight(pet, hold, pan) : Fall(pet, pan));
        else if (pan && pet.IsDragging)
            world.Run(GoAlong(pet));
        ShowShadow(pet, true);
    }

    /// <param name="ended">is told for how many seconds the pet has hung there</param>
    private IEnumerator<Step> HangInTheAir(Character pet, PetHold hold, Action<float> ended)
    {
        pet.ModelObject.IsSwitchedOn = false;
        yield return Step.Seconds(0.25f);

        var (seconds, hasAppeared) = (0f, false);
        for (; seconds < LongestSecondsInTheAir && !hold.IsOver
            && pet.Agent is { IsOnFloor: false }; seconds += Clock.DeltaSeconds)
        {
            if (seconds > 0.5f && !hasAppeared)
            {
                hasAppeared = true;
                world.Tween.Wait(1, world.PetTeleportEffect.Spawn(pet.Node).Destroy);
                Managers.SoundManager.PlaySound("Open_PetSpawning_Air");
                yield return Step.NextFrame;
                pet.ModelObject.IsSwitchedOn = true;
                pet.AnimationController.GoToState(AnimNames.PET_PickedUp);
            }

            yield return Step.NextFrame;
        }

        pet.ModelObject.IsSwitchedOn = true;
        ended(seconds);
    }

    private IEnumerator<Step> Alight(Character pet, PetHold hold, bool pan)
    {
        yield return Step.Seconds(0.35f);
        if (pan && !hold.IsOver)
        {
            ShowShadow(pet, true);
            pet.AnimationController.GoToState(AnimNames.PET_HappySpin);
            Managers.SoundManager.PlaySound("Open_Pet_Spawning_Ground");
            var place = pet.Node.Position;
            var height = MathF.Max(camera.GetBound(camera.CameraPosition).YBounds.X, place.Y + 2);
            yield return Step.After(
                camera.PanCamera(new(place.X, height, camera.CameraPosition.Z), 0.5f, restartZoomHold: true, remember: true));
        }

        yield return Step.Seconds(1.25f);
    }

    private IEnumerator<Step> Fall(Character pet, bool pan)
    {
        // As if it were picked up and let go of, but without the map's finger, which may be carrying something else.
        if (pet.DragEnvObject is { } drag)
        {
            drag.StartDrag(default);
            drag.EndDrag(default);
            drag.DragVelocity = Vector3.Zero;
            world.ForceDropObject(drag);
        }

        if (pan)
            world.Run(GoAlong(pet));
        yield return Step.Seconds(1.25f);
        ShowShadow(pet, true);
        yield return Step.Seconds(1.25f);
    }

    /// <summary>
    /// The view goes to where a pet lands that falls out of the picture, also when the child has taken it first and lets it go.
    /// </summary>
    private IEnumerator<Step> GoAlong(Character pet)
    {
        yield return Step.Until(() => !pet.IsDragging);
        if (!pet.Exists() || !pet.IsSeen || pet.DragEnvObject is not { } drag)
            yield break;
        yield return Step.Until(() => !drag.IsAboutToFall);
        // A toy or space may have caught it.
        yield return Step.Seconds(0.1f);
        if (drag.IsFalling && !pet.CurrentlyConstrained)
            camera.PanCamera(new(drag.Landing.X, world.DistrictAt(camera.CameraPosition).Landing.Y, District.ViewDepth), 1,
                restartZoomHold: false, remember: true);
    }
}
