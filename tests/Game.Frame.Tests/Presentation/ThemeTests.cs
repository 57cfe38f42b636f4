/*
 * Checks how ThemeManager picks the season from the calendar and what a season lends, colours and
 * gives as prizes. Begin writes a calendar with two overlapping seasons, camp and kites, and adds
 * the managers to a headless game. The tests set the clock, run the manager's steps to their end
 * through Play, and then look at unlocks, section colours and rewards. Others start a season's
 * content by news or by hand, without regard to the calendar.
 */
namespace Pelmora.Tests.Presentation;

public sealed class ThemeTests
{
    private static readonly InventoryKey Tent = new(InvType.Sticker, "tent");
    private static readonly InventoryKey Kite = new(InvType.Sticker, "kite");

    private HeadlessGame _game = null!;
    private ThemeManager _themes = null!;

    private Game Sections => Managers.Game;

    [SetUp]
    public void Begin()
    {
        _game = new();
        // On this day both seasons run: camp from 1 June to 1 September, kites from 1 July to 1
        // August. Being annual, they count in 2026 although their years say 2020.
        _game.App.Clock.SetUtc(new DateTime(2026, 7, 10));
        // The theme name of kites matches no theme type on purpose, and only camp has rewards of
        // its own.
        _game.Write("ThemeCalendar.json", """
            {
              "Schedule": { "Tag": "seasons", "Schedule": [
                { "Id": "summer", "Reference": "camp", "IsAnnual": true,
                  "StartYear": 2020, "StartMonth": 6, "StartDay": 1, "EndYear": 2020, "EndMonth": 9, "EndDay": 1 },
                { "Id": "windy", "Reference": "kites", "IsAnnual": true,
                  "StartYear": 2020, "StartMonth": 7, "StartDay": 1, "EndYear": 2020, "EndMonth": 8, "EndDay": 1 }
              ] },
              "Themes": [
                { "Id": "camp", "ThemeName": "Camp", "DecorAsset": "CampDecor", "DanceOffBackgroundColor": "F80",
                  "Unlocks": [ { "Type": 2, "Unlocked": ["tent"] } ], "Rewards": [ { "Type": 2, "Unlocked": ["lamp"] } ] },
                { "Id": "kites", "ThemeName": "spring", "DecorAsset": "KitesDecor", "NewsFeedId": "wind",
                  "Unlocks": [ { "Type": 2, "Unlocked": ["kite"] } ] }
              ]
            }
            """);
        _game.Write("DefaultUnlocksData.json", """{ "UnlockableTypes": [2] }""");
        _game.Write("CampDecor.xml", Decor("112233"));
        _game.Write("KitesDecor.xml", Decor("445566"));
        // The data files are all written before the first manager is added, so that each finds
        // them when it loads.
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _game.Add<SaveManager>();
        _game.Add<UnlocksManager>();
        _game.Add<RewardManager>();
        _game.Add<Game>();
        _themes = _game.Add<ThemeManager>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void TheLastSeasonToBeginIsTheCurrentOne()
    {
        Play(_themes.RunSetup());
        Assert.That((_themes.CurrentTheme!.ThemeId, _themes.CurrentThemeType), Is.EqualTo(("kites", ThemeType.None)),
            "its name is misspelled");
        // Both are active in the order in which they began, and the later one sets the colours.
        Assert.That(_themes.ActiveThemes.Select(theme => theme.ThemeId), Is.EqualTo(new[] { "camp", "kites" }));
        Assert.That(Has(Tent) && Has(Kite), Is.True);
        Assert.That(SectionColor(), Is.EqualTo("445566FF"));

        // The end day is no longer part of a season, so kites is over on 1 August and camp takes
        // its place.
        _game.App.Clock.SetUtc(new DateTime(2026, 8, 1));
        Play(_themes.EvaluateCurrent());
        Assert.That((_themes.CurrentThemeType, SectionColor()), Is.EqualTo((ThemeType.Camp, "112233FF")));
        // The short form F80 doubles each digit and gets full opacity: FF8800FF.
        Assert.That(_themes.CurrentTheme!.DanceOffBackgroundColor.ToHex(), Is.EqualTo("FF8800FF"));

        _game.App.Clock.SetUtc(new DateTime(2026, 9, 1));
        Play(_themes.EvaluateCurrent());
        // With no season left there is no section info either, which SectionColor gives as an
        // empty text.
        Assert.That((_themes.CurrentTheme, SectionColor()), Is.EqualTo(((ThemeItem?)null, "")));
        Assert.That(Has(Kite), Is.True, "until the game is closed");
    }

    [Test]
    public void WhatASeasonLendsIsNewOnlyOnce()
    {
        // The second round stands for a later start: the tent is lent again but no longer counts
        // as new.
        foreach (var isNew in new[] { true, false })
        {
            Play(Managers.UnlocksManager.RefreshSaveData());
            Play(_themes.RunSetup());
            Assert.That((Has(Tent), Managers.UnlocksManager.IsNewContent(Tent.InvType, Tent.ID)), Is.EqualTo((true, isNew)));
        }
    }

    [Test]
    public void ASeasonGivesItsOwnPrizes()
    {
        // Only camp runs on 10 August, so the lamp is the one prize that a season can give.
        _game.App.Clock.SetUtc(new DateTime(2026, 8, 10));
        Play(_themes.RunSetup());
        Assert.That(_themes.IsItemPartOfTheme(new(InvType.Sticker, "lamp")), Is.True);

        var first = new Reward();
        Assert.That((_themes.GetThemeReward(first), first.Type), Is.EqualTo((true, InvType.Egg)),
            "the first prize of all is an egg");
        // With one reward already counted the egg is passed over and the lamp comes; a third
        // request finds nothing.
        SaveUtil.Rewards.TotalRewards = 1;
        var second = new Reward();
        Assert.That((_themes.GetThemeReward(second), second.Type, second.Id), Is.EqualTo((true, InvType.Sticker, "lamp")));
        Assert.That(_themes.GetThemeReward(new()), Is.False, "nothing is left");
    }

    [Test]
    public void NewsOfASeasonGiveItsThingsAtOnce()
    {
        // No season runs in March. The news id is the NewsFeedId of kites, so the kite is unlocked
        // and the tent is not.
        _game.App.Clock.SetUtc(new DateTime(2026, 3, 1));
        Play(_themes.RunSetup());
        Assert.That(Has(Kite), Is.False);
        Signal.Send(SignalType.FinishShowNewsAlert, new NewsData { Id = "wind", Type = NewsType.NewContent });
        Assert.That((Has(Kite), Has(Tent)), Is.EqualTo((true, false)));

        _themes.ManuallySetActiveTheme("camp");
        _game.Step(3);
        Assert.That((Has(Tent), _themes.CurrentTheme!.ThemeId), Is.EqualTo((true, "camp")));
        // With lockContent the tent is taken back at once, whereas things lent by a season that
        // ends by date stay until the game is closed.
        _themes.ManuallyEndTheme("camp", lockContent: true);
        _game.Step(3);
        Assert.That((Has(Tent), _themes.CurrentTheme), Is.EqualTo((false, (ThemeItem?)null)));
    }

    private static bool Has(InventoryKey key) => Managers.UnlocksManager.IsUnlocked(key.InvType, key.ID);

    /// <summary>
    /// Gives all five sections the same single colour, so that looking at one of them tells which
    /// decor is in use.
    /// </summary>
    private static string Decor(string color)
    {
        var sections = new[] { "COLORING", "PETS", "LAB", "ARCADE", "LEARNING" }.Select(
            section => $"""<Info section="{section}"><RoomColor grad="0 {color}" /></Info>""");
        return $"<ThemeDecorDefinition><SectionsInfo>{string.Concat(sections)}</SectionsInfo></ThemeDecorDefinition>";
    }

    private string SectionColor() => Sections.GetGameSectionInfo(GameSection.PETS)?.RoomColor.Grad.At(0).ToHex() ?? "";

    /// <summary>
    /// Runs the steps on the theme manager and moves the game on until they are done, so that the
    /// checks after it see the finished state.
    /// </summary>
    private void Play(IEnumerator<Pelmora.Engine.Running.Step> steps)
    {
        var task = _themes.Run(steps);
        _game.Until(() => !task.Running);
    }
}
