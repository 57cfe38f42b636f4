namespace Pelmora.Tests.Journeys;

public sealed class PetJourneys : Journey
{
    [Test]
    public void AnEggIsHatchedAndThePetIsAtHome()
    {
        GoBySign(PetActivityType.Hatchery);
        Play.Hatch();
        var won = ComeHome();
        Assert.That((won.Things.Count(thing => thing.StartsWith("pet ")), won.Eggs), Is.EqualTo((1, 0)));
    }

    [Test]
    public void APhotoWithThePet()
    {
        GoByMenu(PetActivityType.Selfie);
        Play.TakeSelfie();
        var won = ComeHome();
        Assert.That((won.Things.Count(thing => thing.StartsWith("photo ")), won.Dust), Is.EqualTo((1, 8)));
    }
}
