/*
 * Checks the signs of the world: what they launch, what they say, whom they ask for and where the
 * child stands after coming back. One test goes through the activities and gathers each gap as a
 * line of text from WhatIsMissingFor, so a single run names them together. The others select signs
 * by tap or by OnSelect, let time run and compare launches, sounds and the data that arrived.
 */
using System.Numerics;
using System.Text;
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Navigation;

public sealed class SignTests : InTheStreet
{
    /// <summary>The rooms of the studio, as they are written.</summary>
    private static string Rooms => field ??= string.Concat(
        from bundle in Assets.Current.Bundles
        from entry in bundle.Entries
        where entry.Kind == SceneContent.Kind && entry.Name is ("ColoringMap" or "LabMap" or "ArcadeMap" or "LearningMap")
        select Encoding.UTF8.GetString(bundle.Read(entry).Bytes.Span));

    /// <summary>
    /// "Hatchery" finds the node HatcherySign. A name without a sign ends in an exception here and
    /// not in a failed assertion.
    /// </summary>
    private static ActivitySelector Sign(string name) => HeadlessGame.Find($"{name}Sign")!.Get<ActivitySelector>();

    [Test]
    public void ChildrenFindEveryActivity()
    {
        // ToList runs the checks once and keeps the result. They play sounds on the way, and a
        // query left open would run them again for the message.
        var missing = Enum.GetValues<ActivityLauncherType>()
            .Except([ActivityLauncherType.None, ActivityLauncherType.Teleport])
            .Where(activity => Managers.ActivityLauncher.ActivityMap.GetLocation(activity).Length == 0)
            .Select(activity => $"{activity}: no line in src/Game/Navigation/Launching/ActivityLocationMap.cs")
            .Concat(Enum.GetValues<PetActivityType>().Except([PetActivityType.None, PetActivityType.Teleport])
                .SelectMany(activity => WhatIsMissingFor(activity).Select(thing => $"{activity}: no {thing}")))
            .Distinct()
            .ToList();
        Assert.That(missing, Is.Empty, () => string.Join('\n', missing));
    }

    [Test]
    public void TwoSignsAtOnceLaunchOneAndTheChildComesBackToIt()
    {
        // Data left over from an earlier destination. It must not travel along to the book
        // browser, where the received data is checked to be empty.
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, "Rocket");
        Play.Tap("ColoringBooksSign/Head");
        // The first sign keeps its claim. This one comes right after the tap and another about 1.8
        // seconds later, while the launch is still under way, yet only the first is launched and
        // only its name is spoken.
        Sign("Hatchery").OnSelect();
        Play.Advance(1.2f);
        Assert.That(Launches, Is.Empty);
        Play.Advance(0.6f);
        Sign("TracingBrowser").OnSelect();
        ArriveAt("BookBrowser");
        Assert.That(Launches, Is.EqualTo(["BookBrowser activity_icon"]));
        Assert.That(Managers.Game.CurrentGameSection, Is.EqualTo(GameSection.COLORING), "the curtain has its colours");
        Assert.That(Play.Sounds.Where(sound => sound.StartsWith("ActivitySound")), Is.EqualTo(["ActivitySound_ColoringPages"]));
        Assert.That(Received(DestinationKey.SelectorData), Is.Empty);

        // The stored camera place is at another height, 485. Ending up near the sign at height 5
        // shows that the sign decides where the child comes back, and not this place.
        WorldEnvironment.CameraLocation = new(0, 485, -15);
        Managers.LocationManager.GoTo("World");
        ArriveAt("World");
        Assert.That(Vector3.Distance(World.CameraPosition, Sign("ColoringBooks").Node.Position with { Y = 5, Z = -15 }),
            Is.LessThan(0.5f));
        AssertTheWorldIsFree();
    }

    [Test]
    public void APetSignAsksForThePetAtOnce()
    {
        StandIn("PetFeed");
        Sign("PetFeed").OnSelect();
        // Selected while the picker is on its way, this sign must not lead anywhere: after the
        // picker is closed, nothing has been launched.
        Sign("ColoringBooks").OnSelect();
        Play.Advance(1);
        Picker!.Close();
        AssertTheWorldIsFree();
        Assert.That(Launches, Is.Empty);
        Assert.That(WorldEnvironment.S_ReturnActivityID, Is.Empty, "the child may walk on, and comes back there");

        Sign("PetFeed").OnSelect();
        var pet = ChoosePet();
        ArriveAt("PetFeed");
        // The choice arrives by two ways, as destination data and in the static field of the
        // habitat, and both must hold the same pet.
        Assert.That((Received(DestinationKey.PetId), Habitat_Environment.S_TargetPetId), Is.EqualTo((pet, pet)));
    }

    [TestCase(false, TestName = "The boat asks who sails, whoever was picked last")]
    [TestCase(true, TestName = "The boat in the menu asks who sails")]
    public void Boat(bool fromMenu)
    {
        // A pet is already set as destination data. The picker has to come all the same, by the
        // sign as by the menu.
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, Managers.PetBuilder.GetUserPetIds()[0]);
        if (fromMenu)
            Play.TapMenu(PetActivityType.Travel, "");
        else
            Sign("Travel").OnSelect();
        Play.Until(() => Picker != null, seconds: 5);
    }

    [Test]
    public void WhoTouchesTheBoatItselfSailsToo()
    {
        Play.LookAt(new(-44, 5, District.ViewDepth));
        Play.Tap(HeadlessGame.Find("Boat/Hull")!.Children[0]);
        Play.Until(() => Picker != null, seconds: 5);
    }

    [Test]
    public void TheRainbowSlideInSpaceLeadsAmongTheStars()
    {
        Play.LookAt(new(-61, 485, District.ViewDepth));
        Play.Tap("RainbowRushSign/Head");
        ChoosePet();
        ArriveAt("RainbowRush");
        // A node that is not found gives null, which equals neither true nor false, so a missing
        // Space or Sky fails here as well.
        Assert.That((HeadlessGame.Find("Space")?.IsActive, HeadlessGame.Find("Sky")?.IsActive), Is.EqualTo((true, false)));
    }

    [Test]
    public void WithoutAnEggOnlyDressingUpLeadsToTheHatchery()
    {
        LoseEggsAndOwnPets();
        // The sign is selected at 0, 2 and 5 seconds, but the hint about missing eggs may be heard
        // only twice, so one of the three has to stay silent.
        foreach (var pause in (float[])[2, 3, 0])
        {
            Sign("Hatchery").OnSelect();
            Play.Advance(pause);
        }

        AssertTheWorldIsFree();
        Assert.That(Play.Sounds.Count(sound => sound == "ActivitySound_OutOfEggs"), Is.EqualTo(2));
        Sign("PetDressUp").OnSelect();
        ArriveAt("Hatchery");
        // There were no eggs at the start, so this one was given on the way to the hatchery.
        Assert.That(SaveUtil.Rewards.Eggs, Is.EqualTo(1));
    }

    [Test]
    public void WhatTheGameLacksIsExcusedOnTheSpot()
    {
        // Begins as true, so that false can come only from the callback, and a callback that is
        // never called is noticed.
        var told = true;
        Managers.ActivityLauncher.LaunchActivity(
            new("Attic") { Source = "Event", LocationChangeCallback = success => told = success });
        Assert.That((Message!.Title.Content, told, Launches.Count), Is.EqualTo(("SORRY!", false, 0)));
        Play.Press("Escape");
        AssertTheWorldIsFree();
        Assert.That((Message, Managers.LocationManager.CurrentLocationName), Is.EqualTo((default(GenericMessage_Ctrl), "World")));
    }

    /// <summary>
    /// A sub id of null leaves the choice open and yields JungleFace at this point, while "Kite"
    /// has to be matched by name.
    /// </summary>
    [TestCase("Crafting", null, 80, -40, "JungleFace")]
    [TestCase("Crafting", "Kite", 80, -40, "Kite")]
    [TestCase("Crafting", "", 80, -40, null)]
    public void AStationIsFoundInADistrictThatIsNotLoaded(string id, string? subId, float x, float y, string? found) =>
        Assert.That(World.ActivityLocations.GetActivity(id, subId, new(x, y, 0))?.SubId, Is.EqualTo(found));

    /// <summary>
    /// Yields one piece of text for each thing that is lacking, and nothing for a complete
    /// activity. The rooms are searched as plain text for the activity's name, so they need not be
    /// loaded for it.
    /// </summary>
    private IEnumerable<string> WhatIsMissingFor(PetActivityType activity)
    {
        var type = Managers.ActivityLauncher.ActivityMap.GetActivityType(activity);
        // The pattern with var matches whatever comes back. It only gives the scene a name for the
        // test behind it and for the message.
        if (type == ActivityLauncherType.None)
            yield return "line in src/Game/Navigation/Launching/ActivityLocationMap.cs";
        else if (ActivitySelector.GetLocationFromActivity(activity) is var scene && !Assets.Current.Has<SceneContent>(scene))
            yield return $"scene '{scene}'";

        // The way to the neighbourhood is the elevator.
        var signs = World.ActivityLocations.GetLocationsFromType(activity);
        if (activity != PetActivityType.World && signs.Count == 0)
            yield return "sign in content/navigation/signs";
        // A sign's id has to be the name of the launcher type, which may differ from that of the
        // pet activity.
        foreach (var sign in signs.Where(sign => sign.Id != $"{type}"))
            yield return $"id '{type}' at its {sign.LocationName}";

        // Without a match the pair holds a default section and a null button, so the button tells
        // whether anything was found, not the section.
        var (tab, button) = (
            from data in ((QuickNav)World.QuickNav!).TabData
            from station in data.Stations
            where station.ActivityType == activity
            select (data.GameSection, station)).FirstOrDefault();
        if (button == null)
            yield return "button in content/navigation/menu/WorldQuickNavDialog.xml";

        // One sign's library serves for all activities. With a button, the very picture on that
        // button must be in it; without one, an entry whose id begins with the activity's name is
        // enough.
        var pictures = Sign("Hatchery").SpriteLibrary.Entries;
        if (!pictures.Any(entry => button == null ? entry.Id.StartsWith($"{activity}") : entry.Sprite == button.ButtonIcon))
            yield return "picture in content/navigation/stations/ActivitySigns.xml, or not that of its button";

        // Who goes on a trip is asked for a pet at once.
        foreach (var data in signs.Select(sign => sign.SubId).Append(button?.ActivityDestinationData ?? "").Distinct())
        {
            if (activity != PetActivityType.Travel && !IsNamed(activity, data))
                yield return $"spoken name in src/Game/World/Stations/ActivityLabel.cs {data}".TrimEnd();
        }

        // Pets have homes in place of a room, and two ways lead only through the world.
        if (tab != GameSection.PETS && activity is not (PetActivityType.VideoPlayer or PetActivityType.World)
            && !Rooms.Contains($"activityType=\"{activity}\"") && !Rooms.Contains($"Station_{activity}\""))
            yield return "station in content/navigation/studio/rooms or content/coloring/hub/ColoringMap.xml";
    }

    /// <summary>
    /// Only sounds added after the call count: if five were heard before, the first five are
    /// skipped, and an earlier name cannot pass for this one.
    /// </summary>
    private bool IsNamed(PetActivityType activity, string data)
    {
        Managers.SoundManager.StopAllSounds();
        var heard = Play.Sounds.Count();
        ActivitySelector.PlayActivitySound(activity, data);
        Play.Step(2);
        return Play.Sounds.Skip(heard).Any(sound => sound.StartsWith("ActivitySound_") || sound.StartsWith("Elevator_"));
    }
}
