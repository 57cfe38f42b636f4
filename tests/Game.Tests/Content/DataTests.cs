/*
 * Checks the packaged data files against each other and against the assets they name. Each test
 * starts a game with just the managers that load data, gathers ids and asset names from the
 * records and hands them to Check, CheckSets or CheckAssets. These do not fail at once but add to
 * a shared list, which must be empty when the test ends. Rules that are not about missing or
 * repeated names are asserted directly.
 */
using System.Reflection;
using System.Text;
using Pelmora.Content;
using Pelmora.Content.DataFiles;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Frame;
using Pelmora.Pets;
using Pelmora.Presentation.Audio;
using Pelmora.Presentation.Localization;
using Pelmora.Presentation.Themes;

namespace Pelmora.Tests.Content;

/// <summary>What the data files say of each other and of the assets.</summary>
public sealed class DataTests
{
    /// <summary>
    /// Collected rather than thrown, so that one run names all the slips that a test finds and not
    /// only the first.
    /// </summary>
    private readonly List<string> _problems = [];
    private HeadlessGame _game = null!;

    [SetUp]
    public void Begin()
    {
        // NUnit by default uses one instance of the class for all its tests, so the list would
        // still hold the problems of the test before.
        _problems.Clear();
        _game = new();
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
    }

    [TearDown]
    public void End()
    {
        // The game goes first, because a failing assertion throws and would leave it running into
        // the next test.
        _game.Dispose();
        Assert.That(_problems, Is.Empty);
    }

    /// <summary>The game passes over keys that it does not know, so a slip of the pen would cost a value without a word.</summary>
    [Test]
    public void EveryKeyIsAFieldOfItsRecord()
    {
        // Records whose file is not called like their type. Without its line here, a record would
        // not be found under its type name and would drop out of the files below.
        var otherNames = new Dictionary<Type, string>
        {
            [typeof(CharacterAnimationData)] = "PetAnimationData",
            [typeof(UnlocksData)] = "DefaultUnlocksData",
            [typeof(RemoveRewardsData)] = "RemovedRewardsData",
            [typeof(ThemesData)] = "ThemeCalendar",
            [typeof(ExperienceAdminData)] = "DefaultExpAdminData",
        };
        var files = typeof(DataFile).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(DataFile)))
            .Select(type => (Type: type, Name: otherNames.GetValueOrDefault(type, type.Name)))
            .Where(file => Assets.Current.Has<TextAsset>(file.Name)).ToArray();

        // Types without a text asset are left out silently above, so this lower bound notices when
        // files get lost or are renamed.
        Assert.That(files, Has.Length.GreaterThanOrEqualTo(51));
        foreach (var (type, name) in files)
        {
            ReadOnlyMemory<byte> text = Encoding.UTF8.GetBytes(Assets.Current.Find<TextAsset>(name)!.Text);
            // The type is known only at run time, hence the call by reflection.
            // DoNotWrapExceptions lets the reader's own exception through, which tells more than a
            // TargetInvocationException.
            var readWhole = typeof(RecordJson).GetMethod(nameof(RecordJson.ReadWhole))!.MakeGenericMethod(type);
            Assert.That(() => readWhole.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null), Throws.Nothing, name);
        }
    }

    [Test]
    public void ToolsHaveTheirColoursAndBrushes()
    {
        var (colors, sets) = (Data<ColorsData>(), Data<ToolSetsData>());
        var (tools, effects, roughPatterns) = (Data<ToolsData>().Tools, Data<EffectsData>(), Data<RoughPatternsData>().Patterns);

        // Some callers read the id of a colour as its place in the list, others as its id.
        Assert.That(Ids(colors.Colors), Is.EqualTo(Enumerable.Range(0, colors.Colors.Count).Select(i => $"{i}")));
        // The parameter is nullable only to suit the constraint; a text that does not parse as a
        // colour fails.
        Assert.That(colors.Colors, Has.Count.GreaterThanOrEqualTo(96).And.All.Matches((SwatchData? color) => Engine.Values.Color.TryParse(color!.Color, out _)));
        List<string>[] palettes =
        [
            colors.BasicColors, colors.StampColors, colors.EggColors, colors.ColorPopColors, colors.CrayonSortColors, colors.ColorBotsColors,
            colors.ShapesColors, colors.LettersColors, colors.GlitterDotColors, colors.GlowColors,
        ];
        // Both demands hold for each palette by itself: at least seven ids, none of them twice.
        // Two palettes may share a colour.
        Assert.That(palettes, Has.All.Count.GreaterThanOrEqualTo(7).And.All.Unique, "games draw several different colours for a round");
        Check("colour", colors.Colors, [.. palettes.SelectMany(palette => palette), .. sets.Globetones.Concat(sets.Heartones).SelectMany(set => set.Colors)]);
        // An id can serve as an index here because the ids were shown above to be 0, 1, 2 and so
        // on.
        Assert.That(colors.ShapesColors.Select(id => colors.Colors[int.Parse(id)].Group),
            Is.EqualTo("Red Orange Yellow Green Blue Purple Pink".Split(' ')), "the game of shapes names its colours by their places");
        // The template's name is built from the tool type: "Chalk" would need "Chalk_Swatch".
        CheckAssets<Template>(sets.Globetones.Concat(sets.Heartones).Select(set => set.ToolType + "_Swatch"));

        Assert.That(tools.Select(tool => tool.ToolType), Is.Unique);
        // These ids must exist whether or not a data file refers to them, and so must the first
        // five brushes below.
        Check("tool", tools, ["6", "18", "19", "20"]);
        // An empty MainBrushId means that the tool has none, so it is left out; brush ids from the
        // other lists are taken as they are and an empty one would be reported.
        Check("brush", Data<BrushesData>().Brushes, [
            "13", "16", "22", "23", "24", .. tools.SelectMany(tool => tool.Brushes), .. tools.Select(tool => tool.MainBrushId).Where(id => id.Length > 0),
            .. effects.Effects.Select(effect => effect.BrushId), .. roughPatterns.Select(pattern => pattern.BushPresetId)]);
        // Colours and brushes may go without a sound, so empty names are not looked up.
        CheckAssets<AudioItem>(colors.Colors.Select(color => color.Audio).Concat(Data<BrushesData>().Brushes.Select(brush => brush.SoundId)).Where(sound => sound.Length > 0));
        Check("effect", effects.Effects, [effects.Default]);
        Check("rough pattern", roughPatterns, Data<PatternsData>().Patterns.Select(pattern => pattern.RoughPatternId));
    }

    [Test]
    public void PicturesAreThereAndHaveTheirShelves()
    {
        var (stickers, stamps, lineArt) = (Data<StickersData>(), Data<StampsData>(), Data<LineArtData>());
        // Besides finding the default, this reports stickers that share an id, as each Check does
        // for its entries.
        Check("sticker", stickers.Stickers, [stickers.Default]);
        Check("stamp", stamps.Stamps, [stamps.Default]);
        Check("tab of stickers", stickers.Groups, stickers.Stickers.Select(sticker => sticker.Group));
        Check("tab of stamps", stamps.Groups, stamps.Stamps.Select(stamp => stamp.Group));
        Check("tab of line art", lineArt.Groups, lineArt.LineArt.Select(art => art.Group));
        // Each sticker needs two textures, the picture itself and one with "_Icon" after its name;
        // a shelf needs one.
        CheckAssets<Texture>([
            .. stickers.Stickers.SelectMany(sticker => new[] { sticker.Asset, sticker.Asset + "_Icon" }),
            .. stickers.Groups.Concat(stamps.Groups).Concat(lineArt.Groups).Select(group => group.Asset)]);

        var (books, pages) = (Data<ColoringBooksData>().Books, Data<ColoringPagesData>());
        Assert.That(books.Count(book => book.Active), Is.GreaterThanOrEqualTo(12));
        Check("page", pages.Pages, [pages.Default, .. pages.FeaturedPages]);
        CheckAssets<Texture>([.. books.Select(book => book.Cover), .. pages.Pages.SelectMany(page => new[] { page.PageThumb, page.PageAsset, page.RegionsAsset })]);

        var tracings = Data<TracingPagesData>().Pages;
        CheckAssets<Texture>(tracings.Select(page => page.PageThumb));
        CheckAssets<Template>(tracings.Select(page => page.TracingAsset));

        // The pages of all sets are checked as one list, so an id may not come back in another set
        // either.
        Check("page of squares", PixelPages(), [Data<PixelPagesData>().Default]);
        CheckAssets<Texture>(PixelPages().SelectMany(page => new[] { page.PageThumb, page.PageAsset }));
        // Compared in order, page by page, so each name must equal the id of its own page.
        Assert.That(PixelPages().Select(page => page.Name), Is.EqualTo(Ids(PixelPages())), "they are won by name and shown by id");
    }

    [Test]
    public void PetsHaveTheirThings()
    {
        var accessories = Data<AccessoriesData>().Accessories;
        Check("accessory", accessories, ["Ears_Comet", "Costume_RainbowRush"]);
        // With no ids to look for, only repeated entries can be reported.
        Check("part of a pet", Data<PetOptionsData>().PartList, []);
        CheckAssets<Template>(accessories.Select(accessory => accessory.AccessoryId));

        var treats = Data<PetTreatsData>();
        Check("treat", treats.Treats, []);
        Check("flavour", treats.Flavors, []);
        CheckAssets<Template>([.. treats.Treats.Select(treat => treat.TreatPrefab), .. treats.Flavors.Select(flavor => flavor.EffectsPrefab)]);
        CheckAssets<Texture>([
            .. treats.Treats.SelectMany(treat => new[] { treat.Icon, treat.Thumbnail }),
            .. treats.Flavors.SelectMany(flavor => new[] { flavor.Icon, flavor.Icon2, flavor.Background, flavor.Particle, flavor.TreatTexture })]);

        var instruments = Data<InstrumentsData>().Instruments;
        CheckAssets<Template>(instruments.Select(instrument => instrument.InstrumentId));
        CheckAssets<Texture>(instruments.Select(instrument => instrument.InstrumentId + "_Sprite"));
        CheckAssets<AudioItem>(instruments.Select(instrument => instrument.Audio));
        // Loops of one length, 32 * 60 / 184 or about 10.435, stay together however often they
        // repeat; a difference above 0.001 fails.
        Assert.That(instruments.Select(instrument => Assets.Current.Find<Sound>(instrument.Audio)).Select(sound => sound!.LoopEnd - sound.LoopStart),
            Has.All.EqualTo(32 * 60 / 184.0).Within(0.001), "they play in step");
    }

    [Test]
    public void TheLabAndTheShapesHaveTheirToys()
    {
        var molds = Data<MoldsData>();
        Check("mould", molds.Molds, [molds.DefaultMold]);
        Check("modifier", molds.MoldModifiers, [molds.DefaultMoldModifier]);
        // Moulds and modifiers are put in one list, so a modifier may not bear the name of a mould
        // either, and each name must equal its entry's id.
        Assert.That(molds.Molds.Select(mold => mold.Name).Concat(molds.MoldModifiers.Select(modifier => modifier.Name)),
            Is.Unique.And.EqualTo(Ids([.. molds.Molds, .. molds.MoldModifiers])), "they are won by id and come out by name");
        CheckAssets<Texture>([
            .. molds.Molds.SelectMany(mold => new[] { mold.Icon, mold.Shape, mold.ShapeBlur, mold.Shading }), .. molds.MoldModifiers.Select(modifier => modifier.Icon)]);
        CheckAssets<Template>(molds.MoldModifiers.SelectMany(modifier => new[] { modifier.Item, modifier.TankFX, modifier.FX }));

        var craftables = Data<CraftingData>().Craftables;
        var parts = craftables.SelectMany(craftable => craftable.Sections).SelectMany(section => section.Parts).ToArray();
        // The known names stand here in the test, so a craftable with a new backdrop needs its
        // name added to them.
        Check("backdrop", ["Clouds", "Ferns", "Space"], craftables.Select(craftable => craftable.BackgroundName));
        CheckAssets<Template>([.. craftables.Select(craftable => craftable.PrefabName), .. parts.Select(part => part.CraftablePartPrefab)]);
        CheckAssets<Texture>(parts.Select(part => part.Icon));

        Check("toy of shapes", Data<ShapesData>().ShapeObjects, []);
        CheckAssets<Template>(Data<ShapesData>().ShapeObjects.Select(toy => toy.Object));
    }

    [Test]
    public void EveryPackOfWordsIsPlayedAndSpoken()
    {
        var (letters, schedule) = (Data<LettersData>(), Data<LettersScheduleData>());
        // Equivalence works both ways: a pack that is neither scheduled nor the default fails, and
        // so does a scheduled pack that does not exist.
        Assert.That(schedule.WordEvents.Select(days => days.WordPackId).Append(schedule.DefaultWordPackId).Distinct(), Is.EquivalentTo(Ids(letters.Words)));
        Assert.That(schedule.EquationEvents.Select(days => days.WordPackId).Append(schedule.DefaultEquationPackId).Distinct(), Is.EquivalentTo(Ids(letters.Equations)));
        foreach (var days in schedule.WordEvents.Concat(schedule.EquationEvents))
            Assert.That(new DateTime(days.StartYear, days.StartMonth, days.StartDay), Is.LessThan(new DateTime(days.EndYear, days.EndMonth, days.EndDay)), days.Id);

        // Single throws unless exactly one pack has the id 3, and that pack must keep the word
        // "fun".
        Check("word", letters.Words.Single(pack => pack.Id == "3").Words, ["fun"]);
        foreach (var pack in letters.Words.Concat(letters.Equations))
        {
            // Word ids need to be unique only within their pack, and the starting word must be one
            // of the pack's own.
            Check("word", pack.Words, [pack.StartingWordId]);
            // A pack's words may use only sounds from the one audio bundle that the pack names.
            Check("sound", Data<AudioData>().Bundles.Single(bundle => bundle.Id == pack.SoundBundle).Items, pack.Words.Select(word => word.SoundId));
            Assert.That(pack.Words.Select(word => word.Word.Length), Has.All.InRange(3, 5), "a round takes no others");
        }

        // A round for the smallest children must find another word than the last one.
        Assert.That(letters.Words.Select(pack => pack.Words.Count(word => word.Word.Length == 3)), Has.All.GreaterThanOrEqualTo(2));
        // A sum has five characters with single digits, which also fits the length above. In
        // "3+4=7" the character '3' moved on by 4 is '7'; in "7-2=5" it moves back by 2. A sign
        // other than '+' is reckoned as minus.
        Assert.That(letters.Equations.SelectMany(pack => pack.Words).Select(sum => sum.Word),
            Has.All.Matches((string? sum) => sum is [var a, var sign, var b, '=', var result] && a + (sign == '+' ? 1 : -1) * (b - '0') == result));
    }

    [Test]
    public void TheDaysOfTheCalendarHaveTitles()
    {
        var days = Data<CalendarScheduleData>().Schedule;
        // The English texts serve as the known ids, so a text id that occurs twice is reported
        // here too.
        Check("text", Texts(), days.Select(day => day.Reference));
        Assert.That(days, Has.All.Matches((ScheduleData? day) => day!.StartDate() < day.EndDate()));
    }

    [Test]
    public void WhatIsGivenHeldBackOrWonExists()
    {
        var (unlocks, themes, information) = (Data<UnlocksData>(), Data<ThemesData>().Themes, Data<AssetInformationData>());
        // Covers what is free from the start as well as what themes unlock and reward; each id is
        // sought in the list for its own kind.
        foreach (var given in unlocks.Unlocks.Concat(themes.SelectMany(theme => theme.Unlocks.Concat(theme.Rewards))))
            Check($"{given.Type}", Catalogue(given.Type), given.Unlocked);

        // Of 9 entries, 4 to 8 may be free: the half is rounded down, and at least one must be
        // left to win.
        foreach (var kind in unlocks.UnlockableTypes)
            Assert.That(OwnFromTheStart(kind).Count(), Is.InRange(Catalogue(kind).Count() / 2, Catalogue(kind).Count() - 1), $"{kind}: enough to play with, and something to win");
        foreach (var prize in themes.SelectMany(theme => theme.Rewards))
            Assert.That(prize.Unlocked.Intersect(OwnFromTheStart(prize.Type)), Is.Empty, "a prize that every child has is never won");
        var molds = Data<MoldsData>();
        // Here the free ids are the known ones, so a default that exists but is not free is
        // reported, and so is an id given twice.
        Check("free sticker", OwnFromTheStart(InvType.Sticker), [Data<StickersData>().Default]);
        Check("free stamp", OwnFromTheStart(InvType.Stamp), [Data<StampsData>().Default]);
        Check("free mould", OwnFromTheStart(InvType.Mold), [molds.DefaultMold]);
        Check("free modifier", OwnFromTheStart(InvType.MoldModifier), [molds.DefaultMoldModifier]);
        Check("free page of squares", OwnFromTheStart(InvType.PixelArt), [Data<PixelPagesData>().Default]);

        CheckSets(information.ColoringBookAssets, Data<ColoringBooksData>().Books);
        CheckSets(information.ColoringPageAssets, Data<ColoringPagesData>().Pages);
        CheckSets(information.PixelPageAssets, PixelPages());
        CheckSets(information.PatternAssets, Data<PatternsData>().Patterns);
        CheckSets(information.AccessoryAssets, Data<AccessoriesData>().Accessories);
        CheckSets(information.MoldMakerAssets, [.. molds.Molds, .. molds.MoldModifiers]);
        CheckSets(information.StickerAssets, Data<StickersData>().Stickers);

        // Gathers the ids of a kind from every unlock entry of that kind, as there may be several.
        IEnumerable<string> OwnFromTheStart(InvType kind) => unlocks.Unlocks.Where(unlock => unlock.Type == kind).SelectMany(unlock => unlock.Unlocked);

        // Reports ids that are in no list of entries, and fails at once when an id stands in two
        // sets or twice in one.
        void CheckSets(List<AssetSet> sets, IEnumerable<BaseData> entries)
        {
            Check("member of a set", entries, sets.SelectMany(set => set.AssetIDs));
            Assert.That(sets.SelectMany(set => set.AssetIDs), Is.Unique, "only the first set that holds an id counts");
        }
    }

    /// <summary>
    /// Works only after Begin has brought up the DataHub.
    /// </summary>
    private static T Data<T>() where T : DataFile => Managers.DataHub!.GetData<T>()!;
    private static IEnumerable<string> Ids(IEnumerable<BaseData> entries) => entries.Select(entry => entry.Id);
    private static IEnumerable<PixelPageData> PixelPages() => Data<PixelPagesData>().PageSets.SelectMany(set => set.Pages);

    /// <summary>
    /// Looks through all tables of the en-US locale, since the texts may be spread over several.
    /// </summary>
    private static IEnumerable<string> Texts() => Assets.Current.NamesOf<LocalizationData>().Select(Assets.Current.Find<LocalizationData>)
        .Where(table => table!.Model.Locale == "en-US").SelectMany(table => table!.Model.Entries).Select(entry => entry.Id);

    /// <summary>
    /// A kind that the data begins to use needs a line here; until then the test stops with the
    /// message below instead of passing over it.
    /// </summary>
    private static IEnumerable<BaseData> Catalogue(InvType kind) => kind switch
    {
        InvType.Sticker => Data<StickersData>().Stickers,
        InvType.Stamp => Data<StampsData>().Stamps,
        InvType.AccessoryUI => Data<AccessoriesData>().Accessories,
        InvType.Instrument => Data<InstrumentsData>().Instruments,
        InvType.Mold => Data<MoldsData>().Molds,
        InvType.MoldModifier => Data<MoldsData>().MoldModifiers,
        InvType.PixelArt => PixelPages(),
        _ => throw new ArgumentOutOfRangeException(nameof(kind), kind, "tell here where these are listed"),
    };

    /// <summary>
    /// Lets records be checked by their ids, while the other overload takes plain names.
    /// </summary>
    private void Check(string kind, IEnumerable<BaseData> entries, IEnumerable<string> ids) => Check(kind, Ids(entries), ids);

    /// <summary>
    /// Adds a problem for each known id that occurs more than once and for each wanted id that is
    /// unknown. With "a", "b", "a" known and "a", "c" wanted, it notes 2 times "a" and no "c".
    /// Except drops repeats, so a missing id is noted once however often it is wanted.
    /// </summary>
    private void Check(string kind, IEnumerable<string> known, IEnumerable<string> ids)
    {
        _problems.AddRange(known.CountBy(id => id).Where(id => id.Value > 1).Select(id => $"{id.Value} times the {kind} '{id.Key}'"));
        _problems.AddRange(ids.Except(known).Select(id => $"no {kind} '{id}'"));
    }

    /// <summary>
    /// Looks names up by asset type, so a texture does not count where a template is wanted. A
    /// missing name is noted as often as it is used.
    /// </summary>
    private void CheckAssets<T>(IEnumerable<string> names) where T : class, IAsset<T> =>
        _problems.AddRange(names.Where(name => !Assets.Current.Has<T>(name)).Select(name => $"no {T.Kind} '{name}'"));
}
