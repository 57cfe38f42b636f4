/*
 * Checks which language the game starts in, how texts and pictures follow a change of it, and what
 * becomes of the choice in the save file. Begin puts three small tables into the assets and makes
 * a canvas. A test may add tables or set the device's language, and then calls Start, which
 * collects the tables and runs the manager. What is put in after Start is not in the manager's
 * list.
 */
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;

namespace Pelmora.Tests.Presentation;

public sealed class LocalizationTests
{
    private HeadlessGame _game = null!;
    private Node _canvas = null!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        // The JSON reader turns the two backslashes into one, so the table holds a backslash and
        // an n. The text on the screen must have a real line break there.
        Put("Toys_en-US", "en-US", "ball=A ball", "count={0} of {1} balls\\\\nare here");
        Put("Toys_es", "es", "ball=Una pelota", "count=Hay {0} de {1} pelotas");
        Put("Toys_fr-CA", "fr-CA", "ball=Un ballon", "count={0} ballons sur {1}");
        _canvas = new("Canvas");
        _canvas.Add<Canvas>();
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// A chosen language goes before that of the device. If the chosen one has no table, English is
    /// taken, even when the device's own language, es_ES here, would have found one.
    /// </summary>
    [TestCase("es_MX", "", "es", "Una pelota", TestName = "The language of another country will do")]
    [TestCase("fr_CA", "", "fr-CA", "Un ballon", TestName = "The language of the country")]
    [TestCase("pl_PL", "", "en-US", "A ball", TestName = "An unknown language gives English")]
    [TestCase("en_US", "es", "es", "Una pelota", TestName = "A chosen language stays")]
    [TestCase("es_ES", "xx", "en-US", "A ball", TestName = "A chosen language that is gone gives English")]
    public void StartLanguage(string ownersLanguage, string chosen, string locale, string text)
    {
        _game.Device.Language = ownersLanguage;
        var manager = Start(chosen);

        Assert.That((manager.GetLocale(), manager.GetText("ball")), Is.EqualTo((locale, text)));
        // The language that was really taken replaces the chosen one in the save, so xx does not
        // stay there.
        Assert.That(Managers.SaveManager.SaveFile!.LanguageId, Is.EqualTo(locale));
    }

    [Test]
    public void TextsFollowTheLanguage()
    {
        var manager = Start("en-US");
        var text = new Node("Words", _canvas).Add<Text>();
        text.SetLocalizedText("count", false, 2, 3);
        Assert.That(text.Content, Is.EqualTo("2 of 3 balls\nare here"));

        // The text is not set again here; the change of language alone must write it anew with the
        // values 2 and 3.
        manager.SetNextLocal();
        Assert.That(text.Content, Is.EqualTo("Hay 2 de 3 pelotas"));
        manager.ShowIdsOnly = true;
        // This call gives no values, yet 2 and 3 must come back once the ids are hidden again, now
        // in capitals.
        text.SetLocalizedText("count", toUpper: true);
        Assert.That(text.Content, Is.EqualTo("COUNT"));

        manager.ShowIdsOnly = false;
        manager.SetNextLocal();
        Assert.That(text.Content, Is.EqualTo("2 BALLONS SUR 3"), "the values stay");
        manager.SetNextLocal();
        Assert.That(manager.GetLocale(), Is.EqualTo("en-US"), "after the last comes the first");
        // The save is read from the disk, so the game gets a moment to write it. Single also fails
        // if there is more than one such file.
        _game.Advance(0.1f);
        Assert.That(File.ReadAllText(Directory.GetFiles(_game.DataFolder, "PlayerSave.txt", SearchOption.AllDirectories)
            .Single()), Does.Contain("\"LanguageId\":\"en-US\""));
    }

    /// <summary>
    /// A step forward from en-US itself would give es. Here it gives en-US, so a lost language
    /// counts as standing before the first of the list, and a step back goes to the last.
    /// </summary>
    [TestCase(true, "en-US")]
    [TestCase(false, "fr-CA")]
    public void AfterALanguageThatIsGoneTheListBeginsAtItsEnds(bool increase, string locale)
    {
        var manager = Start("xx");
        manager.SetNextLocal(increase);
        Assert.That(manager.GetLocale(), Is.EqualTo(locale));
    }

    [Test]
    public void ALaterTableTakesThePlaceOfATextAndSaysSo()
    {
        // Both tables have a ball in es, and the text of Zoo_es, the one put in later, must win.
        Put("Zoo_es", "es", "ball=Un balón");
        Assert.That(Start("es").GetText("ball"), Is.EqualTo("Un balón"));
        _game.ExpectError("Localization key ball in locale es already exists. Overwriting with value from group Zoo_es.");
    }

    [Test]
    public void PicturesFollowTheLanguageToo()
    {
        _game.Write("Sign.xml", """
            <Node>
              <Image />
              <LocalizedImage default="SignNext"><Sprites><LocaleSprite locale="es" sprite="SignBack" /></Sprites></LocalizedImage>
            </Node>
            """);
        var manager = Start("en-US");
        var image = _game.Spawn("Sign", _canvas).Get<Image>();
        // There is no sprite for en-US, so the default is shown.
        _game.Step();
        Assert.That(image.Picture, Is.SameAs(Assets.Current.Find<Picture>("SignNext")));
        manager.SetLocale("es");
        Assert.That(image.Picture, Is.SameAs(Assets.Current.Find<Picture>("SignBack")));
    }

    private LocalizationManager Start(string chosen)
    {
        _game.Add<AssetBundleHelperManager>();
        // The manager picks its language from the save while it initializes, so the choice has to
        // be there before it runs.
        _game.Add<SaveManager>().SaveFile!.LanguageId = chosen;
        var manager = new Node("Texts").Add<LocalizationManager>();
        var assets = _game.App.Get<Assets>();
        // The first letter picks the Toys and Zoo tables of these tests out of the tables among
        // the assets.
        manager.LocalizationModels = [.. assets.NamesOf<LocalizationData>().Where(name => name[0] is 'T' or 'Z')
            .Select(name => assets.Find<LocalizationData>(name)!)];
        // No frame is stepped after this, and callers read texts at once, so the initialization
        // must get that far within Run.
        manager.Run(manager.RunInitialization());
        return manager;
    }

    private void Put(string name, string locale, params string[] texts)
    {
        // What stands after a second equals sign would be lost, and the text goes into the JSON as
        // it is, so quotes and backslashes must come escaped.
        var entries = texts.Select(text => text.Split('='))
            .Select(pair => $$"""{ "Id": "{{pair[0]}}", "Text": "{{pair[1]}}" }""");
        var json =
            $$"""{ "Model": { "GroupName": "{{name}}", "Locale": "{{locale}}", "Entries": [{{string.Join(',', entries)}}] } }""";
        _game.App.Get<Assets>().Put(new(LocalizationData.Kind, name, name, Encoding.UTF8.GetBytes(json)));
    }
}
