/*
 * Checks the seasonal themes twice over: as data, where calendar, stickers and colors must fit
 * together, and in a running game, where garland, theme and sounds must fit the date. The tests of
 * the running game set the clock before they start it, then wait until the place is shown or the
 * loading screen is gone. Several compare colors on the screen with the garland on and off, which
 * tells whether it can really be seen. Every test builds its own game and disposes of it.
 */
using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation;

public sealed class SeasonTests
{
    [Test]
    public void TheCalendarNamesOnlyWhatThereIs()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        var data = game.Add<DataHub>();
        var calendar = data.GetData<ThemesData>()!;
        var stickers = data.GetData<StickersData>()!.Stickers.Select(sticker => sticker.Id);
        // Takes the first group of sticker unlocks as the stickers that everybody owns. Without
        // such a group the test throws here.
        var ownedByAll = data.GetData<UnlocksData>()!.Unlocks.Find(unlock => unlock.Type == InvType.Sticker)!.Unlocked;

        // The comparison ignores order but counts duplicates: a theme without a window, a window
        // without a theme and a theme with two windows all fail.
        Assert.That(calendar.Schedule.Schedule.Select(window => window.Reference),
            Is.EquivalentTo(calendar.Themes.Select(theme => theme.Id)));
        foreach (var theme in calendar.Themes)
        {
            // Parse throws on an unknown name but accepts a number such as "99" as text. IsDefined
            // catches that case.
            Assert.That(Enum.IsDefined(Enum.Parse<ThemeType>(theme.ThemeName)));
            Assert.That(Assets.Current.Has<ThemeDecorDefinition>(theme.DecorAsset), theme.DecorAsset);
            // What a season unlocks or rewards must exist as a sticker and must not be one that
            // everybody owns, or the player would win nothing new.
            Assert.That(theme.Unlocks.Concat(theme.Rewards).SelectMany(unlock => unlock.Unlocked),
                Is.SubsetOf(stickers.Except(ownedByAll)), theme.Id);
            // Whoever asks whether a prize is the season's own looks only at the names of the groups.
            Assert.That(theme.Rewards.Select(reward => reward.Id),
                Is.EqualTo(theme.Rewards.SelectMany(reward => reward.Unlocked)), theme.Id);
        }
    }

    [Test]
    public void NoCurtainRunsThroughGreyIntoTheColorOfTheSeason()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        // Looks at 41 points of each gradient, from 0 to 1 in steps of 0.025, because two bright
        // ends can still meet in grey. The distance between the strongest and the weakest channel
        // measures how colorful a point is: (0.5, 0.5, 0.5) gives 0 and is reported, (0.9, 0.5,
        // 0.6) gives 0.4 and passes.
        var murky = from theme in game.Add<DataHub>().GetData<ThemesData>()!.Themes
            from section in Assets.Current.Find<ThemeDecorDefinition>(theme.DecorAsset)!.SectionsInfo
            from share in Enumerable.Range(0, 41)
            let color = section.RoomColor.Grad.At(share / 40f)
            where MathF.Max(color.R, MathF.Max(color.G, color.B)) - MathF.Min(color.R, MathF.Min(color.G, color.B)) < 0.36f
            select $"{theme.Id} {section.Section} {color.ToHex()}";
        Assert.That(murky, Is.Empty);
    }

    /// <summary>
    /// The times are UTC. At 05:00 on November 1 it is still ten in the evening of October 31 on
    /// the Pacific coast, and at 05:00 on February 15 it is nine in the evening of the 14th there.
    /// A season that ended at midnight UTC would fail.
    /// </summary>
    [TestCase("2026-11-01T05:00", ThemeType.Halloween, TestName = "Halloween lasts until bedtime in America, too")]
    [TestCase("2027-02-15T05:00", ThemeType.ValentinesDay, TestName = "So does Valentine's Day")]
    public void FestiveEvenings(string now, ThemeType theme)
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(DateTime.Parse(now, CultureInfo.InvariantCulture));
        game.Start("ErrorRecovery");
        game.Until(() => Launch.IsShowing("ErrorRecovery") && Launch.IsIdle);
        Assert.That(Managers.ThemeManager.CurrentThemeType, Is.EqualTo(theme));
    }

    [Test]
    public void AGarlandHangsOverTheWorld()
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(new DateTime(2026, 10, 28, 10, 0, 0));
        game.Start("World");
        // The loading screen may be missing or merely inactive; both count as gone. While it is
        // up, it would spoil the colors read below.
        game.Until(() => HeadlessGame.Find("HalloweenGarland") != null
            && HeadlessGame.Find("LoadingScreen") is not { IsActive: true });
        game.Step();

        // Houses may stand before some of its toys, but no button does.
        var toys = SceneTree.Current.FindAll<Sprite>().Where(sprite => sprite.Node.Name == "Toy")
            .Select(toy => WorldEnvironment.S_Env_Camera!.WorldToViewport(toy.Node.Position))
            .Where(seen => seen.X is > 0 and < 1).ToList();
        Assert.That(toys.Select(seen => seen.Y), Is.All.InRange(0.6f, 0.86f));
        // A texture counts once, however many sprites share it. The limit leaves room for one
        // picture of 512 by 512, which has 262,144 pixels, but not for two.
        var pictures = HeadlessGame.Find("HalloweenGarland")!.FindAll<Sprite>().Select(sprite => sprite.Picture!.Texture).Distinct();
        Assert.That(pictures.Sum(picture => picture.Width * picture.Height), Is.LessThan(500_000),
            "pixels that hold up the flight into a district");
        // The colors must be read before the garland is switched off. A place whose color then
        // changes is one where the garland was visible; two such places are enough, since houses
        // may hide the others.
        var colors = toys.ConvertAll(seen => game.ColorAt(seen.X, seen.Y));
        HeadlessGame.Find("HalloweenGarland")!.IsSwitchedOn = false;
        Assert.That(toys.Where((seen, i) => game.ColorAt(seen.X, seen.Y) != colors[i]).Count(), Is.GreaterThan(1));
    }

    [Test]
    public void InARoomNoControlCoversTheGarland()
    {
        // The narrower the window, the nearer come the controls.
        using var game = new HeadlessGame(1024, 768);
        game.App.Clock.SetUtc(new DateTime(2026, 10, 28, 10, 0, 0));
        game.Start("LabMap");
        game.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle
            && HeadlessGame.Find("LoadingScreen") is not { IsActive: true });

        var garland = HeadlessGame.Find("HalloweenGarland")!;
        // Dividing by the size of the screen turns places into fractions from 0 to 1, which is
        // what ColorAt is given. Parts off the screen are left out because they have no color to
        // compare.
        var places = garland.FindAll<Image>().Select(image => image.Node)
            .Where(node => node.Name is "Bead" or "Toy").Where(Fingers.IsOnScreen)
            .Select(node => Fingers.PlaceOf(node) / game.App.Get<Screen>().Size).ToList();
        var colors = places.ConvertAll(place => game.ColorAt(place.X, place.Y));
        garland.IsSwitchedOn = false;
        // Stricter than in the world: a single bead or toy whose place keeps its color counts as
        // covered and fails.
        Assert.That(places.Where((place, i) => game.ColorAt(place.X, place.Y) == colors[i]), Is.Empty);
        // Without this, a garland with nothing on the screen would pass the check above with an
        // empty list.
        Assert.That(places, Has.Count.GreaterThan(10));
    }

    [Test]
    public void NoGarlandHangsAboveTheStringsOfLightsInTheStreet()
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(new DateTime(2026, 12, 20, 10, 0, 0));
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);

        var posts = GarlandGap.Places.ToList();
        Assert.That(posts, Is.Not.Empty);
        foreach (var place in posts)
        {
            // Brings the camera in front of the place and gives the garland two frames to follow.
            // Toys must then still hang somewhere, but more than 3 units to either side of it.
            WorldEnvironment.S_World_Environment!.SetCameraPosition(new(place.X, 5, District.ViewDepth));
            game.Step(2);
            Assert.That(SceneTree.Current.FindAll<Sprite>().Where(sprite => sprite.Node.Name == "Toy")
                .Select(toy => MathF.Abs(toy.Node.Position.X - place.X)), Is.Not.Empty.And.All.GreaterThan(3));
        }
    }

    [Test]
    public void WhereTheCloudsEndNoPoleOfTheGarlandStandsInTheAir()
    {
        // A very wide, low window shows more of the world to the sides, and with it the edge that
        // matters here.
        using var game = new HeadlessGame(560, 240);
        game.App.Clock.SetUtc(new DateTime(2026, 12, 20, 10, 0, 0));
        game.Start("World");
        game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
        game.LookAt(new(-14, 62, District.ViewDepth));
        var eye = WorldEnvironment.S_Env_Camera!;
        // The bows are children of the garland too, but they do not stand on anything. Hidden
        // poles and those outside the view to the left or right are skipped as well.
        var poles = SceneTree.Current.FindAll<WorldGarland>().Single().Node.Children
            .Where(node => node is { Name: not "Bow", IsActive: true } && eye.WorldToViewport(node.Position).X is > 0 and < 1)
            .ToList();
        Assert.That(poles, Is.Not.Empty);
        foreach (var pole in poles)
        {
            // A point half a unit below the pole's position must be covered by something as seen
            // from the camera. The pole's own children are left out, or the pole could count as
            // its own ground.
            var foot = pole.Position - Vector3.UnitY * 0.5f;
            Assert.That(Renderer.Current.IsCovered(eye.Node.Position, foot, node => node.Parent != pole), $"{foot}");
        }
    }

    [Test]
    public void ASeasonBeginsAndEndsWhileTheGameStaysOpen()
    {
        using var game = new HeadlessGame();
        game.App.Clock.SetUtc(new DateTime(2026, 10, 28, 10, 0, 0));
        game.Start("World");
        Visit("World");
        // Leaves the world before the date changes, so that the next visit is a real journey and
        // not a wait in a place already shown.
        Visit("ErrorRecovery");

        game.App.Clock.SetUtc(new DateTime(2026, 12, 5, 10, 0, 0));
        var heard = Visit("World");
        Assert.That((HeadlessGame.Find("HalloweenGarland"), Managers.ThemeManager.CurrentThemeType),
            Is.EqualTo(((Node?)null, ThemeType.Winter)));
        Assert.That(heard, Does.Contain("Music_World_Main_Street_Holiday").And.Contain("General_LoadingOpen_Holiday"));

        Visit("ErrorRecovery");
        game.App.Clock.SetUtc(new DateTime(2027, 2, 1, 10, 0, 0));
        Visit("World");
        // This looks for a whole name in the list, so General_LoadingOpen_Holiday would not do.
        Assert.That(Visit("ErrorRecovery"), Does.Contain("General_LoadingOpen"), "what the season had changed sounds as before");

        // Goes to the place unless it is already shown, waits until the game is idle there and
        // returns only the sounds that began during the visit.
        string[] Visit(string location)
        {
            var before = game.Sounds.Count();
            if (!Launch.IsShowing(location))
                Managers.LocationManager.GoTo(location);
            game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
            return [.. game.Sounds.Skip(before)];
        }
    }
}
