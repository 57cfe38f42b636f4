/*
 * Watches the default pets at home for a minute and checks that they face the camera and seldom
 * crowd each other.
 */
using System.Numerics;

namespace Pelmora.Tests.World;

public sealed class StagingTests
{
    [Test]
    public void PetsAtHomeShowTheirFacesAndKeepApart()
    {
        const int Looks = 120;
        using var game = new HeadlessGame(320, 200);
        game.Start("BookBrowser");
        game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        // The pets are built before going to the world, whose environment is then asked for them.
        Managers.PetBuilder.BuildDefaultPets();
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        var pets = WorldEnvironment.S_World_Environment!.Pets.Select(pet => pet.Node).ToList();
        Assert.That(pets, Has.Count.GreaterThan(3));

        var eye = WorldEnvironment.S_Env_Camera!.Node.Position;
        var halfHidden = 0;
        for (var i = 0; i < Looks; i++)
        {
            game.Advance(0.5f);
            // The product of a pet's direction with the line from the eye to it is negative when
            // it faces the eye. The maximum picks the pet turned furthest away.
            Assert.That(pets.Max(pet => Vector3.Dot(pet.Forward, Vector3.Normalize(pet.Position - eye))), Is.LessThan(0), "nobody shows its back");
            // A close pair counts twice, once for each pet. With four pets the limit is 120 * 4 /
            // 8 = 60 of 480 counts.
            halfHidden += pets.Count(pet => pets.Exists(other => other != pet && Staging.Gap(pet.Position, other.Position) < 1));
        }

        Assert.That(halfHidden, Is.LessThan(Looks * pets.Count / 8), "only in passing");
    }
}
