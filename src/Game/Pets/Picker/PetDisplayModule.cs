using static Pelmora.Pets.Picker.PetSelectionDialog;

namespace Pelmora.Pets.Picker;

/// <summary>The card of one pet in the picker: the pet itself, alive, and its name.</summary>
public sealed partial class PetDisplayModule : InfiniteScrollModule, IPetSelectionScrollModule
{
    private const float ChosenDistance = 5.5f;
    private const float UsualDistance = 7;

    private PetSelectionScrollData _data = new();
    private PetDefinition? _petDefinition;
    private PetSelectionPetPreview? _petPreview;
    private GroupFade _contentFade = null!, _editButtonFade = null!, _nameFade = null!, _editControlsFade = null!;
    private KivTween.Set? _choice;
    private KivTween.Set? _squash;
    private bool _canInteract;
    private bool _isFocused;
    private float _invitation;
    private int? _siblingIndex;

    public required CanvasGroup Content { get; set; }
    public required TextureImage Image { get; set; }

    /// <summary>
    /// Around the arch, and not around the buttons. It breathes while the pet in the middle waits to be chosen.
    /// </summary>
    public required Node Breath { get; set; }

    /// <summary>What the pet stands in.</summary>
    public required Image Fill { get; set; }

    /// <summary>Each own pet gets one of these for good.</summary>
    public required IReadOnlyList<Picture> OwnFills { get; set; }
    public required Picture CompanionFill { get; set; }
    public required Node Placeholder { get; set; }
    public required PetNameTag PetNameTag { get; set; }
    public required Button PetNameTagButton { get; set; }
    public required Template PreviewTemplate { get; set; }

    public string PetId => _petDefinition?.Id ?? "";
    public bool PetHasBeenMarkedForDeletion => _data.PetHasBeenMarkedForDeletion;
    public bool IsChosen => _choice != null;
    public bool IsCompanionPet => PetBuilder.IsCompanionPet(PetId);
    public PetSelectionDialog? PetSelectionDialog => Parent as PetSelectionDialog;
    public override bool CanInteract => _canInteract && !IsEditing && HasPet && PetSelectionDialog is not { MayChoose: false };

    private bool HasPet => _petDefinition != null && !PetHasBeenMarkedForDeletion;

    public override void SetData(BaseInventoryData data)
    {
        if (data is not PetSelectionScrollData entry)
        {
            Log.Error($"Expected data to be of type {nameof(PetSelectionScrollData)}");
            return;
        }

        base.SetData(_data = entry);
        PetNameTagButton.IsInteractable = PetNameTagButton.Node.Get<BtnUtil>().Interactable = entry.ShowPetEditingControls;
        // Where it is only to be read, a tap on it is for the pet.
        PetNameTagButton.Node.Get<Image>().CatchesPointers = entry.ShowPetEditingControls;
        Placeholder.IsSwitchedOn = false;
        DestroyPreview();
        _petDefinition = Managers.PetBuilder.GetUserPet(entry.Id);
        if (_petDefinition == null)
            return;

        Fill.Picture = IsCompanionPet ? CompanionFill : OwnFills[PetId.Sum(letter => letter) % OwnFills.Count];
        _petPreview = PreviewTemplate.Spawn<PetSelectionPetPreview>(null);
        _petPreview.SetPet(_petDefinition, App.Current.Get<Stands>().XPos += 50);
        (Image.Texture, Image.Enabled) = (_petPreview.RenderTexture, true);
        ShowName();
        TakeOverlayBack();
        _canInteract = true;
        _contentFade.Set(!PetHasBeenMarkedForDeletion);
        _editButtonFade.Set(false);
        _nameFade.Set(false);
        _editControlsFade.Set(false);
    }

    public override void Focus()
    {
        if (!HasPet || IsEditing || PetSelectionDialog is { IsChoosing: true })
            return;
        if (!_isFocused)
            Wave();
        _isFocused = true;
        if (IsCompanionPet)
            return;
        ShowName();
        if (_data.ShowPetEditingControls)
            _editButtonFade.Fade(true);
        _nameFade.Fade(true);
    }

    public override void Unfocus()
    {
        // The row may still be coming to rest; without its controls there would be no way out of editing.
        if (IsEditing || !_isFocused)
            return;
        _isFocused = false;
        HideControls();
    }

    public override void Touch()
    {
        _squash?.Kill();
        Fill.Node.LocalScale = new(1.03f, 0.95f, 1);
        _squash = Tween.ScaleTo(Fill.Node, Vector3.One, 0.35f, EaseType.EaseOutBack);
    }

    public void Wave() => _petPreview?.PlayPetAnimation(AnimNames.PET_WaveHello);

    public override void Select()
    {
        // Small hands tap in bursts.
        if (IsChosen)
            return;
        _isFocused = false;
        HideControls();
        _petPreview?.ZoomRoutine(ChosenDistance);
        _petPreview?.PlayPetAnimation(AnimNames.PET_Happy);
        _petPreview?.Sparkle();
        var slot = Node.Parent!;
        (_siblingIndex, slot.SiblingIndex) = (slot.SiblingIndex, slot.Parent!.Children.Count - 1);
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, PetId);
        Managers.SoundManager.PlaySound("Open_Pet_Selected");
        _choice = Tween.Wait(0.9f, () => PetSelectionDialog?.OnPetSelected(PetId));
    }

    /// <summary>The child has changed its mind in time: only the later pet is chosen.</summary>
    public override void Unselect()
    {
        if (_siblingIndex is not { } index)
            return;
        _choice?.Kill();
        (_choice, _siblingIndex, Node.Parent!.SiblingIndex) = (null, null, index);
        _petPreview?.ZoomRoutine(UsualDistance);
        _petPreview?.PlayPetAnimation(AnimNames.GENERIC_Idle);
    }

    public override void MarkSelected() { }

    public override void Reset()
    {
        DestroyPreview();
        base.Reset();
    }

    public void Fade(bool fadeIn)
    {
        _canInteract = fadeIn;
        if (!fadeIn || !PetHasBeenMarkedForDeletion)
            _contentFade.Fade(fadeIn);
    }

    protected override void Initialize()
    {
        _contentFade = new(this, Content);
        _editButtonFade = new(this, EditButtonContainer, movesButtons: true);
        _nameFade = new(this, PetNameContainer, movesButtons: true);
        _editControlsFade = new(this, EditFunctionalityContainer, movesButtons: true);
        RememberRest();
    }

    protected override void Update()
    {
        WayOut.IsSwitchedOn = _currentSubmenu == Submenu.PetEdit;
        _invitation = Math.Clamp(_invitation + (_isFocused && CanInteract ? 3 : -6) * Clock.DeltaSeconds, 0, 1);
        Breath.LocalScale = new(1 + _invitation * 0.015f * (1 - (float)Math.Cos(Clock.Seconds * Math.PI)));
    }

    // Most cards of the row are beyond the edges of the screen.
    protected override void LateUpdate()
    {
        if (_petPreview.Exists() && Image.Node.FindInParents<Canvas>() is { } canvas)
        {
            var (middle, width) = (App.Current.Get<Screen>().Size.X / 2, Image.Node.UseBox().Size.X);
            _petPreview.Camera.Enabled = Content.Alpha > 0
                && MathF.Abs(canvas.ScreenPoint(Image.Node).X - middle) < middle + width;
        }
    }

    protected override void OnDestroyed()
    {
        DestroyPreview();
        // While the pet is edited they live outside the card.
        if (OverlayUIContainer.Exists())
            OverlayUIContainer.Destroy();
    }

    private void ShowName()
    {
        var name = _petDefinition!.PetName;
        PetNameTag.SetPetName(name, animate: false);
        // An empty tag looks like a picture that is missing.
        PetNameTagButton.Node.IsSwitchedOn = name > PetName.PetName_None;
    }

    private void HideControls()
    {
        _editButtonFade.Fade(false);
        _nameFade.Fade(false);
        _editControlsFade.Fade(false, TakeOverlayBack);
    }

    private void DestroyPreview()
    {
        if (_petPreview.Exists())
            _petPreview.Node.Destroy();
        (_petPreview, Image.Texture, Image.Enabled) = (null, null, false);
    }

    /// <summary>Each card's pet stands by itself, so that no camera sees two.</summary>
    private sealed class Stands
    {
        public float XPos { get; set; } = 2000;
    }
}
