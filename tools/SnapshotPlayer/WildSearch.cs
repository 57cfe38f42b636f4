/*
 * Plays one WildLife for each pair of seed and location and gathers what breaks. Each reports its
 * exceptions to Tell, which counts them by cause in a dictionary shared with Play and prints the
 * first of each cause at once. The totals follow at the end, most frequent first.
 */
using System.Text.RegularExpressions;
using Pelmora.Testing;
using Pelmora.Testing.Watching;

namespace Pelmora.SnapshotPlayer;

/// <summary>Lets many wild children play in many locations, and tells what broke, with the diary of the first time.</summary>
public static partial class WildSearch
{
    public static void Play(float seconds, int firstSeed, int lastSeed, IReadOnlyList<string> locations)
    {
        Dictionary<string, int> causes = [];
        for (var seed = firstSeed; seed <= lastSeed; seed++)
        {
            // A first seed above the last plays nothing.
            foreach (var location in locations.Count > 0 ? locations : WildLife.Locations)
                new WildLife(location, seed) { Report = exception => Tell(exception, $"{location} {seed}") }.Play(seconds);
        }

        Console.WriteLine("\nIn all:");
        foreach (var (cause, times) in causes.OrderByDescending(cause => cause.Value))
            Console.WriteLine($"{times,5} {cause}");

        void Tell(Exception exception, string where)
        {
            // Only the first line counts, with numbers blanked out: "Node 12 at 3.5" and "Node 7
            // at 4" both become "Node # at #" and are one cause.
            var cause = Numbers()
                .Replace((exception is BrokenRuleException broken ? broken.Breach : exception.Message).Split('\n')[0], "#");
            causes[cause] = causes.GetValueOrDefault(cause) + 1;
            if (causes[cause] == 1)
                Console.WriteLine(
                    $"\n{where}: {(exception is BrokenRuleException or PlayException ? exception.Message : exception)}");
        }
    }

    [GeneratedRegex(@"-?\d+([.,]\d+)*")]
    private static partial Regex Numbers();
}
