/*
 * Lets the random player loose in one district per case for 60 played seconds, then waits for the
 * world to settle: the camera free, the sub-scene loaded, and each character active and standing
 * in a district. When the run throws, the diary is printed before the exception goes on.
 */
namespace Pelmora.Tests.Evening;

/// <summary>
/// Each district in the hands of a child who touches everything, and is brought back whenever it has left the world.
/// </summary>
public sealed class WildWorldTests
{
    private const float Seconds = 60;

    private static IEnumerable<string> Districts => District.All.Select(district => district.Scene);

    [TestCaseSource(nameof(Districts))]
    public void TheCameraIsNeverLeftLockedAndNoPetIsLost(string scene)
    {
        // Adding up the letters' codes gives a district the same seed on each run, which
        // string.GetHashCode would not do across processes.
        var (district, seed) = (District.Named(scene)!, scene.Sum(letter => letter));
        var child = new WildChild(seed);
        using var game = new HeadlessGame(seed: seed);
        try
        {
            game.StartInWorld(district);
            for (var played = 0f; played < Seconds;)
            {
                if (!Launch.IsShowing("World"))
                    ComeBack(game, child, district);
                played += child.Play(game, 0.01f);
            }

            if (!Launch.IsShowing("World"))
                ComeBack(game, child, district);
            var world = WorldEnvironment.S_World_Environment!;
            game.Until(() => !world.CameraMovementDisabled && world.SubSceneLoaded, 20);
            foreach (var pet in world.Characters)
                game.Until(() => pet.Node.IsActive && pet.ModelObject.IsActive && world.IsInADistrict(pet.Node.Position), 20);
        }
        catch
        {
            TestContext.Out.WriteLine(game.Diary);
            throw;
        }
    }

    private static void ComeBack(HeadlessGame game, WildChild child, District district)
    {
        child.Fetch(game, "World");
        game.Until(() => Launch.IsShowing("World") && Managers.LocationManager.IsReady);
        // Keeps the landing's X and Y and takes the view depth for Z.
        game.LookAt(district.Landing with { Z = District.ViewDepth });
    }
}
