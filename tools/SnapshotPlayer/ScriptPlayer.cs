/*
 * Carries out a script line by line against a HeadlessGame. The static Play feeds each line to the
 * instance Play, which splits it into Words, lets Do act on the command, refuses leftover words
 * and then looks through the game's complaints. Settings are kept in fields, so they can be given
 * before 'start' and carry over to a later one; size, seed and clock also act on a running game,
 * while data, camera and guided wait for the next start. Commands that go through Game fail until
 * Start has built one.
 */
using System.Globalization;
using System.Numerics;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Video;
using Pelmora.Testing;
using Pelmora.Testing.Watching;

namespace Pelmora.SnapshotPlayer;

/// <summary>Plays the real game off-screen by a script, and keeps pictures, sounds and logs of it.</summary>
public sealed class ScriptPlayer(string outputFolder, bool keepsMix = false) : IDisposable
{
    /// <summary>
    /// Seconds that 'until' allows when the line gives none.
    /// </summary>
    private const float LongestWaitSeconds = 30;
    private const int JpegQuality = 82;

    /// <summary>
    /// Null until the first 'start'. The player owns the game: Start disposes the one before,
    /// Dispose the last.
    /// </summary>
    private HeadlessGame? _game;
    private string _dataFolder = "";
    /// <summary>
    /// Full path of the picture for the webcam; while it is empty, Start plugs none in.
    /// </summary>
    private string _photo = "";
    private (int Width, int Height) _size = (1280, 800);
    private int _seed = 1;
    /// <summary>
    /// In UTC; null leaves the game's clock as it is.
    /// </summary>
    private DateTime? _clock;
    /// <summary>
    /// No command takes this back, so it holds for each start after 'guided'.
    /// </summary>
    private bool _isGuided;

    private HeadlessGame Game => _game ?? throw new ScriptException("nothing is played yet: 'start' comes first");

    /// <summary>Throws <see cref="ScriptException"/> with the number of the line that went wrong.</summary>
    public static void Play(string[] lines, string outputFolder)
    {
        Directory.CreateDirectory(outputFolder);
        // Whether to keep the mix must be known when a game starts, long before a 'sound' line is
        // reached, so all lines are searched for ".wav" first.
        using var player = new ScriptPlayer(outputFolder, lines.Any(line => line.Contains(".wav", StringComparison.Ordinal)));
        for (var i = 0; i < lines.Length; i++)
        {
            try
            {
                player.Play(lines[i]);
            }
            catch (Exception exception)
            {
                // Script and play errors explain themselves, so their message is enough; anything
                // else is written out with its stack trace. Lines count from 1.
                throw new ScriptException(
                    $"line {i + 1}: {lines[i].Trim()}\n{(exception is ScriptException or PlayException ? exception.Message : exception)}");
            }
        }
    }

    public void Play(string line)
    {
        var words = new Words(line);
        // An empty line or a mere comment has no words.
        if (words.Left == 0)
            return;
        Do(words.Take("the command"), words);
        // Checked after the command has run, as only the command knows how many words it takes:
        // "wait 1 2" waits a second and then fails.
        words.End();

        // Complaints are taken after each command, so they are blamed on the line that brought
        // them up. Before 'start' there is no game and nothing to take.
        foreach (var error in _game?.TakeComplaints() ?? [])
        {
            // Plain errors may be part of the play; an exception never is.
            if (error.Contains("\n   at ", StringComparison.Ordinal))
                throw new ScriptException(error);
            Console.Error.WriteLine(error);
        }
    }

    public void Dispose()
    {
        // A script that fails says why by itself.
        _game?.TakeComplaints();
        _game?.Dispose();
    }

    /// <summary>
    /// Each case takes its words from left to right, in the order of the usage; a missing or
    /// unreadable one throws from Words.
    /// </summary>
    private void Do(string command, Words words)
    {
        switch (command)
        {
            case "camera":
                _photo = Path.GetFullPath(words.Take("PHOTO"));
                break;
            case "data":
                _dataFolder = Path.GetFullPath(words.Take("DIR"));
                break;
            case "size":
                // Fractions are cut off, so 800.9 becomes 800. Without a running game the size
                // just waits for Start.
                _size = ((int)words.TakeNumber("W"), (int)words.TakeNumber("H"));
                _game?.App.Get<Screen>().Resize(_size.Width, _size.Height);
                break;
            case "seed":
                _seed = (int)words.TakeNumber("N");
                _game?.App.Get<Chance>().Seed(_seed);
                break;
            case "clock":
                SetClock(words.Take("the time"));
                break;
            case "guided":
                _isGuided = true;
                break;
            case "start":
                Start(words);
                break;
            case "close":
                Close(Game);
                break;
            // A location that is still null passes this wait too; just one whose OnlyWaits is true
            // holds it up.
            case "go":
                // Nobody can leave the first screens before the game is up, and half of it would stay away for good.
                Game.Until(() => Managers.LocationManager.CurrentLocation is not { OnlyWaits: true });
                Managers.LocationManager.GoTo(words.Take("LOCATION"));
                Game.Step();
                break;
            case "look":
                // The place is taken first, so a word still left must be Z: "look 3 4" uses
                // ViewDepth, "look 3 4 9" uses 9.
                Game.LookAt(new(words.TakePlace(), words.Left > 0 ? words.TakeNumber("Z") : District.ViewDepth));
                break;
            case "show":
                // The task is not awaited; the command goes on after one step, and a script that
                // needs the dialog can use 'until'.
                Managers.DialogManager.ShowAsync(words.Take("DIALOG"), words.Left > 0 ? words.Take("CANVAS") : "Dialog");
                Game.Step();
                break;
            case "tutorials":
                AwaitManagers();
                FirstDay.Skip();
                break;
            case "quests":
                Managers.QuestManager.OffersQuests = true;
                Managers.QuestManager.Refresh();
                break;
            case "pets":
                AwaitManagers();
                FirstDay.Hatch((int)words.TakeNumber("COUNT"));
                break;
            case "dust":
                AwaitManagers();
                Managers.RewardManager.AddCreativityDust((int)words.TakeNumber("AMOUNT"));
                break;
            case "wait":
                Game.Advance(words.TakeNumber("SECONDS"));
                break;
            case "until":
                Until(words);
                break;
            // Quotes are gone by now, so the word itself decides: 0.5 begins a place, Door names a
            // node.
            case "tap" when words.NextIsNumber:
                Game.Tap(words.TakeNumber("X"), words.TakeNumber("Y"));
                break;
            case "tap":
                Game.Tap(words.Take("the node"));
                break;
            case "drag":
                Drag(words);
                break;
            case "pinch":
                Game.Pinch(words.TakeNumber("X"), words.TakeNumber("Y"), words.TakeNumber("FACTOR"));
                break;
            case "twist":
                Game.Twist(words.TakeNumber("X"), words.TakeNumber("Y"), words.TakeNumber("DEGREES"));
                break;
            case "wild":
                PlayWildly(new((int)words.TakeNumber("SEED")), words.TakeNumber("SECONDS"));
                break;
            case "key":
                // The rest is joined by single blanks, so several blanks in a row last only within
                // quotes.
                Game.Press(words.TakeRest());
                break;
            case "type":
                Game.Type(words.TakeRest());
                break;
            case "shot":
                KeepPicture(words.Take("NAME"));
                break;
            case "sound":
                KeepSound(words.Take("NAME"));
                break;
            case "tree":
                File.WriteAllText(PathOf(words, ".tree.txt"), NodeTree.Describe());
                break;
            case "log":
                File.WriteAllLines(PathOf(words, ".log.txt"), Game.Logged);
                break;
            default:
                throw new ScriptException($"there is no command '{command}'");
        }
    }

    private void Start(Words words)
    {
        // The old game ends before the new one is built, as both may use the same data folder.
        _game?.Dispose();
        _game = new(_size.Width, _size.Height, _dataFolder, _seed) { ShowsTutorials = _isGuided, OffersQuests = _isGuided };
        _game.App.Get<SoundRecorder>().KeepsMix = keepsMix;
        // Clock, recorder and webcam are set up between building the game and starting it, so they
        // are in place from its first moment.
        if (_clock is { } clock)
            _game.App.Clock.SetUtc(clock);
        if (_photo != "")
        {
            // The picture is read anew at each start, so a bad path or file shows up here and not
            // at the line 'camera'.
            var seen = Texture.Decode(File.ReadAllBytes(_photo)) ?? throw new ScriptException($"'{_photo}' is no picture");
            _ = new PluggedWebcams(_ => seen, [seen.Width], new WebcamInfo("Front", true));
        }

        // Without a location, an empty name goes to the game.
        var location = words.Left > 0 ? words.Take("LOCATION") : "";
        var details = new Dictionary<string, string>();
        while (words.Left > 0)
        {
            var detail = words.Take("KEY=VALUE");
            // Splits at the first = alone, so "a=b=c" gives the key a and the value "b=c". When a
            // key comes twice, the later value wins.
            if (detail.Split('=', 2) is not [var key, var value])
                throw new ScriptException($"'{detail}' is not KEY=VALUE");
            details[key] = value;
        }

        _game.Start(location, details);
    }

    /// <summary>Lets the game save what it saves at its end. A mere 'start' leaves it no time for that.</summary>
    private static void Close(HeadlessGame game)
    {
        // The answer to a question may have closed it already.
        if (!Lifecycle.Current.IsClosing && Lifecycle.Current.AskFirst())
            return;
        // Reached when no question comes first or when closing has already begun. Otherwise the
        // method has returned with the question open, and the script must answer it and give
        // 'close' again.
        Lifecycle.Current.Close();
        game.Until(() => Lifecycle.Current.HasEnded);
    }

    /// <summary>Before, there is nothing that could keep what is given.</summary>
    private void AwaitManagers() => Game.Until(() => ManagerDirector.Inst is { InitState: InitState.Initialized });

    private void SetClock(string time)
    {
        // A time without a zone counts as UTC, and one with an offset is converted: 10:00+02:00
        // becomes 08:00. This keeps a script independent of the computer's time zone.
        if (!DateTime.TryParse(time, CultureInfo.InvariantCulture,
            DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal, out var clock))
            throw new ScriptException($"'{time}' is no time such as 2026-03-01T10:00");
        _clock = clock;
        _game?.App.Clock.SetUtc(clock);
    }

    private void Until(Words words)
    {
        var what = words.Take("what to wait for");
        // The name comes before the seconds, so "until node 5" waits for a node called 5, with the
        // default time.
        var node = what == "node" ? words.Take("NAME") : "";
        var seconds = words.Left > 0 ? words.TakeNumber("SECONDS") : LongestWaitSeconds;
        // Any word but node and idle is taken for a location or dialog; its spelling is not
        // checked here.
        Func<bool> hasCome = what switch
        {
            "node" => () => HeadlessGame.Find(node) is { IsActive: true },
            "idle" => () => Launch.IsIdle,
            _ => () => Launch.IsShowing(what),
        };
        // Without a node the text would end in a blank, which is trimmed.
        Game.Until(hasCome, seconds, $"{what} {node}".TrimEnd());
    }

    private void Drag(Words words)
    {
        var places = new List<Vector2>();
        // Takes pairs while two words are left, so an odd last word is the time: "0.1 0.5 0.9 0.5
        // 2" is two places in 2 seconds, and without the 2 it takes 0.5 seconds.
        while (words.Left > 1)
            places.Add(words.TakePlace());
        var seconds = words.Left > 0 ? words.TakeNumber("SECONDS") : 0.5f;
        if (places.Count < 2)
            throw new ScriptException("a drag goes from one place to another");
        Game.Drag(seconds, [.. places]);
    }

    /// <summary>
    /// Lets a child touch everything here, who then must find its way out. What it saw when something broke is kept.
    /// </summary>
    private void PlayWildly(WildChild child, float seconds)
    {
        try
        {
            // The child plays wherever the game is now, so the script must have brought it there.
            child.PlayAt(Game, Managers.LocationManager.CurrentLocationName, seconds);
            child.FindTheWayOut(Game);
        }
        catch (Exception exception)
        {
            // Kept before the exception goes on, while the game still stands as it broke. The
            // names are fixed, so a later failure into the same folder replaces these files.
            KeepPicture("broken");
            File.WriteAllText(SafeFile.PathOf(outputFolder, "broken.tree.txt"), NodeTree.Describe());
            File.WriteAllLines(SafeFile.PathOf(outputFolder, "broken.log.txt"), Game.Logged);
            // Play passes on just the message of a ScriptException, so diary and stack trace must
            // go into it here.
            throw new ScriptException(exception is BrokenRuleException ? exception.Message : $"{Game.Diary}\n{exception}");
        }
    }

    private void KeepPicture(string name)
    {
        var picture = Game.App.Get<Renderer>().TakePicture();
        // The ending picks the format: "door.jpg" stays as it is, "door" becomes "door.png".
        // Capitals do not count as .jpg.
        var isJpeg = name.EndsWith(".jpg", StringComparison.Ordinal);
        File.WriteAllBytes(SafeFile.PathOf(outputFolder, isJpeg ? name : name + ".png"),
            isJpeg ? picture.EncodeJpeg(JpegQuality) : picture.EncodePng());
    }

    private void KeepSound(string name)
    {
        var recorder = Game.App.Get<SoundRecorder>();
        // Mix and list of sounds are cleared separately, each once it is written, so a .wav does
        // not shorten the next list, nor a list the next .wav.
        if (name.EndsWith(".wav", StringComparison.Ordinal))
        {
            recorder.WriteWave(SafeFile.PathOf(outputFolder, name));
            recorder.ClearMix();
        }
        else
        {
            // Seconds are set flush right in eight places, so 12.5 becomes "   12.50" and the
            // names line up.
            File.WriteAllLines(
                SafeFile.PathOf(outputFolder, name + ".sound.txt"),
                recorder.Heard.Select(
                    sound => string.Create(CultureInfo.InvariantCulture, $"{sound.Seconds,8:0.00} {sound.Name}")));
            recorder.ClearHeard();
        }
    }

    /// <summary>
    /// Takes the next word as the name, so call it once for each file.
    /// </summary>
    private string PathOf(Words words, string ending) => SafeFile.PathOf(outputFolder, words.Take("NAME") + ending);
}
