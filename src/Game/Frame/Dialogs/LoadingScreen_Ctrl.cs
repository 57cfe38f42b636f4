using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

/// <summary>The curtain between two locations: it grows over the screen, and opens again on what is behind.</summary>
public sealed class LoadingScreen_Ctrl : DialogController
{
    private const float Open = -0.05f;
    private const float Closed = 1.1f;

    /// <summary>
    /// From here on nothing shows through. That is long before the curtain has closed, since it gets slower and slower.
    /// </summary>
    private const float Tight = 1;
    private const float DissolveSeconds = 0.5f;
    private const float SpinnerSeconds = 0.25f;
    private const float DegreesPerFrame = -6;

    private Material? _material;
    private int _itemsToLoad;
    private int _loadedItemCount;

    /// <summary>Its material has "_FadeAmount", which dissolves it, and the pattern "_AlphaTex".</summary>
    public required Graphic Background { get; set; }
    public required Image Spinner { get; set; }

    /// <summary>Keeps the scene from being drawn while the curtain hides it.</summary>
    public required Node Blind { get; set; }

    /// <summary>Shown while content is fetched.</summary>
    public required Node ProgressGrp { get; set; }
    public required Slider ProgressBar { get; set; }
    public required Text ProgressText { get; set; }
    public Image? LoadingFill { get; set; }

    /// <summary>Moves the pattern of the dissolve, in shares of the screen's width.</summary>
    public void SetOffset(float x, float y) => _material?.SetOffset("_AlphaTex", new(-x, y / App.Current.Get<Screen>().Aspect));

    public void SetGradient(Gradient gradient)
    {
        Background.Find<GradientEffect>()?.EffectGradient = gradient;
        LoadingFill?.Color = gradient.At(0);
    }

    public void ShowProgress()
    {
        ProgressGrp.IsSwitchedOn = true;
        (_itemsToLoad, _loadedItemCount) = (0, 0);
        Listen(SignalType.LoadingPrepComplete, CountExpected);
        Listen(SignalType.WebDownloadComplete, CountLoaded);
        ShowFill();
    }

    public void HideProgress() => ProgressGrp.IsSwitchedOn = false;

    protected override void OnInitialize()
    {
        HideProgress();
        _material = Background.OwnMaterial();
        ProgressText.Content = "LOADING UPDATES";
    }

    /// <summary>A visit to the studio sets this back. Until then grown-ups are shown the id that the support asks for.</summary>
    protected override void OnStart() => Managers.SaveManager.DeviceSave.LastLoadUnsuccessful = true;

    protected override void OnEnter()
    {
        SetOffset(0, 0);
        Dissolve(Open, Closed, EaseType.EaseOutQuart, Entered, "LoadingEnterAnim");
        FadeSpinner(0, 1, "SpinnerShow");
    }

    protected override void OnExit()
    {
        HideProgress();
        Dissolve(Closed, Open, EaseType.EaseInQuart, Exited, "LoadingExitAnim");
        if (Node.IsActive)
            Tween.Wait(0.2f, () => Managers.SoundManager.PlaySound("General_LoadingOpen"));
        FadeSpinner(1, 0, "SpinnerHide");
    }

    protected override void Update()
    {
        Spinner.Node.LocalAngles += new Vector3(0, 0, DegreesPerFrame);
        if (!ProgressGrp.IsSwitchedOn || _itemsToLoad != 0 || Utils.DirectoriesToCopy == 0)
            return;
        var share = (float)Utils.DirectoriesCopied / Utils.DirectoriesToCopy;
        Log.Message($"Cache Fill Percent = {share}");
        ProgressBar.Value = share / 2;
    }

    private void Dissolve(float from, float to, EaseType ease, Action end, string tag)
    {
        var dissolve = Tween.CreateSet(tag, end);
        dissolve.AddTrack(0).AddStepFunction(Show, DissolveSeconds, ease);
        dissolve.Play();

        void Show(float share)
        {
            var amount = float.Lerp(from, to, Node.IsActive ? Math.Clamp(share, 0, 1) : 1);
            _material?.Set("_FadeAmount", amount);
            // As soon as it begins to open, the new scene is drawn: its first picture takes long, and still nothing shows.
            Blind.IsSwitchedOn = to == Closed && amount >= Tight;
            // Nobody waits for a curtain that cannot be seen.
            if (!Node.IsActive)
                dissolve.ForceEnd();
        }
    }

    private void FadeSpinner(float from, float to, string tag)
    {
        Spinner.SetAlpha(from);
        Tween.UIFadeTo(Spinner, to, SpinnerSeconds, EaseType.Linear, delay: SpinnerSeconds, tag: tag);
    }

    private void CountExpected(int bundles)
    {
        Log.Warning($"<== Pre Loading {bundles} Bundles. ==>", isRoutine: true);
        _itemsToLoad += bundles;
        ShowFill();
    }

    private void CountLoaded(string bundle, AssetUpdateStatus status)
    {
        _loadedItemCount++;
        ShowFill();
        if (status != AssetUpdateStatus.FailedUnrecoverable)
            return;
        HideProgress();
        Log.Error("<== Download failed or lost connection!");
    }

    // The first half of the bar belongs to what comes before the downloads.
    private void ShowFill() => ProgressBar.Value = _itemsToLoad == 0 ? 0 : 0.5f + 0.5f * _loadedItemCount / _itemsToLoad;
}
