using System.Numerics;
using Pelmora.Activities.Arcade.Critters;
using Pelmora.Activities.Arcade.Pizza;
using Pelmora.Activities.Learning.RoboLogic;
using Pelmora.Activities.Pet.Dance;
using Pelmora.Activities.Pet.Dash;
using Pelmora.Activities.Pet.Feed;
using Pelmora.Coloring;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Platform;
using CraftingStep = Pelmora.Activities.Lab.Crafting.CraftingLocation.CraftingStep;
using Type = Pelmora.Navigation.Launching.ActivityLauncherType;

namespace Pelmora.Tests.Evening;

/// <summary>Bedtime, in the middle of everything.</summary>
public sealed class SuddenEndTests
{
    private const string Home = "PetsMap";
    private static readonly Vector2 WhalesBelly = new(0.5f, 0.45f);

    /// <summary>What is played and how; the dust that the way back brings, and what quests and events hear then.</summary>
    private static readonly TestCaseData[] Visits =
    [
        Visit(Type.FreeDrawColoring, game => game.Advance(60), 7, "FreeDraw", page: "fd_1"),
        Visit(Type.PixelColoring, game => game.Advance(60), 7, "PixelColoring", page: "Pixel_Unicorn"),
        Visit(Type.Tracing, FinishTracing, 8, "Tracing", page: "TraceFlower"),
        Visit(Type.Gardening, game => game.Advance(60), 7, ""),
        Visit(Type.Crafting, game => game.Craft(until: CraftingStep.Complete), 2, "Crafting", page: "Kite"),
        Visit(Type.Crafting, HaveKiteSprayed, 15, "Crafting", "Closing it while the kite is sprayed", "Kite"),
        Visit(Type.CosmicPizza, LetOneGuestWait, 8, "CosmicPizza, CosmicPizza"),
        Visit(Type.CosmicPizza, BoxPizza, 15, "CosmicPizza", "Closing it while the first box closes"),
        Visit(Type.PetFeed, GiveSnack, 8, "PetFeed", "Closing it while the pet chews"),
        Visit(Type.MatchingGame, FindPairs, 0, "MatchingGame", "Closing it while the last pair vanishes"),
        Visit(Type.PetDance, PlayTuba, 7, "PetDance"),
        Visit(Type.SimonDance, game => game.Advance(60), 7, "SimonDanceGame"),
        Visit(Type.PetDressUp, game => game.Advance(1), 0, "PetDressUp"),
        Visit(Type.PetWash, game => game.Advance(1), 0, "PetWash"),
        Visit(Type.PetDance, game => game.Advance(60), 0, "", "Nothing for a silent stage"),
    ];

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-evening-").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, true);

    [Test]
    public void AStrokeThatWasNeverFinishedIsThereTheNextDay()
    {
        string paper;
        using (var evening = OpenLibrary())
        {
            evening.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
            evening.Advance(2);
            paper = evening.ColorAt(WhalesBelly.X, WhalesBelly.Y);
            evening.Touch(TouchPhase.Began, WhalesBelly.X - 0.05f, WhalesBelly.Y);
            for (var step = 0; step <= 30; step++)
                evening.Touch(TouchPhase.Moved, WhalesBelly.X + 0.002f * (step - 15), WhalesBelly.Y);

            Lifecycle.Current.Close();
            evening.Until(() => Lifecycle.Current.HasEnded);
        }

        using var morning = OpenLibrary();
        morning.Until(() => Launch.IsShowing("ColoringPagePreviewDialog"));
        morning.Advance(0.5f);
        morning.Tap(0.32f, 0.28f);
        morning.Until(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
        morning.Advance(2);
        Assert.That(morning.ColorAt(WhalesBelly.X, WhalesBelly.Y), Is.Not.EqualTo(paper));
    }

    /// <param name="done">what quests and events have heard of it</param>
    [TestCase("RoboLogicGame", TestName = "Closing the window before a solved board is paid")]
    [TestCase("Catapillar", "CritterGame", TestName = "Closing it while the caterpillar dances on its empty leaf")]
    [TestCase("PetDash", "PetDash", TestName = "Closing it before the party for all crayons")]
    public void WhatIsStillBeingCelebratedIsPaidOnce(string place, params string[] done)
    {
        List<string> completed = [];
        using (var evening = new HeadlessGame(320, 200, _folder))
        {
            evening.Start(place);
            evening.Until(() => Launch.IsShowing(place) && Launch.IsIdle);
            FirstDay.Skip();
            FirstDay.TakePrizes();
            Signal.AddListener(SignalType.ActivityComplete, completed.Add);
            Win(evening);
            Assert.That(SaveUtil.Rewards.CreativityMeter, Is.Zero, "the meter waits for the end of the celebration");
            Lifecycle.Current.Close();
            evening.Until(() => Lifecycle.Current.HasEnded);
        }

        using var morning = new HeadlessGame(320, 200, _folder);
        morning.Start(Home);
        morning.Until(() => Launch.IsShowing(Home) && Launch.IsIdle);
        Assert.That(SaveUtil.Rewards.CreativityMeter, Is.EqualTo(15));
        Assert.That(completed, Is.SupersetOf(done));
    }

    [TestCaseSource(nameof(Visits))]
    public void WhoClosesTheWindowGetsWhatTheWayBackBrings(
        Type activity, string page, Action<HeadlessGame> play, int dust, string done)
    {
        Assert.That(Leave("back"), Is.EqualTo((dust, done)), "the way back");
        Assert.That(Leave("close"), Is.EqualTo((dust, done)), "the window");
        Assert.That(Leave("back, close"), Is.EqualTo((dust, done)), "the window while the place is being left");

        (int Dust, string Done) Leave(string way)
        {
            List<string> completed = [];
            var folder = Path.Combine(_folder, way);
            using (var evening = new HeadlessGame(320, 200, folder))
            {
                evening.Start(Home);
                evening.Until(() => Launch.IsShowing(Home) && Launch.IsIdle);
                FirstDay.Skip();
                FirstDay.TakePrizes();
                FirstDay.Hatch(1);
                evening.Permissions.Known[AndroidPermissions.Camera] = PermissionAnswer.Granted;
                Signal.AddListener(SignalType.ActivityComplete, completed.Add);
                var pet = Managers.PetBuilder.GetLatestUsesrPet()!.Id;
                Managers.ActivityLauncher.LaunchActivity(new(activity) { ContentID = page, CharacterId = pet });
                evening.Until(() => !Launch.IsShowing(Home) && Launch.IsIdle);
                play(evening);
                var place = Managers.LocationManager.CurrentLocation;
                if (way != "close")
                    Managers.LocationManager.GoBack();
                if (way == "back")
                    evening.Until(() => Managers.LocationManager.CurrentLocation != place && Launch.IsIdle);
                else
                    evening.Advance(0.2f);

                Lifecycle.Current.Close();
                evening.Until(() => Lifecycle.Current.HasEnded);
            }

            using var saves = new SavingGame(folder);
            return (saves.Player.Rewards.CreativityMeter, string.Join(", ", completed));
        }
    }

    private static void Win(HeadlessGame game)
    {
        switch (Managers.LocationManager.CurrentLocation)
        {
            case RoboLogicLocation board:
                game.LayPath();
                game.Tap(board.CannonButtonUp.Node);
                game.Until(() => !board.IsPlaying, seconds: 10);
                break;
            case CatapillarLocation:
                game.ClearTheLeaf();
                break;
            case PetDashLocation street:
                street.DashGameRef.TargetCrayons = 2;
                Managers.OnboardingManager.CompleteStep("Tap");
                game.Until(() => street.DashPlayer.CollectionCount == 2, seconds: 120);
                break;
        }
    }

    private static TestCaseData Visit(
        Type activity, Action<HeadlessGame> play, int dust, string done, string name = "", string page = "") =>
        new(activity, page, play, dust, done) { TestName = name.Length > 0 ? name : $"Closing the window in {activity}" };

    /// <summary>Its stars and its ribbon are shown, and the arrow waits.</summary>
    private static void FinishTracing(HeadlessGame game)
    {
        var page = Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.Surface.Tracing!;
        while (page.CurrentStep < page.Steps.Count - 1)
            page.Advance(0, instant: true);
        game.Advance(3);
    }

    private static void LetOneGuestWait(HeadlessGame game)
    {
        game.Advance(60);
        Managers.LocationManager.GetCurrentLocation<CosmicPizzaLocation>()!.TimeRanOut();
        game.Advance(3);
    }

    private static void HaveKiteSprayed(HeadlessGame game)
    {
        game.Advance(120);
        game.Craft(until: CraftingStep.Applied);
    }

    private static void BoxPizza(HeadlessGame game)
    {
        game.Advance(60);
        new PizzaCook(game).ReachStation(CosmicPizzaLocation.PizzaStep.Boxing);
        game.Tap(PizzaCook.Place.Box.Node);
        game.Advance(0.3f);
    }

    private static void GiveSnack(HeadlessGame game)
    {
        var bar = Managers.LocationManager.GetCurrentLocation<PetFeedLocation>()!;
        var treat = game.MakeTreat(bar.Request);
        game.Carry(1, treat.Node.Position, bar.ChompTrigger.Node.Position);
        game.Until(() => bar.IsBiting, 2);
        game.Advance(0.7f);
    }

    private static void FindPairs(HeadlessGame game)
    {
        game.TouchTable(HeadlessGame.Find("Classic")!);
        game.Advance(2);
        game.AwaitCards();
        while (CardPairs.Pictures is [var one, var partner, ..])
            game.TurnCards(one, partner, waits: CardPairs.Pictures.Length > 2);
    }

    private static void PlayTuba(HeadlessGame game)
    {
        Managers.LocationManager.GetCurrentLocation<PetDanceLocation>()!.AutoAssignInstrument(
            Managers.Inventory.GetItem<InstrumentItem>(InvType.Instrument, "Tuba")!);
        game.Advance(60);
    }

    /// <summary>And taps the page in the middle.</summary>
    private HeadlessGame OpenLibrary()
    {
        var game = new HeadlessGame(dataFolder: _folder);
        game.Start("BookBrowser");
        game.Until(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        game.Advance(2);
        game.Tap(0.47f, 0.25f);
        return game;
    }
}
