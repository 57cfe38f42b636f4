/*
 * Checks that a place which is told where to note its result stores the ID of what the child made
 * there. Each case names a location, a way to make something and a way to find the ID afterwards.
 * The test puts the key into the saved state of the location, goes there, makes the thing and
 * compares the note with the real ID.
 */
using static Pelmora.Tests.Progression.Earning;

namespace Pelmora.Tests.Progression.Events;

/// <summary>Whoever sends a child to make something learns what it has made.</summary>
public sealed class MakingTests
{
    /// <summary>
    /// The IDs are given as functions because these cases are built before any game runs; the thing
    /// exists only after make.
    /// </summary>
    private static readonly TestCaseData[] Kinds =
    [
        Kind("Hatchery", game => game.Hatch(), () => Managers.PetBuilder.GetLatestUsesrPet()!.Id, "A pet"),
        Kind("FreeDrawBrowser", game => game.DrawFreely(), () => Managers.ArtOrganizer.FreeDrawPages[0].PageId, "A drawing"),
        Kind("LettersGame", game => game.SpellAndSpray(),
            () => Managers.ArtOrganizer.SpellAndSprayPages[0].PageId, "A sprayed word"),
        Kind("PetSelfie", game => game.TakeSelfie(), () => Makings.Photos().Single(), "A photo with a pet"),
        Kind("MoldMakerGame", game => game.CastWax(), () => SaveUtil.Trophies.GetTrophies().Single().Id, "A wax figure"),
        Kind("Gardening", game => game.Plant(),
            () => SaveUtil.Plants.GetPlants().Single(plant => plant.IsUserCreated).Id, "A plant"),
        Kind("PixelBrowser", game => game.ColorPixels(),
            () => Managers.ArtOrganizer.CreatedPixelPages[0].PageId, "A figure of blocks"),
    ];

    [TestCaseSource(nameof(Kinds))]
    public void WhatWasMadeIsRemembered(string location, Action<HeadlessGame> make, Func<string> made)
    {
        using var game = new HeadlessGame(640, 400);
        game.Begin();
        Settle();
        Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: true);
        // From a library, the child goes on to where it makes something.
        foreach (var store in new[] { Place, location })
            Managers.LocationManager.GetLocationStateSave(store).Set(DestinationKey.MiscSaveTo, "Gift");
        Managers.LocationManager.GoTo(location);
        make(game);
        // The note may come some time after make returns, so it is awaited before the game is left
        // to settle.
        game.Until(() => SaveUtil.Misc.DataSet.GetValue("Gift") != null);
        game.Until(() => Launch.IsIdle);
        // Not.Empty rules out a match between two empty IDs.
        Assert.That(SaveUtil.Misc.DataSet.GetValue("Gift"), Is.EqualTo(made()).And.Not.Empty);
    }

    private static TestCaseData Kind(string location, Action<HeadlessGame> make, Func<string> made, string name) =>
        new(location, make, made) { TestName = name };
}
