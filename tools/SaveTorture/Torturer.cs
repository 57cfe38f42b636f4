using System.Diagnostics;
using System.Globalization;

namespace Pelmora.SaveTorture;

/// <summary>
/// Lets games live in a folder, one after another, and kills each while it saves. Between two lives it may damage a file or
/// see to it that the next game cannot write one. Whatever a game has reported as saved, the next must find.
/// </summary>
public sealed class Torturer
{
    private const int Lanes = 6;

    private static readonly Dictionary<string, string> Files = new()
    {
        ["Player"] = "PlayerSave.txt",
        ["Admin"] = "Admin.txt",
        ["Device"] = "DeviceSave.txt",
        ["World"] = "WorldSave.txt",
    };

    private readonly string _folder = Path.Combine(Path.GetTempPath(), "pelmora-torture-" + Guid.NewGuid().ToString("N"));
    private readonly List<string> _complaints = [];
    private readonly Dictionary<string, int> _saved = Victim.Documents.ToDictionary(name => name, _ => 0);
    private readonly Random _random;

    private Torturer(int seed) => _random = new(seed);

    private enum Harm
    {
        Damage,
        Block,
        None,
    }

    /// <summary>Gives a line for everything that was lost.</summary>
    public static async Task<IReadOnlyList<string>> Run(int lives, Action<string>? tell = null)
    {
        var lived = 0;
        var lanes = Enumerable.Range(0, Math.Min(Lanes, lives)).Select(lane => Task.Run(() =>
        {
            var torturer = new Torturer(lane);
            while (Interlocked.Increment(ref lived) is var life && life <= lives)
            {
                torturer.LetLive();
                if (life % 100 == 0)
                    tell?.Invoke($"{life} lives");
            }

            Directory.Delete(torturer._folder, true);
            return torturer._complaints;
        }));
        return [.. (await Task.WhenAll(lanes)).SelectMany(complaints => complaints)];
    }

    private void LetLive()
    {
        var victim = Files.Keys.ElementAt(_random.Next(Files.Count));
        var file = Path.Combine(_folder, "GameSave", Files[victim]);
        var newVersion = Path.Combine(_folder, "GameSave", ".kept", Files[victim] + ".new");
        var harm = !File.Exists(file) ? Harm.None : (Harm)Math.Min(_random.Next(10), (int)Harm.None);
        if (harm == Harm.Damage)
            Damage(file);
        else if (harm == Harm.Block)
            Block(newVersion);

        var lines = Play();
        if (harm == Harm.Block)
            Directory.Delete(newVersion);

        var errors = lines.FindAll(line => line.StartsWith("error", StringComparison.Ordinal));
        if (errors.Count > 0 != (harm == Harm.Damage))
            _complaints.Add($"{harm} to {victim}, and the log tells: {string.Join(" / ", errors)}");
        foreach (var line in lines.Except(errors))
        {
            var words = line.Split(' ');
            Judge(words[0], words[1], int.Parse(words[2], CultureInfo.InvariantCulture), words[1] == victim ? harm : Harm.None);
        }
    }

    private void Judge(string what, string document, int state, Harm harm)
    {
        // Of a damaged file there is the version before.
        if (what == "found" && state < _saved[document] - (harm == Harm.Damage ? 1 : 0))
            _complaints.Add($"{document} {_saved[document]} was saved, and {state} is there");
        if (what == "saved" && harm == Harm.Block)
            _complaints.Add($"{document} {state} cannot have been saved");
        if (what != "failed")
            _saved[document] = state;
    }

    /// <summary>Cuts a file off, or writes over a stretch of it.</summary>
    private void Damage(string file)
    {
        using var stream = File.OpenWrite(file);
        if (_random.Next(2) == 0)
        {
            stream.SetLength(_random.NextInt64(stream.Length));
            return;
        }

        var noise = new byte[16];
        _random.NextBytes(noise);
        stream.Position = _random.NextInt64(stream.Length - noise.Length);
        stream.Write(noise);
    }

    /// <summary>Takes the place in which a new version is written first.</summary>
    private static void Block(string place)
    {
        File.Delete(place);
        Directory.CreateDirectory(place);
    }

    /// <summary>Starts a game, kills it a moment after it has begun to save, and gives the whole lines that it wrote.</summary>
    private List<string> Play()
    {
        var start = new ProcessStartInfo("dotnet") { RedirectStandardOutput = true };
        foreach (var argument in new[] { "exec", typeof(Torturer).Assembly.Location, "live", _folder })
            start.ArgumentList.Add(argument);
        using var game = Process.Start(start)!;

        var lines = new List<string>();
        while (game.StandardOutput.ReadLine() is { } line)
        {
            lines.Add(line);
            if (line.StartsWith("found World", StringComparison.Ordinal))
                break;
        }

        Thread.Sleep(_random.Next(40));
        game.Kill();
        var rest = game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        lines.AddRange(rest[..(rest.LastIndexOf('\n') + 1)].Split('\n', StringSplitOptions.RemoveEmptyEntries));
        return lines;
    }
}
