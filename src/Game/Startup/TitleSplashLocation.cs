using Pelmora.Engine.Audio;
using Pelmora.Parents;

namespace Pelmora.Startup;

/// <summary>
/// The title screen. On the first visit it brings up the rest of the game behind its animation and a loading bar; then there is
/// a button to play.
/// </summary>
public sealed partial class TitleSplashLocation : LocationController
{
    private bool _returning;
    private bool _anyButtonTapped;
    private bool _playButtonReady;
    private FrameTask? _beginning;

    public required TitleAnimation Splash { get; set; }
    public required Node Characters { get; set; }
    public required Node PlayButton { get; set; }

    /// <summary>The way to the grown-ups' pages, beside the sign-in button or alone.</summary>
    public required Node StandardParentPortalButton { get; set; }
    public required Node SingleParentPortalButton { get; set; }
    public required Node LoginButton { get; set; }
    public required SoundSource IntroSound { get; set; }
    public required SoundSource WelcomeClip { get; set; }

    public override bool ShowBars => false;
    public override bool OnlyWaits => !_playButtonReady;
    public override string Parent => Root;

    /// <summary>The child was here before in this play. Whoever has made something of it sets it back.</summary>
    public static bool ReturnedToTitle
    {
        get => App.Current.Get<Visits>().HasReturned;
        set => App.Current.Get<Visits>().HasReturned = value;
    }

    private static bool IsSoundOn => !Managers.SaveManager.DeviceSave.SoundDisabled;

    /// <summary>No link and no reminder leads past a version that was stopped.</summary>
    public override void AskToLeave(Action<bool> answer) => answer(!Managers.KillSwitchManager.ShouldKill());

    public void HandlePlay()
    {
        if (IsSoleButtonTap(nameof(HandlePlay)))
            Managers.LocationManager.GoTo(Managers.PetBuilder.HasNonCompanionPet ? "World" : "Hatchery");
    }

    public void OnParentPortalButtonClicked()
    {
        if (IsSoleButtonTap(nameof(OnParentPortalButtonClicked)))
            ShowGate(() => Managers.DialogManager.ShowAsync("ParentPageDialog", "WidthLocked"));
    }

    public void OnLoginButtonClicked()
    {
        if (!IsSoleButtonTap(nameof(OnLoginButtonClicked)))
            return;
        var accounts = Managers.AccountManager;
        if (accounts.InMaintenanceWindow)
            ShowMaintenance();
        else if (accounts.IsCredentialAuthenticated)
            ShowGate(accounts.BeginLogout);
        else
            ShowGate(() => Managers.DialogManager.ShowAsync("LoginDialog", "Dialog"));
    }

    /// <summary>
    /// With Shift held, it spares whoever works on the game the first hour: the tutorials count as seen, and there is a pet. One
    /// of the hidden tools.
    /// </summary>
    public void HandleLogoTouch()
    {
        var isMeant = HiddenTools.AreOpen && InputState.Current.IsDown("Left Shift");
        if (!isMeant || !_playButtonReady || Managers.SaveManager.SaveFile is not { } save)
            return;
        Managers.SoundManager.PlaySound("General_ObjectiveComplete");
        TutorialManager.SkipForcedTutorials();
        save.Rewards.TotalRewards = Math.Max(1, save.Rewards.TotalRewards);
        if (!Managers.PetBuilder.HasNonCompanionPet)
            Managers.PetBuilder.AddUserPet(Managers.PetBuilder.GenerateRandomPet(), save: true);
    }

    /// <summary>Takes in new content while this location is shown.</summary>
    public IEnumerator<Step> ReInitailize()
    {
        Managers.MusicManager.StopMusic(0);
        _beginning?.Stop();
        StopDownload();
        // However the child came here, the new content has yet to be loaded.
        LocationStateInfo.Set(DestinationKey.Returning, false);
        Initialize();
        yield return Step.NextFrame;
        Enter();
    }

    /// <summary>The dress of the title for today.</summary>
    public static string GetTitleAnimation(DateTime today)
    {
        var easter = EasterSunday(today.Year);
        return (today.Month, today.Day) switch
        {
            (12, _) => "christmas",
            (1, _) => "winter",
            (2, >= 2 and <= 14) => "valentines",
            (3, >= 10 and <= 23) => "stPatricks",
            _ when today > easter.AddDays(-14) && today < easter.AddDays(7) => "easter",
            (10, _) => "halloween",
            (11, _) => "autumn",
            _ => "regular",
        };
    }

    /// <summary>By the Gregorian calendar of the western churches.</summary>
    public static DateTime EasterSunday(int year)
    {
        var (century, yearOfCentury) = Math.DivRem(year, 100);
        var moon = (19 * (year % 19) + century - century / 4 - (century - (century + 8) / 25 + 1) / 3 + 15) % 30;
        var weekday = (32 + 2 * (century % 4) + 2 * (yearOfCentury / 4) - moon - yearOfCentury % 4) % 7;
        var days = moon + weekday - 7 * ((year % 19 + 11 * moon + 22 * weekday) / 451) + 114;
        return new(year, days / 31, days % 31 + 1);
    }

    protected override void Initialize()
    {
        ReturnedToTitle |= App.Current.Get<Visits>().HasLeft;
        _playButtonReady = false;
        _returning = LocationStateInfo.Get(DestinationKey.Returning);
        Managers.DialogManager.Remove("SessionCountdownDialog");
        Managers.PetBuilder.BuildDefaultPets();
        Listen(SignalType.LoadingPrepComplete, CountExpected);
        Listen(SignalType.WebDownloadComplete, CountLoaded);
        Node[] hidden =
            [Characters, Loading, PlayButton, DownloadButton, StandardParentPortalButton, SingleParentPortalButton, LoginButton];
        foreach (var node in hidden)
            node.IsSwitchedOn = false;
        if (_returning)
            Managers.Game.StopListening(SignalType.SessionTimeUp, Managers.Game.HandleSessionTimeUp);
        InitComplete();
    }

    protected override void Enter()
    {
        _anyButtonTapped = false;
        _beginning = Run(Begin());
        Entered();
    }

    protected override void Exit(bool back)
    {
        App.Current.Get<Visits>().HasLeft = true;
        Run(Leave());

        IEnumerator<Step> Leave()
        {
            // Nobody is cut short in the middle of a welcome.
            yield return Step.Until(() => !WelcomeClip.IsPlaying);
            Exited();
        }
    }

    protected override void Update()
    {
        // The welcome has a source of its own, as it is said before the managers are up. Who speaks later has the word.
        if (Managers.SoundManager.IsSpeaking)
            WelcomeClip.Stop();
        if (_playButtonReady)
            ShowGrownUpsButtons();
        if (IsActive && Loading.IsActive)
            FillBar();
    }

    private IEnumerator<Step> Begin()
    {
        if (IsSoundOn)
            IntroSound.Play();
        yield return Step.Seconds(0.25f);
        Splash.PlayLetters();
        yield return Step.Seconds(1);
        if (IsSoundOn)
            WelcomeClip.Play();

        if (_returning)
        {
            Log.Message("Just Returning to SplashScreen. Everything should already be loaded.");
            yield return Step.Seconds(0.3f);
            ShowPlayButton();
        }
        else
        {
            StartUp();
        }
    }

    private void ShowPlayButton()
    {
        if (!Managers.KillSwitchManager.Check())
            TellOfTheAccount();

        Splash.PlaySeason(GetTitleAnimation(Managers.TimeManager.LocalNow));
        Loading.IsSwitchedOn = false;
        Characters.IsSwitchedOn = true;
        PlayButton.IsSwitchedOn = true;
        if (IsSoundOn)
            Managers.SoundManager.PlaySound("Title_Splash_Resolve");
        Managers.MusicManager.PlayMusic(MusicId.Music_World_Main_Street, 0);
        _playButtonReady = true;
        Managers.RemoteManager.ProveContent();
        Log.Message("Ready to play.");
    }

    private void ShowGrownUpsButtons()
    {
        var isSignedIn = Managers.AccountManager.IsCredentialAuthenticated;
        SingleParentPortalButton.IsSwitchedOn = isSignedIn;
        StandardParentPortalButton.IsSwitchedOn = !isSignedIn;
        LoginButton.IsSwitchedOn = !isSignedIn && Managers.AccountManager.KCloudClient != null;
    }

    private static string GetText(string key) => Managers.LocalizationManager.GetText(key);

    private void TellOfTheAccount()
    {
        if (Managers.AccountManager.InMaintenanceWindow)
            ShowMaintenance();
        else if (Managers.AccountManager is { KCloudClient: not null, IsCredentialAuthenticated: true, IsUserVerified: false })
            AskToVerify();
    }

    private void ShowMaintenance() => Managers.DialogManager.ShowAsync<LoginDialog>("LoginDialog", "Dialog", loaded: dialog =>
    {
        dialog?.ShowMessagePanel("maintenance", "maintenance-message", false);
        // The buttons work again when the message is gone.
        dialog?.OnCloseAction = () => _anyButtonTapped = false;
    });

    private static void AskToVerify() => Managers.DialogManager.ShowAsync<LoginDialog>("LoginDialog", "Dialog", loaded: dialog =>
    {
        dialog?.ShowState(LoginDialogState.ValidationPanel);
        dialog?.OnCloseAction = Managers.AccountManager.BeginLogout;
    });

    private void ShowGate(Action whenPassed) => GrownUpGate.Ask(whenPassed, loaded: () => _anyButtonTapped = false);

    /// <summary>Small hands press several buttons at once; only the first one counts.</summary>
    private bool IsSoleButtonTap(string name)
    {
        if (_anyButtonTapped)
        {
            Log.Message($"Returning early from {name}");
            return false;
        }

        _anyButtonTapped = true;
        return true;
    }

    private sealed class Visits
    {
        public bool HasLeft { get; set; }
        public bool HasReturned { get; set; }
    }
}
