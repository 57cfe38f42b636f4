/*
 * Shows one activity and carries out a press on it. OnPressButton turns a press down while another
 * is under way, says when eggs are lacking, and otherwise starts Press, which locks the menu and
 * goes one of three ways: PickModel, PickPet or LaunchWhenSaid. The launch itself is left to the
 * menu's OnPressStationButton. Initialize must come first, for without a menu a press does
 * nothing.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Navigation.QuickMenu;

/// <summary>A button in a menu of activities. It says the name of its activity, and has the menu lead there.</summary>
public sealed class QuickNavButton : Component
{
    private QuickNavButtonData _buttonData = new();
    /// <summary>
    /// Kept so that a further press starts no second message while this one runs.
    /// </summary>
    private FrameTask? _outOfEggs;

    public required Image StationImage { get; set; }
    public required Image IconImage { get; set; }
    public required Image BackgroundImage { get; set; }

    /// <summary>Its parent is the egg counter.</summary>
    public required Text EggText { get; set; }
    public required NewContentBadge NewContentBadge { get; set; }
    public required PopIn PopIn { get; set; }

    public IQuickNav? MainMenu { get; private set; }

    private PetActivityType Activity => _buttonData.ActivityType;

    public void Initialize(QuickNavButtonData data, IQuickNav menu)
    {
        (_buttonData, MainMenu) = (data, menu);
        (StationImage.Picture, IconImage.Picture, BackgroundImage.Color) =
            (data.StationSprite, data.ButtonIcon, data.ButtonColor);
        CountEggs();
        EggText.Node.Parent?.IsSwitchedOn = Activity == PetActivityType.Hatchery;
        NewContentBadge.Badge.IsSwitchedOn = false;
        if (Node.IsActive)
            Run(PointOutNewContent());
        PopIn.Pop();
    }

    public void OnPressButton()
    {
        if (MainMenu is not { ButtonPressed: false } menu || Attention.IsOpening)
            return;
        CountEggs();
        if (!StationPress.LacksEgg(Activity))
            Run(Press(menu));
        else if (_outOfEggs is not { Running: true })
            _outOfEggs = Run(StationPress.SayOutOfEggs());
    }

    private void CountEggs() => EggText.Content = $"{SaveUtil.Rewards.Eggs}";

    private IEnumerator<Step> PointOutNewContent()
    {
        yield return Step.Seconds(0.5f);
        NewContentBadge.Types = _buttonData.ContentType;
        NewContentBadge.Initialize(pop: true);
        // The badge may be switched off during the wait, so it is tested again before the pop;
        // once it is off, the task ends.
        while (NewContentBadge.Badge.IsSwitchedOn)
        {
            yield return Step.Seconds(3);
            if (NewContentBadge.Badge.IsSwitchedOn)
                NewContentBadge.Pop(new(0.85f));
        }
    }

    private IEnumerator<Step> Press(IQuickNav menu)
    {
        // Held until the routine ends or is disposed, so it covers the inner routine too.
        using var hold = Attention.Take();
        menu.ButtonPressed = true;
        try
        {
            Announce();
            // Crafting that has destination data skips the dialog and takes the way of the other
            // activities.
            if (Activity == PetActivityType.Crafting && _buttonData.ActivityDestinationData.Length == 0)
                PickModel(menu);
            else
                yield return Step.Through(ActivitySelector.IsPetActivity(Activity) ? PickPet(menu) : LaunchWhenSaid(menu));
        }
        finally
        {
            // Also when the button goes in the middle of it.
            menu.ButtonPressed = false;
        }
    }

    private void Announce()
    {
        var location = ActivitySelector.GetLocationFromActivity(Activity);
        // The tag is set before the launch: "Videos" gives "Lab", "HowToDrawVideos" gives
        // "HowToDraw".
        if (location is "HowToDrawVideos" or "Videos")
            Managers.LocationManager.SetDestinationData(DestinationKey.VideoTags, location == "Videos" ? "Lab" : "HowToDraw");
        PopIn.Pop();
        ActivitySelector.PlayActivitySound(Activity, _buttonData.ActivityDestinationData);
    }

    private static void PickModel(IQuickNav menu)
    {
        Managers.DialogManager.ShowAsync("CraftableSelectionDialog", "Dialog");
        menu.ButtonPressed = false;
        menu.AnimateMenuWithIcon(open: false, restore: false);
    }

    private IEnumerator<Step> PickPet(IQuickNav menu)
    {
        // Hatching takes the place of the picker here; both ways end by closing the menu.
        if (StationPress.LacksPetToDress(Activity))
        {
            yield return Step.Through(StationPress.HatchPetToDress());
        }
        else
        {
            // Locals, so the picker's callback keeps the data of this press even if the button is
            // initialised anew meanwhile.
            var (data, hasEntered) = (_buttonData, false);
            Managers.DialogManager.ShowAsync<PetSelectionDialog>("PetSelectionDialog", "Dialog",
                entered: _ => hasEntered = true, setUp: picker =>
                {
                    picker.ShowOpaqueBackground();
                    picker.SetActivity(() => menu.OnPressStationButton(data, animate: false), data.ActivityType);
                });
            // The menu stays until the picker has entered and is closed just below, which is why
            // the callback passes animate as false.
            yield return Step.Until(() => hasEntered);
        }

        menu.AnimateMenuWithIcon(open: false, restore: false);
    }

    private IEnumerator<Step> LaunchWhenSaid(IQuickNav menu)
    {
        yield return Step.Seconds(StationPress.AnnouncementSeconds);
        // OnPressStationButton plays the closing animation only while the lock is open, so it is
        // released before the call and not left to the finally in Press.
        menu.ButtonPressed = false;
        menu.OnPressStationButton(_buttonData, animate: true);
    }
}
