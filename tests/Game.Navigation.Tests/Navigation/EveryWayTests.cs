using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Navigation;

/// <summary>Every way to an activity that a child can see, gone there and back.</summary>
public sealed class EveryWayTests : InTheStreet
{
    private static IEnumerable<string> Districts => District.All.Select(district => district.Scene);

    [TestCaseSource(nameof(Districts))]
    public void EachSignLeadsToItsActivityAndTheWayBackToTheSign(string scene)
    {
        Play.LookAt(District.Named(scene)!.Landing with { Z = District.ViewDepth });
        string[] signs = [.. SignsOf(scene).Where(sign => sign.ActivityType != PetActivityType.Teleport).Select(sign => sign.Node.Path)];
        Assert.That(signs, Is.Not.Empty);
        foreach (var path in signs)
        {
            var sign = SignsOf(scene).Single(sign => sign.Node.Path == path);
            var place = sign.Node.Position;
            Play.LookAt(place with { Y = place.Y + 5, Z = District.ViewDepth });
            // A pet may stand before it for a while.
            for (var tries = 0; !StationPress.IsAnyBusy && Managers.LocationManager.IsReady && tries < 8; tries++)
            {
                Play.Advance(tries);
                Play.Tap(sign.Node.FindNode("Head") ?? sign.Node);
            }

            Visit(sign.ActivityType, path);
            if (sign.ActivityType != PetActivityType.Travel)
                Assert.That(Fingers.IsOnScreen(SignsOf(scene).Single(sign => sign.Node.Path == path).Node), path);
        }
    }

    [TestCase(GameSection.COLORING)]
    [TestCase(GameSection.PETS)]
    [TestCase(GameSection.LAB)]
    [TestCase(GameSection.ARCADE)]
    [TestCase(GameSection.LEARNING)]
    public void EachButtonOfTheMenuLeadsToItsActivityAndBack(GameSection section)
    {
        var stations = ((QuickNav)World.QuickNav!).TabData.Single(tab => tab.GameSection == section).Stations;
        for (var i = 0; i < stations.Count; i++)
        {
            var menu = (QuickNav)World.QuickNav!;
            Play.Tap("OpenMenu");
            Play.Advance(1);
            Play.Tap(menu.Node.FindAll<QuickNavTab>().Single(tab => tab.MenuData.GameSection == section).IconImage.Node);
            Play.Advance(1);
            Play.Tap(menu.StationContainer.FindAll<QuickNavButton>()[i].Node);
            Visit(stations[i].ActivityType, $"{stations[i].ActivityType}");
        }
    }

    private static List<ActivitySelector> SignsOf(string scene) =>
        SceneTree.Current.Find(scene)!.Roots.SelectMany(root => root.FindAll<ActivitySelector>()).ToList();

    /// <summary>Answers what is asked on the way, stays a little, and comes home by the way back alone.</summary>
    private void Visit(PetActivityType activity, string way)
    {
        Play.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        var (wasAway, pet, location) = (false, "", Managers.ActivityLauncher.ActivityMap.GetLocation(Managers.ActivityLauncher.ActivityMap.GetActivityType(activity)));
        if (activity == PetActivityType.Travel)
            location = "PetsMap";
        for (var seconds = 0; !(wasAway && Launch.IsShowing(location) && Launch.IsIdle); seconds++)
        {
            Assert.That(seconds, Is.LessThan(30), () => $"{way} leads to {Managers.LocationManager.CurrentLocationName}, not to {location}");
            Play.Advance(1);
            wasAway |= !Managers.LocationManager.IsReady || !Launch.IsShowing("World");
            if (Picker is { IsEntered: true } && pet.Length == 0)
                pet = ChoosePet();
            else if (Managers.DialogManager.GetActiveDialog<CraftableSelectionDialog>("CraftableSelectionDialog") is { IsEntered: true })
                Play.Tap(0.5f, 0.45f);
            Message?.HandleClose();
        }

        Play.Advance(2);
        // The boat is for those who want to see the other maps, and go on from there.
        if (activity == PetActivityType.Travel)
            Managers.LocationManager.GoTo("World");
        for (var tries = 0; !(Launch.IsShowing("World") && Launch.IsIdle); tries++)
        {
            Assert.That(tries, Is.LessThan(8), () => $"no way back from {location}");
            Play.Press("Escape");
            Play.Advance(4);
        }

        AssertTheWorldIsFree();
    }
}
