using System.Globalization;
using Pelmora.Engine.Running;
using Pelmora.Save;
using Pelmora.Testing;

namespace Pelmora.SaveTorture;

/// <summary>
/// A game that does nothing but save until it is killed. It tells on a line each what it finds when it starts
/// ("found Player 17") and what it has then saved ("saved Player 18") or could not save ("failed Player 18").
/// </summary>
internal sealed class Victim(string folder)
{
    private const int Entries = 200;

    public static readonly string[] Documents = ["Player", "Admin", "Device", "World"];

    private readonly SavingGame _game = new(folder);

    private SaveManager Saves => _game.Saves;

    public void Live()
    {
        foreach (var error in _game.TakeErrors())
            Console.WriteLine($"error {error.ReplaceLineEndings(" ")}");
        foreach (var document in Documents)
            Console.WriteLine($"found {document} {Read(document)}");
        foreach (var document in Documents)
            Saves.Run(SaveOnAndOn(document));
        while (true)
            _game.App.Step();
    }

    private IEnumerator<Step> SaveOnAndOn(string document)
    {
        for (var state = Read(document) + 1; ; state++)
        {
            Change(document, state);
            yield return Step.Through(Save(document));
            var hasFailed = _game.TakeErrors().Any(error => error.Contains($"Writing {document} Data", StringComparison.Ordinal));
            Console.WriteLine($"{(hasFailed ? "failed" : "saved")} {document} {state}");
            yield return Step.NextFrame;
        }
    }

    /// <summary>The state of a document, which is written into all its corners; -1 when they differ.</summary>
    private int Read(string document)
    {
        var corners = document switch
        {
            "Player" => _game.Player.Misc.DataSet.Data.Select(entry => int.Parse(entry.Value, CultureInfo.InvariantCulture)),
            "Admin" => [Number(Saves.Admin.LastAppVersion), Number(Saves.Admin.ForceOpenWorld)],
            "Device" => [Saves.DeviceSave.SessionCount, Saves.DeviceSave.TimesSeenRatePrompt],
            _ => Saves.WorldSave.WorldInts.Select(entry => entry.EntryValue),
        };
        int[] states = [.. corners.Distinct()];
        return states.Length switch { 0 => 0, 1 => states[0], _ => -1 };

        static int Number(string text) => text.Length == 0 ? 0 : int.Parse(text, CultureInfo.InvariantCulture);
    }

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

    private IEnumerator<Step> Save(string document)
    {
        if (document == "Player")
            yield return Step.Through(Saves.SavePlayerRecord(SaveRecordType.Misc, force: true));
        else if (document == "Admin")
            yield return Step.Through(Saves.SaveAdminData(force: false));
        else
            yield return Step.After(document == "Device" ? Saves.SaveDeviceData() : Saves.SaveWorldData());
    }
}
