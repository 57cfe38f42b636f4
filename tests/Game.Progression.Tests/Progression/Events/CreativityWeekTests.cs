/*
 * Checks the creativity week, in which an easel shows one activity a day and a tap on its picture
 * leads there. Begin starts a game with a pet and visits the map, Open taps the sign, and the
 * tests read the easel through Studio and Shown. The dialogs and the world are reached through
 * static members, so they belong to the game that is running.
 */
using System.Globalization;
using System.Numerics;

namespace Pelmora.Tests.Progression.Events;

public sealed class CreativityWeekTests
{
    /// <summary>
    /// The easel's dialog comes first and its sign second; the tests rely on that order.
    /// </summary>
    private static readonly string[] Both = ["CreativityWeekDialog", "CreativityWeekCalloutDialog"];

    private static CreativityWeekDialog? Studio => Managers.DialogManager.GetActiveDialog<CreativityWeekDialog>(Both[0]);
    /// <summary>
    /// Lists each day whose picture is on, so two at once would show as two names, and none gives
    /// an empty text.
    /// </summary>
    private static string Shown => string.Join(' ', Studio!.Days.Where(day => day.Image.IsSwitchedOn).Select(day => day.ID));

    /// <summary>On each day the child plays what the easel shows.</summary>
    [Test]
    public void EachDayOfTheWeekLeadsToSomethingElse()
    {
        using var game = Begin("2027-02-15T10:00");
        (string Day, string Voice, string Location)[] week =
        [
            ("Pizza", "Creativity_Week_Cosmic_Pizza", "CosmicPizza"), ("DanceOff", "Creativity_Week_Dance_Off", "SimonDanceGame"),
            ("Planet", "Creativity_Week_Planet_Craftable", "Crafting"),
            ("LineArt", "Creativity_Week_Line_Art", "FreeDrawBrowser"),
            ("ColoringPage", "Creativity_Week_Coloring_Pages", "BookBrowser"), ("Music", "Creativity_Week_Music_Mix_Up", "World"),
            ("ColorCamera", "Creativity_Week_Color_Camera", "CreateAPage"),
        ];
        foreach (var (i, (day, voice, location)) in week.Index())
        {
            // The week begins on 15 February, so i runs from 0 to 6 and the last day is the 21st.
            Visit(game, new(2027, 2, 15 + i, 10, 0, 0));
            Open(game);
            game.Until(() => game.Sounds.Contains(voice));
            Assert.That((Shown, Studio!.DayText.Content), Is.EqualTo((day, (i + 1).ToString(CultureInfo.InvariantCulture))));

            game.Tap($"{day}/Picture");
            game.Advance(1.5f);
            // Only some of the activities ask for a pet; for the others there is no dialog and
            // nothing is chosen.
            Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog")?.OnPetSelected(
                Managers.PetBuilder.PetsList[0].Id);
            game.Reach(location);
            Assert.That(Studio, Is.Null, day);
        }

        Assert.That(SaveUtil.Events.EarnedRewardIDs, Is.Empty, "to make something is the prize");
    }

    /// <summary>
    /// The three moments lie a minute before the week, a minute into it and in its last minute.
    /// </summary>
    [TestCase("2027-02-14T23:59", "", "")]
    [TestCase("2027-02-15T00:01", "Pizza", "1")]
    [TestCase("2027-02-21T23:59", "ColorCamera", "7")]
    public void TheEaselKeepsToTheCalendar(string now, string shown, string number)
    {
        using var game = Begin(now);
        // The dialog is shown directly, without the sign, so that the easel can be seen on a day
        // outside the week too.
        Managers.DialogManager.ShowAsync(Both[0], "ForegroundDialog");
        game.Advance(1);
        Assert.That((Shown, Studio!.DayText.Content), Is.EqualTo((shown, number)));

        game.Tap("CreativityWeekDialog/Back");
        game.Until(() => Studio == null && Launch.IsIdle && !Managers.DialogManager.IsMoving);
    }

    [Test]
    public void MusicIsMadeInTheCloudsAndWhoeverIsThereOnlyHasToLook()
    {
        using var game = Begin("2027-02-20T10:00");
        // The child has left the world by a sign, and would come back to that.
        (WorldEnvironment.S_ReturnActivity, WorldEnvironment.S_ReturnActivityID) = (PetActivityType.Hatchery, "Hatchery");
        Open(game);
        game.Tap("Music/Picture");
        game.Reach("World");
        // The height of 62 shows that the easel's target has won over the place to return to.
        Assert.That((Studio, World.CameraPosition.Y), Is.EqualTo((default(CreativityWeekDialog), 62)));

        // Moves the child far along at the same height, so that a change of X can only come from
        // the easel.
        World.SetCameraPosition(new Vector3(60, 62, -15));
        var arrivals = 0;
        // Listens only from here on, after the first arrival. It must stay at 0, as the camera
        // moves within the world and no location is entered again.
        Signal.AddListener(SignalType.LocationEnterFinishing, (string _, string _) => arrivals++);
        Open(game);
        game.Tap("Music/Picture");
        game.Until(() => Studio == null && Launch.IsIdle && !Managers.DialogManager.IsMoving);
        game.Advance(2);
        Assert.That((World.CameraPosition.X, arrivals), Is.EqualTo((20.7f, 0)));
    }

    [Test]
    public void WhatCannotBeReachedChangesNothingAndASceneBelowTakesTheStudioAway()
    {
        using var game = Begin("2027-02-16T10:00");
        Open(game);
        game.Tap("DanceOff/Picture");
        game.Until(() => Managers.DialogManager.IsActiveUI("PetSelectionDialog"));
        // Closing the choice of a pet calls the journey off; the easel and the sign must stay and
        // answer to another tap.
        Managers.DialogManager.Remove("PetSelectionDialog");
        game.Advance(1);
        Assert.That(Both.Select(Managers.DialogManager.IsActiveUI), Is.All.True, "no pet was chosen");
        game.Tap("DanceOff/Picture");
        game.Until(() => Managers.DialogManager.IsActiveUI("PetSelectionDialog"));
        Managers.DialogManager.Remove("PetSelectionDialog");

        Managers.LocationManager.GoTo("LabMap");
        game.Reach("LabMap");
        // After the change of map the easel is gone, while the new map has a sign of its own.
        Assert.That(Both.Select(Managers.DialogManager.IsActiveUI), Is.EqualTo([false, true]));
    }

    /// <summary>
    /// May be used only once the world has been entered.
    /// </summary>
    private static WorldEnvironment World => WorldEnvironment.S_World_Environment!;

    private static HeadlessGame Begin(string now)
    {
        var game = new HeadlessGame(640, 400);
        var start = DateTime.Parse(now, CultureInfo.InvariantCulture);
        game.App.Clock.SetUtc(start);
        game.Start(Earning.Place);
        game.Reach(Earning.Place);
        FirstDay.Skip();
        // The activities that need a pet take the first in the list, so there has to be one.
        Managers.PetBuilder.AddUserPet(PetBuilder.GenerateDefaultPet(), save: true);
        Visit(game, start);
        return game;
    }

    private static void Visit(HeadlessGame game, DateTime now)
    {
        game.App.Clock.SetUtc(now);
        // Goes to the same map each time, even if the child is already there.
        Managers.LocationManager.GoTo("ColoringMap");
        game.Reach("ColoringMap");
        Managers.DialogManager.Remove("LocalNotificationPermissionDialog");
        game.Advance(1);
    }

    private static void Open(HeadlessGame game)
    {
        game.Tap("CreativityWeekCalloutDialog/Pebble/Picture");
        game.Until(() => Studio != null);
        // Gives the easel time to settle before its picture is tapped.
        game.Advance(1.5f);
    }
}
