using System.Xml.Linq;
using Pelmora.Activities;
using Pelmora.Coloring;
using Pelmora.Engine.Platform;
using Pelmora.Testing.Watching;
using Pelmora.WorldProps.Habitats;

namespace Pelmora.Testing;

/// <summary>
/// A wild child plays in one location, over as many starts of the game as it takes, with a data folder of its own.
/// </summary>
public sealed class WildLife(string location, int seed)
{
    private readonly WildChild _child = new(seed) { ReachesTheComputer = true };

    /// <summary>Every second child has had its first hour, and gets quests.</summary>
    private readonly bool _isGrown = seed % 2 == 1;

    /// <summary>
    /// The title, the world, some maps, and every activity. Tables need a page, and are reached through the libraries.
    /// </summary>
    public static IReadOnlyList<string> Locations { get; } = FindLocations();

    /// <summary>Told of what goes wrong, and the play goes on. Without it, the first fault ends everything.</summary>
    public Action<Exception>? Report { get; init; }

    public void Play(float seconds)
    {
        var folder = Directory.CreateTempSubdirectory("pelmora-wild-").FullName;
        try
        {
            // The child finds the way out of the game, too. Next time all is as it was.
            DateTime? clock = null;
            for (var played = 0f; played < seconds;)
            {
                try
                {
                    using var game =
                        new HeadlessGame(dataFolder: folder, seed: seed) { OffersQuests = _isGrown, ShowsTutorials = _isGrown };
                    if (clock is { } now)
                        game.App.Clock.SetUtc(now);
                    PlayOnce(game, seconds, ref played);
                    clock = game.App.Clock.UtcNow;
                }
                catch (Exception exception) when (Report != null)
                {
                    Report(exception);
                    played++;
                }
            }
        }
        finally
        {
            Directory.Delete(folder, true);
        }
    }

    private static string[] FindLocations()
    {
        var activities = typeof(Launch).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(ActivityLocation)) && !type.IsSubclassOf(typeof(TableLocation)))
            .Select(type => type.Name).Append(nameof(HabitatLocation)).ToHashSet();
        var scenes =
            Directory.EnumerateFiles(Path.Combine(GameFolders.Content, "../../content"), "*.xml", SearchOption.AllDirectories)
                .Where(file => XElement.Load(file) is { Name.LocalName: "Scene" } scene
                    && scene.Descendants().Any(part => activities.Contains(part.Name.LocalName)));
        return ["TitleSplash", "World", "ActivityMap", "LabMap", "PetsMap", "Videos",
            .. scenes.Select(file => Path.GetFileNameWithoutExtension(file)).Order()];
    }

    private void PlayOnce(HeadlessGame game, float seconds, ref float played)
    {
        var isFirst = played == 0;
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
        if (isFirst && _isGrown)
        {
            FirstDay.Skip();
            FirstDay.Hatch(2);
            FirstDay.TakePrizes();
        }

        var (start, before) = (game.App.Clock.UnscaledSeconds, played);
        for (var isOver = false; !isOver;)
        {
            try
            {
                if (location != "TitleSplash" && played < seconds)
                    _child.Fetch(game, location);
                _child.PlayAt(game, location, seconds - played);
                _child.FindTheWayOut(game);
                isOver = true;
            }
            catch (BrokenRuleException exception) when (Report != null)
            {
                Report(exception);
            }
            catch (Exception exception)
            {
                // They are told with it, and not in its place.
                var complaints = string.Join('\n', game.TakeComplaints());
                throw new PlayException($"{exception.Message}\n{game.Diary}\n{complaints}\n{exception.StackTrace}");
            }
            finally
            {
                played = before + (float)(game.App.Clock.UnscaledSeconds - start);
            }
        }

        Lifecycle.Current.Close();
        game.Until(() => Lifecycle.Current.HasEnded);
    }
}
