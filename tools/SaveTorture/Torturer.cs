using System.Globalization;

namespace Pelmora.SaveTorture;

/// <summary>What a torture has come to: a complaint for everything that was lost or went unsaid.</summary>
public sealed record Result(IReadOnlyList<string> Complaints, int Kills, int Saves, int Failures);

/// <summary>
/// Lets games live in a folder, one after another, and kills each. In every trial one document comes to harm, and the game
/// that finds it may be hindered too. Whatever a game has reported as saved, the next must find, and the log must tell of
/// all trouble.
/// </summary>
public sealed class Torturer
{
    private const int Lanes = 4;

    private readonly string _folder;
    private readonly Random _random;
    private readonly Dictionary<string, int> _saved = Document.Names.ToDictionary(name => name, _ => 0);
    private readonly List<string> _complaints = [];
    private readonly List<string> _logged = [];
    private string _trial = "The first start";
    private int _kills, _saves, _failures;

    private Torturer(Plan plan, int lane)
    {
        _folder = Path.Combine(plan.SmallDisk ?? Path.GetTempPath(), "pelmora-torture-" + Guid.NewGuid().ToString("N"));
        _random = new(plan.Seed + lane);
    }

    public static async Task<Result> Run(Plan plan, Action<string>? tell = null)
    {
        var begun = 0;
        // A full disk would be full for all.
        var lanes = await Task.WhenAll(Enumerable.Range(0, plan.SmallDisk == null ? Lanes : 1)
            .Select(lane => Task.Factory.StartNew(() => RunLane(new(plan, lane)), TaskCreationOptions.LongRunning)));
        return new(
            [.. lanes.SelectMany(lane => lane._complaints)],
            lanes.Sum(lane => lane._kills), lanes.Sum(lane => lane._saves), lanes.Sum(lane => lane._failures));

        Torturer RunLane(Torturer torturer)
        {
            torturer.LiveFreely();
            // After a complaint the folder is left as it is, to be looked at.
            while (torturer._complaints.Count == 0 && Interlocked.Increment(ref begun) is var trial && trial <= plan.Trials)
            {
                var (harm, hindrance) = plan.TroubleOf(trial - 1);
                torturer.Try(harm, hindrance);
                if (trial % 100 == 0)
                    tell?.Invoke($"{trial} trials");
            }

            if (torturer._complaints.Count == 0)
                Directory.Delete(torturer._folder, true);
            return torturer;
        }
    }

    private void Try(Harm harm, Hindrance hindrance)
    {
        Document[] documents =
            [.. Document.Names.Select(name => new Document(_folder, name)).Where(document => document.CanSuffer(harm))];
        var document = documents[_random.Next(documents.Length)];
        // A file that is out of reach needs its copy as it is, so that would be a second harm.
        if (hindrance == Hindrance.Held && harm is not (Harm.None or Harm.HostileCloud or Harm.SumsDamaged))
            hindrance = Hindrance.Free;
        _trial = $"{document.Name}, {harm}, {hindrance}";
        _logged.Clear();

        new Harms(document, _random).Do(harm);
        var harmed = File.Exists(document.File) ? File.ReadAllBytes(document.File) : [];
        if (harm == Harm.BothDamaged)
            _saved[document.Name] = 0;
        if (_random.Next(4) == 0)
            DieEarly();
        if (hindrance != Hindrance.Free)
            LiveHindered(hindrance, document);
        LiveFreely();

        CheckLog(harm, hindrance, document);
        var place = harm == Harm.Future ? SearchOption.TopDirectoryOnly : SearchOption.AllDirectories;
        if (harm is Harm.Future or Harm.BothDamaged
            && !Directory.EnumerateFiles(document.SaveFolder, "*", place)
                .Any(file => File.ReadAllBytes(file).SequenceEqual(harmed)))
        {
            Complain("the file is not kept as it was");
        }

        if (_complaints.Count == 0)
            Tidy(document);
    }

    /// <summary>Is killed while it reads and repairs.</summary>
    private void DieEarly()
    {
        using var life = new Life(_folder);
        life.WaitFor(["born"]);
        Thread.Sleep(_random.Next(400));
        End(life);
    }

    private void LiveFreely()
    {
        using var life = new Life(_folder);
        SaveAndEnd(life);
    }

    private void LiveHindered(Hindrance hindrance, Document document)
    {
        var lift = Hindrances.Put(hindrance, document);
        using var life = new Life(_folder);
        if (!life.WaitFor(Document.Names.Select(name => $"tried {name}")))
            Complain("the game does not try to save");

        var isHopeless = hindrance is Hindrance.Blocked or Hindrance.ReadOnly or Hindrance.Closed;
        if (isHopeless && life.Lines.Any(line => line.StartsWith($"tried {document.Name} saved", StringComparison.Ordinal)))
            Complain("a save is reported that cannot have been made");

        if (hindrance == Hindrance.Closed)
        {
            // This game has begun with nothing, and must not write that over what it could not see.
            lift();
            Thread.Sleep(100);
            End(life, hasSeenFiles: false);
            // But whoever takes a new photo of a pet does not ask for the old one.
            _saved["Photo"] = 0;
        }
        else if (_random.Next(2) == 0)
        {
            lift();
            SaveAndEnd(life);
        }
        else
        {
            End(life);
            lift();
        }
    }

    private void SaveAndEnd(Life life)
    {
        if (!life.WaitFor(Document.Names.Select(name => $"tried {name} saved")))
            Complain("the game does not save");
        Thread.Sleep(_random.Next(40));
        var isAsked = _random.Next(4) == 0 && !OperatingSystem.IsWindows();
        if (isAsked && !life.Close())
            Complain("the game does not end when it is asked to");
        End(life, isOver: isAsked);
    }

    private void End(Life life, bool hasSeenFiles = true, bool isOver = false)
    {
        if (!life.Kill() && !isOver)
            Complain("the game has ended by itself");
        _kills++;
        foreach (var line in life.Lines)
        {
            switch (line.Split(' '))
            {
                case ["found", var name, var state] when hasSeenFiles && Number(state) < _saved[name]:
                    Complain($"{name} {_saved[name]} was saved, and {state} is there");
                    break;
                case ["tried", var name, "saved", var state]:
                    _saved[name] = hasSeenFiles ? Number(state) : _saved[name];
                    _saves++;
                    break;
                case ["tried", ..]:
                    _failures++;
                    break;
                case ["Error" or "Warning" or "pushed", ..]:
                    _logged.Add(line);
                    break;
            }
        }

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
    }

    private void CheckLog(Harm harm, Hindrance hindrance, Document document)
    {
        // Nobody looks at a copy while the file is good, and the next save replaces it.
        var isQuiet = harm is Harm.None or Harm.CopyDamaged;
        if (!isQuiet && !Tells(harm == Harm.HostileCloud ? "[FirebaseBackendManager]" : document.FileName))
            Complain("the log does not tell of it");
        if (isQuiet && hindrance == Hindrance.Free && _logged.Count > 0)
            Complain($"all is well, and the log tells: {_logged[0]}");
        if (harm == Harm.HostileCloud && Tells($"pushed {Path.GetFileName(document.CloudFile)}"))
            Complain("a copy that could not be read is written over");

        bool Tells(string words) => _logged.Exists(line => line.Contains(words, StringComparison.Ordinal));
    }

    /// <summary>Takes away the cloud and what was kept beside the documents, which would fill a small disk.</summary>
    private void Tidy(Document document)
    {
        foreach (var file in Directory.GetFiles(document.SaveFolder, "* *", SearchOption.AllDirectories))
            File.Delete(file);
        if (Directory.Exists(Document.CloudIn(_folder)))
            Directory.Delete(Document.CloudIn(_folder), true);
    }

    private void Complain(string what) => _complaints.Add($"{_trial}: {what} (in {_folder})");
}
