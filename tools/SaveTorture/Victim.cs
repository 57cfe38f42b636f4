/*
 * Runs the game inside the process that is to be killed. Live opens the folder, tells what it
 * finds, starts one endless routine for each document and then steps frame after frame until it is
 * killed, its input ends or it is asked to stop. Each routine writes the next higher state, waits
 * for the outcome and tells it. Torturer picks these lines apart by their words, so their form
 * must change on both sides together.
 */
using System.Globalization;
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Testing;

namespace Pelmora.SaveTorture;

/// <summary>
/// A game that does nothing but save until it is killed. It tells on a line each its warnings and errors, what it finds when
/// it starts ("found Player 17") and what has become of each save ("tried Player saved 18", "tried Player failed 18").
/// </summary>
internal sealed class Victim
{
    /// <summary>A line without it was cut short by the kill.</summary>
    public const char EndOfLine = ';';

    /// <summary>
    /// Spreads a state of the player or the world over many entries, so that a partly old file
    /// shows as differing corners.
    /// </summary>
    private const int Entries = 200;

    private readonly SavingGame _game;
    private readonly Makings _makings;
    /// <summary>
    /// Shared by all the save routines: each adds whatever complaints it takes from the game, and
    /// HasFailed picks out those for one document, leaving the rest for the routine they concern.
    /// </summary>
    private readonly List<string> _errors = [];

    private Victim(string folder)
    {
        _game = new(folder, Directory.Exists(Document.CloudIn(folder)) ? new Cloud(Document.CloudIn(folder)) : null);
        _makings = new(folder, _game);
    }

    private SaveManager Saves => _game.Saves;

    public static void Live(string folder)
    {
        // Reading to the end finishes only when the input is closed, so the completed task means
        // that the parent is gone.
        var orphaned = Task.Run(Console.In.ReadToEnd);
        // Hooked up before the game is made, so that trouble while loading is told too.
        Log.Complained += (level, line) => Tell($"{level} {line}");
        Tell("born");

        var victim = new Victim(folder);
        // What loading complained of is dropped here, so that it does not count against the first
        // saves.
        victim._game.TakeComplaints();
        // All findings are told before any routine starts, so they show what the last game left
        // behind.
        foreach (var document in Document.Names)
            Tell($"found {document} {victim.Read(document)}");
        foreach (var document in Document.Names)
            victim.Saves.Run(Document.Saves.Contains(document) ? victim.SaveOnAndOn(document) : victim.MakeOnAndOn(document));
        var isAsked = false;
        // The handler runs on another thread, hence the volatile read in the loop. Setting Cancel
        // keeps the signal from ending the process at once, which leaves time for Close.
        using var wish = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal => signal.Cancel = isAsked = true);
        while (!orphaned.IsCompleted && !Volatile.Read(ref isAsked))
            victim.GoOn();
        if (isAsked)
            victim.Close();
    }

    private void GoOn()
    {
        _game.App.Step();
        Thread.Yield();
    }

    /// <summary>The computer wants the game to end. What nobody has saved yet is saved then.</summary>
    private void Close()
    {
        // Noted before the closing starts, since these are the states it has to save.
        var states = Document.Saves.ToDictionary(document => document, Read);
        Lifecycle.Current.Close();
        // Frames must go on, or work that is spread over them would never end.
        while (!Lifecycle.Current.HasEnded)
            GoOn();
        _errors.AddRange(_game.TakeComplaints());
        _game.Dispose();
        // Told only after the game is disposed of, because "saved" is a promise that the next game
        // is held to.
        foreach (var (document, state) in states)
            Tell($"tried {document} {(HasFailed(document) ? "failed" : "saved")} {state}");
    }

    /// <summary>
    /// Removes what it finds, so one failure counts for one save only; ask once for each save.
    /// </summary>
    private bool HasFailed(string document) =>
        _errors.RemoveAll(error => error.Contains($"Writing {document} Data", StringComparison.Ordinal)) > 0;

    /// <summary>
    /// A message of several lines is folded into one, as Life would drop those parts that lack the
    /// closing mark.
    /// </summary>
    private static void Tell(string line) => Console.WriteLine(line.ReplaceLineEndings(" ") + EndOfLine);

    private IEnumerator<Step> SaveOnAndOn(string document)
    {
        // Goes on from what was found: after 17 comes 18, and after differing corners (-1) comes
        // 0. The state rises after a failure too, so no two tries of one game share a number.
        for (var state = Read(document) + 1; ; state++)
        {
            Change(document, state);
            yield return Step.Through(Save(document));
            _errors.AddRange(_game.TakeComplaints());
            Tell($"tried {document} {(HasFailed(document) ? "failed" : "saved")} {state}");
            yield return Step.NextFrame;
        }
    }

    private IEnumerator<Step> MakeOnAndOn(string name)
    {
        for (var state = Read(name) + 1; ; state++)
        {
            // Null means still under way. Some writes answer within the call and others frames
            // later, and the wait below covers both.
            bool? isSaved = null;
            _makings.Write(name, state, success => isSaved = success);
            yield return Step.Until(() => isSaved != null);
            Tell($"tried {name} {(isSaved == true ? "saved" : "failed")} {state}");
            yield return Step.NextFrame;
        }
    }

    /// <summary>The state of a document, which is written into all its corners; -1 when they differ.</summary>
    private int Read(string document)
    {
        if (!Document.Saves.Contains(document))
            return _makings.Read(document);
        var corners = document switch
        {
            "Player" => _game.Player.Misc.DataSet.Data.Select(entry => int.Parse(entry.Value, CultureInfo.InvariantCulture)),
            "Admin" => [Number(Saves.Admin.LastAppVersion), Number(Saves.Admin.ForceOpenWorld)],
            "Device" => [Saves.DeviceSave.SessionCount, Saves.DeviceSave.TimesSeenRatePrompt],
            _ => Saves.WorldSave.WorldInts.Select(entry => entry.EntryValue),
        };
        // As screens show them; what is no date would end the game.
        _ = (new DateTime(_game.Player.Rewards.LastRewardTime), new DateTime(Saves.DeviceSave.LastAlert),
            new DateTime(Math.Max(0, Saves.Admin.InstallDate)));
        // Admin texts "5" and "4" are two states and give -1, which lies below any saved state and
        // so brings a complaint from Torturer.
        int[] states = [.. corners.Distinct()];
        return states.Length switch { 0 => 0, 1 => states[0], _ => -1 };

        static int Number(string text) => text.Length == 0 ? 0 : int.Parse(text, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Changes only what is in memory; Save has to follow before a kill can put it to the test.
    /// </summary>
    private void Change(string document, int state)
    {
        var text = state.ToString(CultureInfo.InvariantCulture);
        switch (document)
        {
            case "Player":
                for (var i = 0; i < Entries; i++)
                    _game.Player.Misc.DataSet.SetValue($"Corner {i}", text);
                break;
            case "Admin":
                (Saves.Admin.LastAppVersion, Saves.Admin.ForceOpenWorld) = (text, text);
                break;
            case "Device":
                (Saves.DeviceSave.SessionCount, Saves.DeviceSave.TimesSeenRatePrompt) = (state, state);
                break;
            default:
                for (var i = 0; i < Entries; i++)
                    Saves.WorldSave.AddWorldIntEntry($"Corner {i}", state);
                break;
        }
    }

    /// <summary>
    /// Lets the caller wait for all kinds of save alike. It says nothing of success, which shows
    /// only in the complaints taken afterwards.
    /// </summary>
    private IEnumerator<Step> Save(string document)
    {
        if (document == "Player")
            yield return Step.Through(Saves.SavePlayerRecord(SaveRecordType.Misc, force: true));
        else if (document == "Admin")
            yield return Step.Through(Saves.SaveAdminData(force: false));
        else
            yield return Step.After(document == "Device" ? Saves.SaveDeviceData() : Saves.SaveWorldData());
    }

    /// <summary>Gives what a folder holds, and only tells what it is sent ("pushed ADMIN").</summary>
    private sealed class Cloud(string folder) : IHostedDatabase
    {
        /// <summary>
        /// Only the last part of the path counts, and a missing file reads as empty text.
        /// </summary>
        public Task<string> Read(string path) =>
            Task.FromResult(Path.Combine(folder, Path.GetFileName(path)) is var file && File.Exists(file)
                ? File.ReadAllText(file)
                : "");

        /// <summary>
        /// Stores nothing, so the folder stays as the trial prepared it, and the line lets Torturer
        /// notice a push that should not have come.
        /// </summary>
        public Task Write(string path, string json)
        {
            Tell($"pushed {Path.GetFileName(path)}");
            return Task.CompletedTask;
        }
    }
}
