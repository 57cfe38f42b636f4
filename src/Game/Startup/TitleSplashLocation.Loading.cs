/*
 * Runs the loading behind the title screen as one task: LoadGame fetches the bundles, starts the
 * managers, and then calls ShowPlayButton. Meanwhile Update calls FillBar, which reads the counts
 * that CountExpected and CountLoaded gather from signals. An unrecoverable bundle failure sets
 * _downloadFailed, which ends LoadGame before the managers start and offers RestartDownload.
 * StartDownload is the common entry; it stops a running task before it begins another or asks for
 * consent.
 */
using System.Globalization;
using System.Net.NetworkInformation;
using Pelmora.Engine.Files;
using Pelmora.Engine.Texts;

namespace Pelmora.Startup;

// Fetches new content and brings up the rest of the game, and meanwhile fills a bar.
public sealed partial class TitleSplashLocation
{
    private static readonly string[] MessageKeys =
    [
        "mixing-paint", "cooling-wax", "sorting-colors", "finding-paper",
        "sharpening-pencils", "framing-artwork", "drying-paint", "cleaning-brushes",
    ];

    /// <summary>
    /// A copy for this location, since it is shuffled in place and the shared keys should keep
    /// their order.
    /// </summary>
    private readonly string[] _loadingMessages = [.. MessageKeys];
    /// <summary>
    /// Place of the next message, not of the one on view; it is 1 as soon as the first is shown.
    /// </summary>
    private int _messageIndex;
    private float _loadingIntervalTime;
    private int _itemsToLoad;
    private int _preloadedItemCount;
    private bool _downloadFailed;
    private FrameTask? _download;

    public required Node Loading { get; set; }
    public required Text LoadingText { get; set; }

    /// <summary>Its right anchor goes from 0 to 1.</summary>
    public required Node LoadingBar { get; set; }
    public required Image LoadingFill { get; set; }
    public required Image LoadingBackground { get; set; }
    public Gradient BarGrad { get; set; } = new([(0, Color.White)]);
    public Gradient BackGroundGrad { get; set; } = new([(0, Color.White)]);
    public required Node DownloadButton { get; set; }

    /// <summary>Nothing was ever fetched on this computer.</summary>
    public static bool IsFirstDownload => Preferences.Current.Get("FirstDownload", 0) == 0;

    /// <summary>The computer reaches the network by mobile data alone, which may cost its owner money.</summary>
    public static bool IsOnCellNetwork
    {
        get
        {
            var ways = NetworkInterface.GetAllNetworkInterfaces().Where(static way => way is
            {
                OperationalStatus: OperationalStatus.Up,
                NetworkInterfaceType: not NetworkInterfaceType.Loopback,
            }).ToArray();
            // TrueForAll is true for an empty array, so without the length check a computer with
            // no connection would count as being on mobile data.
            return ways.Length > 0
                && Array.TrueForAll(ways,
                    static way => way.NetworkInterfaceType is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2);
        }
    }

    /// <summary>Fetches new content and brings up the rest of the game.</summary>
    /// <param name="withConfirm">asks first when the download may cost money</param>
    public void StartDownload(bool withConfirm)
    {
        Log.Message("[TEST] Title Splash Location Starting Download.");
        // Two loads at once would both add to the same counts and both start the managers.
        StopDownload();
        DownloadButton.IsSwitchedOn = false;
        if (withConfirm && IsOnCellNetwork)
            Managers.DialogManager.ShowAsync<ConfirmMessage_Ctrl>("ConfirmMessageDialog", "Dialog", AskToDownload);
        else
            _download = Run(LoadGame());
    }

    public void StopDownload() => _download?.Stop();

    /// <summary>Begins once more after a failed download, with the saves as the hosted copies have them now.</summary>
    public void RestartDownload()
    {
        Log.Message("[TEST] Restarting Assets Download.");
        DownloadButton.IsSwitchedOn = false;
        Run(Restart());
    }

    private void StartUp()
    {
        Log.Message("[TEST] Loading All Content and Game Systems");
        // A new log for each attempt, so the failure message tells of this one alone.
        Managers.AssetBundleHelperManager.BatchLog = new();
        StartDownload(withConfirm: false);
    }

    private IEnumerator<Step> Restart()
    {
        var isCovered = false;
        Managers.DialogManager.ShowLoading(_ => isCovered = true);
        // The saves are reset only when the loading screen reports back, so the change happens
        // behind it.
        yield return Step.Until(() => isCovered);
        yield return Step.Through(Managers.SaveManager.Reset());
        StartUp();
        Managers.DialogManager.Remove("LoadingScreen");
    }

    private IEnumerator<Step> LoadGame()
    {
        // Cleared for each attempt; left over from a failed one, it would end this one right after
        // the download.
        _downloadFailed = false;
        ShowLoading();
        yield return Step.Through(Managers.AssetBundleHelperManager.InitDownloadNewBundles());
        if (_downloadFailed)
            yield break;

        if (ManagerDirector.Inst is { } director)
            yield return Step.Through(director.StartManagersInit());
        // Written after the bundles and managers are through, so a first download that failed
        // still counts as the first next time.
        Preferences.Current.Set("FirstDownload", 1);
        ShowPlayButton();
    }

    private void ShowLoading()
    {
        (_itemsToLoad, _preloadedItemCount, _messageIndex, _loadingIntervalTime) = (0, 0, 0, 0);
        PlayButton.IsSwitchedOn = false;
        Loading.IsSwitchedOn = true;
        Chance.Shuffle(_loadingMessages);
        ShowNextMessage();
    }

    private void FillBar()
    {
        // Without a director the managers add nothing, and the bar follows the bundles alone.
        var (loaded, all) = ManagerDirector.Inst is { } director
            ? (director.ManagerAssetLoadCount, director.ManagerCount)
            : (0, 0);
        // One bundle may be a thousand times as large as another, so while they come it is their bytes that count.
        var preloaded = Managers.AssetBundleHelperManager.DownloadProgress * _itemsToLoad ?? _preloadedItemCount;
        // With 3 of 10 managers loaded and 10 bundles half fetched, this is (3 + 5) / (10 + 10) =
        // 0.4. When DownloadProgress is null, the product is null too and the count of finished
        // bundles is taken. The lower bound of 1 avoids dividing by zero before anything is
        // expected, and the upper one keeps the anchor within the bar.
        var fill = Math.Min(1, (loaded + preloaded) / Math.Max(1, all + _itemsToLoad));
        LoadingBar.UseBox().AnchorMax = new(fill, 1);
        LoadingText.Color = BarGrad.At(fill);
        LoadingFill.Color = BarGrad.At(fill);
        LoadingBackground.Color = BackGroundGrad.At(fill);

        _loadingIntervalTime += Clock.DeltaSeconds;
        // Each message stays longer than the one before: the index is 1 after the first, so that
        // one stays 4 seconds, the next 6, then 8.
        if (_loadingIntervalTime < 2 * (_messageIndex + 1))
            return;
        _loadingIntervalTime = 0;
        // Keeps the index inside the array; after that the message on view simply stays.
        if (_messageIndex < _loadingMessages.Length - 1)
            ShowNextMessage();
    }

    private void ShowNextMessage()
    {
        var key = _loadingMessages[_messageIndex++];
        LoadingText.Content = GetText(key);
    }

    /// <summary>
    /// Adds up, as the signal may come more than once in a load; ShowLoading sets the sum back to
    /// 0.
    /// </summary>
    private void CountExpected(int bundles) => _itemsToLoad += bundles;

    private void CountLoaded(string bundle, AssetUpdateStatus status)
    {
        // Counts every report, failed ones too, since the bar measures bundles dealt with.
        _preloadedItemCount++;
        // Several bundles may fail in one attempt, but the child gets one message: the first
        // failure sets the flag and later ones stop here.
        if (_downloadFailed || status != AssetUpdateStatus.FailedUnrecoverable)
            return;

        _downloadFailed = true;
        DownloadButton.IsSwitchedOn = true;
        Log.Error($"Asset Bundle Load Failed for: {bundle}");
        Log.Error("<== Predownload failed or lost connection!");
        GenericMessage_Ctrl.Show("Sorry!",
            "Something went wrong while downloading updates. Please try connecting to WiFi and restarting your game.",
            RestartDownload,
            Managers.AssetBundleHelperManager.BatchLog.ToString());
    }

    private void AskToDownload(ConfirmMessage_Ctrl question)
    {
        const int Megabytes = 250;
        var explanation = string.Format(CultureInfo.CurrentCulture, GetText("download-explanation"), Megabytes);
        // Consent starts the load without asking again, or the question would come back on the
        // same network. A refusal brings back the download button, which StartDownload had hidden,
        // so there is still a way on.
        question.SetUp(GetText("download-title"), explanation, isWanted =>
        {
            if (isWanted)
                StartDownload(withConfirm: false);
            else
                DownloadButton.IsSwitchedOn = true;
        });
    }
}
