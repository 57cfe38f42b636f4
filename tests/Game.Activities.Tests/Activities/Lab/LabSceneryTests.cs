/*
 * Opens a location of the lab, taps a thing that only decorates it and listens for the answer.
 * Each case names the location, the node to tap and the beginning of the sound expected.
 */
namespace Pelmora.Tests.Activities.Lab;

/// <summary>What looks as if it could be touched, and is no part of the game.</summary>
public sealed class LabSceneryTests
{
    [TestCase("ColorPopGame", "Pump1", "Lab_Tap", TestName = "A pump beside the machine for colours hops")]
    [TestCase("ColorPopGame", "Collector/Front", "Lab_Tap", TestName = "So does the machine")]
    [TestCase("MoldMakerGame", "Kettle", "Lab_Tap", TestName = "So does the kettle beside the wax")]
    [TestCase("MoldMakerGame", "Friends", "Lab_Tap", TestName = "So do the drops with faces")]
    [TestCase("CrayonSortGame", "RedVat", "Lab_Tap", TestName = "So does a pot of paint above the belt")]
    [TestCase("MoldGallery", "Shadow", "MoldGallery_Empty", TestName = "A free place in the museum of wax says what belongs there")]
    public void ATouchIsAnswered(string location, string thing, string sound)
    {
        using var game = new HeadlessGame(640, 400);
        game.Start(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        // Eight seconds let the location settle before the tap.
        game.Advance(8);
        // Sounds up to here are skipped below, so one that played on arrival cannot pass for the
        // answer to the tap.
        var before = game.Sounds.Count();
        game.Tap(thing);
        game.Advance(0.5f);
        Assert.That(game.Sounds.Skip(before), Has.Some.StartsWith(sound));
    }
}
