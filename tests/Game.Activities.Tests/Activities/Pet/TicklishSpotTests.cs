/*
 * Taps each ticklish spot found in several locations and expects a tickle sound and an unchanged
 * body size afterwards. A record name is given where an album has to be chosen before anybody
 * stands on stage.
 */
using Pelmora.Activities.Pet;
using Pelmora.Activities;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet;

[TestFixture("PetFeed", "")]
[TestFixture("PetDance", "")]
[TestFixture("PetSelfie", "")]
[TestFixture("CosmicPizza", "")]
[TestFixture("SimonDanceGame", "VersusAlbum")]
[TestFixture("SimonDanceGame", "FreestyleAlbum")]
public sealed class TicklishSpotTests(string location, string record) : Outing<ActivityLocation>(location)
{
    [Test]
    public void WhoStandsOnStageAnswersATouch()
    {
        Visit();
        Play.Advance(3);
        if (record.Length > 0)
            Play.Tap(record);
        Play.Advance(10);
        foreach (var spot in SceneTree.Current.FindAll<TicklishSpot>())
        {
            var body = spot.PetContainer.FindInChildren<Character>()?.Node ?? spot.PetContainer;
            var size = body.WorldScale;
            // Only sounds after this count are looked at, so an earlier spot's giggle cannot pass
            // for this one's.
            var heard = Play.Sounds.Count();
            Play.Tap(spot.Node);
            Play.Advance(2);
            Assert.That(Play.Sounds.Skip(heard), Has.Some.StartWith("Pet_Tickled"));
            // The height is compared two seconds later, so a squash that is not undone would show.
            Assert.That(body.WorldScale.Y, Is.EqualTo(size.Y).Within(0.01f));
        }
    }
}
