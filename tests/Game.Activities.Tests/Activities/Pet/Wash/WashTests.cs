/*
 * Washes pets in a headless game and follows the state from NEED_SOAP over NEED_RINSE and NEED_DRY
 * to CELEBRATE, after which another pet may come and the round starts again. Arrive visits and
 * waits until soap is wanted; Wash then does a whole round and checks each change on the way. The
 * other tests break the round at some point: mixed soaps, foam in the wrong phase, a lost finger,
 * an early exit. State, MudFade and PetState are read afresh from the scene each time.
 */
using System.Numerics;
using Pelmora.Activities.Pet.Wash;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using static Pelmora.Activities.Pet.Wash.PetWashLocation.WashState;

namespace Pelmora.Tests.Activities.Pet.Wash;

public sealed class WashTests() : Outing<PetWashLocation>("PetWash")
{
    private static PetWashLocation.WashState State => Place.GetWashState();
    /// <summary>
    /// Reads 0 on a pet whose wash has just begun and 1 once the mud has been rinsed off.
    /// </summary>
    private static float MudFade => Pet.Node.Get<PetBase>().GetMaterial(PetMaterialType.BODY)!.GetFloat("_OverlayFade");

    [TestCase("CompanionHuey")]
    [TestCase("CompanionTibbit")]
    public void PetAfterPetIsSoapedRinsedDriedAndPaidFor(string first)
    {
        // Adds further pets, so that somebody can follow the first one.
        Managers.PetBuilder.BuildDefaultPets();
        Arrive((DestinationKey.PetId, first), (DestinationKey.ReturnLocation, "HabitatBeach"));
        Assert.That(Pet.Id, Is.EqualTo(first));
        Wash();
        // While it celebrates, the tools stay where they are.
        Play.Scrub("PinkSoap", 1);
        Assert.That(Place.PetEffects!.SudsActive(), Is.False);
        Play.Until(() => State == NEED_SOAP, 10);

        var second = Pet.Id;
        Assert.That(second, Is.Not.EqualTo(first));
        Play.Scrub("PinkSoap", 1);
        // One second of soap is too little for a fresh pet. Had the first pet's soaping been
        // carried over, the state would have moved on.
        Assert.That((State, MudFade), Is.EqualTo((NEED_SOAP, 0f)), "nothing counts that was done to the pet before");
        Wash();

        // Who does not wait for the second celebration is paid, too.
        Assert.That(GoBack(), Is.EqualTo(second));
        // Each washed pet pays 8, whereas the activity is completed once for the whole visit.
        Assert.That(Dust, Is.EqualTo([8, 8]));
        Assert.That(Completed, Is.EqualTo(["PetWash"]));
    }

    [Test]
    public void SoapsAddUpAndNewSudsMustBeRinsedToo()
    {
        Arrive();
        // 1.8 seconds of one soap are not enough, but 1.8 more of another are: the time counts
        // across soaps.
        Play.Scrub("YellowSoap", 1.8f);
        Assert.That(State, Is.EqualTo(NEED_SOAP));
        Play.Scrub("MintSoap", 1.8f);
        Assert.That(State, Is.EqualTo(NEED_RINSE));

        var spout = Place.Spout.Node.Position;
        // The spray goes up and down at x = -1.6 only. The mud is already gone, yet the suds on
        // the other side hold the state back.
        Drag(6, spout, new(-1.6f, 6, 0), new(-1.6f, 2, 0), new(-1.6f, 6, 0), new(-1.6f, 2, 0));
        Assert.That((State, MudFade), Is.EqualTo((NEED_RINSE, 1f)), "one side is still full of suds");
        Play.Advance(1);
        Play.Rinse(1.5f);
        Assert.That(State, Is.EqualTo(NEED_DRY));
    }

    [TestCase(true, TestName = "Foam that came on again goes with the last drop")]
    [TestCase(false, TestName = "A soap that comes while the lever sinks changes nothing")]
    public void ADryPetIsPraisedAndHasNoFoam(bool isSoapedFirst)
    {
        Arrive();
        Play.Scrub("PinkSoap");
        Play.Rinse();
        // This foam goes on before drying, when the pet is already rinsed. Drying has to remove it
        // too.
        if (isSoapedFirst)
            Play.Scrub("MintSoap", 1);
        Play.Dry();
        // Dry returns while the lever is still up and the state is still NEED_DRY, so this soap
        // falls into the gap before the celebration.
        if (!isSoapedFirst)
            Play.Scrub("MintSoap", 1);
        Play.Advance(1);
        Assert.That((State, Place.PetEffects!.SudsActive()), Is.EqualTo((CELEBRATE, false)));
    }

    [Test]
    public void TheHintsFollowWhatThePetNeedsAndComeInEveryVisit()
    {
        // A local function, so each call reads the sounds heard so far. The prefix matches
        // "PetWash_Step" as well as "PetWash_Step-2".
        IEnumerable<string> Hints() => Play.Sounds.Where(sound => sound.StartsWith("PetWash_Step"));
        Visit();
        Play.Advance(5);
        Play.Scrub("MintSoap", 1);
        Play.Advance(7);
        // Seven seconds after the soap no hint has come; the five that follow make twelve, and
        // then exactly one has.
        Assert.That(Hints(), Is.Empty);
        Play.Advance(5);
        Assert.That(Hints(), Is.EqualTo(["PetWash_Step"]), "it is not soapy enough");
        Play.Tap(0.5f, 0.9f);
        Play.Scrub("MintSoap", 1);
        Play.Advance(12);
        Assert.That(Hints(), Is.EqualTo(["PetWash_Step", "PetWash_Step"]));
        Play.Scrub("MintSoap");
        Play.Advance(12);
        Assert.That(Hints().Last(), Is.EqualTo("PetWash_Step-2"));
        GoBack();
        Visit();
        Play.Advance(11);
        // The last hint before leaving was "PetWash_Step-2", so this one can only come from the
        // new visit.
        Assert.That(Hints().Last(), Is.EqualTo("PetWash_Step"));
    }

    [TestCase(0.4f, 0.14f, "PetWash_Shake", TestName = "The tub answers a tap")]
    [TestCase(0.827f, 0.28f, "PetWash_Fan_Off", TestName = "So does the wheel of the fan")]
    public void Scenery(float x, float y, string sound)
    {
        Arrive();
        Play.Tap(x, y);
        Assert.That(Play.Sounds.Last(), Does.StartWith(sound));
    }

    [Test]
    public void WhoDoesWhatTheHandShowsWashesThePet()
    {
        Visit();
        // Soap is not wanted right on arrival, so the hand is followed only from this state on.
        // Each call then does one step.
        Play.Until(() => State == NEED_SOAP);
        Play.DoAsShown();
        Assert.That(State, Is.EqualTo(NEED_RINSE));
        Play.DoAsShown();
        Assert.That(State, Is.EqualTo(NEED_DRY));
        Play.DoAsShown();
        Assert.That(State, Is.Not.EqualTo(NEED_DRY));
    }

    [Test]
    public void TheHandRinsesTheWidestPetFromHandToHand()
    {
        Managers.PetBuilder.BuildDefaultPets();
        Arrive((DestinationKey.PetId, "CompanionHuey"));
        foreach (var area in Place.PetEffects!.AllEffects)
            area.SetSudsColors(Color.White, Color.White);
        Play.Scrub("PinkSoap");
        Play.DoAsShown();
        Assert.That(State, Is.EqualTo(NEED_DRY));
    }

    [Test]
    public void SomebodyElseComesAfterTheOnlyPetAndIsWashedFromTheFirstStepOn()
    {
        Managers.PetBuilder.BuildDefaultPets();
        Arrive();
        Wash();
        Play.Until(() => State == NEED_SOAP, 10);
        Assert.That(Pet.Id, Is.Not.EqualTo(Own.Id));
        var heard = Play.Sounds.Count();
        Play.Advance(30);
        // The stage is left alone for 30 seconds. Exactly one hint is allowed, and it has to be
        // the first step's, not one left from the pet before.
        Assert.That(Play.Sounds.Skip(heard).Where(sound => sound.StartsWith("PetWash")), Is.EqualTo(["PetWash_Step"]));
    }

    /// <summary>
    /// NUnit combines the values: three tools, each with leaving and staying, make six cases.
    /// </summary>
    [Test]
    public void NoToolRunsOnWhenTheFingerIsLost([Values("PinkSoap/Bar", "Spout", "Lever")] string name, [Values] bool isLeaving)
    {
        Arrive();
        var tool = NodeOf(name).Get<WashItem>();
        var rest = tool.Node.Position;
        // Hold does not lift the finger, so the tool is still being dragged when the touch is
        // lost.
        Hold(rest, new(0, 6, 0), new(0, 4, 0), new(0.5f, 4.5f, 0));
        Assert.That(tool.IsDragging);
        if (isLeaving)
        {
            GoBack();
        }
        else
        {
            InputState.Current.FeedFocusLoss();
            Play.Advance(2);
            // When staying, the tool must be back within 0.02 of its place and the pet calm again
            // after two seconds.
            Assert.That((Vector3.Distance(tool.Node.Position, rest) < 0.02f, PetState), Is.EqualTo((true, "Idle")));
        }

        // Checked in both cases, since a loop that nobody stops would sound on even after the
        // location is left.
        Assert.That(((string[])["SoapMove", "SoapScrub", "RinseSpray", "Fan"]).Where(loop =>
            Managers.SoundManager.FindPlaying($"PetWash_{loop}_Loop") != null), Is.Empty);
    }

    [TestCase(12, true, true, "WashTubWinter", TestName = "The winter room comes before the camp")]
    [TestCase(12, false, true, "WashTubCamp", TestName = "The winter room has to be earned")]
    [TestCase(2, true, false, "WashTub", TestName = "The winter room ends with January")]
    public void Seasons(int month, bool isEarned, bool isCamp, string tub)
    {
        // The game was begun on a day in May, so the clock is moved before the visit, in which the
        // room is chosen.
        App.Current.Clock.SetUtc(new(2027, month, 20, 12, 0, 0, DateTimeKind.Utc));
        if (isEarned)
            SaveUtil.Events.EarnReward("AdventCalendar2023Day19");
        if (isCamp)
            Managers.ThemeManager.ManuallySetActiveTheme("camp");
        Play.Advance(1);
        Visit();
        Assert.That(Place.Room.Platform.Picture, Is.SameAs(Assets.Current.Find<Picture>(tub)));
    }

    [Test]
    public void SudsAreTheLastThreeSoapsInLinearLight()
    {
        var mix = new SudsMix();
        foreach (var hex in (string[])["FFFFFF", "FF0000", "00FF00", "0000FF"])
            mix.AddMixColor(Color.Hex(hex));
        // The fourth colour pushes white out. Red, green and blue leave a third in each channel,
        // and a third of linear light is 0.61 in sRGB, which is 9C. Averaging the hex values would
        // give 55.
        Assert.That(mix.GetMixColor().ToHex(), Is.EqualTo("9C9C9CFF"));
        mix.ClearMixColor();
        mix.AddMixColor(Color.Hex("FF8FB080"));
        // After clearing, a single colour comes back unchanged, its alpha of 80 included.
        Assert.That(mix.GetMixColor().ToHex(), Is.EqualTo("FF8FB080"));
    }

    private void Arrive(params (DestinationKey<string>, string)[] details)
    {
        Visit(details);
        Play.Until(() => State == NEED_SOAP);
    }

    private void Wash()
    {
        // Needs a pet in NEED_SOAP and leaves it in CELEBRATE, so it can be called again once the
        // next pet is ready.
        Play.Scrub("PinkSoap");
        Assert.That((State, Place.PetEffects!.SudsCount() > 8), Is.EqualTo((NEED_RINSE, true)));
        Play.Rinse();
        Assert.That((State, PetState, MudFade), Is.EqualTo((NEED_DRY, "GroomShake", 1f)));
        Play.Dry();
        Assert.That(State, Is.EqualTo(NEED_DRY), "the lever is still up");
        // The celebration waits for the lever to sink, and by then the drips must have ended.
        Play.Advance(1);
        Assert.That((State, Place.PetEffects.DripsActive()), Is.EqualTo((CELEBRATE, false)));
    }
}
