/*
 * Puts one pet at the top of the slide and drops another there, and checks that the slide ignores
 * the first, takes the second and passes its id to the rush.
 */
using Pelmora.WorldProps.Slides;

namespace Pelmora.Tests.WorldProps;

public sealed class RainbowSlideTests
{
    [Test]
    public void ThePetThatIsSentDownComesToTheRush()
    {
        using var play = new Playtime("WorldClouds");
        var slide = play.All<RainbowRushCollisionLauncher>().Single();
        var top = slide.AttachPoints[0].Position;
        var (stray, chosen) = (play.NewPet(), play.NewPet());
        stray.PutAt(top);
        play.Game.Advance(1);
        Assert.That(stray.CurrentlyConstrained, Is.False);
        stray.PutAt(play.OpenGround);

        // Read before the location changes, so the check needs no pet from the place left behind.
        var chosenId = chosen.Id;
        play.Drop(chosen.DragEnvObject!, top);
        play.Game.Until(() => chosen.IsHeldBy(slide), 5);
        play.Game.Until(() => Launch.IsShowing("RainbowRush"));
        var id = Managers.LocationManager.CurrentLocation!.LocationStateInfo.Get(DestinationKey.PetId);
        Assert.That(id, Is.EqualTo(chosenId));
    }
}
