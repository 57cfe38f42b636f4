/*
 * Walks from the world to its activities and home again, once by the signs of each district and
 * once by the stations of the menu. Both tests launch an activity and leave the rest to Visit,
 * which waits for the arrival, stays two seconds, returns, and checks that nothing holds the world
 * any more. The game itself comes from InTheStreet, which builds and disposes of it around each
 * test case.
 */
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
        // Kept as paths, because each round leaves the world and the sign is looked up anew before
        // the tap and after the return. Teleport signs are left out, as they lead to no activity
        // that could be visited.
        string[] signs =
            [.. SignsOf(scene).Where(sign => sign.ActivityType != PetActivityType.Teleport).Select(sign => sign.Node.Path)];
        Assert.That(signs, Is.Not.Empty);
        foreach (var path in signs)
        {
            var sign = SignsOf(scene).Single(sign => sign.Node.Path == path);
            Play.TapSign(sign);
            Visit(sign.ActivityType);
            // After a way home the camera must be back where the sign can be seen. Travel is
            // exempt, since Visit returns from it by GoTo instead of the way back.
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
        // Exactly one tab may belong to the section, otherwise Single throws.
        var stations = ((QuickNav)World.QuickNav!).TabData.Single(tab => tab.GameSection == section).Stations;
        foreach (var station in stations)
        {
            Play.TapMenu(station.ActivityType, station.ActivityDestinationData);
            Visit(station.ActivityType);
        }
    }

    private static List<ActivitySelector> SignsOf(string scene) =>
        SceneTree.Current.Find(scene)!.Roots.SelectMany(root => root.FindAll<ActivitySelector>()).ToList();

    /// <summary>Stays a little, and comes home by the way back alone.</summary>
    private void Visit(PetActivityType activity)
    {
        Play.ArriveAt(activity);
        Play.Advance(2);
        // A pet that has come by the boat chooses a home first.
        if (activity == PetActivityType.Travel)
        {
            Managers.LocationManager.GoTo("World");
            ArriveAt("World");
        }
        else
        {
            Play.ComeHome();
        }

        AssertTheWorldIsFree();
    }
}
