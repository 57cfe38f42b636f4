using Pelmora.Engine.Platform;

namespace Pelmora.Pets.Picker;

/// <summary>
/// Lets the child choose one pet from a row of all. Opened to call a pet, it is also where pets are renamed and given up.
/// </summary>
public sealed class PetSelectionDialog : DialogController
{
    private const float CardSpacing = 614;
    private const float SecondsBetweenWaves = 7;

    private readonly List<string> _petIdsMarkedForDeletion = [];
    private Action? _callBack;
    private PetActivityType _activityType;
    private KivTween.Set? _overlayFade;
    private bool _isClosing;
    private double _nextWaveAt;

    public required InfiniteScroll PetScroll { get; set; }
    public required Image ActivityImage { get; set; }

    /// <summary>Fades in over the scene.</summary>
    public required Image OverlayImage { get; set; }

    /// <summary>Takes the place of the overlay where nothing of the scene may show.</summary>
    public required Node OpaqueBackground { get; set; }

    /// <summary>By the names of <see cref="PetActivityType"/>.</summary>
    public required SpriteLibrary ActivitySprites { get; set; }
    public required PopIn PopIn { get; set; }
    public required AspectScaler AspectScaler { get; set; }

    /// <summary>Empty until a pet is chosen.</summary>
    public string SelectedPetId { get; set; } = "";

    /// <summary>A pet is chosen, or the picker closes.</summary>
    public bool IsDecided { get; private set; }

    /// <summary>A finger that comes down before the pets are to be seen does not mean any of them.</summary>
    public bool MayChoose => !IsDecided && _overlayFade is not { Active: true };

    /// <summary>A pet was tapped and shows how glad it is.</summary>
    public bool IsChoosing => PetScroll.GetAllScrollModules<PetDisplayModule>().Any(card => card.IsChosen);

    private static int DefaultSlotCount =>
        WorldEnvironment.S_Env_Camera == null ? 3 : Aspect switch { > 2.15f => 5, > 1.76f => 4, _ => 3 };
    private static float Aspect => App.Current.Get<Screen>().Aspect;

    /// <summary>To be called before the dialog is shown.</summary>
    /// <param name="callBack">runs when a pet is chosen, and not when the picker is just closed</param>
    public void SetActivity(Action? callBack, PetActivityType type)
    {
        (_callBack, _activityType) = (callBack, type);
        ActivityImage.Picture = ActivitySprites.GetSprite(type.ToString());
        ActivityImage.Enabled = ActivityImage.Picture != null;
    }

    public void ShowOpaqueBackground() => (OverlayImage.Node.IsSwitchedOn, OpaqueBackground.IsSwitchedOn) = (false, true);

    public void Close()
    {
        if (_isClosing)
            return;
        _isClosing = IsDecided = true;
        Run(PopAway());
    }

    public void OnPetSelected(string petId)
    {
        if (IsDecided)
            return;
        IsDecided = true;
        RecentPets.PutFirst(petId);
        SelectedPetId = petId;
        Tween.Wait(0.2f, Close);
        _callBack?.Invoke();
    }

    /// <summary>Wherever a finger lands, a pet answers.</summary>
    public void OnRoomTouched()
    {
        if (IsDecided)
            return;
        Managers.SoundManager.PlaySound("General_Button_Press");
        Beckon();
    }

    /// <summary>Leaves that pet alone on the stage.</summary>
    public void OnEditPetModuleSelected(string petId)
    {
        PetScroll.ScrollingIsEnabled = false;
        foreach (var module in PetScroll.GetAllScrollModules<IPetSelectionScrollModule>())
        {
            // A short ring shows a pet more than once.
            if (module is PetDisplayModule { IsEditing: true } card && card.PetId == petId)
                card.OverlayUIContainer.SetParent(PetScroll.Container);
            else
                module.Fade(false);
        }
    }

    public void OnPetEditsConfirmed() => FadeInContentAfterPetEdits();

    public void FadeInContentAfterPetEdits()
    {
        PetScroll.ScrollingIsEnabled = true;
        foreach (var module in PetScroll.GetAllScrollModules<IPetSelectionScrollModule>())
            module.Fade(true);
    }

    /// <summary>Its card stays empty, and the pet goes when the picker does, or the whole game.</summary>
    public void OnPetDeleted(string petId)
    {
        (PetScroll.GetDataItemById(petId) as PetSelectionScrollData)?.PetHasBeenMarkedForDeletion = true;
        _petIdsMarkedForDeletion.Add(petId);
        FadeInContentAfterPetEdits();
    }

    protected override void OnInitialize()
    {
        HideWayBack();
        this.CoverWorld(toggleAudio: false);
        _nextWaveAt = Clock.Seconds + SecondsBetweenWaves;
        // A reminder, or the end of the time to play, may lead away while the child has not chosen.
        Listen(SignalType.LocationLeaving, _ => Close());
        Listen(Lifecycle.Current.Closing, () => Lifecycle.Current.StayOpenFor(RemoveMarkedPets()));
        PetScroll.FillToFit(Fill);
        FadeOverlay(default, Color.White, 0.35f);
        Managers.SoundManager.PlaySound("Open_Pet_Menu_Opening");
        if (_activityType == PetActivityType.Teleport)
            Tween.Wait(0.2f, () => Managers.SoundManager.PlaySound("ActivitySound_YourPets"));
        else
            Tween.Wait(1, () => Managers.SoundManager.PlaySound("ActivitySound_ChooseAPet"));
    }

    protected override void Update()
    {
        if (Clock.Seconds >= _nextWaveAt)
            Beckon();
    }

    protected override void OnExit()
    {
        // Whoever removes the picker from outside leaves no question about one of its cards behind.
        Managers.DialogManager.Remove("PetNameSelectionDialog");
        Managers.DialogManager.Remove("DeletePetConfirmationDialog");
        RemoveMarkedPets();
        Exited();
    }

    private FrameTask[] RemoveMarkedPets() =>
        [.. _petIdsMarkedForDeletion.Select(id => Managers.PetBuilder.Run(Managers.PetBuilder.RemoveUserPet(id)))];

    private void Beckon()
    {
        _nextWaveAt = Clock.Seconds + SecondsBetweenWaves;
        if (!IsChoosing)
        {
            PetScroll.GetAllScrollModules<PetDisplayModule>().Where(card => card.CanInteract || card.IsEditing)
                .MinBy(card => MathF.Abs(card.Node.Position.X - Node.Position.X))?.Wave();
        }
    }

    private void Fill()
    {
        var entries = Managers.PetBuilder.GetUserPetIds()
            .Select(id => new PetSelectionScrollData
            {
                Id = id,
                ShowPetEditingControls = _activityType == PetActivityType.Teleport,
                PetHasBeenMarkedForDeletion = _petIdsMarkedForDeletion.Contains(id),
            })
            .ToLookup(entry => PetBuilder.IsCompanionPet(entry.Id));
        List<BaseInventoryData> companions = _activityType == PetActivityType.Dress
            ? []
            : [.. entries[true]], own = [.. entries[false]];
        PetScroll.HorzSpacing = AspectScaler.ScaleAmount(Aspect) * CardSpacing;
        if (companions.Count > 0 && own.Count > 0)
        {
            PetScroll.SetGroupedItems([companions, own], this, InvType.None, nameof(PetDisplayModule),
                nameof(PetSelectionDividerModule), own[^1]);
        }
        else if ((own.Count > 0 ? own : companions) is { Count: > 0 } pets)
        {
            if (DefaultSlotCount >= pets.Count)
                PetScroll.Width = pets.Count;
            PetScroll.SetItems(pets, this, InvType.None, nameof(PetDisplayModule));
        }
        else
        {
            Log.Error("Unable to find pet data.");
        }

        PetScroll.CenterOnScrollInactiveIfNecessary();
        // A row that stands still has no middle to grow in, so all of it grows.
        if (PetScroll is { Initialized: true, ScrollingIsEnabled: false })
            PetScroll.Container!.LocalScale =
                new(MathF.Min(PetScroll.CenterScale, Node.UseBox().Rect.Size.X / (PetScroll.Width * PetScroll.HorzSpacing)));
    }

    private void FadeOverlay(Color from, Color to, float seconds)
    {
        _overlayFade?.Kill();
        OverlayImage.Color = from;
        _overlayFade = Tween.StepFunction(share => OverlayImage.Color = Color.Lerp(from, to, share), seconds, EaseType.Linear);
    }

    private IEnumerator<Step> PopAway()
    {
        FadeOverlay(Color.White, default, 0.25f);
        var pop = PopIn.Pop(reverse: true);
        yield return Step.Until(() => !pop.Active);
        PopIn.Node.IsSwitchedOn = false;
        yield return Step.Seconds(0.1f);
        Managers.DialogManager.Remove("PetSelectionDialog");
        Managers.DialogManager.Remove("CraftableSelectionDialog");
    }

    /// <summary>One pet in the row. It outlives the cards that show it.</summary>
    public sealed class PetSelectionScrollData : BaseInventoryData
    {
        public bool ShowPetEditingControls { get; init; }
        public bool PetHasBeenMarkedForDeletion { get; set; }
    }
}
