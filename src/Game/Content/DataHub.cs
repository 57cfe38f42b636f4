using Pelmora.Backend;
using Pelmora.Engagement;
using Pelmora.Engine.Files;
using Pelmora.Guidance;
using Pelmora.Parents;
using Pelmora.Pets;
using Pelmora.Progression;

namespace Pelmora.Content;

/// <summary>Reads all data files when the game starts, and gives them out by their classes. Readers change nothing in them.</summary>
public sealed class DataHub : ManagerBase
{
    private readonly Dictionary<Type, DataFile> _files = [];

    public IEnumerable<DataFile> Files => _files.Values;

    public override IEnumerator<Step> RunInitialization()
    {
        if (Managers.AssetBundleHelperManager.SetUpSuccessful)
            yield return Step.Through(LoadAllDataAsync());
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        _files.Clear();
        yield return Step.Through(LoadAllDataAsync());
        finished?.Invoke("");
    }

    /// <summary>None, and a line in the log, when the content lacks the file.</summary>
    public T? GetData<T>() where T : DataFile => (T?)GetData(typeof(T));

    public DataFile? GetData(Type dataType)
    {
        if (_files.TryGetValue(dataType, out var file))
            return file;
        Log.Error($"Error - Data File: {dataType.FullName} was not found.");
        return null;
    }

    public IEnumerator<Step> LoadAllDataAsync()
    {
        yield return Step.AfterAll(
            Load<GameConfigData>(), Load<AssetInformationData>(), Load<BrushesData>(), Load<ColorsData>(), Load<RoughPatternsData>(),
            Load<ToolsData>(), Load<ToolSetsData>(), Load<PatternsData>(), Load<KillSwitchData>(), Load<RateAppData>(),
            Load<TutorialData>(), Load<DeepLinkData>(), Load<StickersData>(), Load<StampsData>(), Load<ColoringBooksData>(),
            Load<ColoringPagesData>(), Load<TracingPagesData>(), Load<AnalyticsData>(), Load<LineArtData>(), Load<EffectsData>(),
            Load<CharacterAnimationData>("PetAnimationData"), Load<CrayonAnimationData>(),
            Load<PetOptionsData>(afterLoad: options => options.PostLoadInit()), Load<AccessoriesData>(), Load<PetTreatsData>(),
            Load<PetActivitiesData>(), Load<AudioData>(), Load<InstrumentsData>(), Load<MoldsData>(), Load<PixelPagesData>(),
            Load<ShapesData>(), Load<UnlocksData>("DefaultUnlocksData"), Load<RemoveRewardsData>("RemovedRewardsData"),
            Load<RewardSchedule>(), Load<VideosData>(), Load<CraftingData>(), Load<CosmicPizzaData>(), Load<LettersData>(),
            Load<NewsScheduleData>(), Load<NewsInformationData>(), Load<EventScheduleData>(), Load<EventInformationData>(),
            Load<QuestScheduleData>(), Load<QuestInformationData>(), Load<NotificationScheduleData>(),
            Load<NotificationInformationData>(), Load<LettersScheduleData>(),
            Load<CalendarScheduleData>(), Load<ThemesData>("ThemeCalendar"));
        yield return Step.After(Load<ExperienceAdminData>("DefaultExpAdminData"));
    }

    /// <summary>Reads the pages for grown-ups anew, in the spelling of their country.</summary>
    public void GetParentPageData(Action<ParentPageData?>? onComplete) => Run(LoadText("ParentPageData", text =>
    {
        if (text == null)
            Log.Warning("[Parent] Missing DataFile ParentPageData in AssetBundles");
        var page = text == null ? null : Parse<ParentPageData>(UKSpelling.ApplyToJson(text));
        onComplete?.Invoke(page ?? LoadResourceData());
    }));

    /// <summary>Spells a text as the computer's country does.</summary>
    public static string LocalizeTextUK(string text) => UKSpelling.Apply(text);

    public static ParentPageData? LoadResourceData()
    {
        var page = Data.LoadFromResources<ParentPageData>("ParentPageData");
        if (page == null)
            Log.Error("[Parent] Unable to load Parent Portal. Could not Load Resources Data.");
        return page;
    }

    private FrameTask Load<T>(string? assetName = null, Action<T>? afterLoad = null) where T : DataFile =>
        Run(LoadText(assetName ?? typeof(T).Name, text =>
        {
            if (text == null)
                Log.Error($"DataHub: Missing DataFile {typeof(T).FullName}!");
            if (text == null || Parse<T>(text) is not { } file)
                return;
            _files[typeof(T)] = file;
            afterLoad?.Invoke(file);
        }));

    private static IEnumerator<Step> LoadText(string name, Action<string?> onComplete)
    {
        TextAsset? file = null;
        yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<TextAsset>(name, false, asset => file = asset));
        // The records are kept, and not their text.
        if (file != null)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<TextAsset>(name);

        onComplete(file?.Text);
    }

    private static T? Parse<T>(string text) where T : DataFile
    {
        try
        {
            return RecordJson.Read<T>(text);
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"DataHub: {typeof(T).Name} is left out: {exception.Message}");
            return null;
        }
    }
}
