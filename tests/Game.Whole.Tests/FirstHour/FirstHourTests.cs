/*
 * Lets a simulated child follow the pointing hand through all the forced tutorials and checks that
 * it is never left stuck. LedChild runs the game, PlayUntil goes on until a condition holds, and
 * callbacks given to EveryFrame watch along the way. The other tests disturb the course: by
 * drawing in a corner, by tapping at random or pressing back, and by starting again from a data
 * folder copied in the middle of play. WhatKillsLeave makes such copies for KilledAfterEveryStep,
 * which plays on from each of them.
 */
using System.Security.Cryptography;
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.FirstHour;

/// <summary>From an empty data folder to the end of the tutorials that every child is led through.</summary>
public sealed class FirstHourTests
{
    /// <summary>
    /// In the order in which they must be seen, as some tests compare the whole list in sequence.
    /// </summary>
    private static readonly string[] Tutorials =
        [
            "PetCreation", "CanvasIntro", "ColoringTutorial", "PixelArtWorldTutorial", "PixelArtColoringTutorial",
            "PixelArtMoveWorldTutorial",
        ];

    /// <summary>
    /// Read from the save of the game now running, so it changes when another child starts on
    /// another folder.
    /// </summary>
    private static List<string> Seen => Managers.SaveManager.SaveFile!.SeenTutorials;

    [Test]
    public void TheHandLeadsToTheFirstChest()
    {
        using var child = new LedChild();
        // Filled by the callback below on every frame and judged only at the end of the forced
        // tutorials.
        var (wait, longestWait, pointsPastBox) = (0f, 0f, false);
        LedChild.EveryFrame(() =>
        {
            // Set for good by a single frame in which the tool box is open while the hand points
            // at something outside it.
            pointsPastBox |= Managers.DialogManager.GetDialog("ColoringToolsDialog") is ColoringTools_Ctrl { IsOpen: true }
                && Hands.Shown is { } hand && hand.Prompts[0].Target?.FindInParents<ColoringTools_Ctrl>() == null;
            var isIdle = Launch.IsIdle && Managers.TutorialManager.BlockerImage.Node.IsActive
                && !Managers.OnboardingManager.IsPlaying;
            // Any frame that is not blocked sets the wait back to zero, so the longest unbroken
            // wait is measured and not the sum of all.
            wait = isIdle ? wait + App.Current.Clock.DeltaSeconds : 0;
            longestWait = MathF.Max(wait, longestWait);
        });
        child.PlayUntil(() => Managers.TutorialManager.LatestStep?.StringData == "BooksSign");
        // Whoever touches something else is invited again.
        child.Game.Tap(0.5f, 0.02f);
        child.PlayUntil(() => TutorialManager.ForcedTutorialComplete);
        Assert.That(Seen, Is.EqualTo(Tutorials));
        Assert.That(Managers.ArtOrganizer.GetWorldCanvasSprite("Easel2"), Is.Not.Null);
        Assert.That(Managers.ArtOrganizer.CreatedPixelPages, Has.Count.EqualTo(1));
        Assert.That(Managers.NotificationManager.TryGetPendingNotification("PostFTUEPreCompanionQuest", out var invitation));
        // 57 hours after the last midnight is two days and nine hours, so nine in the morning of
        // the day after tomorrow.
        Assert.That(invitation!.Notification.DeliveryTime, Is.EqualTo(Managers.TimeManager.LocalNow.Date.AddHours(57)));
        Assert.That(longestWait, Is.LessThan(5), "seconds in which nothing could be touched");
        Assert.That(pointsPastBox, Is.False, "who looks into the tool box is shown something else");

        child.PlayUntil(() => child.HasHeard("TreasureChest_YouGot"));
        child.PlayUntil(() => Launch.IsShowing("BookBrowser") && Launch.IsIdle);
        child.Game.Advance(8);
        Assert.That(LedChild.Hand, Is.Null, "the child is on its own now");
    }

    /// <summary>
    /// A short stroke near the corner, instead of where the hand points, must be enough to reach
    /// the tool box step on both kinds of page.
    /// </summary>
    [Test]
    public void WhoColorsInACornerIsLedOnAsWell()
    {
        using var child = new LedChild();
        foreach (var page in (string[])["ColoringPage", "PixelPage"])
        {
            child.PlayUntil(() => Managers.TutorialManager.LatestStep?.StringData == page);
            child.Game.Advance(3);
            child.Game.Drag(1, new(0.22f, 0.25f), new(0.25f, 0.25f));
            child.Game.Until(() => Managers.TutorialManager.LatestStep?.StringData == "ToolBox", seconds: 10);
        }

        child.PlayUntil(() => Seen.Contains("PixelArtColoringTutorial"));
    }

    /// <summary>
    /// Starts a new child from each state that a kill could leave. Where so few tutorials were seen
    /// that two more do not reach the last one, it plays just those two; the later copies are
    /// played to the end. With six tutorials, copies with up to two seen take the short way.
    /// </summary>
    [Test]
    public void KilledAfterEveryStep()
    {
        var root = Directory.CreateTempSubdirectory("pelmora-first-").FullName;
        try
        {
            foreach (var (step, folder) in WhatKillsLeave(root))
            {
                using var child = new LedChild(folder);
                // Two tutorials later it is back on the road that the next copies go to its end.
                if (Seen.Count + 2 is var recovered && recovered < Tutorials.Length - 1)
                {
                    child.PlayUntil(() => Seen.Count >= recovered);
                    continue;
                }

                // Either the world is open and idle with everything complete, or the child has
                // already been led on to the sign for the books.
                child.PlayUntil(() => TutorialManager.ForcedTutorialComplete && Launch.IsShowing("World") && Launch.IsIdle
                    || Managers.TutorialManager.LatestStep?.StringData == "BooksSign");
                // Beside the last sign, so as to see what is left in the street.
                child.Game.Tap(0.5f, 0.02f);
                AssertTheWorldIsFree(child.Game);
                Assert.That(Seen, Is.SupersetOf(Tutorials), step);
                Assert.That(Managers.ArtOrganizer.GetWorldCanvasSprite("Easel2"), Is.Not.Null, step);
                // Each figure named in the save must also be found as a page, so no entry may
                // point to nothing.
                Assert.That(Managers.SaveManager.WorldSave.PixelArtSaves.Select(Managers.ArtOrganizer.GetCreatedPixelPage),
                    Is.Not.Empty.And.All.Not.Null, step);
            }
        }
        finally
        {
            Directory.Delete(root, true);
        }
    }

    /// <summary>
    /// The first child is stopped with a colored page that is not finished, and the second plays on
    /// from the copy. Two pieces must exist in the end, one of them with exactly the pixels from
    /// before the kill.
    /// </summary>
    [Test]
    public void AFigureThatWasBegunIsKeptAfterAKillWhileTheChildBeginsANewOne()
    {
        string killed;
        byte[] colored;
        using (var child = new LedChild())
        {
            child.PlayUntil(() => Managers.TutorialManager.LatestStep?.StringData == "PixelPage");
            child.Game.Until(() => LedChild.Hand != null);
            var tip = LedChild.Hand!.Value;
            // Slightly beside the finger tip, to see that the page takes color there too.
            child.Game.Tap(tip.X, tip.Y - 0.02f);
            var page = Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()!.Surface.Coloring.PixelData!;
            Assert.That(page.HasColor, "around the finger tip the page takes color");
            colored = page.Image.GetPixels();
            child.PlayUntil(() => Managers.TutorialManager.LatestStep?.StringData == "ToolBox");
            // Copied while the game still runs, so nothing that is saved only on closing can be in
            // it.
            killed = child.Game.CopyAsKilled();
        }

        try
        {
            using var child = new LedChild(killed);
            child.PlayUntil(() => Managers.TutorialManager.LatestStep?.StringData == "PixelSign");
            child.Game.Advance(5);
            var figure = SceneTree.Current.FindAll<PixelArt>().Single(art => art.Node.IsActive).Node.Position;
            var friend = WorldEnvironment.S_World_Environment!.Characters[0].Node.Position;
            Assert.That(MathF.Abs(friend.X - figure.X), Is.GreaterThan(2), "the friend stands behind the figure");

            child.PlayUntil(() => TutorialManager.ForcedTutorialComplete);
            var pieces = Managers.ArtOrganizer.CreatedPixelPages.Select(piece => piece.Thumb?.Texture.GetPixels());
            Assert.That(pieces, Has.Exactly(2).Items.And.Some.EqualTo(colored));
        }
        finally
        {
            Directory.Delete(killed, true);
        }
    }

    /// <summary>
    /// The width also seeds the random taps, so a run that fails can be repeated with the same
    /// ones.
    /// </summary>
    [TestCase(533, false, TestName = "A child who taps everything else as well")]
    [TestCase(933, true, TestName = "A child who keeps pressing back")]
    public void Contrary(int width, bool pressesBack)
    {
        using var child = new LedChild(width: width);
        var chance = new Random(width);
        child.PlayUntil(() => Launch.IsShowing("Hatchery"));
        var looks = 0;
        // Of every 60 calls the first 30 tap or press and the last 30 do nothing.
        child.PlayUntil(() => TutorialManager.ForcedTutorialComplete, () =>
        {
            // Now and then it rests for long enough to be shown the way.
            if (looks++ % 60 >= 30)
                return;
            if (pressesBack)
                child.Game.Press("Escape");
            else
                child.Game.Tap(chance.NextSingle(), chance.NextSingle());
        });

        Assert.That(Seen, Is.EqualTo(Tutorials));
        Assert.That((HeadlessGame.Find("TutorialCanvas")!.IsActive, Managers.OnboardingManager.IsPlaying),
            Is.EqualTo((false, false)));
    }

    /// <summary>
    /// Plays the hour, and copies the data folder after each step. Steps that leave the same files share a copy.
    /// </summary>
    private static List<(string Step, string Folder)> WhatKillsLeave(string root)
    {
        var played = Path.Combine(root, "played");
        // Keyed by the hash of the files' contents, so a state that was met before is not copied
        // again.
        var copies = new Dictionary<string, (string, string)>();
        using var child = new LedChild(played);
        (TutorialData.TutorialStep? Step, bool IsRunning) last = default;
        LedChild.EveryFrame(() =>
        {
            var manager = Managers.TutorialManager;
            // Only a change of the step or of the running flag is worth a look at the files;
            // reading them all on each frame would be slow.
            if ((manager.LatestStep, manager.TutorialRunning) == last)
                return;
            last = (manager.LatestStep, manager.TutorialRunning);
            // Logs are left out, as they would make every state look new, and sorting makes equal
            // files give an equal hash.
            var files = Directory.GetFiles(played, "*", SearchOption.AllDirectories)
                .Where(file => !file.EndsWith(".log", StringComparison.Ordinal)).Order().ToList();
            // The count is taken before adding, so the folders are killed0, killed1 and so on, and
            // a duplicate uses up no number.
            var copy = Path.Combine(root, $"killed{copies.Count}");
            // The label joins the last tutorial seen with the action of the new step, and appears
            // in the message when a check on this copy fails.
            if (!copies.TryAdd(Convert.ToHexString(SHA256.HashData([.. files.SelectMany(File.ReadAllBytes)])),
                ($"{Seen.LastOrDefault()}, then {last.Step?.ActionType}", copy)))
                return;
            foreach (var file in files)
            {
                var twin = new FileInfo(Path.Combine(copy, Path.GetRelativePath(played, file)));
                twin.Directory!.Create();
                File.Copy(file, twin.FullName);
            }
        });
        child.PlayUntil(() => Launch.IsShowing("BookBrowser"));
        return [.. copies.Values];
    }

    /// <summary>
    /// Gives the world eight seconds to settle, then expects no tutorial canvas, no onboarding and
    /// a camera that can be moved. The first friend must be active and behaving, or busy with an
    /// object, within 20 seconds more.
    /// </summary>
    private static void AssertTheWorldIsFree(HeadlessGame game)
    {
        game.Advance(8);
        var world = WorldEnvironment.S_World_Environment!;
        Assert.That(
            (HeadlessGame.Find("TutorialCanvas")!.IsActive, Managers.OnboardingManager.IsPlaying, world.CameraMovementDisabled),
            Is.EqualTo((false, false, false)));
        // It may be greeting a friend just now.
        game.Until(() => world.Characters[0] is { Node.IsActive: true, IsBehaviorEnabled: true }
            or { EngagedWithObject: not null }, seconds: 20);
        Assert.That(SceneTree.Current.FindAll<ActivitySelector>(), Is.Not.Empty);
    }
}
