/*
 * Checks how Assets deals with bundles that are damaged or replaced. WriteBundle makes small
 * bundles of texts, which the tests mount from the app's data folder and look up by name.
 */
using System.Text;
using Pelmora.Engine.Content;

namespace Pelmora.Engine.Tests.Content;

public sealed class AssetsTests
{
    [TestCase(0.0f, "is no bundle", TestName = "An empty bundle")]
    [TestCase(0.5f, "is cut off", TestName = "A bundle that ends too early")]
    public void DamagedBundleIsNamedAndLeftOut(float share, string problem)
    {
        using var app = new HeadlessApp();
        var folder = Path.Combine(app.DataFolder, "content");
        WriteBundle(folder, "toys", "Bear");
        var damaged = WriteBundle(folder, "food", "Apple");
        // Keeps only the given share of the file's bytes: 0 leaves an empty file, 0.5 the first
        // half.
        File.WriteAllBytes(damaged, File.ReadAllBytes(damaged)[..(int)(new FileInfo(damaged).Length * share)]);
        Assets.Current.MountFolder(folder);

        app.ExpectError($"food.bundle {problem}");
        // The healthy bundle beside the damaged one must still be readable, and nothing of the
        // damaged one may turn up.
        Assert.That((Assets.Current.Find<TextAsset>("Bear")?.Text, Assets.Current.Find<TextAsset>("Apple")),
            Is.EqualTo(("Bear of toys", (TextAsset?)null)));
    }

    [Test]
    public void NewerBundleTakesThePlaceOfTheOneBefore()
    {
        using var app = new HeadlessApp();
        Assets.Current.Mount(WriteBundle(Path.Combine(app.DataFolder, "old"), "toys", "Bear", "Duck"), "toys");
        // Duck is looked up before the replacement, so the check at the end also shows that an
        // asset already found once does not linger.
        Assert.That(Assets.Current.Find<TextAsset>("Duck"), Is.Not.Null);
        // Mounting under the same name replaces the whole bundle instead of merging: Fox comes,
        // Duck goes, and Bear is listed once.
        Assets.Current.Mount(WriteBundle(Path.Combine(app.DataFolder, "new"), "toys", "Bear", "Fox"), "toys");

        Assert.That(Assets.Current.NamesOf<TextAsset>(), Is.EqualTo(new[] { "Bear", "Fox" }));
        Assert.That(Assets.Current.Find<TextAsset>("Duck"), Is.Null);
    }

    /// <summary>
    /// Each text names its bundle, as in "Bear of toys", so a test can tell which one an asset came
    /// from. Returns the path for mounting or damaging the file.
    /// </summary>
    private static string WriteBundle(string folder, string name, params string[] texts)
    {
        var path = Path.Combine(folder, name + ".bundle");
        Bundle.Write(path, texts.Select(
            text => new AssetFile(TextAsset.Kind, text, $"{text}.txt", Encoding.UTF8.GetBytes($"{text} of {name}"))));
        return path;
    }
}
