/*
 * Launches activities through the activity launcher and checks where they arrive, what data they
 * carry, and what is told when they are refused. StandIn puts an empty room in the place of a
 * heavy activity and has to come before the launch that loads it. Start sends the launch and
 * gathers the answers in _told, while the base class gathers what analytics hear in Launches. The
 * later tests open the real drawing tables to see that the right page is handed over.
 */
using Pelmora.Creations.Pixels;

namespace Pelmora.Tests.Navigation;

public sealed class LauncherTests : InTheStreet
{
    /// <summary>
    /// Answers to the latest launch in the order they came: True or False from the callback, and
    /// "launched" with the location from the signal. NUnit by default uses one instance for all
    /// cases, so Start empties it each time.
    /// </summary>
    private readonly List<string> _told = [];

    [TestCase("LettersGame", ActivityLauncherType.None, "LettersGame", "Spell", "",
        TestName = "A shared location stands for its first activity")]
    [TestCase("Attic", ActivityLauncherType.None, "Attic", "None", "", TestName = "A location that is no activity")]
    [TestCase("Attic", ActivityLauncherType.ColorLabVideos, "Videos", "ColorLabVideos", "Lab",
        TestName = "The activity goes before the location")]
    [TestCase("", ActivityLauncherType.VideoPlayer, "VideoPlayer", "VideoPlayer", "Space", TestName = "Films by their selector")]
    public void ALaunchArrivesWithItsData(
        string location, ActivityLauncherType activity, string arrival, string returnId, string tags)
    {
        StandIn(arrival);
        Start(new(location) { Activity = activity, Source = "Modal",
            DestinationData = { [DestinationKey.SelectorData] = "Space" } });
        // Analytics hear of the launch at once, before the location has been reached, and under
        // the place of arrival: Attic with ColorLabVideos is told as Videos.
        Assert.That(Launches, Is.EqualTo([$"{arrival} Modal"]));
        ArriveAt(arrival);
        // The callback has to answer before the signal is sent, and each just once.
        Assert.That(_told, Is.EqualTo(["True", $"launched {arrival}"]));
        Assert.That(
            (Received(DestinationKey.ReturnLocation), Received(DestinationKey.SelectorData), Received(DestinationKey.VideoTags)),
            Is.EqualTo(("World", "Space", tags)));
        Assert.That((WorldEnvironment.S_ReturnActivityID, WorldEnvironment.S_ReturnActivitySubID),
            Is.EqualTo((returnId, "Space")));
    }

    [TestCase(true, "Rocket")]
    [TestCase(false, "", TestName = "Only a sign has said beforehand what it wants")]
    public void AWishThatWasLeftBehindIsForTheSignAlone(bool isFromSign, string received)
    {
        StandIn("Attic");
        // Set before the launch and not part of its own data, as a sign would do it. A launch from
        // elsewhere must drop it and arrive with an empty string.
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, "Rocket");
        Start(new("Attic") { IsWorldLaunch = isFromSign });
        ArriveAt("Attic");
        Assert.That(Received(DestinationKey.SelectorData), Is.EqualTo(received));
    }

    [TestCase(ActivityLauncherType.Teleport, "", TestName = "What is played nowhere")]
    [TestCase(ActivityLauncherType.Hatchery, "", TestName = "Hatching without an egg")]
    [TestCase(ActivityLauncherType.PetDressUp, "", TestName = "Dressing up with neither pet nor egg")]
    [TestCase(ActivityLauncherType.Coloring, "Nonsense", TestName = "A page that is not there")]
    [TestCase(ActivityLauncherType.Tracing, "Nonsense", TestName = "A tracing that is not there")]
    [TestCase(ActivityLauncherType.PetWash, "", TestName = "The picker is closed")]
    public void ARefusedLaunchIsToldOnceAndGoesNowhere(ActivityLauncherType activity, string page)
    {
        StandIn("PetWash");
        StandIn("PetDressUp");
        var asksForPet = activity == ActivityLauncherType.PetWash;
        // The pets stay for the wash, because its picker needs some to choose from. The other
        // cases are refused without a picker.
        if (!asksForPet)
            LoseEggsAndOwnPets();
        Start(new(activity) { ContentID = page });
        Play.Advance(1);
        Assert.That(Picker != null, Is.EqualTo(asksForPet));
        // For the wash, closing the picker is itself the refusal; in the other cases there is none
        // and the refusal has already come.
        Picker?.Close();
        AssertTheWorldIsFree();
        // One answer only, and no launched signal after it.
        Assert.That(_told, Is.EqualTo(["False"]));
        Assert.That((WorldEnvironment.S_ReturnActivity, WorldEnvironment.S_ReturnActivityID),
            Is.EqualTo((PetActivityType.None, "")), "the next way home leads where the child was");
        if (page.Length > 0)
            Play.ExpectWarning("There is no page 'Nonsense'");
    }

    [TestCase(false)]
    [TestCase(true)]
    public void ThePetOfTheLastLaunchComesAlongAgainUnlessItWasGivenUp(bool isGivenUp)
    {
        StandIn("PetDash");
        var (pets, pet) = (Managers.PetBuilder, PetBuilder.GenerateDefaultPet());
        pets.AddUserPet(pet, save: false);
        // Stands for the pet that an earlier launch has left behind in the destination data.
        Managers.LocationManager.SetDestinationData(DestinationKey.PetId, pet.Id);
        if (isGivenUp)
            pets.Run(pets.RemoveUserPet(pet.Id));
        Play.Advance(0.2f);
        Start(new(ActivityLauncherType.PetDash));
        Play.Advance(0.2f);
        // If the pet is still owned, the launch is under way without a picker, so the manager is
        // no longer ready. If it was given up, the stale id must not be used: the picker asks, and
        // no change has begun.
        Assert.That((Picker != null, Managers.LocationManager.IsReady), Is.EqualTo((isGivenUp, isGivenUp)));
    }

    [Test]
    public void AChangeThatFailsIsNoLaunch()
    {
        // The scene holds a bare node and no location controller, so the change begins but cannot
        // be completed.
        Play.Write("Attic.xml", "<Scene><Node /></Scene>");
        Start(new("Attic"));
        Play.Until(() => Message != null);
        // The message about the failure has to be closed before the way back to the world is
        // awaited.
        Message!.HandleClose();
        ArriveAt("World");
        Play.ExpectError("Scene Load Failed");
        Assert.That(_told, Is.EqualTo(["False"]));
    }

    [Test]
    public void TheCameraWarningComesOnce()
    {
        StandIn("ARActivityScene");
        Start(new(ActivityLauncherType.GardeningAR));
        Play.Advance(1);
        // The manager is still ready, which shows that the launch waits for the warning to be
        // closed.
        Assert.That(Managers.LocationManager.IsReady);
        Message!.HandleClose();
        ArriveAt("ARActivityScene");
        Start(new(ActivityLauncherType.GardeningAR));
        // Looked at without any time passing: the second launch must start its change at once,
        // with no message in between.
        Assert.That((Message, Managers.LocationManager.IsReady), Is.EqualTo((default(GenericMessage_Ctrl), false)));
    }

    [Test]
    public void WhoWasLedAwayFromTheCameraWarningStaysThere()
    {
        StandIn("ARActivityScene");
        StandIn("Attic");
        Start(new(ActivityLauncherType.GardeningAR));
        Play.Advance(1);
        // The child is taken elsewhere while the warning is still open. Closing it afterwards must
        // not carry out the old launch, which is told as False once.
        Managers.LocationManager.GoTo("Attic");
        ArriveAt("Attic");
        Message!.HandleClose();
        Play.Advance(1);
        Assert.That((Managers.LocationManager.CurrentLocationName, _told.Single()), Is.EqualTo(("Attic", "False")));
    }

    [TestCase(ActivityLauncherType.Coloring, "WhaleIsland")]
    [TestCase(ActivityLauncherType.FreeDrawGlowColoring, "fdg_1")]
    public void ASheetIsHandedOverWithWhatWasDrawnOnIt(ActivityLauncherType activity, string id)
    {
        List<byte[]> visits = [];
        // Only the first visit draws. The second opens the same sheet untouched, so whatever it
        // shows must have been kept from the first.
        foreach (var draws in (bool[])[true, false])
        {
            Start(new(activity) { ContentID = id });
            ArriveAt("Coloring");
            Play.Advance(1);
            if (draws)
                Play.Drag(0.3f, new(0.4f, 0.6f), new(0.6f, 0.6f));
            Play.Advance(1);
            // The pixels are read before the table is left, while it is still the current
            // location.
            visits.Add(Managers.LocationManager.GetCurrentLocation<IDrawingTable>()!.Surface.Coloring.PaintTexture.GetPixels());
            Managers.LocationManager.GoTo("World");
            ArriveAt("World");
        }

        // More than one byte value shows that the sheet is not uniform; two blank sheets would
        // also be alike and prove nothing.
        Assert.That(visits[0].Distinct().Count(), Is.GreaterThan(1));
        Assert.That(DrawingTable.AreAlike(visits[0], visits[1]));
    }

    [TestCase(ActivityLauncherType.Tracing, ColoringType.Tracing)]
    [TestCase(ActivityLauncherType.FreeDrawGlowColoring, ColoringType.FreeDrawGlow)]
    public void TheTableIsLaidFor(ActivityLauncherType activity, ColoringType type)
    {
        // The tracing id is taken from the data, so the case does not depend on the name of a
        // page.
        Start(new(activity) { ContentID = type == ColoringType.Tracing
            ? Managers.DataHub.GetData<TracingPagesData>()!.Pages[0].Id
            : "fd_new" });
        ArriveAt("Coloring");
        Assert.That(Managers.LocationManager.GetCurrentLocation<IDrawingTable>()!.PageType, Is.EqualTo(type));
    }

    [Test]
    public void APixelPageIsHandedOver()
    {
        // The second page, so that a table which simply opens the first one fails; at least two
        // pages must exist.
        var page = Managers.ArtOrganizer.GetPixelPages()[1].Id;
        Start(new(ActivityLauncherType.PixelColoring) { ContentID = page });
        ArriveAt("PixelColoring");
        Assert.That(Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()!.CreativeId, Is.EqualTo(page));
    }

    /// <summary>
    /// Listener and callback are in place before the launch, because a refusal may be told during
    /// the call itself. What was told of an earlier launch is cleared, so a test that launches
    /// twice sees the latest alone.
    /// </summary>
    private void Start(ActivityLaunchInfo info)
    {
        _told.Clear();
        Managers.Game.Listen(SignalType.ActivityLaunched, (location, _) => _told.Add($"launched {location}"));
        info.LocationChangeCallback = success => _told.Add($"{success}");
        Managers.ActivityLauncher.LaunchActivity(info);
    }
}
