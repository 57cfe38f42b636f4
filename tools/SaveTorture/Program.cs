/*
 * Plays two parts: started with "live" and a folder it is the game that gets killed, and otherwise
 * it builds a plan from its arguments and lets Torturer run it. Life starts the first part from
 * the second. It ends with 0 when there are no complaints, 1 when there are some, and 2 when the
 * arguments are refused.
 */
using Pelmora.SaveTorture;

const string Usage = """
    Kills the game again and again while it saves, does harm to its files, and looks whether anything is lost.

        dotnet run --project tools/SaveTorture                         a thousand trials, with every kind of trouble
        dotnet run --project tools/SaveTorture -- 50 Future ReadOnly   fewer, and only with these kinds
        dotnet run --project tools/SaveTorture -- --disk /mnt/tiny     on a disk of a few megabytes, which it fills
    """;

// Has to come before the parsing below, which would refuse "live" as an unknown kind.
if (args is ["live", var folder])
{
    Victim.Live(folder);
    return 0;
}

var plan = new Plan(Trials: 1000) { Seed = Random.Shared.Next() };
for (var i = 0; i < args.Length; i++)
{
    // Numbers go first because Enum.TryParse accepts digits too, and would take "50" for a Harm.
    if (int.TryParse(args[i], out var trials))
        plan = plan with { Trials = trials };
    else if (args[i] == "--disk" && i + 1 < args.Length)
        plan = plan with { SmallDisk = args[++i] };
    else if (Enum.TryParse<Harm>(args[i], ignoreCase: true, out var harm))
        plan = plan with { Harms = [.. plan.Harms, harm] };
    else if (Enum.TryParse<Hindrance>(args[i], ignoreCase: true, out var hindrance))
        plan = plan with { Hindrances = [.. plan.Hindrances, hindrance] };
    else
        return Refuse($"{Usage}\n\nThe kinds: {string.Join(' ', [.. Enum.GetNames<Harm>(), .. Enum.GetNames<Hindrance>()])}");
}

if (plan.SmallDisk != null && !Hindrances.IsSmall(plan.SmallDisk))
    return Refuse($"{plan.SmallDisk} is no folder on a small disk.");
// A hindrance that is impossible here is only mentioned, unless it was asked for by name: then
// running without it would pass for a test of it.
foreach (var hindrance in Enum.GetValues<Hindrance>().Where(hindrance => !plan.CanTry(hindrance)))
{
    var news = $"{hindrance} cannot be tried {(hindrance == Hindrance.FullDisk ? "without --disk" : "here")}.";
    if (plan.Hindrances.Contains(hindrance))
        return Refuse(news);
    Console.WriteLine(news);
}

var result = await Torturer.Run(plan, Console.WriteLine);
Console.WriteLine(
    $"{plan.Trials} trials, {result.Kills} kills, {result.Saves} saves made and {result.Failures} reported as failed.");
Console.WriteLine(result.Complaints.Count == 0 ? "No complaints." : string.Join('\n', result.Complaints));
return result.Complaints.Count == 0 ? 0 : 1;

static int Refuse(string why)
{
    Console.Error.WriteLine(why);
    return 2;
}
