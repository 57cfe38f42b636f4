namespace Pelmora.Tests.Evening;

/// <summary>
/// All quests from the first to the last, as a child plays them: through their dialogs, and through each sticker in the book.
/// </summary>
public sealed class QuestLifeTests
{
    private static readonly string[] InOrder =
    [
        "FTUE", "ButterflyGarden", "BirthdayParty", "RobotRescue", "Glimmerfoal2023", "CloudConcert",
        "SecretTreasure", "ArtShow", "Picnic",
        "LostLetters", "MoonFlight", "DinoMuseum", "FashionShow", "SeaVisit", "BrightNight", "GreatRace", "TeaShop",
        "BalloonTrip", "PizzaRiddle",
        "PajamaParty", "CastleDay",
    ];

    private static QuestManager Quests => Managers.QuestManager;
    private static QuestsRecord Record => SaveUtil.Quests;
    private static QuestDialog? Dialog => Managers.DialogManager.GetActiveDialog<QuestDialog>(Quests.Quest?.Name + "QuestDialog");

    [Test]
    public void AChildLivesThroughAllQuestsDayByDay()
    {
        using var game = new HeadlessGame(640, 400) { OffersQuests = true };
        var day = new DateTime(2026, 11, 1, 10, 0, 0);
        game.App.Clock.SetUtc(day);
        game.Start("PetsMap");
        game.Until(() => Launch.IsShowing("PetsMap") && Launch.IsIdle);
        FirstDay.Skip();
        FirstDay.Hatch(1);

        var days = new List<string>();
        while (Record.CompletedQuestIDs.Count < InOrder.Length)
        {
            var doneBefore = Record.CompletedTaskIDs.Count;
            GoTo(game, "World");
            var quest = Quests.Quest!.Id;
            while (TryBeginTask(game) is { } task)
            {
                Do(game, task);
                if (!Launch.IsShowing("World"))
                    GoTo(game, "World");
            }

            Assert.That(Record.CompletedTaskIDs, Has.Count.GreaterThan(doneBefore), () => $"{quest} does not go on");
            days.Add($"{quest} {Record.CompletedTaskIDs.Count - doneBefore}");
            GoTo(game, "PetsMap");
            game.App.Clock.SetUtc(day = day.AddDays(1));
        }

        Assert.That(days.Distinct(), Is.EqualTo(InOrder.Select(quest => quest == "FTUE" ? "FTUE 3" : $"{quest} 1")));
        Assert.That(Record.CompletedQuestIDs, Is.EqualTo(InOrder));
    }

    /// <summary>
    /// Listens to the dialog and follows it. Gives nothing when there is no more for today, or the sticker is in the book.
    /// </summary>
    private static QuestData? TryBeginTask(HeadlessGame game)
    {
        game.Until(() => Dialog is { BackButton.LocalScale.X: 1 } || Launch.IsShowing("QuestScene"), seconds: 90);
        if (Launch.IsShowing("QuestScene"))
        {
            game.Until(() => Record.AwardedStickers.Count == 0);
            return null;
        }

        var (dialog, task) = (Dialog!, Quests.GetCurrentTask());
        if (dialog.PlayButton.LocalScale.X == 0)
        {
            game.Tap(dialog.BackButton);
            game.Until(() => Dialog == null);
            return null;
        }

        EmptyMeter();
        game.Tap(dialog.PlayButton);
        game.Advance(1);
        if (Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog") is { } picker)
        {
            game.Until(() => !picker.IsEntering);
            game.Advance(1);
            game.Tap(0.5f, 0.5f);
        }

        var place = task!.Destination.LocationName;
        game.Until(() => Dialog == null && Launch.IsIdle && (Launch.IsShowing(place) || WorldEnvironment.SceneLoaded(place)));
        game.Advance(2.5f);
        return task;
    }

    private static void Do(HeadlessGame game, QuestData task)
    {
        if (task.Type == QuestType.FindObjects)
        {
            foreach (var place in task.SeekPositions.Take(task.SeekObjectNeeded))
                Find(game, Quests.FindPosition(place)!);
            game.Advance(3);
        }
        else
        {
            game.DoTask(task, leave: () => GoTo(game, "PetsMap"));
        }

        Assert.That(task.IsDone(Quests.Quest!.Id), task.TaskId);
    }

    private static void Find(HeadlessGame game, QuestWorldPosition place)
    {
        var at = place.Node.Position;
        game.LookAt(at with { Y = WorldEnvironment.S_World_Environment!.EnvCam.Node.Position.Y, Z = District.ViewDepth });
        game.Until(() => place.Collider!.Enabled);
        // Also through a pet that stands before it.
        game.Tap(place.Node.FindNode("Object")!);
        game.Advance(1);
        Assert.That(place.Collider!.Enabled, Is.False, $"{place.ID} cannot be touched");
    }

    /// <summary>No chest comes between the child and its quest.</summary>
    private static void EmptyMeter()
    {
        FirstDay.TakePrizes();
        Managers.RewardManager.Run(Managers.RewardManager.RefreshSaveData(refreshFill: true));
    }

    private static void GoTo(HeadlessGame game, string location)
    {
        Managers.LocationManager.GoTo(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
    }
}
