using System.Text.RegularExpressions;
using Pelmora;
using Pelmora.ContentCheck;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

// Every build that brings content ends with this. It tells what makes no sense to the game, such as a picture that is not there
// or a required setting that is missing.
const string NoMap = "NoMap";
var content = Path.GetFullPath("../../content", GameFolders.Content);
var faults = 0;
var folder = Directory.CreateTempSubdirectory("pelmora-check-").FullName;
try
{
    using var app = new App(Launch.Settings(folder) with { ThrowFailures = true, Seed = 1 });
    GameLayers.NameAll();
    var before = new CheckedBefore(Path.Combine(GameFolders.Content, "build.checked"));
    if (before.Sources.Count > 0)
    {
        Log.Complained += Tell;
        app.Get<MissingManagers>().Supply = static type =>
            (ManagerBase)new Node(type.Name).Add((Component)Activator.CreateInstance(type)!);
        // Everything is found without the map of the bundles too, and reading that takes longer than most checks.
        Assets.Current.Put(new(TextAsset.Kind, NoMap, NoMap, """{ "m_assetToBundleList": [] }"""u8.ToArray()));
        Managers.AssetBundleHelperManager.AssetBundleMapName = NoMap;
        BringUp(app, Managers.AssetBundleHelperManager);
        BringUp(app, Managers.DataHub);
        GameCheck.Run(before.Sources.Contains);
    }

    if (faults == 0)
        before.Save();
}
finally
{
    Directory.Delete(folder, true);
}

return faults == 0 ? 0 : 1;

static void BringUp(App app, ManagerBase manager)
{
    manager.Run(manager.RunInitialization());
    while (!manager.IsInitialized)
        app.Step();
}

// "toys/Box.xml:3 Box/Sprite.picture: ...", in the form that development tools turn into a link.
void Tell(LogLevel level, string line)
{
    faults++;
    var place = Regex.Match(line, @"^(\S+?):(\d+)? ");
    var at = place.Groups[2] is { Success: true } number ? number.Value : "1";
    Console.Error.WriteLine(place.Success
        ? $"{Path.Combine(content, place.Groups[1].Value)}({at}): error : {line[place.Length..]}"
        : $"Pelmora : error : {line}");
}
