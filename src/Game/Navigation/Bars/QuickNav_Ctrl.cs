/*
 * Lets the child unfold a menu and pick one of five sections, then moves the game to the map of
 * that section. Opening and closing come from the base class, while a table turns the name of an
 * option into a section and a location. OnInitialize gathers the options by section, for the prize
 * methods to look up, and turns touch on.
 */
namespace Pelmora.Navigation.Bars;

/// <summary>The dripping menu that leads to the maps of the five sections.</summary>
public sealed class QuickNav_Ctrl : ExpandableNav_Ctrl, IQuickNav
{
    private static readonly Dictionary<string, (string Location, GameSection Section)> Destinations = new()
    {
        ["Coloring"] = ("ColoringMap", GameSection.COLORING),
        ["Pets"] = ("PetsMap", GameSection.PETS),
        ["Lab"] = ("LabMap", GameSection.LAB),
        ["Arcade"] = ("ArcadeMap", GameSection.ARCADE),
        ["Learning"] = ("LearningMap", GameSection.LEARNING),
    };

    private readonly Dictionary<GameSection, ExpandableNavOption> _targets = [];
    /// <summary>
    /// False until OnInitialize or EnableTouch sets it; until then neither Select method opens or
    /// leads anywhere.
    /// </summary>
    private bool _interactable;

    public CanvasGroup? CanvasGrp { get; set; }
    public bool ButtonPressed { get; set; }

    /// <summary>The prize that was handed over last.</summary>
    public Reward? Reward { get; private set; }

    public override void SelectExpand()
    {
        if (!_interactable)
            return;
        if (IsOpen)
            Contract();
        else
            Expand();
    }

    public override void SelectActivity(string option)
    {
        Log.Message($"SelectedActivity: {option}");
        // A name must match a key above exactly, letter case included; any other is logged and
        // then ignored.
        if (IsBusy || !_interactable || !Destinations.TryGetValue(option, out var destination))
            return;
        Managers.Game.SetGameSection(destination.Section);
        Managers.LocationManager.GoTo(destination.Location);
    }

    public void EnableTouch(bool isOn)
    {
        _interactable = isOn;
        CanvasGrp?.IsInteractable = isOn;
    }

    public void ToggleVisibility(bool isOn)
    {
        // Only the group changes here. SelectExpand and SelectActivity go by _interactable, which
        // EnableTouch sets.
        if (CanvasGrp != null)
            (CanvasGrp.Alpha, CanvasGrp.IsInteractable) = (isOn ? 1 : 0, isOn);
    }

    public Vector3 GetRewardViewPortPoint(GameSection section) =>
        RewardPoint.Of(_targets.GetValueOrDefault(section)?.Icon.Position);
    public void GiveNewReward(GameSection section) => _targets.GetValueOrDefault(section)?.GiveNewBadge();
    public void SetData(Reward reward) => Reward = reward;

    // It has no panel and no stations.
    public void AnimateMenu(bool open) { }
    public void AnimateMenuWithIcon(bool open, bool restore) { }
    public void OnPressStationButton(QuickNavButtonData data, bool animate) { }

    protected override void OnInitialize()
    {
        Log.Message("Initializing Quick Nav Dialog.");
        // If two options name the same section, the later one becomes its target.
        foreach (var option in Node.FindAll<ExpandableNavOption>().Where(option => !option.IsMain))
            _targets[option.Section] = option;
        EnableTouch(true);
        base.OnInitialize();
    }
}
