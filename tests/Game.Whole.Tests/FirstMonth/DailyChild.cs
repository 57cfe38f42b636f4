/*
 * Plays one day in a headless game that gets its data folder, clock and seed from the caller. Play
 * visits the studio while an event is active and follows quest tasks while none is, then makes
 * something or plays a game, then opens a chest. Whatever it sets out to do ends in Rest, which
 * calls IsHome over and over until the world is quiet. Diary, News and Prizes fill up on the way,
 * for the caller to read. After Play the caller picks Close or CopyAsKilled, and disposes the
 * child last.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Scenes;
using Activity = Pelmora.Navigation.Launching.ActivityLauncherType;

namespace Pelmora.Tests.FirstMonth;

/// <summary>Does what its quest or the event asks for, makes something or plays a game, and takes all that it is given.</summary>
internal sealed class DailyChild : IDisposable
{
    private const float SecondsThatCount = 16;
    private const float LongestStory = 100;

    private static readonly (Activity Place, Action<HeadlessGame> Make)[] Makings =
    [
        (Activity.ColoringBooks, game => game.ColorPage()),
        (Activity.Gardening, game => game.Plant()),
        (Activity.FreeDrawBrowser, game => game.DrawFreely()),
        (Activity.Hatchery, game => game.Hatch()),
        (Activity.MoldMaker, game => game.CastWax()),
        (Activity.PixelBrowser, game => game.ColorPixels()),
        (Activity.PetSelfie, game => game.TakeSelfie()),
    ];

    private static readonly Activity[] Games =
    [
        Activity.PetFeed, Activity.PetDance, Activity.IceCream, Activity.PetWash, Activity.SimonDance, Activity.ColorPop,
    ];

    private readonly HeadlessGame _game;
    private readonly int _day;

    /// <summary>Opens the game, up to the title.</summary>
    public DailyChild(string dataFolder, DateTime now, int day)
    {
        _day = day;
        _game = new(320, 200, dataFolder, seed: day) { OffersQuests = true, ShowsTutorials = true };
        // The clock has to be set before Start, so that the game already wakes on the given day.
        _game.App.Clock.SetUtc(now);
        _game.Start();
        _game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
        // Listens only from the title screen on, so a reward earned while the game starts does not
        // count as a prize of the day.
        Signal.AddListener(SignalType.RewardEarned, kind => Prizes.Add($"{kind}"));
    }

    /// <summary>What it did, for whoever has to find out how something broke.</summary>
    public List<string> Diary { get; } = [];

    /// <summary>Quests' tasks, news and days of an event that it has not seen before.</summary>
    public List<string> News { get; } = [];
    public List<string> Prizes { get; } = [];

    private static DialogManager Dialogs => Managers.DialogManager;
    private static QuestManager Quests => Managers.QuestManager;
    private static QuestDialog? Quest => Dialogs.GetActiveDialog<QuestDialog>(Quests.Quest?.Name + "QuestDialog");
    private static string PetId => Managers.PetBuilder.PetsList[^1].Id;

    public void Play()
    {
        // Taken before the first tap, since the last line of Play subtracts it from the evening's
        // list to find what was first viewed today.
        var seen = Managers.NewsManager.GetViewedNewsList();
        _game.Tap("Play");
        _game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        Rest();
        if (Managers.EventManager.HasActiveEvent)
            VisitStudio();
        // Asks for the current task anew after each round, so several tasks may be done in one
        // day. It ends when no task is left or an event begins; a task that comes back is caught
        // by the assertion in FollowQuest.
        while (Quests.GetCurrentTask() is { } task && !Managers.EventManager.HasActiveEvent)
            FollowQuest(task);

        // Even days make and odd days play, each going round its own list. Day 12 takes
        // Makings[6], the last, and day 14 begins again at Makings[0]; day 11 takes Games[5] and
        // day 13 Games[0].
        if (_day % 2 == 0)
            MakeSomething(Makings[_day / 2 % Makings.Length]);
        else
            PlayGame(Games[_day / 2 % Games.Length]);
        OpenChest();
        News.AddRange(Managers.NewsManager.GetViewedNewsList().Except(seen).Select(item => item.ID));
    }

    /// <summary>Leaves the game as it should be left.</summary>
    public void Close()
    {
        Lifecycle.Current.Close();
        _game.Until(() => Lifecycle.Current.HasEnded);
    }

    /// <inheritdoc cref="HeadlessGame.CopyAsKilled"/>
    public string CopyAsKilled() => _game.CopyAsKilled();

    public void Dispose() => _game.Dispose();

    private void MakeSomething((Activity Place, Action<HeadlessGame> Make) making)
    {
        SetOut(making.Place);
        making.Make(_game);
        Rest();
    }

    private void PlayGame(Activity place)
    {
        SetOut(place);
        // Without this wait the seconds below would start to run while the world is still showing,
        // and not in the game that was launched.
        _game.Until(() => !Launch.IsShowing("World") && Launch.IsIdle);
        _game.Advance(SecondsThatCount);
        Rest();
    }

    private void SetOut(Activity place)
    {
        Diary.Add($"{place}");
        Managers.ActivityLauncher.LaunchActivity(new(place) { CharacterId = PetId, IsWorldLaunch = true });
    }

    private void FollowQuest(QuestData task)
    {
        News.Add($"{Quests.Quest!.Id} {task.TaskId}");
        Diary.Add(News[^1]);
        // News holds a line for each quest and task, so a task handed out a second time on the
        // same day fails here instead of looping for ever.
        Assert.That(News, Is.Unique, "the quest does not go on");
        Quests.LaunchDialog();
        // Waits for the button to reach its full size before the tap.
        _game.Until(() => Quest is { PlayButton.LocalScale.X: 1 });
        _game.Tap(Quest!.PlayButton);
        _game.Advance(3);
        ChoosePet();
        _game.Until(() => Launch.IsIdle);
        _game.Advance(1);
        // Rest is handed over as the way to leave, so DoTask can come home by the same steps as
        // the rest of the day.
        _game.DoTask(task, leave: Rest);
        Rest();
    }

    private void VisitStudio()
    {
        _game.Tap("CreativityWeekCalloutDialog/Pebble/Picture");
        _game.Until(() => Launch.IsShowing("CreativityWeekDialog"));
        _game.Advance(1.5f);
        // Single throws unless exactly one day has its image switched on, so this line also checks
        // that the event offers one day at a time.
        var day =
            Dialogs.GetActiveDialog<CreativityWeekDialog>("CreativityWeekDialog")!.Days.Single(day => day.Image.IsSwitchedOn);
        News.Add($"{day.ID}");
        Diary.Add(News[^1]);
        _game.Tap($"{day.ID}/Picture");
        _game.Advance(1.5f);
        ChoosePet();
        _game.Until(() => !Dialogs.IsActiveUI("CreativityWeekDialog") && Launch.IsIdle);
        _game.Advance(SecondsThatCount);
        Rest();
    }

    /// <summary>One waits somewhere in the world every day.</summary>
    private void OpenChest()
    {
        if (SceneTree.Current.FindAll<WorldChestController>().SelectMany(world => world.Chests)
            .FirstOrDefault(chest => chest.Node.IsActive) is not { } chest)
            return;
        // As at a tap, wherever it stands.
        chest.ShowReward();
        _game.Advance(1);
        Rest();
    }

    /// <summary>
    /// Does nothing when no pet dialog is open, so callers need not know whether a launch asks for
    /// a pet.
    /// </summary>
    private static void ChoosePet() => Dialogs.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog")?.OnPetSelected(PetId);

    /// <summary>Comes home, and looks at all that is shown until the world has been quiet for a while.</summary>
    private void Rest()
    {
        const float Look = 0.25f;
        // Home has to be seen at six looks in a row, as 6 * 0.25 is 1.5 seconds; one look that
        // finds anything else sets quiet back to 0. Reaching 100 seconds of game time without that
        // fails the test.
        for (var (seconds, quiet) = (0f, 0f); quiet < 1.5f; seconds += Look)
        {
            Assert.That(seconds, Is.LessThan(LongestStory), () => $"no rest in {Managers.LocationManager.CurrentLocationName}");
            quiet = IsHome() ? quiet + Look : 0;
            _game.Advance(Look);
        }
    }

    private bool IsHome()
    {
        // More than a question: each call does at most one thing towards home. The order matters,
        // as a tap on what is open comes before waiting, and GoTo is reached only when nothing is
        // launching and no quest, reward or news dialog is up.
        if (HeadlessGame.Find("ChestButton") is { IsActive: true } chest)
            _game.Tap(chest);
        else if (Quest is { } quest && quest.BackButton.LocalScale.X == 1)
            _game.Tap(quest.BackButton);
        else if (Launch.IsShowing("NewsDialog"))
            _game.Tap("NewsDialog/Close");
        else if (Launch.IsShowing("LocalNotificationPermissionDialog"))
            _game.Tap("LocalNotificationPermissionDialog/Panel/No");
        else if (!Launch.IsIdle || Quest != null || Dialogs.IsActiveUI("RewardDialog") || Dialogs.IsActiveUI("NewsDialog"))
            return false;
        else if (Managers.LocationManager.CurrentLocationName != "World")
            Managers.LocationManager.GoTo("World");
        else
            return Launch.IsShowing("World") && !Attention.IsOpening;
        // Reached after a tap or GoTo, so the count of quiet time starts again once something was
        // done.
        return false;
    }
}
