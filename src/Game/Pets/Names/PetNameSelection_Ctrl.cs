using Pelmora.Backend;

namespace Pelmora.Pets.Names;

/// <summary>Lets a child choose the name of its pet. There is no way back: what is chosen when it closes is the name.</summary>
public sealed class PetNameSelection_Ctrl : DialogController
{
    private readonly List<PetNameOption> _petNameOptionViews = [];
    private PetName _selectedPetName;
    private Action<PetName>? _completion;

    public Node? NameOptionsContainer { get; set; }
    public Template? OptionTemplate { get; set; }

    /// <summary>Shows how the chosen name looks.</summary>
    public PetNameTag? PetNameTag { get; set; }

    /// <summary>To be called before the dialog is shown. A pet without a name gets a proposal.</summary>
    public void SetUp(PetName initialName, Action<PetName>? completion)
    {
        _selectedPetName = initialName == PetName.NeverSet ? PetNameUtility.GetRandomPetName() : initialName;
        _completion = completion;
    }

    public void OnPressCloseButton()
    {
        Managers.AnalyticsManager?.LogEvent("PET_NAMING_CHOICE", new() { ["name"] = _selectedPetName.ToString() }, AnalyticsFlags.ALL);
        _completion?.Invoke(_selectedPetName);
        Close();
    }

    public void Close() => Managers.DialogManager.Remove("PetNameSelectionDialog");

    protected override void OnInitialize()
    {
        var pictures = EnumUtils.GetEnumArray<PetName>().Where(name => name > PetName.PetName_None);
        foreach (var name in pictures.Append(PetName.PetName_None))
        {
            if (OptionTemplate?.Spawn<PetNameOption>(NameOptionsContainer) is not { } option)
                return;
            option.Initialize(name, HandleTap);
            option.Node.FindOrAdd<CanvasGroup>().Alpha = 0;
            _petNameOptionViews.Add(option);
        }

        Select(_selectedPetName, animate: false);
        Run(ShowOptions());
    }

    protected override void OnEnter()
    {
        Managers.SoundManager.PlaySound("Pet_Name_VO");
        Entered();
    }

    private IEnumerator<Step> ShowOptions()
    {
        foreach (var option in _petNameOptionViews)
        {
            option.Node.Find<CanvasGroup>()?.Alpha = 1;
            option.PopInAnimation?.Pop();
            yield return Step.NextFrame;
        }
    }

    private void HandleTap(PetName name)
    {
        Managers.SoundManager.PlaySound("Hatchery_ChangeColor");
        Managers.SoundManager.PlaySound("General_Button_Press");
        Select(name, animate: true);
    }

    private void Select(PetName name, bool animate)
    {
        _selectedPetName = name;
        PetNameTag?.SetPetName(name, animate);
        foreach (var option in _petNameOptionViews)
            option.SetIsSelected(option.PetName == name);
    }
}
