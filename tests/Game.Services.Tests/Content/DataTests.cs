/*
 * Checks rules between the entries of the data files, using a headless game that holds only the
 * bundle manager and the data hub. Begin builds that game for each test, and the tests read it
 * through Data, which asks the static Managers.DataHub. Rules fail in two ways: an Assert stops
 * the test at once, while Check adds lines to _problems, so that one run can name several bad
 * entries. End asserts that this list is empty, so a test made up of Check calls fails only in the
 * teardown.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;

namespace Pelmora.Tests.Content;

/// <summary>What the game expects of its data files, beyond that their names mean something.</summary>
public sealed class DataTests
{
    /// <summary>
    /// Filled by Check and judged in End; Begin empties it, as a problem left over would fail the
    /// next test as well.
    /// </summary>
    private readonly List<string> _problems = [];
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        _problems.Clear();
        _game = new();
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
    }

    [TearDown]
    public void End()
    {
        // The game goes first, because a failing assertion would throw and leave it undisposed.
        _game.Dispose();
        Assert.That(_problems, Is.Empty);
    }

    [Test]
    public void NoListHoldsAnIdTwice()
    {
        foreach (var file in Managers.DataHub.Files)
        {
            // Reflection takes in a new list as soon as it is a public field. A field that is null
            // or holds no BaseData entries counts as an empty list. Entries with an empty id are
            // passed over, so several of them are no duplicates, and with no ids to look for Check
            // reports only repeats.
            foreach (var field in file.GetType().GetFields())
                Check($"entry of {file.GetType().Name}.{field.Name}",
                    Ids(field.GetValue(file) as IEnumerable<BaseData> ?? []).Where(id => id.Length > 0), []);
        }
    }

    [Test]
    public void ToolsHaveTheirColoursAndBrushes()
    {
        var (colors, tools) = (Data<ColorsData>(), Data<ToolsData>().Tools);

        // Some callers read the id of a colour as its place in the list, others as its id.
        Assert.That(Ids(colors.Colors), Is.EqualTo(Enumerable.Range(0, colors.Colors.Count).Select(i => $"{i}")));
        // A swatch whose text does not parse as a colour fails here, before ToColor is called on
        // it further down.
        Assert.That(colors.Colors, Has.Count.GreaterThanOrEqualTo(96).And.All.Matches(
            (SwatchData? color) => Engine.Values.Color.TryParse(color!.Color, out _)));
        // Each palette holds ids of colours, not the colours themselves, and must not name one
        // twice.
        List<string>[] palettes =
        [
            colors.BasicColors, colors.StampColors, colors.EggColors, colors.ColorPopColors,
            colors.CrayonSortColors, colors.ColorBotsColors,
            colors.ShapesColors, colors.LettersColors, colors.GlitterDotColors, colors.GlowColors,
        ];
        Assert.That(palettes, Has.All.Count.GreaterThanOrEqualTo(6).And.All.Unique,
            "games draw several different colours for a round, and robots come in six");
        // The id can serve as an index only because the ids were asserted above to be 0, 1, 2 and
        // so on in list order.
        Assert.That(colors.ShapesColors.Select(id => colors.Colors[int.Parse(id)].Audio), Is.Unique.And.None.Empty,
            "the game of shapes asks for its colours by their spoken names");

        foreach (var (name, palest) in new[] { ("Red", 0.7f), ("Brown", 0.7f), ("Gray", 0.9f) })
        {
            // The smallest channel measures paleness, since a colour nears white only when all
            // three are high. A red of (1, 0.75, 0.75) has the minimum 0.75, above 0.7, and is
            // reported; a grey of 0.85 stays below its limit of 0.9.
            Assert.That(colors.Colors.Where(color => color.Audio == "Color_" + name && color.ToColor() is var (r, g, b, _)
                && MathF.Min(r, MathF.Min(g, b)) > palest),
                Is.Empty, $"no child calls so pale a color {name}");
        }

        Assert.That(tools.Select(tool => tool.ToolType), Is.Unique);
        Check("tool", tools, ["6", "18", "19", "20"]);
        Check("brush", Data<BrushesData>().Brushes, ["13", "16", "22", "23", "24"]);
    }

    [Test]
    public void ThereAreBooksAndPagesOfSquares()
    {
        Assert.That(Data<ColoringBooksData>().Books.Count(book => book.Active), Is.GreaterThanOrEqualTo(12));

        // The comparison goes place by place, so each page needs a name equal to its own id.
        Assert.That(PixelPages().Select(page => page.Name), Is.EqualTo(Ids(PixelPages())),
            "they are won by name and shown by id");
    }

    [Test]
    public void PetsHaveTheirThings()
    {
        var accessories = Data<AccessoriesData>().Accessories;
        Check("accessory", accessories, ["Ears_Comet", "Costume_RainbowRush"]);

        var instruments = Data<InstrumentsData>().Instruments;
        // The loops must all last 32 * 60 / 184, about 10.435, or instruments started together
        // would drift apart. The 184.0 keeps the division from being cut to 10. An instrument
        // whose sound is not found fails the test on the null.
        Assert.That(instruments.Select(instrument => Assets.Current.Find<Sound>(instrument.Audio))
            .Select(sound => sound!.LoopEnd - sound.LoopStart),
            Has.All.EqualTo(32 * 60 / 184.0).Within(0.001), "they play in step");
    }

    [Test]
    public void TheLabHasItsToys()
    {
        var molds = Data<MoldsData>();
        // Moulds and modifiers are joined before the test for uniqueness, so a mould may not share
        // its name with a modifier either.
        Assert.That(molds.Molds.Select(mold => mold.Name).Concat(molds.MoldModifiers.Select(modifier => modifier.Name)),
            Is.Unique.And.EqualTo(Ids([.. molds.Molds, .. molds.MoldModifiers])), "they are won by id and come out by name");

        var craftables = Data<CraftingData>().Craftables;
        // The arguments run the other way here: the three backdrops are what is known, and each
        // craftable has to name one of them.
        Check("backdrop", ["Clouds", "Ferns", "Space"], craftables.Select(craftable => craftable.BackgroundName));
    }

    [Test]
    public void EveryPackOfWordsIsPlayedAndSpoken()
    {
        var (letters, schedule) = (Data<LettersData>(), Data<LettersScheduleData>());
        // Equivalence works both ways: a scheduled pack must exist, and a pack that is neither
        // scheduled nor the default fails too. Distinct is needed because several events may share
        // a pack, and the comparison counts repeats.
        Assert.That(schedule.WordEvents.Select(days => days.WordPackId).Append(schedule.DefaultWordPackId).Distinct(),
            Is.EquivalentTo(Ids(letters.Words)));
        Assert.That(schedule.EquationEvents.Select(days => days.WordPackId).Append(schedule.DefaultEquationPackId).Distinct(),
            Is.EquivalentTo(Ids(letters.Equations)));
        // Building the dates is a check in itself, as DateTime throws on a day that its month does
        // not have.
        foreach (var days in schedule.WordEvents.Concat(schedule.EquationEvents))
            Assert.That(new DateTime(days.StartYear, days.StartMonth, days.StartDay),
                Is.LessThan(new DateTime(days.EndYear, days.EndMonth, days.EndDay)), days.Id);

        Check("word", letters.Words.Single(pack => pack.Id == "3").Words, ["fun"]);
        // A month has its own pack, also for whoever is sent to spell a certain word.
        var wanted = Data<QuestInformationData>().Quests.SelectMany(quest => quest.QuestData)
            .SelectMany(task => task.LocationSetups).Where(setup => setup.LocationKey == "TargetWord")
            .Select(setup => setup.LocationValue).ToLookup(word => word.Contains('='));
        foreach (var days in schedule.WordEvents)
            Assert.That(letters.Words.Single(pack => pack.Id == days.WordPackId).Words.Select(word => word.Word),
                Is.SupersetOf(wanted[false]), days.Id);
        foreach (var pack in letters.Equations)
            Assert.That(pack.Words.Select(sum => sum.Word), Is.SupersetOf(wanted[true]), pack.PackName);

        foreach (var pack in letters.Words.Concat(letters.Equations))
        {
            // A word's sound may lie in the shared bundle or in the pack's own. Both are searched
            // as one list, so a sound that is in both is reported as a duplicate.
            string[] loaded = ["audio/learning", pack.SoundBundle];
            var sounds = Data<AudioData>().Bundles.Where(bundle => loaded.Contains(bundle.Id)).SelectMany(bundle => bundle.Items);
            Check("sound", sounds, pack.Words.Select(word => word.SoundId));
            Assert.That(pack.Words.Select(word => word.Word.Length), Has.All.InRange(3, 5), "a round takes no others");
        }

        // A round for the smallest children must find another word than the last one.
        Assert.That(letters.Words.Select(pack => pack.Words.Count(word => word.Word.Length == 3)),
            Has.All.GreaterThanOrEqualTo(2));
        // The pattern fits exactly five characters, and the sum is done on character codes: in
        // 3+4=7, '3' plus 4 is '7', and in 9-2=7, '9' minus 2 is '7'. A result of two digits
        // cannot match, and any sign but a plus is taken as a minus.
        Assert.That(letters.Equations.SelectMany(pack => pack.Words).Select(sum => sum.Word),
            Has.All.Matches((string? sum) => sum is [var a, var sign, var b, '=', var result]
                && a + (sign == '+' ? 1 : -1) * (b - '0') == result));
    }

    [Test]
    public void BritonsReadTheirOwnSpelling()
    {
        var texts = Assets.Current.NamesOf<LocalizationData>().Select(name => Assets.Current.Find<LocalizationData>(name)!.Model)
            .SelectMany(model => model.Entries.Select(entry => (model.Locale, entry.Id, entry.Text))).ToArray();
        var american =
            texts.Where(text => text.Locale == "en-US" && text.Text.Contains("color", StringComparison.OrdinalIgnoreCase));
        // Compares ids only: each American text that mentions a color needs a British entry under
        // the same id.
        Assert.That(american.Select(text => text.Id)
            .Except(texts.Where(text => text.Locale == "en-GB").Select(text => text.Id)), Is.Empty);
    }

    [Test]
    public void TheDaysOfTheCalendarEndAfterTheyBegin()
    {
        var days = Data<CalendarScheduleData>().Schedule;
        Assert.That(days, Has.All.Matches((ScheduleData? day) => day!.StartDate() < day.EndDate()));
    }

    [Test]
    public void WhatIsGivenHeldBackOrWonExists()
    {
        var (unlocks, themes, information) = (Data<UnlocksData>(), Data<ThemesData>().Themes, Data<AssetInformationData>());

        // Gathers the public fields that are lists of asset sets, one list for each kind of asset,
        // so that a new kind is covered without a change here.
        var lists = typeof(AssetInformationData).GetFields().Select(field => field.GetValue(information))
            .OfType<List<AssetSet>>().ToArray();
        var keptForOccasions = lists.SelectMany(sets => sets).Where(set => !set.Rewardable)
            .SelectMany(set => set.AssetIDs).ToHashSet();
        foreach (var kind in unlocks.UnlockableTypes)
        {
            var all = NamesItemAttribute.Catalogue(kind).Count(item => !keptForOccasions.Contains(item.Id));
            // The quarter is a whole-number division: of 10 items that can be won, between 2 and 9
            // may be free. The upper bound leaves at least one to win.
            Assert.That(OwnFromTheStart(kind).Count(), Is.InRange(all / 4, all - 1),
                $"{kind}: enough to play with, and something to win");
        }

        foreach (var prize in themes.SelectMany(theme => theme.Rewards))
            Assert.That(prize.Unlocked.Intersect(OwnFromTheStart(prize.Type)), Is.Empty,
                "a prize that every child has is never won");
        var molds = Data<MoldsData>();
        // What is used by default has to be free from the start, or a new child would begin with
        // something locked. These calls also report an id that is given away twice.
        Check("free sticker", OwnFromTheStart(InvType.Sticker), [Data<StickersData>().Default]);
        Check("free stamp", OwnFromTheStart(InvType.Stamp), [Data<StampsData>().Default]);
        Check("free mould", OwnFromTheStart(InvType.Mold), [molds.DefaultMold]);
        Check("free modifier", OwnFromTheStart(InvType.MoldModifier), [molds.DefaultMoldModifier]);
        Check("free page of squares", OwnFromTheStart(InvType.PixelArt), [Data<PixelPagesData>().Default]);

        // An id may appear in lists of different kinds, but only once among the sets of one list.
        foreach (var sets in lists)
            Assert.That(sets.SelectMany(set => set.AssetIDs), Is.Unique, "only the first set that holds an id counts");

        IEnumerable<string> OwnFromTheStart(InvType kind) =>
            unlocks.Unlocks.Where(unlock => unlock.Type == kind).SelectMany(unlock => unlock.Unlocked);
    }

    private static T Data<T>() where T : DataFile => Managers.DataHub.GetData<T>()!;
    private static IEnumerable<string> Ids(IEnumerable<BaseData> entries) => entries.Select(entry => entry.Id);
    private static IEnumerable<PixelPageData> PixelPages() => Data<PixelPagesData>().PageSets.SelectMany(set => set.Pages);

    private void Check(string kind, IEnumerable<BaseData> entries, IEnumerable<string> ids) => Check(kind, Ids(entries), ids);

    /// <summary>
    /// Reports each known id that occurs more than once and each wanted id that is not known. With
    /// 6, 6 known and 6, 7 wanted, it notes "2 times" for 6 and "no" for 7. Except works on sets,
    /// so a missing id is named once however often it is wanted. The known ids are enumerated twice
    /// and must give the same result both times.
    /// </summary>
    private void Check(string kind, IEnumerable<string> known, IEnumerable<string> ids)
    {
        _problems.AddRange(known.CountBy(id => id).Where(id => id.Value > 1)
            .Select(id => $"{id.Value} times the {kind} '{id.Key}'"));
        _problems.AddRange(ids.Except(known).Select(id => $"no {kind} '{id}'"));
    }
}
