/*
 * Breaks the rules of the watch on purpose, to prove that it notices. Faults pairs the name of a
 * rule with an action that violates it, and AFaultEndsThePlay runs that action in a game already
 * started in the main street. The action has to end in a BrokenRuleException whose message begins
 * with the rule's name. Every action ends by letting game time pass, because a fault has to last
 * or be looked at before the watch can complain.
 */
using System.Numerics;
using Pelmora.Activities;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Testing.Watching;

namespace Pelmora.Tests.Wild;

/// <summary>A game that leaves the child alone.</summary>
public sealed class SilentLocation : ActivityLocation;

/// <summary>A watch that sees nothing would let everything pass.</summary>
public sealed class WatchTests
{
    private static IEnumerable<TestCaseData> Faults()
    {
        yield return Fault(nameof(OneVoiceAtATime), game =>
        {
            var sources = Managers.SoundManager.Node.FindAll<SoundSource>().Where(source => !source.IsPlaying).ToArray();
            // Zip ends with the shorter list, so two sources that were silent speak at the same
            // time.
            foreach (var (source, line) in sources.Zip(["World_NewFriend", "Elevator_Prompt"]))
            {
                (source.Sound, source.Volume, source.SpatialBlend) = (Assets.Current.Find<Sound>(line)!, 1, 0);
                source.Play();
            }

            game.Advance(1);
        });
        yield return Fault(nameof(OneHintAtATime), game =>
        {
            // The explore prompt and the pointing hand are two hints at once; either alone would
            // be allowed by the rule's name.
            WorldEnvironment.S_World_Environment!.ExplorePrompt!.ShowPrompt(upper: true);
            Point(0.5f);
            game.Advance(3);
        });
        yield return Fault(nameof(HandsStayInView), game =>
        {
            // The view reaches from 0 to 1, so 1.2 puts the hand beyond its right edge.
            Point(1.2f);
            game.Advance(3);
        });
        yield return Fault(nameof(QuestionsStayInFront), game =>
        {
            GenericMessage_Ctrl.Show("Well done!", "");
            game.Advance(12);
            Managers.DialogManager.ShowAsync("LocalNotificationPermissionDialog", "Dialog");
            game.Advance(2);
        });
        yield return Fault(nameof(TouchesAreAnswered), game =>
        {
            // The chained assignment switches on the canvas and its blocker together, with no
            // tutorial begun here that would take them away again.
            Managers.TutorialManager.Canvas.IsSwitchedOn = Managers.TutorialManager.BlockerImage.Node.IsSwitchedOn = true;
            game.Advance(25);
        });
        yield return Fault(nameof(ThingsStayInReach), game =>
        {
            EnvironmentMap.Current!.EnvObjects.First(thing => thing
                is { Movable: true, IsPet: false }).MoveTarget.Position += new Vector3(500, 0, 0);
            game.Advance(10);
        });
        yield return Fault(nameof(ThingsStayInReach), game =>
        {
            // The same rule broken in another way: the second thing is put exactly where the first
            // one is. This needs at least two movable things that are not pets.
            var toys = EnvironmentMap.Current!.EnvObjects.Where(thing => thing is { Movable: true, IsPet: false }).ToArray();
            toys[1].MoveTarget.Position = toys[0].MoveTarget.Position;
            game.Advance(10);
        });
        yield return Fault(nameof(GamesPay), game =>
        {
            FirstDay.Skip();
            // The signal alone reports a finished activity. Nothing here adds a reward, and the 45
            // seconds give the watch time to miss it.
            Signal.Send(SignalType.ActivityComplete, "PetFeed");
            game.Advance(45);
        });
        yield return Fault(nameof(NothingIsLost), game =>
        {
            // A pet is hatched first, so that the list has a last entry to remove.
            FirstDay.Hatch(1);
            GoTo(game, "PetsMap");
            game.Until(
                () => !Managers.PetBuilder.Run(Managers.PetBuilder.RemoveUserPet(Managers.PetBuilder.PetsList[^1].Id)).Running);
            GoTo(game, "World");
        });
        yield return Fault(nameof(HelpComesAgain), game =>
        {
            // The scene has to be written before GoTo asks for it by name. Its SilentLocation adds
            // nothing to its base class, so no hint of its own comes in the 70 seconds.
            game.Write("Silent.xml",
                """<Scene><Node name="Location"><SilentLocation /><MiniGameAnalytics /></Node><Node tag="MainCamera"><Camera /></Node></Scene>""");
            GoTo(game, "Silent");
            game.Advance(70);
        });
        yield return Fault(nameof(ListeningEnds), game =>
        {
            var guest = new Node("Guest").Add<ClipPlayer>();
            // The listener is left registered when its node is destroyed, which is the fault.
            Signal.AddListener(SignalType.Undo, guest.Stop);
            guest.Node.Destroy();
            game.Advance(2);
        });
        yield return Fault(nameof(ListeningEnds), game =>
        {
            var guest = new Node("Guest").Add<ClipPlayer>();
            // The same fault through an event of a node that outlives the guest, instead of
            // through a signal.
            Managers.SoundManager.Node.ChildrenChanged += guest.Stop;
            guest.Node.Destroy();
            game.Advance(2);
        });
    }

    [TestCaseSource(nameof(Faults))]
    public void AFaultEndsThePlay(string rule, Action<HeadlessGame> fault)
    {
        using var game = new HeadlessGame();
        game.StartInWorld(District.MainStreet);
        game.Advance(2);
        Assert.That(() => fault(game), Throws.TypeOf<BrokenRuleException>().With.Message.StartsWith(rule));
        // These complaints were provoked, so they are taken out before the game is disposed at the
        // end of the method.
        game.TakeComplaints();
    }

    private static TestCaseData Fault(string rule, Action<HeadlessGame> fault) => new(rule, fault);

    /// <summary>
    /// Shows a tapping hand at half the height of the view and at the given part of its width, 5
    /// units from the camera.
    /// </summary>
    private static void Point(float x) => Managers.OnboardingManager.Play(
        null, new OnboardingGesturePrompt(OnboardingGesture.TAP, [Camera.Main!.ViewportToWorld(new(x, 0.5f, 5))]));

    private static void GoTo(HeadlessGame game, string location)
    {
        Managers.LocationManager.GoTo(location);
        game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        game.Advance(2);
    }
}
