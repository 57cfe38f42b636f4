using System.Reflection;
using Pelmora.Engine.Files;

namespace Pelmora.Content;

/// <summary>
/// Reads all data files when the game starts, and gives them out by their classes. Readers change nothing in them.
/// </summary>
public sealed class DataHub : ManagerBase
{
    private readonly Dictionary<Type, DataFile> _files = [];

    /// <summary>The class of every data file of the content, with its asset.</summary>
    public static IReadOnlyList<(Type Type, DataAssetAttribute Asset)> All { get; } =
    [
        .. from type in typeof(DataFile).Assembly.GetTypes()
           where type.IsSubclassOf(typeof(DataFile)) && !type.IsAbstract
           where !type.FullName!.StartsWith(typeof(SaveManager).Namespace + ".", StringComparison.Ordinal)
           orderby type.Name
           select (type, type.GetCustomAttribute<DataAssetAttribute>() ?? new(type.Name)),
    ];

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
        foreach (var batch in new[] { DataBatch.First, DataBatch.Second })
            yield return Step.AfterAll(
                [.. All.Where(file => file.Asset.Batch == batch).Select(file => Load(file.Type, file.Asset.Name))]);
    }

    /// <summary>Reads the pages for grown-ups anew, in the spelling of their country.</summary>
    public void GetParentPageData(Action<ParentPageData?>? onComplete) => Run(LoadText("ParentPageData", text =>
    {
        if (text == null)
            Log.Warning("[Parent] Missing DataFile ParentPageData in AssetBundles");
        var page = text == null ? null : (ParentPageData?)Parse(typeof(ParentPageData), UKSpelling.ApplyToJson(text));
        onComplete?.Invoke(page ?? LoadResourceData());
    }));

    /// <summary>Spells a text as the computer's country does.</summary>
    public static string LocalizeTextUK(string text) => UKSpelling.Apply(text);

    /// <summary>The copy that lies in the program itself, where no download can damage it.</summary>
    public static ParentPageData? LoadResourceData()
    {
        using var stream = typeof(DataHub).Assembly.GetManifestResourceStream("DataFiles/ParentPageData.json");
        using var reader = stream == null ? null : new StreamReader(stream);
        var page = reader == null
            ? null
            : (ParentPageData?)Parse(typeof(ParentPageData), UKSpelling.ApplyToJson(reader.ReadToEnd()));
        if (page == null)
            Log.Error("[Parent] Unable to load Parent Portal. Could not Load Resources Data.");
        return page;
    }

    private FrameTask Load(Type type, string assetName) => Run(LoadText(assetName, text =>
    {
        if (text == null)
            Log.Error($"DataHub: Missing DataFile {type.FullName}!");
        if (text == null || Parse(type, text) is not { } file)
            return;
        _files[type] = file;
        file.PostLoadInit();
    }));

    private static IEnumerator<Step> LoadText(string name, Action<string?> onComplete)
    {
        TextAsset? file = null;
        yield return Step.Through(
            Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<TextAsset>(name, false, asset => file = asset));
        // The records are kept, and not their text.
        if (file != null)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<TextAsset>(name);

        onComplete(file?.Text);
    }

    private static DataFile? Parse(Type type, string text)
    {
        try
        {
            return (DataFile)RecordJson.Read(text, type);
        }
        catch (InvalidDataException exception)
        {
            Log.Error($"DataHub: {type.Name} is left out: {exception.Message}");
            return null;
        }
    }
}
