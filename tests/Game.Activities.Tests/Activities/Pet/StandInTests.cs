/*
 * Sends three activities the id of a pet that is not in the list. With Own still there, Own's id
 * must come back as the pet to focus; with an empty list the unknown id itself returns. Neither
 * visit pays dust.
 */
using Pelmora.Activities.Pet;

namespace Pelmora.Tests.Activities.Pet;

[TestFixture("PetFeed")]
[TestFixture("PetWash")]
[TestFixture("PetDance")]
public sealed class StandInTests(string location) : Outing<PetActivityLocation>(location)
{
    [TestCase(false, TestName = "Another pet stands in for one that is gone, and is the one to come home")]
    [TestCase(true, TestName = "Without any pet the visit begins and ends all the same")]
    public void UnknownPet(bool hasNone)
    {
        if (hasNone)
            Managers.PetBuilder.PetsList.Clear();
        Visit((DestinationKey.PetId, "Gone"));
        Play.Advance(15);
        Assert.That(GoBack(), Is.EqualTo(hasNone ? "Gone" : Own.Id));
        Assert.That(Dust, Is.Empty);
    }
}
