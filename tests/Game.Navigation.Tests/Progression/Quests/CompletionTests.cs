/*
 * Launches an activity in a headless game, stays a while, leaves it, and compares the completion
 * signals that were sent with the expected ones. Two listeners collect them: one takes the
 * activity's name, the other the name together with a detail such as the page. The game starts and
 * ends at Elsewhere, since leaving is part of what is tested.
 */
using Pelmora.Coloring;
using Pelmora.GardenAr.Garden;
using static Pelmora.Tests.Progression.Quests.Questing;
using Type = Pelmora.Navigation.Launching.ActivityLauncherType;

namespace Pelmora.Tests.Progression.Quests;

/// <summary>Quests and events wait for the names by which activities say that they are done. The games that have to be won say theirs in their own tests.</summary>
public sealed class CompletionTests
{
    private const float LongEnough = 16;

    /// <summary>
    /// The last value is name and detail with a space between, so "FreeDraw " with its trailing
    /// space expects a signal whose detail is empty.
    /// </summary>
    [TestCase(Type.Coloring, "MoonNap", "Coloring", "Coloring MoonNap")]
    [TestCase(Type.GlowColoring, "FireflyJar", "GlowColoring", "GlowColoring FireflyJar")]
    [TestCase(Type.FreeDrawColoring, "fd_1", "FreeDraw", "FreeDraw ")]
    [TestCase(Type.FreeDrawGlowColoring, "fd_1", "FreeDrawGlow", "FreeDrawGlow ")]
    [TestCase(Type.PixelColoring, "Pixel_Unicorn", "PixelColoring", "PixelColoring Pixel_Unicorn")]
    [TestCase(Type.Tracing, "TraceFlower", "Tracing", "Tracing TraceFlower")]
    [TestCase(Type.Gardening, "", "Gardening", "")]
    [TestCase(Type.IceCream, "", "IceCreamGame", "")]
    [TestCase(Type.CodeToTarget, "", "RoboLogicGame", "")]
    [TestCase(Type.SimonDance, "", "SimonDanceGame", "")]
    [TestCase(Type.PetDressUp, "", "PetDressUp", "")]
    [TestCase(Type.PetWash, "", "PetWash", "")]
    public void AnActivityThatIsLeftAfterAWhileIsDone(Type activity, string page, string name, string withPage)
    {
        using var game = new HeadlessGame(320, 200);
        game.Start(Elsewhere);
        game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        FirstDay.Hatch(1);
        List<string> completed = [], withPages = [];
        // The listeners have to be in place before the launch, or a signal sent early would be
        // missed.
        Signal.AddListener(SignalType.ActivityComplete, completed.Add);
        Signal.AddListener(SignalType.SpecificActivityComplete, (done, detail) => withPages.Add($"{done} {detail}"));

        var pet = Managers.PetBuilder.PetsList.Find(pet => !PetBuilder.IsCompanionPet(pet.Id))!.Id;
        Managers.ActivityLauncher.LaunchActivity(new(activity) { ContentID = page, CharacterId = pet });
        game.Until(() => !Launch.IsShowing(Elsewhere) && Launch.IsIdle);
        game.Advance(LongEnough);
        if (activity == Type.Tracing)
            Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.CompleteTracing();
        // In other activities the location is null here and the step is skipped.
        Managers.LocationManager.GetCurrentLocation<GardeningLocation>()?.FinishPlant();
        game.GoTo(Elsewhere);
        // Joining the lists also catches repeats: a name sent twice reads "Coloring, Coloring" and
        // fails.
        Assert.That((string.Join(", ", completed), string.Join(", ", withPages)), Is.EqualTo((name, withPage)));
    }
}
