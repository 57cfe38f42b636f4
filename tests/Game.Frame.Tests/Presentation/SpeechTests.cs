/*
 * Checks how SoundManager settles who may speak when lines, sequences, greetings and questions
 * meet. Begin loads a small bundle of made-up sounds into a headless game, and each test then
 * plays some of them and moves the game's time on. The results are read from the order of recorded
 * clips, from whether a source still plays, and from whether callbacks ran.
 */
using System.Text;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Presentation;

/// <summary>Of two voices at once a child understands neither.</summary>
public sealed class SpeechTests
{
    private HeadlessGame _game = null!;
    private SoundManager _sounds = null!;

    /// <summary>
    /// Joins all recorded clips in order, so one comparison shows both what was played and that
    /// nothing else was.
    /// </summary>
    private string Heard => string.Join(' ', _game.Sounds);

    [SetUp]
    public void Begin()
    {
        _game = new();
        _game.Write("AudioData.json", """{"Bundles":[{"Id":"talk","Items":["One","Two","Three","Chatter","Splash"]}]}""");
        Put("One", "'Clips':['Numbers_One']");
        Put("Two", "'Clips':['Numbers_Two']");
        Put("Three", "'Clips':['Numbers_Three']");
        // Chatter is spatial and Splash has a clip of another kind; neither counts as a line, so a
        // new line must leave both playing.
        Put("Chatter", "'Clips':['Numbers_Four'],'SpatialData':{'Enabled':true,'SpatialBlend':1}");
        Put("Splash", "'Clips':['Beep']");
        _game.Add<AssetBundleHelperManager>();
        _game.Add<DataHub>();
        _sounds = _game.Add<SoundManager>();
        var loading = _sounds.Run(_sounds.LoadAudioBundle("talk"));
        _game.Until(() => !loading.Running);
    }

    [TearDown]
    public void End() => _game.Dispose();

    [Test]
    public void ANewLineEndsTheOneBeforeAndNothingElse()
    {
        var ended = 0;
        string[] others = [_sounds.PlaySound("Chatter"), _sounds.PlaySound("Splash")];
        var first = _sounds.PlaySound("One", () => ended++);
        _game.Advance(0.1f);
        var second = _sounds.PlaySound("Two");
        _game.Advance(0.1f);

        // The callback of the first line runs once although the line was cut short.
        Assert.That((IsHeard(first), IsHeard(second), ended), Is.EqualTo((false, true, 1)));
        Assert.That(others.Count(IsHeard), Is.EqualTo(2));
    }

    [TestCase(true, TestName = "Lines that follow each other in a sequence")]
    [TestCase(false, TestName = "Lines of which each asks for the next")]
    public void WhatWasCutShortGoesOnInSilence(bool isSequence)
    {
        var hasGoneOn = false;
        if (isSequence)
            _sounds.PlaySoundSequence(["One", "Two"], GoOn);
        else
            _sounds.PlaySound("One", () => _sounds.PlaySound("Two", GoOn));
        _game.Advance(0.1f);
        _sounds.PlaySound("Three");
        _game.Advance(3);

        // One is cut by Three after 0.1 seconds. Two is asked for by the sequence or callback and
        // again by GoOn, yet is never recorded, while the callbacks still run to the end.
        Assert.That((Heard, hasGoneOn), Is.EqualTo(("Numbers_One Numbers_Three", true)));

        void GoOn()
        {
            hasGoneOn = true;
            _sounds.PlaySound("Two");
        }
    }

    [Test]
    public void AGreetingWaitsForNobodyAndDisturbsNobody()
    {
        _sounds.PlaySoundSequence(["One", "Two"]);
        // Greets on every step while somebody speaks; a single greeting let through would put
        // Numbers_Three into the list.
        for (; _sounds.IsSpeaking; _game.Step())
            _sounds.Greet("Three");
        Assert.That(Heard, Is.EqualTo("Numbers_One Numbers_Two"));
        _sounds.Greet("Three");
        _game.Advance(0.1f);
        Assert.That(Heard, Does.EndWith("Numbers_Three"));
    }

    [Test]
    public void WhoHasNothingToSayAnyMoreHushesNobodyElse()
    {
        var said = _sounds.PlaySoundSequence(["One"]);
        _game.Advance(0.1f);
        var next = _sounds.PlaySound("Two");
        // Two has already replaced this sequence, so its number is out of date and must not
        // silence Two; nor may -1.
        _sounds.HushSequence(said);
        _sounds.HushSequence(-1);
        Assert.That(IsHeard(next));
    }

    [Test]
    public void UntilAQuestionIsAnsweredNobodyElseSpeaks()
    {
        var hasGoneOn = false;
        var asker = new Node("Asker");
        _sounds.Ask(asker, "One");
        _sounds.PlaySound("Two", () => hasGoneOn = true);
        _game.Advance(3);
        Assert.That((Heard, hasGoneOn), Is.EqualTo(("Numbers_One", true)));
        // This time the asker is destroyed with its question open, which must free the voice for
        // Three.
        _sounds.Ask(asker, "One");
        asker.Destroy();
        _sounds.PlaySound("Three");
        _game.Advance(0.1f);
        Assert.That(Heard, Is.EqualTo("Numbers_One Numbers_One Numbers_Three"));
    }

    private bool IsHeard(string id) => _sounds.GetSource(id) is { IsPlaying: true };

    /// <summary>
    /// Callers give the inside of a JSON object with single quotes: 'Clips':['Beep'] becomes
    /// {"Clips":["Beep"]}. A text with an apostrophe in it would be spoilt.
    /// </summary>
    private void Put(string name, string json) => _game.App.Get<Assets>().Put(
        new(AudioItem.Kind, name, $"{name}.sound", Encoding.UTF8.GetBytes($"{{{json.Replace('\'', '"')}}}")));
}
