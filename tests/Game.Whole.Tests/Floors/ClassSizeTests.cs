using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Pelmora.Tests.Floors;

/// <summary>
/// No class is larger than one reader can keep in mind. Partial files don't make it smaller, parts with their own state do.
/// </summary>
public sealed partial class ClassSizeTests
{
    private const int MostLines = 650;
    private const int WidestLine = 130;

    /// <summary>Whoever has to be larger stands here, such as "World.Maps.EnvironmentMap", with the reason.</summary>
    private static readonly (string Class, string Why)[] Exceptions = [];

    [Test]
    public void EveryClassCanBeReadAsAWhole()
    {
        var classes = Sources().SelectMany(file => ClassesIn(file.Lines), (file, one) => (one.Class, one.Lines, file.Path))
            .GroupBy(one => one.Class).ToArray();
        Assert.That(classes, Has.Length.GreaterThan(1000), "the code was not found");

        var tooLarge = classes.Where(files => files.Sum(file => file.Lines) > MostLines)
            .ToDictionary(files => files.Key, files => $"{files.First().Path}: {files.Key} has {files.Sum(file => file.Lines)} lines");
        var excused = Exceptions.Select(one => $"Pelmora.{one.Class}").ToArray();
        Assert.That(tooLarge.Keys.Except(excused).Select(name => tooLarge[name]), Is.Empty, "give it parts with their own state");
        Assert.That(excused.Except(tooLarge.Keys), Is.Empty, "needed no longer");
    }

    /// <summary>Texts are left out, since they read worse in pieces.</summary>
    [Test]
    public void EveryLineFitsIntoANarrowWindow()
    {
        string[] tooWide =
        [
            .. from file in Sources()
               from line in file.Lines.Index()
               where line.Item.Length > WidestLine && Texts().Replace(line.Item, "").Length > WidestLine
               select $"{file.Path}:{line.Index + 1} has {line.Item.Length} letters",
        ];
        Assert.That(tooWide, Is.Empty, () => string.Join('\n', tooWide));
    }

    private static IEnumerable<(string Path, string[] Lines)> Sources([CallerFilePath] string thisFile = "") =>
        from folder in new[] { "src", "tests", "tools" }
        from file in Directory.EnumerateFiles(Path.GetFullPath($"../../../../{folder}", thisFile), "*.cs", SearchOption.AllDirectories)
        where !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}")
        select (file, File.ReadAllLines(file));

    /// <summary>All that stand in a file of their own, a partial class once for each of its files.</summary>
    private static IEnumerable<(string Class, int Lines)> ClassesIn(string[] lines)
    {
        var (place, name, start) = ("", "", 0);
        foreach (var (number, line) in lines.Index())
        {
            // What stands inside another class is indented, and counts as part of it.
            if (Namespace().Match(line) is { Success: true } space)
                place = space.Groups[1].Value;
            else if (Header().Match(line) is { Success: true } header)
                (name, start) = (header.Groups[1].Value, number);
            else if (line == "}" && name.Length > 0)
            {
                yield return ($"{place}.{name}", number - start + 1);
                name = "";
            }
        }
    }

    [GeneratedRegex("\"[^\"]*\"")]
    private static partial Regex Texts();

    [GeneratedRegex(@"^namespace ([\w.]+);")]
    private static partial Regex Namespace();

    [GeneratedRegex(@"^(?:\w+ )*(?:class|struct|interface|record|enum) (\w+)")]
    private static partial Regex Header();
}
