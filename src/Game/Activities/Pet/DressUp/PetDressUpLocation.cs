/*
 * Runs a visit to the dressing room, from loading to the portrait taken at its end.
 * InitializeAsync loads accessories and seasonal pictures before it puts the pet on stage; Enter
 * then opens the row and starts listening, and Exit stops that. KeepUnfinished saves what the pet
 * wears. Terminate first runs SnapScreenshot, and unloads the seasonal pictures and calls its base
 * only when that has finished. _pet and _petBase stay null until PutOnStage has run, so later
 * steps check for a pet.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Activities.Pet.DressUp;

/// <summary>The room in which a pet is dressed. It keeps what it wears when the child leaves, and gets a new portrait.</summary>
public sealed partial class PetDressUpLocation : PetActivityLocation
{
    private const int PortraitWidth = 960;
    private const int PortraitHeight = 720;

    /// <summary>
    /// Names of the textures that did load, so that Terminate gives back just these.
    /// </summary>
    private readonly List<string> _seasonalPictures = [];
    private Character? _pet;
    private PetBase? _petBase;

    /// <summary>Shows the room, and takes the portrait.</summary>
    public required Camera Cam { get; set; }

    public required Picture BeachExterior { get; set; }
    public required Picture JungleExterior { get; set; }
    public required Picture CaveExterior { get; set; }
    public required Picture CloudsExterior { get; set; }
    public required Picture SpaceExterior { get; set; }
    public required Picture AutumnExterior { get; set; }
    public required Picture MainStreetExterior { get; set; }
    public required Picture WinterExterior { get; set; }
    public required Picture CampExterior { get; set; }
    public required Node PetTarget { get; set; }
    public required Sprite HabitatWindow { get; set; }

    /// <summary>The view without its window, which hides the room in the portrait.</summary>
    public required Sprite HabitatBackground { get; set; }

    /// <summary>All of it lies behind that view.</summary>
    public required Node Room { get; set; }

    // Wall and floor, which some seasons change.
    public required Sprite Background { get; set; }
    public required Sprite Platform { get; set; }

    public required Rotatable RotatePet { get; set; }

    /// <summary>Where the row of things begins when nobody has asked for one.</summary>
    [NamesEntry<AccessoriesData>(nameof(AccessoriesData.Accessories))] public string DefaultAccessoryID { get; set; } = "";

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.AccessoryUI];

    /// <summary>What is seen outside: the season, or else the place that the pet came from.</summary>
    public Picture GetBackground() =>
        (Managers.ThemeManager.CurrentThemeType, LocationStateInfo.Get(DestinationKey.LocationData)) switch
        {
            (ThemeType.Winter, _) => WinterExterior,
            (ThemeType.Camp, _) => CampExterior,
            (ThemeType.Fall, _) => AutumnExterior,
            (_, "space") => SpaceExterior,
            (_, "jungle") => JungleExterior,
            (_, "mainstreet") => MainStreetExterior,
            (_, "caves") => CaveExterior,
            (_, "clouds") => CloudsExterior,
            _ => BeachExterior,
        };

    // The portrait comes first: it needs all that is given back afterwards.
    public override void Terminate() => Run(SnapScreenshot(() =>
    {
        _seasonalPictures.ForEach(name => Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(name));
        base.Terminate();
    }));

    protected override void Initialize()
    {
        // A companion pet's id is dropped before base.Initialize and the loading, so neither sees
        // it as the current pet.
        if (PetBuilder.IsCompanionPet(PetId))
            CurrentPetId = "";
        // Hidden during the visit, as it would cover the room; SnapScreenshot switches it on.
        HabitatBackground.Node.IsSwitchedOn = false;
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Log.Message($"==>* PetDressUpLocation: START  {Clock.Seconds}");
        // Both start at once and run side by side, and the seasonal pictures may join them below.
        List<FrameTask> loads = [Run(LoadContent()), Run(Managers.PetBuilder.PreLoadAccessoriesCoroutine(null))];
        // Other themes keep the usual wall and floor, and so does one of these two that names no
        // background.
        if (Managers.ThemeManager.CurrentTheme
            is { Type: ThemeType.Halloween or ThemeType.Winter, DressUpBackgroundAsset.Length: > 0 } theme)
            loads.AddRange(Run(LoadSeasonal(theme.DressUpBackgroundAsset, Background)),
                Run(LoadSeasonal(theme.DressUpPlatformAsset, Platform)));
        // The pet must wait for this, because it may come with accessories on.
        yield return Step.AfterAll([.. loads]);

        Log.Message($"Selected Pet is: {CurrentPetId}");
        InstantiatePet(PetTarget, PutOnStage);
        Log.Message($"==>* PetDressUpLocation: END  Time: {Clock.Seconds}");
    }

    protected override void Enter()
    {
        // A thing asked for on the way here goes before the default; an empty request counts as
        // none.
        var accessoryId = LocationStateInfo.Get(DestinationKey.SelectorData) is { Length: > 0 } wanted
            ? wanted
            : DefaultAccessoryID;
        ShowDialog<PetCostume_Ctrl>("PetCostumeDialog", dialog => dialog.SetFocus(accessoryId));
        Listen(SignalType.CostumeDrop, HandleAccessoryUIDrop);
        Listen(SignalType.CostumeSelect, HandleAccesssoryUISelect);
        Listen(SignalType.CostumeDragStart, OnDragCostume);
        Listen(Managers.InputManager.Drags, this);
        StartOnboardingDelayPrompt(PetDressUpOnboardingStep.AddAccessory);
        // The child may leave within this second, which is why PlayIntro checks IsLeaving.
        Tween.Wait(1, PlayIntro);
        HabitatWindow.Picture = GetBackground();
        Entered();
    }

    protected override void Exit(bool back)
    {
        StopListening();
        // A drag may be cut short by leaving, and then OnDragEnd might not come to hide the icon.
        FakeDragIcon.Node.IsSwitchedOn = false;
        Exited();
    }

    protected override void SumUp()
    {
        // Without a pet on stage there is no id worth keeping, but the activity is still reported
        // as complete.
        if (_pet.Exists())
            KeepIdForOthers(CurrentPetId);
        Signal.Send(SignalType.ActivityComplete, "PetDressUp");
    }

    protected override void KeepUnfinished()
    {
        Managers.PetBuilder.SaveAccessoryDefintion(_petBase);
        // When the app is closing, it is held open until the portrait is saved. Nothing needs
        // unloading then, hence the empty action.
        if (Lifecycle.Current.IsClosing)
            Lifecycle.Current.StayOpenFor(Run(SnapScreenshot(() => { })));
    }

    private void PlayIntro()
    {
        if (!IsLeaving)
            Managers.SoundManager.PlaySound("DressUp_Intro");
    }

    private IEnumerator<Step> LoadSeasonal(string name, Sprite sprite) =>
        Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(name, false, texture =>
        {
            // On failure the sprite keeps the picture it has, and the name is not noted, so
            // Terminate does not unload what never came.
            if (texture == null)
            {
                Log.Warning($"Could not find Sprite for Background: {name}");
                return;
            }

            _seasonalPictures.Add(name);
            sprite.Picture = Picture.Of(texture);
        });

    /// <summary>
    /// Takes the portrait of the pet in what it wears now, then calls onComplete. It hides the room
    /// and moves the camera without putting them back, so it belongs at the end of a visit. With no
    /// pet it goes straight to onComplete, and leaving is not held up.
    /// </summary>
    private IEnumerator<Step> SnapScreenshot(Action onComplete)
    {
        if (_pet.Exists())
        {
            (HabitatBackground.Picture, HabitatBackground.Node.IsSwitchedOn, Room.IsSwitchedOn) = (GetBackground(), true, false);
            (Cam.FieldOfView, Cam.Node.LocalPosition) = (32, new(0, -0.25f, -14));
            // However the child has left it standing, it looks out of its portrait.
            RotatePet.TurnToFront();
            // Clouds left from the last change of clothes would otherwise be in the picture.
            PetTarget.FindAll<Particles>().ForEach(puff => puff.Clear());
            // A fade of 0 goes to the happy pose at once, with no blend from the move before.
            _pet.AnimationController.GetAnimator()?.CrossFade("Base Layer.Actions.Happy", 0);
            // Gives the animator a moment to take up the pose before the camera captures it.
            yield return Step.Seconds(0.01f);

            var portrait = ImageCapturer.CaptureImage(Cam, PortraitWidth, PortraitHeight);
            // The id is that of the pet on stage, so the portrait is saved under it. Transparency
            // is kept, as the room behind the pet is switched off.
            Managers.MediaOrganizer.SaveMedia(MediaType.PetPortrait, portrait, keepsTransparency: true, 90,
                CurrentPetId, CurrentPetId);
            Log.Message($"Captured  Pet Image: {CurrentPetId}");
            // Lets a frame pass before onComplete, which may unload the pictures that were just
            // drawn.
            yield return Step.NextFrame;
        }

        // Stands outside the check for a pet, since Terminate relies on it to unload and to reach
        // its base.
        onComplete();
    }
}
