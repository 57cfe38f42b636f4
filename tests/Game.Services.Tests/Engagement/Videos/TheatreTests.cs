/*
 * Plays films in a headless game: in the theatre with its shelves, in the single film dialog, at
 * the generic video location and behind the intro's skip button. A theatre test calls Visit, or
 * Start and then Arrive when data must be changed in between. VisitHost does the same with a local
 * server as the host of one film. Choose then clicks a film, and the tests read the player, the
 * recorded sounds and the folder of kept films. Time passes only through Step, Advance and Until,
 * except where a test polls for a real download.
 */
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Engagement.Videos;

public sealed class TheatreTests
{
    private HeadlessGame _game = null!;

    /// <summary>
    /// Looked up anew at each use, as the player below is, so both are valid only after Arrive and
    /// while the theatre is open.
    /// </summary>
    private static Videos_Ctrl Theatre => (Videos_Ctrl)Managers.DialogManager.GetDialog("VideosDialog")!;
    private static VideoPlayer Player => Managers.LocationManager.GetCurrentLocation<VideosLocation>()!.VidPlayer;
    /// <summary>
    /// All three parts must be back. A film that left just one of them hidden would otherwise pass
    /// as closed.
    /// </summary>
    private static bool IsInList =>
        HeadlessGame.Find("Programme") is { IsActive: true } && HeadlessGame.Find("Hall") is { IsActive: true }
        && Managers.DialogManager.IsActiveUI("NavigationDialog");
    private static bool IsExcused => HeadlessGame.Find("Oops") is { IsActive: true };
    /// <summary>
    /// Counts over the whole game, so the welcome on arrival is included and a repeated invitation
    /// makes it 2.
    /// </summary>
    private int Invitations => _game.Sounds.Count(sound => sound == "Theatre_OnLoad");
    /// <summary>
    /// Holds the films kept from a host. Packaged films lie in the content folder instead, and a
    /// kept film is tried before a packaged one of the same name.
    /// </summary>
    private string Folder => Path.Combine(_game.DataFolder, "Videos");

    [SetUp]
    public void Open() => _game = new();

    [TearDown]
    public void Close() => _game.Dispose();

    [Test]
    public void AFilmBeginsAtOnceAndTheNextOneFollows()
    {
        var views = new List<string>();
        // The focus makes Honey the film of the day, which puts it first and decides which film
        // follows it.
        Visit(("VideoFocus", "Honey"));
        // Collects only views, as id, views of that film and views in total, so "Honey 1 1" is a
        // first view. Other events add an empty range.
        EngineAnalytics.Current.Received += (name, told) =>
            views.AddRange(name == "VIDEO_VIEW" ? [$"{told!["id"]} {told["item_views"]} {told["total_views"]}"] : []);
        // The welcome must be heard first, or the silence checked below would prove nothing.
        _game.Until(() => Managers.SoundManager.FindPlaying("Theatre_OnLoad") != null);
        Choose("Honey");
        _game.Until(() => Player.IsPlaying, seconds: 0.5f);
        _game.Advance(1);
        Assert.That(Managers.SoundManager.FindPlaying("Theatre_OnLoad"), Is.Null, "the hosts listen too");
        Assert.That((IsInList, Managers.MusicManager.CurrMusic, Path.GetFileName(Player.Address)),
            Is.EqualTo((false, MusicId.Unknown, "Honey.film")));

        // Measured while the controls are in view. After a few quiet seconds they slide down, and
        // a tap on the middle brings them back, without which Pause could not be tapped.
        var height = HeadlessGame.Find("Pause")!.Position.Y;
        _game.Advance(6);
        Assert.That(HeadlessGame.Find("Pause")!.Position.Y, Is.LessThan(height - 1));
        _game.Tap(0.5f, 0.5f);
        _game.Advance(1);
        _game.Tap("Pause");
        // A long pause must not end by itself.
        _game.Advance(8);
        Assert.That(Player.IsPlaying, Is.False);
        // Just before the end, so that the next film can follow within two seconds of play.
        Theatre.SeekVideo(0.99f);
        _game.Tap("Play");
        // The film of the day is the first of all, and the shelves follow.
        _game.Until(() => Player.IsPlaying && Player.Address.EndsWith("Crayons.film"), seconds: 2);

        _game.Advance(1);
        _game.Tap("Close");
        _game.Advance(1);
        Assert.That((IsInList, Player.IsPlaying, Managers.MusicManager.CurrMusic), Is.EqualTo((true, false, MusicId.Music_Lab)));
        // Crayons started by itself and adds no view.
        Assert.That(views, Is.EqualTo(new[] { "Honey 1 1" }), "the one that was chosen");
    }

    [Test]
    public void EachShelfShowsAllItsFilms([Values(768, 640)] int height)
    {
        // Comes before the visit, so that the shelves are laid out for this screen.
        _game.App.Get<Engine.Drawing.Screen>().Resize(1024, height);
        Visit();
        foreach (var shelf in SceneTree.Current.FindAll<VideoSection>())
        {
            // The box is measured before scaling, so its width is multiplied by the scale to
            // compare it with the window. Up to two units too wide is tolerated.
            var (window, films) = (shelf.ScrollRect.Node.UseBox().Size.X, shelf.ContentParent);
            Assert.That(films.UseBox().Size.X * films.LocalScale.X, Is.LessThan(window + 2), shelf.Node.Name);
        }
    }

    [Test]
    public void TheFilmOfTheDayAlsoGoesOnFromItsPlaceOnTheShelf()
    {
        Visit(("VideoFocus", "Honey"));
        // Honey has two thumbs here, one at the featured place and one on its shelf. Single picks
        // the one on the shelf and fails if there are more.
        var thumbs = SceneTree.Current.FindAll<VideosThumb>().Where(thumb => thumb.VidData.Id == "Honey").ToList();
        thumbs.Single(thumb => !thumb.Node.IsBelow(Theatre.FeaturedVideoParent)).OnClicked();
        _game.Until(() => Player.IsPlaying, seconds: 1);
        Theatre.SeekVideo(0.99f);
        var films = Managers.DataHub.GetData<VideosData>()!.Videos;
        // The film after Honey in the order of the data, so Honey must not be the last one. Only
        // the end of the address is compared, because the player holds a longer path.
        var next = films[films.FindIndex(film => film.Id == "Honey") + 1].Video;
        _game.Until(() => Player.IsPlaying && Player.Address.EndsWith(next), seconds: 3);
    }

    [Test]
    public void TheChildIsAskedAgainWhichFilmItWantsButNotDuringOne()
    {
        Visit();
        // An idle child hears the second invitation within forty seconds.
        _game.Until(() => Invitations == 2, seconds: 40);
        Choose("Honey");
        // The film runs long enough for a further invitation to show up if the timer went on
        // during it.
        _game.Until(() => Player.Seconds > 28, seconds: 30);
        Assert.That(Invitations, Is.EqualTo(2));
    }

    [Test]
    public void NobodyIsAskedWhichFilmItWantsWhileThatIsOnItsWay()
    {
        // Sends half of the promised bytes and then nothing more, so the film neither arrives nor
        // fails.
        using var server = new LoopbackServer(call =>
            call.Path == "/videos/Far.film" ? new(200, new byte[2000]) { CutAfterBytes = 1000, Stalls = true } : new(200));
        VisitHost(server);
        _game.Until(() => Invitations == 1);
        // Switched off only after the list has come, so that game time can run on while the film's
        // answer is still out.
        MainLoop.Current.WaitsForAnswers = false;
        Choose("Honey");
        // Longer than the forty seconds in which an idle child would be asked again.
        _game.Advance(60);
        Assert.That((Invitations, Player.IsPlaying), Is.EqualTo((1, false)));
    }

    [Test]
    public void AFilmIsSilentWhereSoundsAreSwitchedOff()
    {
        // Start and Arrive are split here because the switch can be set only in a loaded save, and
        // has to be set before the theatre opens.
        Start("Videos");
        _game.Until(() => Managers.SaveManager.IsInitialized);
        Managers.SaveManager.DeviceSave.SoundDisabled = true;
        Arrive();
        Choose("Honey");
        _game.Until(() => Player.Seconds > 1, seconds: 2);
        Theatre.CloseVideo();

        SingleVideoDialog? news = null;
        Managers.DialogManager.ShowAsync<SingleVideoDialog>("SingleVideoDialog", "Dialog", dialog => dialog.VideoURL = "Honey.film",
            loaded: dialog => news = dialog);
        _game.Until(() => news is { VideoPlayer.Seconds: > 1 });
        // Covers both films above, the one in the theatre and the one in the dialog.
        Assert.That(_game.Sounds, Has.None.EqualTo("Honey"));
    }

    [Test]
    public void ADamagedFilmIsExcusedAndTheChildChoosesAgain()
    {
        var packaged = Path.Combine(_game.App.Settings.ContentFolder, "Videos", "Honey.film");
        Directory.CreateDirectory(Folder);
        // The copy lacks its last nine bytes and lies where kept films are, so it is played in
        // place of the packaged one.
        File.WriteAllBytes(Path.Combine(Folder, "Honey.film"), File.ReadAllBytes(packaged)[..^9]);
        Visit();
        Choose("Honey");
        _game.Advance(1);
        // The damaged copy must be deleted too. That is why the second choice finds the packaged
        // film and plays.
        Assert.That((IsInList, IsExcused, Directory.GetFiles(Folder).Length), Is.EqualTo((true, true, 0)));
        _game.ExpectWarning("cannot play");

        Choose("Honey");
        _game.Until(() => Player.IsPlaying, seconds: 0.5f);
        Assert.That((IsExcused, Player.Address), Is.EqualTo((false, packaged)));
    }

    /// <summary>
    /// A known section moves the list to its shelf and lights its tab. An empty or unknown one
    /// leaves the list at 1 with the tab unlit.
    /// </summary>
    [TestCase("Space", 0.19f, "SpaceTab")]
    [TestCase("", 1, "")]
    [TestCase("Nonsense", 1, "")]
    public void TheListGlidesToWhatTheChildCameFor(string section, float position, string tab)
    {
        Visit(("SelectorData", section));
        _game.Advance(3);
        Assert.That(Theatre.VideosScroll.Position.Y, Is.EqualTo(position).Within(0.02f));
        Assert.That(HeadlessGame.Find("SpaceTab/Lit")!.IsActive, Is.EqualTo(tab == "SpaceTab"));
    }

    /// <summary>
    /// WORLD and DATA are replaced when the test runs, as the data folder is not known earlier. A
    /// name is given only for a file directly below the films' address or in the folder of kept
    /// films. Going up, as in "../../Cat.film", or down into "cats/" gives an empty name, and so
    /// does any other path.
    /// </summary>
    [TestCase("WORLD/videos/Cat.film", "Cat.film")]
    [TestCase("WORLD/videos/../../Cat.film", "")]
    [TestCase("WORLD/videos/cats/Cat.film", "")]
    [TestCase("DATA/Videos/Cat.film", "Cat.film")]
    [TestCase("/etc/passwd", "")]
    [TestCase("", "")]
    public void AFilmIsKeptUnderAPlainName(string address, string name)
    {
        Visit();
        Theatre.VideosURL = "https://world.test/videos/";
        Assert.That(Theatre.GetFileNameFromURL(address.Replace("WORLD", "https://world.test").Replace("DATA", _game.DataFolder)),
            Is.EqualTo(name));
    }

    [Test]
    public void AFilmFromAHostIsKeptWholeOrNotAtAll()
    {
        var film = File.ReadAllBytes(Path.Combine(_game.App.Settings.ContentFolder, "Videos", "Crayons.film"));
        WebAnswer? download = null;
        // The lambda reads `download` at each call, so assigning it later changes the next answer.
        // Null sends the whole film, and other paths, such as the online check, get an empty
        // success.
        using var server = new LoopbackServer(call => call.Path != "/videos/Far.film" ? new(200) : download ?? new(200, film));
        VisitHost(server);
        Choose("Honey");
        // Polls in real time, up to twenty seconds, because the film comes from a real server.
        // Each poll also steps the game.
        Assert.That(() => { _game.Step(); return Player.IsPlaying; }, Is.True.After(20000, 5));

        // The connection ends halfway through the promised length. The button must offer the
        // download again, and no partial file may stay.
        download = new(200, film) { CutAfterBytes = film.Length / 2 };
        Press(DownloadButtonState.ReadyToDownload);
        Assert.That(Directory.GetFiles(Folder), Is.Empty);
        _game.ExpectWarning("Far.film");

        download = null;
        Press(DownloadButtonState.Downloaded);
        // The second of two quick taps.
        Press(DownloadButtonState.Downloaded);
        Assert.That(File.ReadAllBytes(Path.Combine(Folder, "Far.film")), Is.EqualTo(film));
        // Choosing the film anew must play the kept file, at once and without the host.
        Theatre.CloseVideo();
        Choose("Honey");
        _game.Until(() => Player.IsPlaying, seconds: 0.5f);
        Assert.That((Player.Address, Theatre.DownloadButton.ButtonState),
            Is.EqualTo((Path.Combine(Folder, "Far.film"), DownloadButtonState.Downloaded)));
        // Now the same button takes the kept film away again, which also leaves the folder empty
        // for the last check.
        Press(DownloadButtonState.ReadyToDownload);

        // With no length told, the progress cannot be computed from the bytes, so the button fills
        // by time: three quarters after nine seconds.
        download = new(200, film) { CutAfterBytes = 1000, TellsLength = false, Stalls = true };
        MainLoop.Current.WaitsForAnswers = false;
        // Called directly, since Press expects a settled state after two steps and this download
        // never settles.
        Theatre.OnDownloadButtonPressed();
        _game.Advance(9);
        Assert.That(Theatre.DownloadButton.FillImage.FillAmount, Is.EqualTo(0.75f).Within(0.01f),
            "it seems to go on while the host does not tell how far it is");
        // Leaving during the download must drop what has arrived so far. The folder is polled in
        // real time, without further steps.
        Managers.LocationManager.GoTo("LabMap");
        _game.Until(() => Launch.IsShowing("LabMap"));
        Assert.That(() => Directory.GetFiles(Folder), Is.Empty.After(5000, 5));

        void Press(DownloadButtonState state)
        {
            Theatre.OnDownloadButtonPressed();
            _game.Step(2);
            Assert.That(Theatre.DownloadButton.ButtonState, Is.EqualTo(state));
        }
    }

    /// <summary>
    /// An empty address in the list falls back to the settings, and a filled one wins over them.
    /// </summary>
    [TestCase("", "https://host.test/videos/")]
    [TestCase("https://other.test/", "https://other.test/")]
    public void FilmsFromFarComeFromTheHostOfTheSettingsUnlessTheListNamesAnother(string listed, string used)
    {
        ServiceSettings.Current.Links.Videos = "https://host.test/videos/";
        Start("Videos");
        _game.Until(() => Managers.DataHub.IsInitialized);
        // Must happen between loading the data and opening the theatre, which takes its address
        // from there.
        Managers.DataHub.GetData<VideosData>()!.VideoUrl = listed;
        Arrive();
        Assert.That(Theatre.VideosURL, Is.EqualTo(used));
    }

    /// <summary>
    /// The limit of 6 counts words. Five words stay as they are. Eight are split into three and
    /// five, and each word then keeps a blank behind it, even the last.
    /// </summary>
    [TestCase("One two three four five", "One two three four five")]
    [TestCase("a b c d e f g h", "a b c \nd e f g h ")]
    public void LongTitlesTakeTwoLines(string title, string shown) =>
    Assert.That(Videos_Ctrl.SplitTextIntoTwoLines(title, 6), Is.EqualTo(shown));

    [TestCase("videoId", "Honey", TestName = "A film of the theatre")]
    [TestCase("videoURL", "Honey.film", TestName = "A film by its file")]
    public void ASingleFilmLeadsOnToItsDestination(string key, string film)
    {
        Start("GenericVideo", (key, film), ("destination", "LabMap"));
        _game.Until(() => Managers.LocationManager.GetCurrentLocation<GenericVideoLocation>() is { VidPlayer.IsPlaying: true });
        var player = Managers.LocationManager.GetCurrentLocation<GenericVideoLocation>()!.VidPlayer;
        _game.Advance(1);
        // A tap hits the middle of the bar, so the film jumps to half its length.
        _game.Tap("Progress");
        Assert.That(player.Seconds, Is.EqualTo(player.Length / 2).Within(0.5));
        // A tenth of a second is left, so the film ends by itself and leads on to the destination.
        player.Seconds = player.Length - 0.1;
        _game.Until(() => Launch.IsShowing("LabMap"));
    }

    [Test]
    public void AFilmThatDoesNotComeIsReplacedAndTheMusicReturns()
    {
        Visit();
        var went = false;
        Managers.DialogManager.ShowAsync<SingleVideoDialog>("SingleVideoDialog", "Dialog", dialog =>
        {
            (dialog.VideoURL, dialog.FallbackURL, dialog.FadeMusic) = ("Lost.film", "Honey.film", true);
            dialog.PlayButtonAction = () => went = true;
        });
        // The first film has failed by now but the loader still shows. The replacement starts only
        // within the following second.
        _game.Advance(2.5f);
        _game.ExpectWarning("cannot play");
        var film = (SingleVideoDialog)Managers.DialogManager.GetDialog("SingleVideoDialog")!;
        Assert.That((film.Loader.IsActive, film.VideoPlayer.IsPlaying, Managers.MusicManager.CurrMusic),
            Is.EqualTo((true, false, MusicId.Unknown)));
        _game.Advance(1);
        Assert.That((film.Loader.IsActive, film.VideoPlayer.IsPlaying), Is.EqualTo((false, true)));

        // The button runs the given action, closes the dialog and brings back the music that
        // FadeMusic had stopped.
        film.OnPlayButtonPress();
        _game.Advance(0.5f);
        Assert.That((went, Managers.DialogManager.IsActiveUI("SingleVideoDialog"), Managers.MusicManager.CurrMusic),
            Is.EqualTo((true, false, MusicId.Music_Lab)));
    }

    [Test]
    public void AFilmCanBeSkippedOnceItHasBeenSeen()
    {
        // The order matters: both rounds share one game, and the film played to its end in the
        // first is what allows the skip in the second.
        foreach (var hasBeenSeen in new[] { false, true })
        {
            var node = new Node("Intro");
            var player = node.Add<VideoPlayer>();
            player.Address = "Honey.film";
            node.Add(
                new Pelmora.Startup.VideoSkipper { TargetPlayer = player, SkipId = "IntroSeen", SkipButton = new Node("Skip") });
            player.Play();
            _game.Advance(1);
            node.Get<Pelmora.Startup.VideoSkipper>().SkipVideo();
            _game.Advance(1);
            Assert.That(player.IsPlaying, Is.EqualTo(!hasBeenSeen));
            // Takes the film to its end. In both rounds the skipper must then remove its node.
            player.Seconds = player.Length;
            _game.Advance(6);
            Assert.That(node.IsDestroyed);
        }
    }

    private void Visit(params (string Key, string Value)[] details)
    {
        Start("Videos", details);
        Arrive();
    }

    private void VisitHost(LoopbackServer server)
    {
        Start("Videos");
        // Both must be ready before their values are replaced, and Arrive has to come last so that
        // the theatre opens with the changed list.
        _game.Until(() => Managers.DataHub.IsInitialized && Managers.RemoteManager.IsInitialized);
        Managers.RemoteManager.TestInternetURL = server.Address + "/online";
        var data = Managers.DataHub.GetData<VideosData>()!;
        data.VideoUrl = server.Address + "/videos/";
        // The id stays Honey, so Choose still finds the film, but its file is now one that only
        // the server has.
        data.Videos.Find(video => video.Id == "Honey")!.Video = "Far.film";
        Arrive();
    }

    /// <summary>
    /// Details become a dictionary, so naming a key twice throws.
    /// </summary>
    private void Start(string location, params (string Key, string Value)[] details) =>
        _game.Start(location, details.ToDictionary(detail => detail.Key, detail => detail.Value));

    private void Arrive()
    {
        _game.Until(() => Launch.IsShowing("VideosDialog") && Launch.IsIdle);
        _game.Step();
    }

    private void Choose(string film)
    {
        // Clicks the thumb directly, so it need not be scrolled into view. When a film has two
        // thumbs the first found is used, and an unknown id throws.
        SceneTree.Current.FindAll<VideosThumb>().First(thumb => thumb.VidData.Id == film).OnClicked();
        _game.Step();
    }
}
