using System.Numerics;
using Pelmora.Activities.Pet.Dance;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet.Dance;

public sealed class PetDanceTests
{
    private DanceVisit _visit = null!;
    private PetDanceLocation _stage = null!;

    private HeadlessGame Game => _visit.Game;
    private string Band => string.Join(' ', _stage.Speakers.Select(speaker => speaker.InstrumentInstance?.InstrumentItem!.Id ?? "-"));
    private int LitSquares => _stage.Floor.Node.FindAll<DanceFloorSquare>().Count;

    [SetUp]
    public void Begin() => _visit = new();

    [TearDown]
    public void End() => _visit.Dispose();

    [Test]
    public void ABandIsSetUpPlaysAndIsPaidForItsMusic()
    {
        Enter();
        Assert.That(DanceVisit.Pet.Id, Is.EqualTo(_visit.PetId));
        Game.Advance(21);
        Assert.That(Game.Sounds, Is.SupersetOf(new[] { "PetDance_Intro", "PetDance_Instruction", "PetDance_Add" }));
        Assert.That(Managers.OnboardingManager.IsPlaying);

        Game.Drag(0.4f, PlaceOf(InTray("Drum")), PlaceOf(_stage.Speakers[2].InstrumentTarget));
        foreach (var id in new[] { "Tuba", "Guitar", "Maracas", "Xylophone" })
            Game.Tap(InTray(id));
        Assert.That(Band, Is.EqualTo("Tuba Guitar Drum Maracas Xylophone"));
        Assert.That(Game.Sounds, Has.One.EqualTo("PetDance_Encourage"));

        var shown = new HashSet<string>();
        for (var i = 0; i < 20; i++)
        {
            Game.Advance(1);
            shown.Add(DanceVisit.Moves.CurrentState().Name);
        }

        Assert.That(shown, Is.SupersetOf(new[] { "Twirl", "StarJump", "Cartwheel", "AirGuitar" }), "each special move comes before any comes twice");

        // A full stage gives up the instrument that has played longest.
        _stage.AutoAssignInstrument(Managers.Inventory.GetItem<InstrumentItem>(InvType.Instrument, "Piano")!);
        Game.Tap(InTray("Guitar"));
        Game.Drag(0.4f, PlaceOf(_stage.Speakers[0].InstrumentTarget), PlaceOf(_stage.Speakers[1].InstrumentTarget));
        Game.Drag(0.4f, PlaceOf(_stage.Speakers[3].InstrumentTarget), new(0.5f, 0.25f));
        Assert.That(Band, Is.EqualTo("- Tuba Piano - Xylophone"));
        Assert.That(Managers.OnboardingManager.Viewed, Is.SupersetOf(new[] { "PetDance_DragInstrument", "PetDance_RemoveInstrument" }));

        Assert.That(_visit.Leave(), Is.InRange(17, 19), "some 21 seconds of music, of 120 that would fill the meter on a new day");
        Assert.That(_visit.Completed, Is.EqualTo(new[] { "PetDance" }));
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo("ArcadeMap"));
    }

    [Test]
    public void LateInstrumentsJoinExactToTheSampleAndThePetKeepsTheBeat()
    {
        Enter();
        Game.Tap(InTray("Drum"));
        foreach (var (id, seconds) in new[] { ("Tuba", 3.2f), ("Guitar", 7), ("Maracas", 43.7f) })
        {
            Game.Advance(seconds);
            Game.Tap(InTray(id));
        }

        Game.Advance(1);
        var samples = _stage.Speakers.Take(4).Select(speaker => Math.Round(speaker.AudioSource.Seconds * Sound.FramesPerSecond));
        Assert.That(samples.Distinct().Count(), Is.EqualTo(1), string.Join(' ', samples));

        Game.Until(() => DanceVisit.Moves.CurrentState().Loops && !DanceVisit.Moves.IsChanging());
        var beatsOff = Math.IEEERemainder(DanceVisit.Moves.CurrentState().NormalizedTime * 8 - _stage.GetAdjustedAudioTime() / _stage.GetBeatLength(), 8);
        Assert.That(beatsOff, Is.Zero.Within(0.15));
    }

    [Test]
    public void TheFloorIsLitJustAsLongAsMusicPlays()
    {
        Enter();
        Game.Tap(InTray("Drum"));
        Game.Advance(0.5f);
        // The music stops and starts again within one frame.
        Game.Drag(0.3f, PlaceOf(InTray("Tuba")), PlaceOf(_stage.Speakers[0].InstrumentTarget));
        Game.Advance(0.5f);
        Assert.That((Band, LitSquares), Is.EqualTo(("Tuba - - - -", _stage.Floor.SquareCount / 2)));

        Game.Tap(InTray("Tuba"));
        Game.Advance(20);
        Assert.That((LitSquares, DanceVisit.Moves.CurrentState().Name), Is.EqualTo((0, "Idle")));
        Assert.That(_visit.Leave(), Is.Zero, "silence earns nothing");
        Assert.That(_visit.Completed, Is.Empty);
    }

    [Test]
    public void LampsAndMachinesAnswerTheHandAlsoWithoutAPet()
    {
        Managers.PetBuilder.PetsList.Clear();
        Enter();
        var (fog, lamp) = (_stage.Fog, _stage.Spotlights[0]);
        Game.Tap(fog.EmitterButton);
        Game.Advance(1.5f);
        Assert.That(fog.EmitterEffects.IsEmitting);
        Game.Advance(0.7f);
        Assert.That(fog.EmitterEffects.IsEmitting, Is.False);
        Game.Drag(0.5f, PlaceOf(fog.EmitterButton), new(0.5f, 0.6f));
        Game.Step(2);
        Assert.That((fog.EmitterEffects.IsEmitting, fog.EmitterEffects.Living.IsEmpty), Is.EqualTo((false, false)));

        // The aim stops at the right edge, and comes back as soon as the finger does.
        var grip = PlaceOf(lamp.MoveObject);
        Game.Drag(0.5f, grip, grip with { X = 0.99f });
        var atEdge = lamp.MoveObject.Forward.X;
        Game.Drag(0.5f, grip, grip with { X = 0.99f }, grip with { X = 0.6f });
        Assert.That(lamp.MoveObject.Forward.X, Is.LessThan(atEdge - 0.1f));

        Game.Tap(lamp.MoveObject);
        var (aim, otherAim) = (lamp.MoveObject.Forward, _stage.Spotlights[1].MoveObject.Forward);
        Game.Tap(InTray("Drum"));
        Game.Advance(7);
        Assert.That((lamp.Spotlight.Enabled, lamp.MoveObject.Forward), Is.EqualTo((false, aim)));
        Assert.That(_stage.Spotlights[1].MoveObject.Forward, Is.Not.EqualTo(otherAim));
    }

    private static Node InTray(string id) =>
        SceneTree.Current.FindAll<InstrumentModule>().Where(view => view.Id == id).MinBy(view => Math.Abs(view.Node.Position.X - view.Parent.Node.Position.X))!.Node;

    private static Vector2 PlaceOf(Node node) => Fingers.PlaceOf(node) / App.Current.Get<Screen>().Size;

    private void Enter()
    {
        _stage = _visit.Enter<PetDanceLocation>("PetDance");
        Game.Advance(0.2f);
    }
}
