namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>The new pet: how it comes to be, is shown, and leaves with the child.</summary>
public sealed partial class HatcheryLocation
{
    private const int PortraitWidth = 960;
    private const int PortraitHeight = 720;
    private const float SecondsBetweenWaves = 4;
    private const float GreetingSeconds = 2;

    private FrameTask? _preparation;
    private FrameTask? _invitation;
    private string _petId = "";
    private Character? _pet;
    private bool _hasGreeted;

    /// <summary>What is left of the egg; the first material takes its colour.</summary>
    public IReadOnlyList<Model> Shells { get; set; } = [];

    /// <summary>Appears beside the new pet.</summary>
    public required Node WayHome { get; set; }

    /// <summary>
    /// The last tap has broken the shell. While the child looks at it, the pet is made, a little in each frame.
    /// </summary>
    public void PreparePet() => _preparation = Run(MakePet());

    /// <summary>The shell has burst.</summary>
    public void HatchEgg()
    {
        HidesWayBack = true;
        Tween.Wait(1, () => SetState(States.Hatched));
        Run(RevealPet());
        Signal.Send(SignalType.MiniGameRoundFinished, true);
    }

    private PetDefinition CreatePetDefinition()
    {
        var pet = Managers.PetBuilder.GenerateRandomPet();
        pet.BaseColor = Egg.BaseColor.ToHex()[..6];
        Log.Warning($"Creating New Pet: {pet.Id}", isRoutine: true);
        return pet;
    }

    private IEnumerator<Step> MakePet()
    {
        var pets = Managers.PetBuilder;
        var pet = CreatePetDefinition();
        _pet = pets.InstantiatePet(pet, PetContainer)?.Find<Character>();
        _pet?.Node.SetLayerOfAll(Layers.Number("Characters"));
        yield return Step.NextFrame;

        if (_userTexturePath.Length > 0)
        {
            pet.TexturePath = pets.Skins.Keep(_userTexturePath, pet.Id);
            yield return Step.NextFrame;
            _pet?.Find<PetBase>()?.SetSkinTexture(pets.Skins.Load(pet.TexturePath));
            yield return Step.NextFrame;
        }

        pets.AddUserPet(pet, save: true);
        _petId = pet.Id;
        if (!_tutorialActive)
            (Habitat_Environment.S_TargetPetId, Habitat_Environment.S_NewPet) = (_petId, true);
        yield return Step.NextFrame;
        pets.SetHabitatAssignment(pet.Id, DefaultHabitatId, save: true);
        // The egg is only used up when its pet is safe.
        Managers.RewardManager.UseEgg();
        yield return Step.NextFrame;
        RecentPets.PutFirst(_petId);
        Managers.SaveManager.SaveDeviceData();
    }

    private IEnumerator<Step> RevealPet()
    {
        if (_preparation != null)
            yield return Step.After(_preparation);
        Managers.OnboardingManager.Stop();
        foreach (var shell in Shells)
        {
            var outside = shell.Materials[0].Copy();
            outside.Set("_Color", Egg.BaseColor);
            outside.Set("_LowColor", Color.Clear);
            shell.Materials = [outside, .. shell.Materials.Skip(1)];
        }

        if (PetCamera != null)
        {
            PetCamera.Node.IsSwitchedOn = true;
            Cam.Node.IsSwitchedOn = false;
        }

        if (_pet is not { Node: var pet })
            yield break;
        (pet.LocalScale, pet.LocalPosition) = (new(0.25f), new(0, 1, 0));
        var reveal = Tween.CreateSet("RevealPet");
        reveal.AddTrack(0).AddScaleTo(pet, 1, 0.25f, EaseType.EaseOutQuad);
        var arrival = reveal.AddTrack(1);
        arrival.AddLocalMoveTo(pet, Vector3.Zero, 0.25f, EaseType.EaseInQuad);
        arrival.AddWait(2.5f,
            () => Managers.SoundManager.PlayVoiceOver("PetHatch_Reveal", TutorialCharacter.PINK, GreetingSeconds));
        arrival.AddWait(GreetingSeconds, () => _hasGreeted = true);
        reveal.Play();
        Managers.SoundManager.PlaySound("Pet_Happy");
        _pet.AnimationController.GoToState(AnimNames.PET_Happy);
    }

    /// <summary>The pet waves until the child takes it along.</summary>
    private IEnumerator<Step> InviteHome()
    {
        yield return Step.Seconds(1);
        WayHome.IsSwitchedOn = true;
        for (var round = 0; ; round++)
        {
            yield return Step.Seconds(SecondsBetweenWaves);
            _pet?.AnimationController.GoToState(round % 2 == 0 ? AnimNames.PET_WaveHello : AnimNames.PET_WaveHelloTwoHands);
            if (round == 0)
                Managers.SoundManager.PlayVoiceOver("PetHatch_GoHome", TutorialCharacter.PINK, 3);
        }
    }

    /// <summary>
    /// Any tap does it once the pet has been greeted; the button does it sooner, and shows that there is a way on.
    /// </summary>
    public void GoToHabitatSelect()
    {
        if (!_hatchState.Is(States.Hatched))
            return;
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, _petId);
        Managers.LocationManager.SetDestinationData(DestinationKey.ChooseHome, true);
        // The pet waits there, wherever the child has come from.
        LeaveTo("World");
    }

    /// <summary>Takes the pet's portrait while the curtain is closed, and tells who has asked for the pet.</summary>
    private IEnumerator<Step> RememberPet(Action end)
    {
        yield return Step.Through(TakePortrait());
        KeepIdForOthers(_petId);
        end();
    }

    private IEnumerator<Step> TakePortrait()
    {
        if (_preparation != null)
            yield return Step.After(_preparation);
        PetCamera?.FieldOfView = 32;
        PetContainer?.Find<FingerWatcher>()?.LookAhead();
        _pet?.AnimationController.GetAnimator()?.CrossFade("Base Layer.Actions.Happy", 0);
        yield return Step.Seconds(0.01f);

        if (PetCamera == null)
            yield break;
        // Only the pet, without all that is around it.
        (PetCamera.LayerMask, PetCamera.Background) = (Layers.Mask("Characters"), Color.Clear);
        var portrait = ImageCapturer.CaptureImage(PetCamera, PortraitWidth, PortraitHeight);
        Managers.MediaOrganizer.SaveMedia(MediaType.PetPortrait, portrait, keepsTransparency: true, 90, _petId, _petId);
        Log.Message($"Captured  Pet Image: {_petId}");
    }
}
