/*
 * Plays the activities around the pet, from hatching to a photo, and checks what they leave
 * behind. A test enters a place, works through Play and goes home; the result of ComeHome gives
 * the winnings, while World gives access to the pet as it then lives in the scene. World is
 * therefore read only after the return.
 */
using Pelmora.Activities.Pet.Dance;
using Pelmora.Activities.Pet.Feed;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Journeys;

public sealed class PetJourneys : Journey
{
    /// <summary>
    /// Read anew at each use, so it gives the world that is loaded at that moment and not one from
    /// before the activity.
    /// </summary>
    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;

    [Test]
    public void AnEggIsHatchedAndThePetLivesInTheWorld()
    {
        GoBySign(PetActivityType.Hatchery);
        Play.Hatch();
        Play.Reach("World");
        // The new pet shows itself first.
        Play.Until(() => !Attention.IsOpening, seconds: 10);
        var won = ComeHome();
        // The entry has the form "pet" and an id, parted by a space: "pet 7" would give "7".
        // Single throws unless exactly one pet was won.
        var pet = won.Things.Single(thing => thing.StartsWith("pet ")).Split(' ')[1];
        Assert.That((World.GetPetCharacter(pet) != null, won.Eggs), Is.EqualTo((true, 0)), "the egg has become a pet");
    }

    [Test]
    public void ThePetGetsWhatItWishesFor()
    {
        GoByMenu(PetActivityType.Feed);
        // The request is read from the open place and decides which treat is made, so a fixed
        // treat would not do here.
        Play.Feed(Play.MakeTreat(Place<PetFeedLocation>().Request));
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(8));
    }

    [Test]
    public void ThePetIsWashed()
    {
        GoBySign(PetActivityType.Wash);
        Play.Advance(5);
        Play.Scrub("PinkSoap");
        Play.Rinse();
        Play.Dry();
        AwaitDust();
        Assert.That(ComeHome().Dust, Is.EqualTo(8));
    }

    [Test]
    public void ThePetWearsItsHatInTheWorld()
    {
        GoBySign(PetActivityType.Dress);
        Play.Advance(1);
        Play.Tap("Hat_Crown");
        ComeHome();
        // GetAccessoryIds fills the list it is given. Comparing the whole list means that the
        // crown must be the only thing worn.
        var worn = new List<string>();
        World.GetPetCharacter(Pet)!.Node.Get<PetBase>().GetAccessoryIds(worn);
        Assert.That(worn, Is.EqualTo(["Hat_Crown"]));
    }

    [Test]
    public void ThePetDancesToTheBand()
    {
        GoByMenu(PetActivityType.Dance);
        Play.Advance(1);
        // Of the tiles in view, the one whose X is nearest to zero is tapped. With none in view
        // MinBy gives null and the test stops here.
        Play.Tap(SceneTree.Current.FindAll<InstrumentModule>().Where(tile => Fingers.IsOnScreen(tile.Node))
            .MinBy(tile => MathF.Abs(tile.Node.Position.X))!.Node);
        Play.Advance(60);
        Assert.That(ComeHome().Dust, Is.InRange(7, 8), "half of what two minutes earn");
    }

    [Test]
    public void APhotoWithThePetIsKept()
    {
        GoBySign(PetActivityType.Selfie);
        Play.TakeSelfie();
        var won = ComeHome();
        Assert.That((won.Things.Count(thing => thing.StartsWith("photo ")), won.Dust), Is.EqualTo((1, 8)));
    }
}
