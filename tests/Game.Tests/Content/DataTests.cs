using Pelmora.Content;
using Pelmora.Content.DataFiles;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Frame;
using Pelmora.Presentation.Audio;
using Pelmora.Presentation.Localization;
using Pelmora.Presentation.Themes;

namespace Pelmora.Tests.Content;

/// <summary>What the data files say of each other.</summary>
public sealed class DataTests
{
    private readonly List<string> _problems = [];

    [Test]
    public void EveryIdMeansSomething()
    {
        using var game = new HeadlessGame();
        game.Add<AssetBundleHelperManager>();
        var hub = game.Add<DataHub>();
        var colors = hub.GetData<ColorsData>()!;
        var (tools, sets, brushes) = (hub.GetData<ToolsData>()!, hub.GetData<ToolSetsData>()!, hub.GetData<BrushesData>()!);
        var (stickers, stamps, lineArt) = (hub.GetData<StickersData>()!, hub.GetData<StampsData>()!, hub.GetData<LineArtData>()!);
        var (books, pages, effects) = (hub.GetData<ColoringBooksData>()!, hub.GetData<ColoringPagesData>()!, hub.GetData<EffectsData>()!);

        // Some callers read the id of a colour as its place in the list, others as its id.
        Assert.That(colors.Colors.Select(color => color.Id), Is.EqualTo(Enumerable.Range(0, colors.Colors.Count).Select(i => $"{i}")));
        Assert.That(colors.Colors, Has.Count.GreaterThanOrEqualTo(96).And.All.Matches((SwatchData? color) => Engine.Values.Color.TryParse(color!.Color, out _)));
        Check("colour", colors.Colors, [
            .. colors.BasicColors, .. colors.StampColors, .. colors.EggColors, .. colors.ColorPopColors, .. colors.CrayonSortColors, .. colors.ColorBotsColors,
            .. colors.ShapesColors, .. colors.LettersColors, .. colors.GlitterDotColors, .. colors.GlowColors,
            .. sets.Globetones.Concat(sets.Heartones).SelectMany(set => set.Colors)]);

        Assert.That(tools.Tools.Select(tool => tool.ToolType), Is.Unique);
        Check("brush", brushes.Brushes, [
            "13", "16", "22", "23", "24", .. tools.Tools.SelectMany(tool => tool.Brushes), .. tools.Tools.Select(tool => tool.MainBrushId).Where(id => id.Length > 0),
            .. effects.Effects.Select(effect => effect.BrushId), .. hub.GetData<RoughPatternsData>()!.Patterns.Select(pattern => pattern.BushPresetId)]);
        Check("effect", effects.Effects, [effects.Default]);
        Check("sticker", stickers.Stickers, [stickers.Default, .. Unlocked(InvType.Sticker)]);
        Check("stamp", stamps.Stamps, [stamps.Default, .. Unlocked(InvType.Stamp)]);
        Check("tab of stickers", stickers.Groups, [.. stickers.Stickers.Select(sticker => sticker.Group)]);
        Check("tab of stamps", stamps.Groups, [.. stamps.Stamps.Select(stamp => stamp.Group)]);
        Check("tab of line art", lineArt.Groups, [.. lineArt.LineArt.Select(art => art.Group)]);
        Check("page", pages.Pages, [pages.Default, .. pages.FeaturedPages]);

        Assert.That(books.Books.Count(book => book.Active), Is.GreaterThanOrEqualTo(12));
        CheckAssets<Texture>([
            .. books.Books.Select(book => book.Cover), .. pages.Pages.SelectMany(page => new[] { page.PageThumb, page.PageAsset, page.RegionsAsset }),
            .. stickers.Groups.Concat(stamps.Groups).Concat(lineArt.Groups).Select(group => group.Asset)]);

        var molds = hub.GetData<MoldsData>()!;
        Check("mould", molds.Molds, [molds.DefaultMold]);
        Assert.That(molds.Molds.Select(mold => mold.Name), Is.EqualTo(molds.Molds.Select(mold => mold.Id)));

        var treats = hub.GetData<PetTreatsData>()!;
        Check("treat", treats.Treats, []);
        Check("flavour", treats.Flavors, []);
        CheckAssets<Template>([.. treats.Treats.Select(treat => treat.TreatPrefab), .. treats.Flavors.Select(flavor => flavor.EffectsPrefab)]);
        CheckAssets<Texture>([
            .. treats.Treats.SelectMany(treat => new[] { treat.Icon, treat.Thumbnail }),
            .. treats.Flavors.SelectMany(flavor => new[] { flavor.Icon, flavor.Icon2, flavor.Background, flavor.Particle, flavor.TreatTexture })]);

        var pixels = hub.GetData<PixelPagesData>()!;
        PixelPageData[] pixelPages = [.. pixels.PageSets.SelectMany(set => set.Pages)];
        Check("page of squares", pixelPages, [pixels.Default]);
        CheckAssets<Texture>([.. pixelPages.SelectMany(page => new[] { page.PageThumb, page.PageAsset })]);

        var instruments = hub.GetData<InstrumentsData>()!.Instruments;
        Check("instrument", instruments, []);
        CheckAssets<Template>([.. instruments.Select(instrument => instrument.InstrumentId)]);
        CheckAssets<Texture>([.. instruments.Select(instrument => instrument.InstrumentId + "_Sprite")]);
        CheckAssets<AudioItem>([.. instruments.Select(instrument => instrument.Audio)]);
        Assert.That(instruments.Select(instrument => Assets.Current.Find<Sound>(instrument.Audio)).Select(sound => sound!.LoopEnd - sound.LoopStart),
            Has.All.EqualTo(32 * 60 / 184.0).Within(0.001), "they play in step");

        var texts = Assets.Current.NamesOf<LocalizationData>().Select(Assets.Current.Find<LocalizationData>).Where(table => table!.Model.Locale == "en-US");
        var titles = texts.SelectMany(table => table!.Model.Entries).Select(entry => new BaseData { Id = entry.Id }).ToArray();
        var days = hub.GetData<CalendarScheduleData>()!.Schedule;
        Check("text", titles, [.. days.Select(day => day.Reference)]);
        Assert.That(days, Has.All.Matches((ScheduleData? day) => day!.StartDate() < day.EndDate()));

        var letters = hub.GetData<LettersData>()!;
        var schedule = hub.GetData<LettersScheduleData>()!;
        Check("pack of words", letters.Words, [schedule.DefaultWordPackId, "3"]);
        Check("pack of sums", letters.Equations, [schedule.DefaultEquationPackId]);
        Check("word", letters.Words.First(pack => pack.Id == "3").Words, ["fun"]);
        foreach (var pack in letters.Words.Concat(letters.Equations))
        {
            Check("word", pack.Words, [pack.StartingWordId]);
            Check("sound", [.. hub.GetData<AudioData>()!.Bundles.First(bundle => bundle.Id == pack.SoundBundle).Items.Select(sound => new BaseData { Id = sound })],
                [.. pack.Words.Select(word => word.SoundId)]);
        }

        Assert.That(_problems, Is.Empty);

        IEnumerable<string> Unlocked(InvType type) => hub.GetData<UnlocksData>()!.Unlocks.Where(unlock => unlock.Type == type).SelectMany(unlock => unlock.Unlocked);
    }

    private void Check<T>(string kind, IReadOnlyList<T> entries, IReadOnlyList<string> ids) where T : BaseData
    {
        var known = entries.Select(entry => entry.Id).ToHashSet();
        if (known.Count < entries.Count)
            _problems.Add($"two {kind} entries with one id");
        _problems.AddRange(ids.Where(id => !known.Contains(id)).Select(id => $"no {kind} '{id}'"));
    }

    private void CheckAssets<T>(IReadOnlyList<string> names) where T : class, IAsset<T> =>
        _problems.AddRange(names.Where(name => !Assets.Current.Has<T>(name)).Select(name => $"no {T.Kind} '{name}'"));
}
