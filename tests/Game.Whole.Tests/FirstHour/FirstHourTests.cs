using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.FirstHour;

/// <summary>From an empty data folder to the end of the tutorials that every child is led through.</summary>
public sealed class FirstHourTests
{
    private static readonly string[] Tutorials =
        ["PetCreation", "CanvasIntro", "ColoringTutorial", "PixelArtWorldTutorial", "PixelArtColoringTutorial", "PixelArtMoveWorldTutorial"];

    private static List<string> Seen => Managers.SaveManager.SaveFile!.SeenTutorials;

    [Test]
    public void TheHandLeadsToTheFirstChest()
    {
        using var child = new LedChild();
        child.PlayUntil(() => TutorialManager.ForcedTutorialComplete);
        Assert.That(Seen, Is.EqualTo(Tutorials));
        Assert.That(Managers.ArtOrganizer.GetWorldCanvasSprite("Easel2"), Is.Not.Null);
        Assert.That(Managers.ArtOrganizer.CreatedPixelPages, Has.Count.EqualTo(1));
        Assert.That(Managers.NotificationManager.TryGetPendingNotification("PostFTUEPreCompanionQuest", out var invitation));
        Assert.That(invitation!.Notification.DeliveryTime, Is.EqualTo(Managers.TimeManager.LocalNow.Date.AddHours(57)));

        child.PlayUntil(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        child.Game.Advance(3);
        child.Game.Tap(0.5f, 0.2f);
        child.PlayUntil(() => Launch.IsShowing("Coloring") && Launch.IsIdle);
        child.Game.Drag(16, new(0.4f, 0.4f), new(0.6f, 0.7f));
        child.Game.Press("Escape");
        child.Game.Until(() => HasHeard("TreasureChest_TapTheChest"));
        child.Game.Advance(3);
        child.Game.Tap(0.5f, 0.45f);
        child.Game.Until(() => HasHeard("TreasureChest_YouGot"));

        bool HasHeard(string line) => child.Game.Sounds.Any(take => take.StartsWith(line, StringComparison.Ordinal));
    }

    [Test]
    public void KilledAtEveryLineAndAfterEveryTutorial()
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-first-").FullName;
        HashSet<string> reached = [];
        try
        {
            for (var isOver = false; !isOver;)
            {
                using var child = new LedChild(folder);
                child.PlayUntil(() => child.Game.Sounds.Where(sound => sound.StartsWith("FTUE_", StringComparison.Ordinal)).Concat(Seen).Any(reached.Add));
                isOver = TutorialManager.ForcedTutorialComplete;
            }

            using var nextDay = new LedChild(folder);
            nextDay.PlayUntil(() => Launch.IsShowing("World") && Launch.IsIdle);
            Assert.That(Seen, Is.SupersetOf(Tutorials));
            Assert.That(Managers.ArtOrganizer.CreatedPixelPages, Is.Not.Empty);
            AssertTheWorldIsFree(nextDay.Game);
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    [TestCase(533, false, TestName = "A child who taps everything else as well")]
    [TestCase(933, true, TestName = "A child who keeps pressing back")]
    public void Contrary(int width, bool pressesBack)
    {
        using var child = new LedChild(width: width);
        var chance = new Random(width);
        child.PlayUntil(() => Launch.IsShowing("World"));
        child.PlayUntil(() => TutorialManager.ForcedTutorialComplete, () =>
        {
            if (!Managers.TutorialManager.TutorialRunning && !Launch.IsShowing("Coloring") && !Launch.IsShowing("PixelColoring"))
                return;
            if (pressesBack)
                child.Game.Press("Escape");
            else
                child.Game.Tap(chance.NextSingle(), chance.NextSingle());
        });

        Assert.That(Seen, Is.EqualTo(Tutorials));
        Assert.That((HeadlessGame.Find("TutorialCanvas")!.IsActive, Managers.OnboardingManager.IsPlaying), Is.EqualTo((false, false)));
    }

    private static void AssertTheWorldIsFree(HeadlessGame game)
    {
        game.Advance(8);
        var world = WorldEnvironment.S_World_Environment!;
        Assert.That((HeadlessGame.Find("TutorialCanvas")!.IsActive, Managers.OnboardingManager.IsPlaying, world.CameraMovementDisabled), Is.EqualTo((false, false, false)));
        Assert.That(world.Characters[0] is { Node.IsActive: true, IsBehaviorEnabled: true } or { EngagedWithObject: not null });
        Assert.That(SceneTree.Current.FindAll<ActivitySelector>(), Is.Not.Empty);
    }
}
