/*
 * Plays the caterpillar game as a child would, from the sign in the world to the reward and back.
 * TapTheSign starts in the Neighborhood, clears the first day out of the way and waits until the
 * scene Catapillar stands still, so each test begins on a full leaf. Some tests then clear it with
 * ClearTheLeaf, others place critters, fingers or colours themselves to reach one case. Sounds,
 * signals and positions tell what happened.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.Critters;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;
using static Pelmora.Testing.CritterChasing;

namespace Pelmora.Tests.Activities.Arcade.Critters;

public sealed class CritterChaseTests
{
    private HeadlessGame _play = null!;

    [SetUp]
    public void TapTheSign()
    {
        _play = new(320, 200);
        _play.StartInWorld(District.Neighborhood, 127);
        FirstDay.Skip();
        FirstDay.TakePrizes();
        _play.Advance(2);
        _play.Tap(HeadlessGame.Find("ColorCrittersSign")!.FindNode("Head")!);
        _play.Until(() => Launch.IsShowing("Catapillar") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => _play.Dispose();

    [Test]
    public void AChildWhoFollowsTheArrowsClearsTheLeafAndGetsAnother()
    {
        List<string> completed = [];
        List<float> dust = [];
        Signal.AddListener(SignalType.ActivityComplete, completed.Add);
        Signal.AddListener(SignalType.CreativityAwarded, dust.Add);
        // Kept because the next leaf brings another caterpillar, which the property then returns.
        var first = Caterpillar;
        // A thumb resting at the left edge must not disturb the play.
        _play.RestThumb(0.02f, 0.3f);
        _play.ClearTheLeaf();
        var colors = first.PowerUps.Reverse().Select(section => section.ColorId).ToList();
        // Eighteen critters, three of each colour. The first colour may be any, the others follow
        // by id: starting with 2, the order is 2, 0, 1, 3, 4, 5.
        Assert.That(colors,
            Is.EqualTo(Enumerable.Range(0, 6).OrderBy(id => id != colors[0]).SelectMany(id => Enumerable.Repeat(id, 3))));
        Assert.That((Heard("ColorBugs_FindThe"), Heard("ColorBugs_BugChangedColor")), Is.EqualTo((5, 1)));
        _play.Advance(1);
        // Neighbours in the tail must have closed up to less than 2 units a second after the last
        // catch.
        Assert.That(first.PowerUps.Zip(first.PowerUps.Skip(1), (one, next) =>
            Vector3.Distance(one.Node.Position, next.Node.Position)), Is.All.LessThan(2));

        _play.Until(() => first.IsDestroyed);
        _play.Advance(2.5f);
        Assert.That(completed, Is.EqualTo(["CritterGame"]));
        Assert.That(dust, Has.Count.EqualTo(1));
        // The new leaf is full again, but its caterpillar waits for the child to begin.
        Assert.That(SceneTree.Current.FindAll<SnakePowerUp>().Select(critter => critter.Initialized),
            Is.EqualTo(Enumerable.Repeat(true, 18)));
        Assert.That(Caterpillar.Started, Is.False);

        Managers.LocationManager.GoBack();
        _play.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
    }

    [Test]
    public void WhoLeavesBeforeTheDanceOverAnEmptyLeafIsPaidToo()
    {
        List<string> completed = [];
        List<float> dust = [];
        Signal.AddListener(SignalType.ActivityComplete, completed.Add);
        Signal.AddListener(SignalType.CreativityAwarded, dust.Add);
        _play.ClearTheLeaf();
        _play.Advance(1);
        // The leaf is empty but the celebration is not over. Leaving now must bring the reward,
        // and bring it once.
        Managers.LocationManager.GoBack();
        _play.Until(() => Launch.IsShowing("World"));
        Assert.That((completed.Count, dust.Count), Is.EqualTo((1, 1)));
    }

    [Test]
    public void AHesitantChildIsShownTheWayAndTheCaterpillarFollowsItsFingerWhateverBrushesTheLeaf()
    {
        _play.Advance(7.5f);
        Assert.That((Heard("ColorBugs_TapArrows"), Managers.OnboardingManager.IsPlaying, Caterpillar.Node.Position),
            Is.EqualTo((1, true, Vector3.Zero)));

        // The point is worked out once, so the finger stays at one place on the screen. The view
        // moves along with the caterpillar, which therefore never reaches the finger and gets to
        // about 14, far beyond the 4 it started from.
        var right = FreeCritters[0].Camera!.WorldToScreen(new(4, 0, 0)).AsVector2();
        _play.Touch(TouchPhase.Began, right, finger: 5);
        _play.Advance(4);
        // A second finger taps on the other side while the first is held, and must neither steer
        // nor count as a tap.
        _play.Tap(0.2f, 0.5f);
        _play.Advance(4);
        _play.Touch(TouchPhase.Ended, right, finger: 5);
        _play.Advance(0.1f);
        Assert.That((Heard("ColorBug_Tap"), Managers.OnboardingManager.CheckStep("Tap")), Is.EqualTo((0, false)));
        Assert.That(Caterpillar.Node.Position.X, Is.InRange(14, 15));
    }

    [Test]
    public void ATapOnAnArrowNeverLeavesTheGame()
    {
        var critter = FreeCritters.First(critter => critter.ShowIndicator);
        var eye = critter.Camera!.Node.Position.AsVector2();
        var wayBack = critter.Camera.ViewportToWorld(new(0.055f, 0.93f, 10)).AsVector2();
        // Three times as far from the eye as the way back, on the same line, is well outside the
        // view: 0.5 - 3 * 0.445 gives about -0.84 across. The arrow pointing there therefore lies
        // over the way back.
        var behind = eye + 3 * (wayBack - eye);
        // A path with the same point twice keeps the critter in its place.
        critter.SetPath([behind, behind]);
        _play.Advance(0.2f);
        _play.Tap(critter.Indicator);
        _play.Advance(1);
        Assert.That(Launch.IsShowing("Catapillar") && Launch.IsIdle);
    }

    [Test]
    public void EachArrowStandsJustInsideTheEdge()
    {
        var wanted = FreeCritters.Where(critter => critter.ShowIndicator).ToList();
        foreach (var critter in wanted)
            critter.SetPath([new(-40, 1), new(-40, 1)]);
        _play.Advance(1);
        // All over an empty list would pass, so there must be arrows to look at.
        Assert.That(wanted, Has.Count.GreaterThan(1));
        Assert.That(wanted.Select(critter => critter.Camera!.WorldToViewport(critter.Indicator.Position).X),
            Is.All.LessThan(0.06f));
    }

    [Test]
    public void ItsBackFlickersOverIntoTheNextColor()
    {
        var caterpillar = Caterpillar;
        var next = caterpillar.ColorSprites.First(shell => shell != caterpillar.Back.Picture);
        caterpillar.Started = true;
        caterpillar.SetColor(caterpillar.ColorSprites.ToList().IndexOf(next), caterpillar.LowColor);
        caterpillar.Run(caterpillar.ExtraGlow());
        // This catches the middle of the change, when the back has its new picture but is not yet
        // opaque. Looking only at the end would miss a sudden switch.
        _play.Until(() => caterpillar.Back.Picture == next && caterpillar.Back.Color.A < 0.9f, 1);
        _play.Advance(1);
        Assert.That((caterpillar.BackTransition.Picture, caterpillar.Back.Color.A), Is.EqualTo((next, 1)));
    }

    /// <summary>
    /// What follows a hyphen in the name of a sound is dropped, so its variants count together.
    /// </summary>
    private int Heard(string sound) => _play.Sounds.Count(heard => heard.Split('-')[0] == sound);
}
