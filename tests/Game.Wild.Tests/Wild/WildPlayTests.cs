using System.Xml.Linq;
using Pelmora.Activities;
using Pelmora.Coloring;
using Pelmora.Engine.Platform;
using Pelmora.WorldProps.Habitats;

namespace Pelmora.Tests.Wild;

/// <summary>The whole game in the hands of a child who touches everything.</summary>
public sealed class WildPlayTests
{
    private const float Seconds = 120;

    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("pelmora-wild-").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, true);

    [TestCaseSource(nameof(FirstLocations))]
    public void NothingBreaksAndNothingIsLost(string firstLocation)
    {
        var seed = firstLocation.Sum(letter => letter);
        var child = new WildChild(seed);
        List<string> kept = [];
        for (var played = 0f; played < Seconds;)
        {
            // The child finds the way out of the game, too. Next time all is as it was.
            using var game = new HeadlessGame(dataFolder: _folder, seed: seed);
            try
            {
                Start(game, kept);
                if (played == 0 && firstLocation != "TitleSplash")
                    Managers.LocationManager.GoTo(firstLocation);
                played += child.Play(game, Seconds - played);
                child.FindTheWayOut(game);
                Lifecycle.Current.Close();
                game.Until(() => Lifecycle.Current.HasEnded);
                kept = WhatIsKept();
            }
            catch
            {
                TestContext.Out.WriteLine(string.Join('\n', child.Diary.TakeLast(12)));
                throw;
            }
        }

        using var nextDay = new HeadlessGame(dataFolder: _folder);
        Start(nextDay, kept);
    }

    /// <summary>The title, the world, some maps, and every activity. Tables need a page, and are reached through the libraries.</summary>
    private static string[] FirstLocations()
    {
        var activities = typeof(Launch).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(ActivityLocation)) && !type.IsSubclassOf(typeof(TableLocation)))
            .Select(type => type.Name).Append(nameof(HabitatLocation)).ToHashSet();
        var scenes = Directory.EnumerateFiles(Path.Combine(GameFolders.Content, "../../content"), "*.xml", SearchOption.AllDirectories)
            .Where(file => XElement.Load(file) is { Name.LocalName: "Scene" } scene && scene.Descendants().Any(part => activities.Contains(part.Name.LocalName)));
        return ["TitleSplash", "World", "ActivityMap", "LabMap", "PetsMap", "Videos", .. scenes.Select(file => Path.GetFileNameWithoutExtension(file)).Order()];
    }

    private static void Start(HeadlessGame game, List<string> kept)
    {
        game.Start();
        game.Until(() => HeadlessGame.Find("Play") is { IsActive: true } && Launch.IsIdle);
        Assert.That(WhatIsKept(), Is.SupersetOf(kept));
    }

    private static List<string> WhatIsKept() =>
    [
        .. Managers.PetBuilder.PetsList.Select(pet => $"{pet.Id} {pet.TexturePath}"),
        .. Managers.ArtOrganizer.GetArtWorkInfo().Select(art => art.PageId),
    ];
}
