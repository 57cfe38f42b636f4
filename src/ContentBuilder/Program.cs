using System.Diagnostics;
using Pelmora.ContentBuilder;

const string Usage = """
    build [CONTENT OUTPUT]...   builds the game's content and that of the tests, or other folders
    """;

switch (args)
{
    case []:
    case ["build"]:
        return Build(["content", "bin/content", "tests/content", "bin/test-content"]);
    case ["build", .. var folders] when folders.Length % 2 == 0:
        return Build(folders);
    default:
        Console.Error.WriteLine(Usage);
        return 2;
}

static int Build(string[] folders)
{
    var time = Stopwatch.StartNew();
    var errorCount = 0;
    for (var i = 0; i < folders.Length; i += 2)
    {
        var content = Path.GetFullPath(folders[i], Repository.Folder);
        var build = new ContentBuild(content, Path.GetFullPath(folders[i + 1], Repository.Folder), Builders.All);
        build.Run();
        errorCount += build.Errors.Count;
        foreach (var error in build.Errors)
            Console.Error.WriteLine(error.Describe(content));
    }

    // Silence is the usual answer; who waits longer wants to know for what.
    if (errorCount == 0 && time.Elapsed.TotalSeconds > 1)
        Console.WriteLine($"Content built in {time.Elapsed.TotalSeconds:0.0} s");
    return errorCount > 0 ? 1 : 0;
}
