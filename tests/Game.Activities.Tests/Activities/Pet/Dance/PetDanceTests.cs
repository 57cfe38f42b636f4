/*
 * Plays whole visits to the pet's dance stage through simulated fingers and checks what a child
 * would see, hear and earn. Each test calls Enter first, then taps or drags instruments between
 * the tray and the five speakers, and advances the game so that sounds and animations can happen.
 * Band sums up the stage as one string, which most checks of placement compare. InTray finds the
 * view to touch, and PlaceOf turns a node into the screen fractions that the drags use.
 */
using System.Numerics;
using Pelmora.Activities.Pet.Dance;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Activities.Pet.Dance;

public sealed class PetDanceTests() : Outing<PetDanceLocation>("PetDance")
{
    /// <summary>
    /// One word per speaker in their order, with "-" for an empty one, so "- Tuba Piano -
    /// Xylophone" means that the first and fourth are free.
    /// </summary>
    private static string Band =>
        string.Join(' ', Place.Speakers.Select(speaker => speaker.InstrumentInstance?.InstrumentItem!.Id ?? "-"));
    private static int LitSquares => Place.Floor.Node.FindAll<DanceFloorSquare>().Count;

    [Test]
    public void ABandIsSetUpPlaysAndIsPaidForItsMusic()
    {
        Enter();
        Assert.That(Pet.Id, Is.EqualTo(Own.Id));
        Play.Advance(21);
        Assert.That(Play.Sounds, Is.SupersetOf(new[] { "PetDance_Intro", "PetDance_Instruction", "PetDance_Add" }));
        Assert.That(Managers.OnboardingManager.IsPlaying);

        // The drum is dragged to the third speaker, and the four taps then fill the free ones from
        // the first on, passing over the drum.
        Play.Drag(0.4f, PlaceOf(InTray("Drum")), PlaceOf(Place.Speakers[2].InstrumentTarget));
        foreach (var id in new[] { "Tuba", "Guitar", "Maracas", "Xylophone" })
            Play.Tap(InTray(id));
        Assert.That(Band, Is.EqualTo("Tuba Guitar Drum Maracas Xylophone"));
        Assert.That(Play.Sounds, Has.One.EqualTo("PetDance_Encourage"));

        var shown = new HashSet<string>();
        // Samples the current state once a second for 20 seconds. A set is enough, as only the
        // presence of the four special moves matters.
        for (var i = 0; i < 20; i++)
        {
            Play.Advance(1);
            shown.Add(Moves.CurrentState().Name);
        }

        Assert.That(shown, Is.SupersetOf(new[] { "Twirl", "StarJump", "Cartwheel", "AirGuitar" }),
            "each special move comes before any comes twice");

        // A full stage gives up the instrument that has played longest.
        Place.AutoAssignInstrument(Managers.Inventory.GetItem<InstrumentItem>(InvType.Instrument, "Piano")!);
        // With the piano in the drum's place, the stage is Tuba, Guitar, Piano, Maracas,
        // Xylophone. Tapping the guitar in the tray takes it off, the first drag moves the tuba to
        // the second speaker, and the last one drops the maracas away from the speakers.
        Play.Tap(InTray("Guitar"));
        Play.Drag(0.4f, PlaceOf(Place.Speakers[0].InstrumentTarget), PlaceOf(Place.Speakers[1].InstrumentTarget));
        Play.Drag(0.4f, PlaceOf(Place.Speakers[3].InstrumentTarget), new(0.5f, 0.25f));
        Assert.That(Band, Is.EqualTo("- Tuba Piano - Xylophone"));
        Assert.That(Managers.OnboardingManager.Viewed,
            Is.SupersetOf(new[] { "PetDance_DragInstrument", "PetDance_RemoveInstrument" }));

        Assert.That(GoBack(), Is.EqualTo(Own.Id));
        // 21 of 120 seconds are worth 15 * 21 / 120, about 2.6, which is paid as 2.
        Assert.That(Dust, Is.EqualTo([2]), "some 21 seconds of music, of 120 that would earn 15");
        Assert.That(Completed, Is.EqualTo(new[] { "PetDance" }));
        Assert.That(Managers.LocationManager.CurrentLocationName, Is.EqualTo(Home));
    }

    [Test]
    public void AnInstrumentAnswersATap()
    {
        Enter();
        Play.Tap(InTray("Drum"));
        Play.Advance(1);
        // Sounds keeps what was heard earlier, so the count taken here lets Skip leave only what
        // follows the tap.
        var heard = Play.Sounds.Count();
        Play.Tap(Place.Speakers.Single(speaker => speaker.InstrumentInstance != null).InstrumentTarget);
        Play.Advance(1);
        Assert.That((Play.Sounds.Skip(heard).Contains("PetDance_Place"), Band), Is.EqualTo((true, "Drum - - - -")));
    }

    [Test]
    public void LateInstrumentsJoinExactToTheSampleAndThePetKeepsTheBeat()
    {
        Enter();
        Play.Tap(InTray("Drum"));
        // The waits add up: the tuba joins about 3.2 seconds after the drum, the guitar at 10.2
        // and the maracas at 53.9, none of them planned to meet a beat.
        foreach (var (id, seconds) in new[] { ("Tuba", 3.2f), ("Guitar", 7), ("Maracas", 43.7f) })
        {
            Play.Advance(seconds);
            Play.Tap(InTray(id));
        }

        Play.Advance(1);
        // Playback time is turned into a whole sample number. A single distinct value means that
        // the four sources stand at the same sample.
        var samples = Place.Speakers.Take(4).Select(speaker => Math.Round(speaker.AudioSource.Seconds * Sound.FramesPerSecond));
        Assert.That(samples.Distinct().Count(), Is.EqualTo(1), string.Join(' ', samples));

        // The sum below counts 8 beats to one pass of the animation, so it waits for a looping
        // state that is not being blended into another.
        Play.Until(() => Moves.CurrentState().Loops && !Moves.IsChanging());
        // Takes the beats danced less the beats played, and brings the difference to the nearest
        // multiple of 8. At a quarter of the animation (2 beats) and 10.1 beats of music it is
        // -8.1, which leaves -0.1 and passes. A plain % would turn -7.9 into a large error, though
        // that is only 0.1 from a full turn.
        var beatsOff =
            Math.IEEERemainder(Moves.CurrentState().NormalizedTime * 8 - Place.GetAdjustedAudioTime() / Place.GetBeatLength(), 8);
        Assert.That(beatsOff, Is.Zero.Within(0.15));
    }

    [Test]
    public void TheStageFollowsTheWindow()
    {
        Enter();
        var wide = Place.Speakers[3].Node.Position.X;
        Play.App.Get<Screen>().Resize(1024, 768);
        Play.Step();
        var narrow = Place.Speakers[3].Node.Position.X;
        // The place must come back exactly, so the layout has to be worked out from the window and
        // not from the previous layout.
        Play.App.Get<Screen>().Resize(1280, 800);
        Play.Step();
        Assert.That((narrow < wide, Place.Speakers[3].Node.Position.X), Is.EqualTo((true, wide)));
    }

    /// <summary>
    /// Range includes both ends, so the test runs once for each speaker from 0 to 4.
    /// </summary>
    [Test]
    public void AnInstrumentCanBePulledOffEverySpeakerAsTheHandShowsIt([Range(0, 4)] int speaker)
    {
        Enter();
        Play.Drag(0.3f, PlaceOf(InTray("Tuba")), PlaceOf(Place.Speakers[speaker].InstrumentTarget));
        Play.Advance(0.5f);
        var instrument = Place.Speakers[speaker].InstrumentInstance!.Node.Position;
        // Starts at the instrument itself and pulls 3 units straight down, far enough that it must
        // not land on a speaker again.
        Play.Drag(0.75f, OnScreen(instrument), OnScreen(instrument - 3 * Vector3.UnitY));
        Play.Advance(0.5f);
        Assert.That(Band, Is.EqualTo("- - - - -"));

        static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToViewport(place).AsVector2();
    }

    [Test]
    public void TheFloorIsLitJustAsLongAsMusicPlays()
    {
        Enter();
        Play.Tap(InTray("Drum"));
        Play.Advance(0.5f);
        // The music stops and starts again within one frame.
        Play.Drag(0.3f, PlaceOf(InTray("Tuba")), PlaceOf(Place.Speakers[0].InstrumentTarget));
        Play.Advance(0.5f);
        // The tuba has taken the drum's speaker, and half of the squares must be lit. A floor that
        // missed the restart would stay dark, and one that lit twice could show too many.
        Assert.That((Band, LitSquares), Is.EqualTo(("Tuba - - - -", Place.Floor.SquareCount / 2)));

        Play.Tap(InTray("Tuba"));
        Play.Advance(20);
        Assert.That((LitSquares, Moves.CurrentState().Name), Is.EqualTo((0, "Idle")));
        Leave();
        Assert.That((Dust.Count, Completed.Count), Is.EqualTo((0, 0)), "silence earns nothing");
    }

    [Test]
    public void LampsAndMachinesAnswerTheHandAlsoWithoutAPet()
    {
        // Must come before Enter, so that the location is set up with no pet to find.
        Managers.PetBuilder.PetsList.Clear();
        Enter();
        var (fog, lamp) = (Place.Fog, Place.Spotlights[0]);
        Play.Tap(fog.EmitterButton);
        // A tap gives a puff of limited length: still emitting after 1.5 seconds, over by 2.2.
        Play.Advance(1.5f);
        Assert.That(fog.EmitterEffects.IsEmitting);
        Play.Advance(0.7f);
        Assert.That(fog.EmitterEffects.IsEmitting, Is.False);
        Play.Drag(0.5f, PlaceOf(fog.EmitterButton), new(0.5f, 0.6f));
        Play.Step(2);
        // Letting go stops new fog at once, while the particles already in the air live on.
        Assert.That((fog.EmitterEffects.IsEmitting, fog.EmitterEffects.Living.IsEmpty), Is.EqualTo((false, false)));

        // The aim stops at the right edge, and comes back as soon as the finger does.
        var grip = PlaceOf(lamp.MoveObject);
        Play.Drag(0.5f, grip, grip with { X = 0.99f });
        var atEdge = lamp.MoveObject.Forward.X;
        // Both drags begin at the same grip and pass 0.99. An aim that kept adding up the movement
        // beyond the edge would lag behind when the finger returns to 0.6.
        Play.Drag(0.5f, grip, grip with { X = 0.99f }, grip with { X = 0.6f });
        Assert.That(lamp.MoveObject.Forward.X, Is.LessThan(atEdge - 0.1f));

        // The tap switches the lamp off. During the music it must then keep its aim, while the
        // second lamp, left alone, moves.
        Play.Tap(lamp.MoveObject);
        var (aim, otherAim) = (lamp.MoveObject.Forward, Place.Spotlights[1].MoveObject.Forward);
        Play.Tap(InTray("Drum"));
        Play.Advance(7);
        Assert.That((lamp.Spotlight.Enabled, lamp.MoveObject.Forward), Is.EqualTo((false, aim)));
        Assert.That(Place.Spotlights[1].MoveObject.Forward, Is.Not.EqualTo(otherAim));
    }

    [Test]
    public void LosingTheFocusLetsGoOfMachineAndInstrument()
    {
        Enter();
        Play.Tap(InTray("Drum"));
        foreach (var thing in new[] { Place.Fog.EmitterButton, Place.Speakers[0].InstrumentTarget })
        {
            Hold(thing.Position, thing.Position + new Vector3(3, -2, 0), new(0, 1, 0));
            // In the first pass the drum is still on its speaker, so only the fog can satisfy
            // this. In the second the fog is already known to be off, so the stage has to be
            // empty.
            Assert.That(Place.Fog.IsOn || Band == "- - - - -", $"{thing} is in the hand");
            InputState.Current.FeedFocusLoss();
            Play.Advance(0.5f);
            Assert.That(Place.Fog.IsOn, Is.False);
        }

        Assert.That(SceneTree.Current.FindAll<DanceInstrument>(), Is.Empty);
        Play.Tap(InTray("Drum"));
        Assert.That(Band, Is.EqualTo("Drum - - - -"));
    }

    /// <summary>
    /// Several views can carry the same id, so the one closest to the middle of its parent is
    /// taken. An id without a view fails here on null.
    /// </summary>
    private static Node InTray(string id) =>
        SceneTree.Current.FindAll<InstrumentModule>().Where(view => view.Id == id)
            .MinBy(view => Math.Abs(view.Node.Position.X - view.Parent.Node.Position.X))!.Node;

    /// <summary>
    /// Dividing by the current screen size gives fractions from 0 to 1, as the drags expect.
    /// </summary>
    private static Vector2 PlaceOf(Node node) => Fingers.PlaceOf(node) / App.Current.Get<Screen>().Size;

    private void Enter()
    {
        Visit();
        Play.Advance(0.2f);
    }
}
