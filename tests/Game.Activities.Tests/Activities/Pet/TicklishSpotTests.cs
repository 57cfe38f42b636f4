using Pelmora.Activities.Pet;
using Pelmora.Activities;
using Pelmora.Engine.Platform;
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
    public void APetOnStageAnswersATouch()
    {
        Play.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
        Visit();
        Play.Advance(3);
        if (record.Length > 0)
            Play.Tap(record);
        Play.Advance(10);
        var size = Pet.Node.WorldScale;
        Play.Tap(SceneTree.Current.FindAll<TicklishSpot>().Single().Node);
        Play.Advance(2);
        Assert.That(Play.Sounds, Has.Some.StartWith("Pet_Tickled"));
        Assert.That(Pet.Node.WorldScale.Y, Is.EqualTo(size.Y).Within(0.01f));
    }
}
