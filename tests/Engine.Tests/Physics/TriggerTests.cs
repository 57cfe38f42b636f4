/*
 * Checks when triggers report that something comes, stays or goes, with a TouchDiary as listener.
 * Triggers are judged in a step, so a change shows in the diary only after app.Step, and Read
 * empties the diary between two checks.
 */
using System.Numerics;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Tests.Physics;

public sealed class TriggerTests
{
    /// <summary>
    /// Balls of the default radius 0.5 overlap once their centres are less than 1 apart.
    /// </summary>
    private static TouchDiary Put(string name, Vector3 at, bool isTrigger)
    {
        var node = new Node(name) { Position = at };
        node.Add(new BallCollider { IsTrigger = isTrigger });
        return node.Add<TouchDiary>();
    }

    [Test]
    public void BothSidesHearWhoComesAndGoes()
    {
        using var app = new HeadlessApp();
        var seat = Put("Seat", new(0, 0, 0), isTrigger: true);
        var toy = Put("Toy", new(5, 0, 0), isTrigger: false);
        string Move(float x)
        {
            toy.Node.Position = new(x, 0, 0);
            app.Step();
            return $"{seat.Read()} {toy.Read()}";
        }

        // The lone space is the separator between two empty diaries.
        Assert.That(Move(1.1f), Is.EqualTo(" "));
        Assert.That(Move(0.9f), Is.EqualTo("+Toy +Seat"));
        Assert.That(Move(0.5f), Is.EqualTo(" "));
        // The step of entering counts as no stay, so of the two steps inside only the second does.
        Assert.That((seat.Stays, toy.Stays), Is.EqualTo((1, 1)));
        Assert.That(Move(2), Is.EqualTo("-Toy -Seat"));
    }

    [Test]
    public void ATriggerHearsAnotherOnce()
    {
        using var app = new HeadlessApp();
        var (one, other) = (Put("One", default, isTrigger: true), Put("Other", default, isTrigger: true));
        app.Step(2);
        Assert.That((one.Read(), other.Read(), one.Stays), Is.EqualTo(("+Other", "+One", 1)));
    }

    [Test]
    public void WhatIsSwitchedOffLeavesAndComesAnew()
    {
        using var app = new HeadlessApp();
        var seat = Put("Seat", default, isTrigger: true);
        var toy = Put("Toy", default, isTrigger: false);
        app.Step();
        // Drops the line about entering, so that the next check begins with the leaving.
        seat.Read();

        toy.Node.Get<BallCollider>().Enabled = false;
        app.Step();
        toy.Node.Get<BallCollider>().Enabled = true;
        app.Step();
        Assert.That(seat.Read(), Is.EqualTo("-Toy +Toy"));

        seat.Node.Get<BallCollider>().Enabled = false;
        app.Step();
        Assert.That(seat.Read(), Is.EqualTo("-Toy"));
        // Both changes fall between two steps: the seat returns, but the toy is gone before
        // anything is judged.
        seat.Node.Get<BallCollider>().Enabled = true;
        toy.Node.Destroy();
        app.Step();
        Assert.That(seat.Read(), Is.Empty, "what is destroyed has never been there");
    }

    [Test]
    public void TheColliderOfAPartSpeaksForTheBody()
    {
        using var app = new HeadlessApp();
        app.Write("Pet.xml", """
            <Node>
              <RigidBody isKinematic="true" /><TouchDiary />
              <Node name="Nose" position="0 0 1"><BallCollider isTrigger="true" /></Node>
              <Node name="Belly"><BallCollider radius="2" /></Node>
            </Node>
            """);
        var pet = app.Spawn("Pet");
        Put("Flower", new(0, 0, 5.5f), isTrigger: false);
        app.Step();
        // Nose and Belly overlap but belong to one body, which keeps them silent.
        Assert.That(pet.Get<TouchDiary>().Read(), Is.Empty, "it does not smell itself");

        // Nose now reaches to 5.5 and Flower begins at 5. The call goes to the diary beside the
        // body, not to Nose.
        pet.Position = new(0, 0, 4);
        app.Step();
        Assert.That(pet.Get<TouchDiary>().Read(), Is.EqualTo("+Flower"));
    }
}
