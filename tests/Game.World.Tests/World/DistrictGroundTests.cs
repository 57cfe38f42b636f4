/*
 * Starts the world in five districts and checks that a path leads from the pet's arrival point to
 * a far left and a far right point, with floor under both.
 */
using System.Numerics;
using Pelmora.Engine.Floors;
using Pelmora.Engine.Physics;

namespace Pelmora.Tests.World;

public sealed class DistrictGroundTests
{
    [TestCase("WorldMainStreet", -57, 100)]
    [TestCase("WorldClouds", -21, 85)]
    [TestCase("WorldCave", -36, 104)]
    [TestCase("WorldNeighborhood", -35, 155)]
    [TestCase("WorldSpace", -67, 46)]
    public void APetCanWalkFromWhereItArrivesToBothEndsWithGroundUnderIt(string district, float left, float right)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.Named(district)!);
        var arrival = HeadlessGame.Find("PetArrival")!.Position;

        foreach (var end in new[] { arrival with { X = left }, arrival with { X = right } })
        {
            Assert.That(FloorMap.Current.PathExists(arrival, end), $"a way to {end}");
            // The ray begins 5 above the end and is 10 long, so it finds floor down to 5 below it.
            // A miss gives null, which fails the comparison too.
            var ground = PhysicsWorld.Current.Ray(end + Vector3.UnitY * 5, -Vector3.UnitY, 10, MapLayers.Floor);
            Assert.That(ground?.Point.Y, Is.EqualTo(end.Y).Within(0.01f), $"ground at {end}");
        }
    }
}
