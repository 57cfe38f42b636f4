/*
 * Works the quick menu of the world by taps and checks where its buttons lead, which of them show
 * and how the panel looks. Most tests go through Open, which leaves the menu standing on one
 * section, and then pick tabs and buttons with Tab and Button. These search the live node tree at
 * each call, so what they return fits the section shown at that moment. Tests that launch
 * something go on to wait for the arrival and read what was launched and received.
 */
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Navigation;

public sealed class QuickMenuTests : InTheStreet
{
    private static QuickNav Menu => (QuickNav)World.QuickNav!;
    private static List<QuickNavButton> Buttons => Menu.StationContainer.FindAll<QuickNavButton>();

    /// <summary>
    /// Inactive tabs are searched too, so a tab can be had before the menu is opened. Single throws
    /// when a section has no tab or more than one.
    /// </summary>
    private static QuickNavTab Tab(GameSection section) =>
        Menu.Node.FindAll<QuickNavTab>(evenInactive: true).Single(tab => tab.MenuData.GameSection == section);
    /// <summary>
    /// A button is known by its picture: "Count" finds the one whose icon is the asset
    /// Station_Count. It has to belong to the section that is open, or Single throws.
    /// </summary>
    private static QuickNavButton Button(string activity) =>
        Buttons.Single(button => button.IconImage.Picture == Assets.Current.Find<Picture>($"Station_{activity}"));

    [Test]
    public void ThreeTapsLeadToAnActivityAndNothingComesBetween()
    {
        StandIn("LettersGame");
        Open(GameSection.LEARNING);
        // The first tap decides. Spell, another tab and the close button are tapped right after
        // it, and Launches.Single() fails if one of them starts a second launch.
        Play.Tap(Button("Count").Node);
        Play.Tap(Button("Spell").Node);
        Play.Tap(Tab(GameSection.PETS).IconImage.Node);
        Play.Tap("CloseMenu");
        ArriveAt("LettersGame");
        Assert.That(Managers.Game.CurrentGameSection, Is.EqualTo(GameSection.LEARNING), "the curtain has its colours");
        Assert.That((Launches.Single(), Received(DestinationKey.SelectorData)), Is.EqualTo(("LettersGame quick_nav", "Math")));

        Managers.LocationManager.GoBack();
        ArriveAt("World");
        Assert.That(World.CameraPosition.Y, Is.EqualTo(-2000).Within(1), "at the school");
        AssertTheWorldIsFree();
    }

    [Test]
    public void TheNeighbourhoodIsReachedFromTheMenu()
    {
        Open(GameSection.LEARNING);
        Play.Tap(Button("WorldNeighborhood").Node);
        Play.Advance(2);
        ArriveAt("World");
        Assert.That(World.CameraPosition.Y, Is.EqualTo(-2000).Within(1));
        AssertTheWorldIsFree();
    }

    [TestCase("Wash", "PetWash")]
    [TestCase("Travel", "PetsMap")]
    public void ThePickerMayBeClosedOrAPetChosen(string activity, string location)
    {
        StandIn("PetWash");
        // The first round closes the picker without a choice. The world has to be free after it,
        // because the second round opens the menu from the start again.
        PressUntilPicker();
        Play.Advance(1);
        Picker!.Close();
        AssertTheWorldIsFree();

        PressUntilPicker();
        var pet = ChoosePet();
        ArriveAt(location);
        Assert.That(Received(DestinationKey.PetId), Is.EqualTo(pet));

        void PressUntilPicker()
        {
            Open(GameSection.PETS);
            Play.Tap(Button(activity).Node);
            Play.Until(() => Picker != null);
        }
    }

    [Test]
    public void AllStationsAreInReachAndFillThePanelInEveryWindow()
    {
        Open(GameSection.COLORING);
        foreach (var (width, height) in new[] { (1024, 768), (1680, 720), (1280, 800) })
        {
            Play.App.Get<Screen>().Resize(width, height);
            Play.Step(2);
            Assert.That(Buttons.Count(button => Fingers.IsOnScreen(button.Node)), Is.EqualTo(9), $"{width} x {height}");
            // Positions inside the container leave out its scale, so the span is multiplied by it
            // before it is compared. Buttons at -400 and 400 under a scale of 0.5 span 400, which
            // is enough for a box less than 800 wide.
            var places = Buttons.ConvertAll(button => button.Node.LocalPosition.X);
            var apart = (places.Max() - places.Min()) * Menu.StationContainer.LocalScale.X;
            Assert.That(apart, Is.GreaterThan(Menu.StationContainer.UseBox().Size.X / 2), $"{width} x {height}");
        }
    }

    [Test]
    public void ThePanelHasTheColourOfItsSectionDownToItsFoot()
    {
        Open(GameSection.LEARNING);
        var foot = Color.Hex(Play.ColorAt(0.5f, 0.1f));
        Assert.That(foot.B - foot.R, Is.GreaterThan(0.1f), $"{foot.ToHex()} is blue");
    }

    [Test]
    public void StationsShowFromTheirDayOnAndWearTheirBadges()
    {
        // Cutting the time off the date still leaves more than two days to go: from 23:00 on the
        // 1st it becomes midnight at the start of the 4th. The last station must therefore be
        // missing, one button fewer than there are stations.
        var later = Play.App.Clock.UtcNow.AddDays(3);
        Tab(GameSection.PETS).MenuData.Stations[^1].ReleaseDate = new(later.Year, later.Month, later.Day);
        Open(GameSection.PETS);
        Assert.That(Buttons, Has.Count.EqualTo(Tab(GameSection.PETS).MenuData.Stations.Count - 1));
        Assert.That(Buttons.Where(button => button.NewContentBadge.Badge.IsActive), Is.EqualTo([Button("Hatchery")]));
        Assert.That(Buttons.Where(button => button.EggText.Node.IsActive)
            .Select(button => button.EggText.Content), Is.EqualTo(["3"]));
        Assert.That(
            (Tab(GameSection.PETS).NewContentBadge.Badge.IsActive, Tab(GameSection.ARCADE).NewContentBadge.Badge.IsActive),
            Is.EqualTo((true, false)));
        Play.Tap("CloseMenu");
        AssertTheWorldIsFree();
    }

    [Test]
    public void APrizeFindsItsTabAtTheEdgeAndTheMenuOpensAfterwards()
    {
        Menu.AnimateTabsOnly(open: true, delay: 0);
        Play.Advance(0.5f);
        // Viewport places run from 0 to 1 across the window, so 0.96 is just inside the right
        // edge. The value above 1.05 further down means that the tab has left the window again.
        var point = Menu.GetRewardViewPortPoint(GameSection.PETS);
        Assert.That((point.X, point.Y), Is.EqualTo((0.96f, 0.7f)).Using<float>((a, b) => MathF.Abs(a - b) < 0.02f));
        Assert.That(Menu.GetRewardViewPortPoint(GameSection.NONE), Is.Default);
        Menu.GiveNewReward(GameSection.PETS);
        Assert.That(Tab(GameSection.PETS).NewContentBadge.Badge.IsActive);
        Play.Advance(1.5f);
        Assert.That(Menu.GetRewardViewPortPoint(GameSection.PETS).X, Is.GreaterThan(1.05f));

        Menu.Run(Menu.SlideButtonRoutine(true, 0.3f, false));
        Play.Advance(0.5f);
        Open(GameSection.PETS);
        Assert.That(Button("Hatchery").Node.IsActive);
    }

    [Test]
    public void EscapeClosesOneThingAtATimeAndTheWorldIsSeenAgain()
    {
        // Taken before the menu opens, to be compared with the same spot once everything is
        // closed.
        var sky = Play.ColorAt(0.3f, 0.99f);
        Open(GameSection.LAB);
        // Attic cannot be launched from here, so a message comes up over the open menu. The first
        // Escape may take only the message, and the second takes the menu.
        Managers.ActivityLauncher.LaunchActivity(new("Attic"));
        Play.Advance(1);

        Play.Press("Escape");
        Play.Advance(1);
        Assert.That((Message, Menu.IsOpen), Is.EqualTo((default(GenericMessage_Ctrl), true)));

        Play.Press("Escape");
        AssertTheWorldIsFree();
        Assert.That(Play.ColorAt(0.3f, 0.99f), Is.EqualTo(sky));
    }

    /// <summary>
    /// The waits let the menu come in before the tab is tapped, and the section's buttons before
    /// the caller looks for them.
    /// </summary>
    private void Open(GameSection section)
    {
        Play.Tap("OpenMenu");
        Play.Advance(1);
        Play.Tap(Tab(section).IconImage.Node);
        Play.Advance(1);
    }
}
