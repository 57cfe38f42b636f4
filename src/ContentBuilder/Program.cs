/*
 * Runs the builder's command line: the arguments are matched against the known commands, and the
 * chosen one returns the exit code. 0 means success, 1 that something failed or was not found, and
 * 2 that the arguments fit no command. Faults in the content are described by Preview and Build
 * themselves, while a missing tool or missing graphics ends in the catch below.
 */
using System.Diagnostics;
using Pelmora.ContentBuilder;
using Pelmora.ContentBuilder.Animation;
using Pelmora.Engine.Platform;

const string Usage = """
    build [CONTENT OUTPUT]...   builds the game's content and that of the tests, or other folders; each may use those before
    preview FILE.png PATTERN... draws pictures side by side: "drawing/stickers/*" of the content, "pack:*bear*", or
                                "pack:lines/*bear*" for the shapes that colouring pages can place
    moves FILE.png FIGURE [CLIPS [CLIP...]]  draws moments of movements side by side. The figure is a flat skeleton, or
                                models with commas between them, such as: moves pet.png PetBase,PetPart_Tail_01 PetMoves wave jump
    icons FOLDER                draws the program's icons, for Windows and for macOS
    """;

// Pairs of content and output, in an order that matters: the tests' content builds upon the
// game's.
string[] usual = ["content", "bin/content", "tests/content", "bin/test-content"];
try
{
    // An odd number of folders, or a preview without a pattern, falls through to the usage. For
    // "moves", the left side of the sum runs first, so the content is built before the strip is
    // made. Without CLIPS, the figure's name stands in for it; the words after CLIPS are the
    // single clips.
    return args switch
    {
        [] or ["build"] => Build(usual),
        ["build", .. var folders] when folders.Length % 2 == 0 => Build(folders),
        ["preview", var file, _, ..] => Preview(file, args[2..]),
        ["moves", var file, var figure, .. var clips] =>
        Build(usual) + FilmStrip.Make(file, figure, clips.FirstOrDefault(figure), clips.Skip(1).ToArray()),
        ["icons", var folder] => DrawIcons(folder),
        _ => Refuse(Usage, 2),
    };
}
catch (Exception missing) when (missing is ToolMissingException or GraphicsUnavailableException)
{
    return Refuse($"Pelmora : error : {missing.Message}", 1);
}

static int Refuse(string message, int exitCode)
{
    Console.Error.WriteLine(message);
    return exitCode;
}

static int Preview(string file, string[] patterns)
{
    var content = Path.Combine(Repository.Folder, "content");
    try
    {
        // The array forces all drawing to happen inside this try and before the sheet is written,
        // so a fault in the content leaves no half-made sheet.
        var pictures = patterns.SelectMany(pattern => PreviewPicture.Find(content, pattern)).ToArray();
        if (pictures.Length > 0)
            ContactSheet.Draw(file, pictures);
        Console.WriteLine(pictures.Length > 0 ? $"{pictures.Length} pictures in {file}" : "No picture has such a name.");
        return pictures.Length > 0 ? 0 : 1;
    }
    catch (ContentException error)
    {
        Console.Error.WriteLine(error.Describe(content));
        return 1;
    }
}

static int DrawIcons(string folder)
{
    ProgramIcon.Write(folder, Path.Combine(Repository.Folder, "content"));
    return 0;
}

static int Build(string[] folders)
{
    var time = Stopwatch.StartNew();
    var errorCount = 0;
    ContentBuild? build = null;
    for (var i = 0; i < folders.Length; i += 2)
    {
        var content = Path.GetFullPath(folders[i], Repository.Folder);
        // The initializer still sees the previous build, as the variable is assigned last; the
        // first pair gets null. Relative folders start at the repository, not at the working
        // directory.
        build = new(content, Path.GetFullPath(folders[i + 1], Repository.Folder), Builders.All) { Foundation = build,
            Tell = Console.WriteLine };
        build.Run();
        // Errors are summed and do not stop the loop, so later pairs are built and reported too.
        errorCount += build.Errors.Count;
        foreach (var error in build.Errors)
            Console.Error.WriteLine(error.Describe(content));
    }

    // Silence is the usual answer; who waits longer wants to know for what.
    if (errorCount == 0 && time.Elapsed.TotalSeconds > 1)
        Console.WriteLine($"Content built in {time.Elapsed.TotalSeconds:0.0} s");
    return errorCount > 0 ? 1 : 0;
}
