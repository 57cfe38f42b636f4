using Pelmora.Engine.Platform;

namespace Pelmora.Pets.Names;

/// <summary>Lets a child choose the name of its pet. There is no way back: what is chosen when it closes is the name.</summary>
public sealed class PetNameSelection_Ctrl : DialogController
{
    private static readonly string[] Delights =
    [
        AnimNames.PET_HappySpin, AnimNames.PET_WaveHelloTwoHands, AnimNames.PET_WaveHello,
    ];

    private readonly List<PetNameOption> _petNameOptionViews = [];
    private PetName _selectedPetName;
    private Action<PetName>? _completion;
    private PetDefinition? _pet;
    private CharacterAnimatorController? _moves;

    public required Node NameOptionsContainer { get; set; }
    public required Template OptionTemplate { get; set; }

    /// <summary>Shows how the chosen name looks.</summary>
    public required PetNameTag PetNameTag { get; set; }

    /// <summary>Where the pet stands and watches.</summary>
    public required Node PetStand { get; set; }

    /// <summary>To be called before the dialog is shown. A pet without a name gets a proposal.</summary>
    public void SetUp(PetName initialName, Action<PetName>? completion, PetDefinition pet)
    {
        (_selectedPetName, _completion, _pet) = (initialName, completion, pet);
    }

    public void OnPressCloseButton()
    {
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.PET_NAMING_CHOICE,
            new() { [AnalyticsStrings.name] = _selectedPetName.ToString() }, AnalyticsFlags.ALL);
        _completion?.Invoke(_selectedPetName);
        Close();
    }

    public void Close() => Managers.DialogManager.Remove("PetNameSelectionDialog");

    protected override void OnInitialize()
    {
        var pictures = EnumUtils.GetEnumArray<PetName>().Where(name => name > PetName.PetName_None);
        foreach (var name in pictures.Append(PetName.PetName_None))
        {
            var option = OptionTemplate.Spawn(NameOptionsContainer).Get<PetNameOption>();
            option.Initialize(name, HandleTap);
            option.Node.FindOrAdd<CanvasGroup>().Alpha = 0;
            _petNameOptionViews.Add(option);
        }

        Select(_selectedPetName == PetName.NeverSet ? PetNameUtility.GetRandomPetName() : _selectedPetName, animate: false);
        Run(ShowOptions());
        ShowPet();
        Listen(Lifecycle.Current.Closing, OnPressCloseButton);
    }

    protected override void OnEnter()
    {
        Managers.SoundManager.PlaySound("Pet_Name_VO");
        Entered();
    }

    /// <summary>
    /// Whoever shows pets has loaded their parts. Unless it was told of another one, it is the newest pet that needs a name.
    /// </summary>
    private void ShowPet()
    {
        var pets = Managers.PetBuilder;
        var body =
            pets.InstantiatePet(_pet ?? pets.GetLatestUsesrPet(), PetStand, dressed => dressed?.SetLayerOfAll(PetStand.Layer));
        _moves = body?.FindInChildren<CharacterAnimatorController>();
        _moves?.GoToState(AnimNames.PET_WaveHello);
    }

    private IEnumerator<Step> ShowOptions()
    {
        foreach (var option in _petNameOptionViews)
        {
            option.Node.Find<CanvasGroup>()?.Alpha = 1;
            option.PopInAnimation.Pop();
            yield return Step.NextFrame;
        }
    }

    private void HandleTap(PetName name)
    {
        Managers.SoundManager.PlaySound("Hatchery_ChangeColor");
        Managers.SoundManager.PlaySound("General_Button_Press");
        Select(name, animate: true);
        _moves?.GoToState(Delights[(int)name % Delights.Length]);
    }

    private void Select(PetName name, bool animate)
    {
        _selectedPetName = name;
        PetNameTag.SetPetName(name, animate);
        foreach (var option in _petNameOptionViews)
            option.SetIsSelected(option.PetName == name);
    }
}
