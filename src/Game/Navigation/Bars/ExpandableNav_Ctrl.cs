namespace Pelmora.Navigation.Bars;

/// <summary>A dripping menu of named options.</summary>
public class ExpandableNav_Ctrl : DrippingMenu
{
    /// <summary>Opens and closes the menu.</summary>
    public required ExpandableNavOption ExpandButton { get; set; }

    /// <summary>From the top down.</summary>
    public required IReadOnlyList<ExpandableNavOption> Options { get; set; }

    /// <summary>It opens as soon as it has come in, this once.</summary>
    public bool OpenOnEnter { get; set; }

    protected override IReadOnlyList<DrippingMenuButton> Buttons => Options;
    protected override float BkgFull => 190 * Options.Count + 240;

    public virtual void SelectExpand() => ToggleWithPet();

    public virtual void SelectActivity(string option)
    {
        if (IsBusy)
            return;
        Log.Message($"SelectedActivity: {option}");
        IsBusy = true;
    }

    protected override void OnInitialize()
    {
        Log.Message("Initializing Generic Expandable Nav");
        ExpandButton.Init(this, visible: true);
        base.OnInitialize();
    }

    protected override void Entered()
    {
        base.Entered();
        if (OpenOnEnter)
            Expand();
    }

    protected override void OnExit()
    {
        ContractForExit();
        OpenOnEnter = false;
        base.OnExit();
    }
}
