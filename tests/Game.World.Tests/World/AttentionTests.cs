/*
 * Checks that things which want the child's attention in the world come one at a time. One test
 * prepares several that come by themselves, notes for 3600 frames what Seen reports, and compares
 * the order. The others tap on two things in quick succession, or on a button while the camera
 * flies, and look at what opens. Those start from BeginInStreet, which puts the camera at a known
 * place with an event's callout showing.
 */
namespace Pelmora.Tests.World;

public sealed class AttentionTests
{
    /// <summary>
    /// All that the tapped things can open, so that a second one opening beside the expected one is
    /// noticed.
    /// </summary>
    private static readonly string[] Openable = ["BookBrowser", "CanvasSelectionDialog", "NewsDialog", "LockerRockerDialog"];

    /// <summary>
    /// The first text lists what is prepared, the second what may appear, in order. In "pet, news,
    /// question" the last two have to stay away for the whole time.
    /// </summary>
    [TestCase("pet, quest, news, question", "pet, quest")]
    [TestCase("pet, news, question", "pet")]
    [TestCase("prize, quest, news, question", "prize, quest")]
    [TestCase("pet, prize", "pet, prize")]
    [TestCase("dust, news", "prize")]
    [TestCase("errand, news, question", "")]
    [TestCase("news, question", "news")]
    [TestCase("question", "question")]
    public void WhatComesUpByItselfTakesTurns(string waiting, string seen)
    {
        var wants = waiting.Split(", ");
        using var game = new HeadlessGame(640, 400) { OffersQuests = wants.Contains("quest") };
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(1);
        FirstDay.TakePrizes();
        if (wants.Contains("news"))
            Managers.Game.InitSession(force: true);
        // The question is wanted with a count of 3 and has to stay away with 1.
        Managers.SaveManager.DeviceSave.SessionCount = wants.Contains("question") ? 3 : 1;
        if (wants.Contains("pet"))
            (Habitat_Environment.S_TargetPetId, Habitat_Environment.S_NewPet) = (Managers.PetBuilder.GetUserPetIds()[^1], true);
        if (wants.Contains("errand"))
            WorldEnvironment.BeginAt(new(15, 5, -15));
        // Dust and prize fill the same meter and differ in how long it may work before the world
        // opens: 0.5 or 1.8 seconds. Dust is recognized only as the first word.
        if (wants[0] == "dust" || wants.Contains("prize"))
        {
            Managers.RewardManager.AddCreativityDust(CreativityRewardSize.Fill);
            game.Advance(wants[0] == "dust" ? 0.5f : 1.8f);
        }

        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World"));
        // The empty first entry gives the loop something to compare with, before anything has
        // come.
        List<string> came = [""];
        for (var frame = 0; frame < 60 * 60; frame++)
        {
            // Two things at once become one entry such as "pet over quest", which no case expects,
            // so an overlap fails the test.
            var now = string.Join(" over ", Seen());
            if (now != came[^1])
                came.Add(now);
            // The chest is opened, and what was in it put away.
            if (now == "prize" && frame % 60 == 0)
                game.Tap(0.5f, 0.45f);
            game.Step();
        }

        // Gaps are noted as empty entries and dropped here. Something that goes and comes back is
        // therefore listed twice.
        Assert.That(string.Join(", ", came.Where(one => one.Length > 0)), Is.EqualTo(seen));
    }

    /// <summary>Small hands tap here and there, and get what they have tapped first.</summary>
    [TestCase("ColoringBooksSign/Head", "Canvas_Easel1/Picture", "BookBrowser")]
    [TestCase("Canvas_Easel1/Picture", "NewsSign/Board", "CanvasSelectionDialog")]
    [TestCase("NewsSign/Board", "ColoringBooksSign/Head", "NewsDialog")]
    [TestCase("ColoringBooksSign/Head", "NewsSign/Board", "BookBrowser")]
    [TestCase("LockerRockerCalloutDialog/Pebble/Picture", "ColoringBooksSign/Head", "LockerRockerDialog")]
    [TestCase("ColoringBooksSign/Head", "LockerRockerCalloutDialog/Pebble/Picture", "BookBrowser")]
    public void WhatATapOpensComesAlone(string first, string second, string opened)
    {
        using var game = BeginInStreet();
        game.Tap(first);
        game.Advance(0.3f);
        game.Tap(second);
        game.Advance(6);
        // Compares the whole list, so the test fails if the second tap opened something as well.
        Assert.That(Openable.Where(Launch.IsShowing), Is.EqualTo([opened]));
    }

    [TestCase("CallPet", "PetSelectionDialog")]
    [TestCase("LockerRockerCalloutDialog/Pebble/Picture", "LockerRockerDialog")]
    public void WhatAButtonOpensDuringAFlightComesAfterIt(string button, string opened)
    {
        using var game = BeginInStreet();
        var world = WorldEnvironment.S_World_Environment!;
        // The flight goes straight up from the street, from height 5 to 26 at the same x of 19.
        world.PanCamera(new(19, 26, District.ViewDepth), 1.5f, restartZoomHold: false, remember: false);
        game.Until(() => world.IsFlying, 5);
        game.Tap(button);
        game.Until(() => Launch.IsShowing(opened), 10);
        // The camera is in the clouds when the dialog shows, so the tap has neither stopped the
        // flight nor turned it back.
        Assert.That(world.DistrictAt(world.CameraPosition), Is.EqualTo(District.Clouds));
    }

    /// <summary>On a day of an event, whose callout stands in the corner.</summary>
    private static HeadlessGame BeginInStreet()
    {
        var game = new HeadlessGame(1280, 540);
        game.App.Clock.SetUtc(new(2027, 4, 14, 10, 0, 0, DateTimeKind.Utc));
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsIdle);
        FirstDay.Skip();
        // Set before GoTo, so that the world already finds it when it opens.
        WorldEnvironment.CameraLocation = new(19, 5, District.ViewDepth);
        Managers.LocationManager.GoTo("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        game.Advance(3);
        return game;
    }

    /// <summary>
    /// The order of the checks is the order of names in a joined entry, whatever came up first.
    /// </summary>
    private static IEnumerable<string> Seen()
    {
        if (Habitat_Environment.S_NewPet)
            yield return "pet";
        foreach (var (dialog, name) in new[]
                 {
                     ("RewardDialog", "prize"), ("FTUEQuestDialog", "quest"), ("NewsDialog", "news"),
                     ("LocalNotificationPermissionDialog", "question"),
                 })
        {
            if (Managers.DialogManager.IsActiveUI(dialog))
                yield return name;
        }
    }
}
