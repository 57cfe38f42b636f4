/*
 * Tests the pet's run along the street, both as whole visits and section by section. The visits go
 * through the hint, the jumps, the crayons, the party and the payment, often with a lower
 * TargetCrayons to be short. For single sections StandBy stops the game at full speed, and Cross
 * then moves the runner by hand over pieces spawned at TestTrack, high above the real street.
 * CatchesAll builds on Cross to try out one plan of jumps.
 */
using System.Numerics;
using Pelmora.Activities.Pet.Dash;
using Pelmora.Engine.Content;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet.Dash;

public sealed class DashTests() : Outing<PetDashLocation>("PetDash")
{
    /// <summary>Sections are tried out high above the street.</summary>
    private static readonly Vector3 TestTrack = new(0, 100, 0);

    private static DashGame Dash => Place.DashGameRef;
    private static DashPlayer Runner => Place.DashPlayer;

    [Test]
    public void AWholeVisit()
    {
        Visit();
        Play.RestThumb(0.02f, 0.3f);
        Play.Until(() => Dash.GameIsRunning);
        Assert.That(Runner.Node.FindInChildren<Character>()!.Id, Is.EqualTo(Own.Id));
        // A viewport X below 1 would be in view or already passed, so the run must start with its
        // toys still beyond the right edge.
        Assert.That(Dash.SectionContainer.FindAll<DashInteractable>()
            .Where(toy => Dash.Camera.WorldToViewport(toy.Node.Position).X < 1), Is.Empty);

        Play.Until(() => Dash.IsPaused);
        Play.Tap(0.5f, 0.5f);
        Assert.That(Dash.IsPaused, "a tap before the hint does nothing");
        Play.Until(() => Play.Sounds.Contains("PetDash_TapToJump"));
        // A hand that has gone must not hold the run for ever.
        Managers.OnboardingManager.Stop();
        var jumps = Heard("PetDash_Jump");
        Play.Touch(TouchPhase.Began, new(900, 700));
        Play.Advance(2.5f);
        Play.Touch(TouchPhase.Ended, new(900, 700));
        // The finger was down for 2.5 seconds, long enough to land and jump again if holding
        // repeated the jump.
        Assert.That(Heard("PetDash_Jump"), Is.EqualTo(jumps + 1), "holding on is one jump");
        Assert.That(Runner.CollectionCount, Is.GreaterThanOrEqualTo(2), "that jump has caught the crayon");
        var bar = Managers.DialogManager.GetDialog("PetDashDialog")!.Node.FindAll<PetDashObjective>()
            .OrderBy(slot => slot.Node.Position.X);
        Assert.That(bar.Take(2).Select(slot => slot.CrayonFill.Color), Is.EqualTo(Runner.CollectionColors.Take(2)));

        // Ends with the round, and the limit of 200 taps keeps a round that cannot be won from
        // hanging the test.
        for (var taps = 0; Dash.GameIsRunning && taps < 200; taps++)
        {
            Play.Tap(0.5f, 0.5f);
            Play.Advance(0.4f);
        }

        Assert.That((Heard("PetDash_Tip"), Heard("PetDash_NextRound")), Is.EqualTo((1, 0)));
        Play.Until(() => Dash.GameIsRunning);
        Assert.That((string.Join(' ', Completed), string.Join(' ', Dust), Heard("PetDash_NextRound")),
            Is.EqualTo(("PetDash", "15", 1)));
        Play.Advance(8);
        Assert.That((Dash.IsPaused, Runner.CurrentSpeed), Is.EqualTo((false, 14f)));
        // Sections already passed have to be removed, or the container would keep growing with the
        // run.
        Assert.That(Dash.SectionContainer.Children, Has.Count.LessThan(5));
        Leave();
        Assert.That(Dust, Has.Count.EqualTo(1));
    }

    [TestCase("", TestName = "A child without a pet who never jumps still wins")]
    [TestCase("CompanionComet", TestName = "So does one who brings a companion")]
    public void NeverJumping(string petId)
    {
        Managers.PetBuilder.BuildDefaultPets();
        // Keeps only the pet with the given id, so the runner's character can be compared with
        // that same id at the end.
        Managers.PetBuilder.PetsList.RemoveAll(pet => pet.Id != petId);
        Visit((DestinationKey.PetId, petId));
        Dash.TargetCrayons = 5;
        Managers.OnboardingManager.CompleteStep("Tap");
        Play.Until(() => Completed.Count > 0, seconds: 120);
        Assert.That(Runner.AnimatorRef.Node.FindInParents<Character>()!.Id, Is.EqualTo(petId));
    }

    [Test]
    public void WhoLeavesBeforeThePartyIsPaidOnce()
    {
        Visit();
        Dash.TargetCrayons = 2;
        Managers.OnboardingManager.CompleteStep("Tap");
        // Stops at the moment when the last crayon is caught, before the party. Waiting on after
        // leaving shows that the payment does not come a second time.
        Play.Until(() => Runner.CollectionCount == 2, seconds: 120);
        Leave();
        Play.Advance(5);
        Assert.That((string.Join(' ', Completed), string.Join(' ', Dust)), Is.EqualTo(("PetDash", "15")));
    }

    [Test]
    public void AllCrayonsOfEachSectionCanBeCaughtInOneRun()
    {
        StandBy();
        // Twelve places, from -14 to 8 in steps of 2.
        float[] places = [.. Enumerable.Range(-7, 12).Select(step => step * 2f)];
        // One plan without a jump, 12 with one, and 28 with two that lie at least 10 apart, which
        // makes 41. A section passes as soon as one plan catches everything, and those without
        // such a plan are listed by name.
        float[][] plans =
        [
            [], .. places.Select(x => new[] { x }),
            .. places.SelectMany(x => places.Where(y => y > x + 8).Select(y => new[] { x, y })),
        ];
        Assert.That(Dash.SectionPrefabs.Where(section => !plans.Any(jumps => CatchesAll(section, jumps)))
            .Select(section => section.Name), Is.Empty);
    }

    [Test]
    public void ThingsInTheWayBreakFromTheLeftOnlyAndHoldNobodyUp()
    {
        StandBy();
        var section = Assets.Current.Find<Template>("DashSectionFirstCrate")!.Spawn(at: TestTrack);
        var (crate, cone) = (section.FindInChildren<DashCrate>()!, section.FindInChildren<DashDestructable>()!);
        // A blow straight up must leave the crate whole. The crossing that follows comes from the
        // left and has to break it.
        crate.Collide(Vector3.UnitY);
        Assert.That(crate.CrateGeometry.IsActive);
        Cross([]);
        Play.Step(2);
        Assert.That((crate.CrateGeometry.IsActive, Heard("PetDash_Bonk")), Is.EqualTo((false, 1)));
        // The cone must fly off faster than the runner, or it would be in the way again.
        Assert.That(cone.Node.FindInChildren<RigidBody>()!.Velocity.X, Is.GreaterThan(Runner.Speed));
    }

    [Test]
    public void ACrateThatFallsOnTheWinnerBursts()
    {
        Visit();
        Dash.TargetCrayons = 1;
        Managers.OnboardingManager.CompleteStep("Tap");
        Play.Until(() => Completed.Count > 0 && !Dash.GameIsRunning, seconds: 120);
        var crate = Assets.Current.Find<Template>("DashCrateToy")!.Spawn(at: Runner.Node.Position + new Vector3(1, 6, 0));
        Play.Advance(1);
        Assert.That(crate.Get<DashCrate>().CrateGeometry.IsActive, Is.False);
    }

    /// <summary>
    /// Moves the runner from -16 to 16 by calling the physics directly, without the game's own
    /// clock. A jump is due once its X is reached, but waits until the runner is on the ground, so
    /// a plan whose second place comes too early jumps late and loses nothing.
    /// </summary>
    private static void Cross(float[] jumps)
    {
        Runner.Node.Position = TestTrack + new Vector3(-16, 0.5f, 0);
        Runner.SendToFloor();
        var ahead = new Queue<float>(jumps);
        while (Runner.Node.Position.X < 16)
        {
            if (ahead.TryPeek(out var x) && Runner.Node.Position.X >= x && Runner.IsOnGround)
            {
                ahead.Dequeue();
                Runner.Jump();
            }

            Runner.UpdatePhysics(doneWithGame: false);
        }
    }

    /// <summary>
    /// Variants of a sound are counted together, since what follows the first hyphen is cut off:
    /// "PetDash_Jump-2" counts as "PetDash_Jump".
    /// </summary>
    private int Heard(string name) => Play.Sounds.Count(sound => sound.Split('-')[0] == name);

    /// <summary>The runner is at full speed, and left to the test.</summary>
    private void StandBy()
    {
        Visit();
        // The speed must be reached before the stop, as the sections are to be judged at full
        // speed.
        Play.Until(() => Runner.CurrentSpeed >= Runner.Speed);
        Dash.Stop();
    }

    private bool CatchesAll(Template template, float[] jumps)
    {
        // The plain street behind the section gives a late jump somewhere to land. It begins 31.44
        // further on, and the runner is followed up to 45.
        Node[] street =
        [
            template.Spawn(at: TestTrack),
            Assets.Current.Find<Template>("DashStreet")!.Spawn(at: TestTrack + new Vector3(31.44f, 0, 0)),
        ];
        // Counted before the run, so that crayons caught on the way cannot lower the number.
        var crayons = street[0].FindAll<DashStar>().Count;
        // The result is compared with the crayons of this section alone, so each plan has to start
        // its collection anew.
        Runner.StartGame();
        Cross(jumps);
        while (!Runner.IsOnGround && Runner.Node.Position.X < 45)
            Runner.UpdatePhysics(doneWithGame: false);
        // A plan may miss crayons, but falling through the ground is an error of the section and
        // fails at once.
        Assert.That(Runner.Node.Position.Y, Is.GreaterThan(TestTrack.Y - 0.01f), $"{template.Name} has let the runner fall");
        // The next plan spawns at the same place, so the pieces must go, with a step to let that
        // take effect.
        Array.ForEach(street, section => section.Destroy());
        Play.Step();
        return Runner.CollectionCount == crayons;
    }
}
