/*
 * Builds a pet's behaviour from routines that run step by step: the longer ones are put together
 * from GoTo, TurnTo, Do, Keep and Trigger. Begin stops the running routine, resets the shared
 * flags through Stand and plays the new one; after that, Live goes on with Sleep or NextPastime.
 * So a routine can be cut off at any yield, and it sets IsFree, Friend or _interest itself, after
 * Stand has cleared them. FindFriend passes over pets that are not free. Apart from the routines,
 * MakeRoom shifts standing pets from Update.
 */
namespace Pelmora.World.Meadow;

// All that a pet does of its own accord, and its answers to others.
public sealed partial class MeadowPet
{
    private const float WalkSpeed = 0.9f;
    private const float RunSpeed = 2.1f;
    private const float TurnDegreesPerSecond = 320;
    private const float LongestWalkSeconds = 12;
    private const float ArmsLength = 1.15f;
    private const float SecondsAwakeAtNight = 15;

    private static readonly string[] Answers =
        ["Tickled", AnimNames.PET_WaveHello, AnimNames.PET_HappySpin, AnimNames.PET_SillyFace, "Jump", AnimNames.PET_WaveHelloTwoHands];

    private double _walkedAt;

    /// <summary>
    /// GoTo stamps _walkedAt on every step it takes, so a pet counts as standing a tenth of a
    /// second after its last one.
    /// </summary>
    private bool IsStanding => IsEnabled && !IsDragging && App.Current.Clock.Seconds - _walkedAt > 0.1;
    /// <summary>
    /// Without a camera it is 180, which by the reckoning of AngleTo looks along negative Z.
    /// </summary>
    private float ViewerDegrees => WorldEnvironment.S_Env_Camera is { } camera ? AngleTo(camera.Node.Position) : 180;
    /// <summary>
    /// The switch of the dreams is the only record of sleep. Sleep turns it on after lying down for
    /// a second, so a tap before that gets an Answer and not a WakeUp.
    /// </summary>
    private bool IsAsleep => Dreams.IsSwitchedOn;

    /// <summary>
    /// A number whose condition fails falls through to a later arm: 7 or 8 without a suitable
    /// friend becomes a stroll, and 4 to 6 without their toy a rest. Pets only go to meet friends
    /// who are nearer to the middle than they are.
    /// </summary>
    private IEnumerator<Step> NextPastime() => Chance.Range(0, 10) switch
    {
        0 or 1 or 2 => Stroll(),
        3 => SitDown(),
        4 or 5 when World.Ball is { IsHeld: false } ball && IsNearestTo(ball.Node) => PlayWith(ball),
        6 when World.Butterfly is { IsRunning: true } butterfly && IsNearestTo(butterfly.Node) => Chase(butterfly),
        7 or 8 when FindFriend() is { } friend && MathF.Abs(friend.Node.Position.X) < MathF.Abs(Node.Position.X) => Meet(friend),
        9 => Dance(),
        7 or 8 => Stroll(),
        _ => Rest(Chance.Range(1.5f, 4)),
    };

    private IEnumerator<Step> Rest(float seconds)
    {
        yield return Step.Seconds(seconds);
    }

    private IEnumerator<Step> Stroll()
    {
        // Chosen once, outside the lambda; inside it, GoTo would get a new goal every frame.
        var place = World.FindPlace(this);
        yield return Step.Through(GoTo(() => place, WalkSpeed));
        yield return Step.Through(TurnTo(AngleToViewer()));
        yield return Step.Seconds(Chance.Range(1f, 3f));
    }

    private IEnumerator<Step> SitDown()
    {
        yield return Step.Through(TurnTo(AngleToViewer()));
        yield return Step.Through(Keep("Sit", Chance.Range(5f, 9f)));
    }

    private IEnumerator<Step> Dance()
    {
        yield return Step.Through(TurnTo(AngleToViewer()));
        // Starts at 1, because 0 is what ends the dance.
        Animator?.SetInt("Dance", Chance.Range(1, 4));
        yield return Step.Seconds(4);
        Animator?.SetInt("Dance", 0);
    }

    /// <summary>Runs into the ball, and a friend may play on.</summary>
    private IEnumerator<Step> PlayWith(Ball ball)
    {
        _interest = ball.Node;
        yield return Step.Through(GoTo(() => ball.Node.Position, RunSpeed, 0.75f));
        // GoTo returns without a word when its time is up, and the ball may have rolled on
        // meanwhile, so the kick needs its own check. Stopping at 0.75 leaves 0.4 to spare.
        if (ball.IsHeld || Distance(ball.Node.Position) > ArmsLength)
            yield break;
        var friend = FindFriend();
        // Always towards the middle, or the game would carry them all out of sight.
        ball.Kick(World.Node.Position);
        // The ball rolls towards the middle, so only a friend who is closer to it than the kicker
        // is called to play on.
        if (friend != null && MathF.Abs(friend.Node.Position.X) < MathF.Abs(Node.Position.X))
            friend.Begin(friend.PlayOn(ball));
        yield return Step.Through(Keep("Cheer", 1.6f));
    }

    private IEnumerator<Step> PlayOn(Ball ball)
    {
        _interest = ball.Node;
        yield return Step.Seconds(0.8f);
        // Nobody plays for ever.
        if (Chance.Value < 0.7f)
            yield return Step.Through(PlayWith(ball));
    }

    private IEnumerator<Step> Chase(Butterfly butterfly)
    {
        _interest = butterfly.Node;
        // The goal is asked for again every frame and so follows the flight; Inside keeps it where
        // a pet can walk.
        yield return Step.Through(GoTo(() => World.Inside(butterfly.Node.Position), RunSpeed * 0.8f, 0.8f));
        Animator?.SetTrigger("Jump");
        yield return Step.Seconds(1.5f);
    }

    private IEnumerator<Step> Meet(MeadowPet friend)
    {
        // The friend must stop first, or it could wander off while this pet is on its way.
        friend.Begin(friend.WaitFor(this));
        (Friend, _interest) = (friend, friend.Node);
        yield return Step.Through(GoTo(() => Beside(friend.Node.Position), WalkSpeed, 0.3f));
        yield return Step.Through(TurnTo(AngleTo(friend.Node.Position)));
        Play("Pet_Hello");
        yield return Step.Through(Do(AnimNames.PET_WaveHello, 2));
        yield return Step.Through(Keep("Cheer", 1.6f));
    }

    private IEnumerator<Step> WaitFor(MeadowPet friend)
    {
        (IsFree, Friend, _interest) = (false, friend, friend.Node);
        // The visitor may be called away by another Begin and never arrive, so the waiting has an
        // end.
        var end = Clock.Seconds + LongestWalkSeconds;
        // Meet stops within 0.3 of a spot that lies one Spacing away, which is at most Spacing +
        // 0.3, so 0.4 is enough to notice it.
        yield return Step.Until(() => !friend.Exists() || Distance(friend.Node.Position) < Staging.Spacing + 0.4f || Clock.Seconds > end);
        if (!friend.Exists())
            yield break;
        yield return Step.Through(TurnTo(AngleTo(friend.Node.Position)));
        yield return Step.Seconds(1);
        yield return Step.Through(Do(AnimNames.PET_WaveHello, 2));
    }

    private IEnumerator<Step> Eat(Node apple)
    {
        (IsFree, _interest) = (false, apple);
        yield return Step.Seconds(0.7f);
        // Something may remove the apple on the way. The goal then becomes the pet's own place,
        // the distance is 0, and the walk ends at once.
        yield return Step.Through(GoTo(() => apple.Exists() ? World.Inside(apple.Position) : Node.Position, RunSpeed, 0.6f));
        if (!apple.Exists())
            yield break;
        yield return Step.Through(Do(AnimNames.PET_Chomp, 0.5f));
        // Goes between the bite and the chewing, so that it vanishes in the mouth.
        apple.Destroy();
        yield return Step.Through(Do(AnimNames.PET_Chew, 1.6f));
        Play("Pet_Happy");
        yield return Step.Through(Do(AnimNames.PET_EatReactEnjoy, 2.4f));
    }

    private IEnumerator<Step> Inspect(Node place)
    {
        (IsFree, IsAttracted, _interest) = (false, true, place);
        yield return Step.Through(GoTo(() => place.Exists() ? World.Inside(place.Position) : Node.Position, RunSpeed, ArmsLength));
        // True only on the way there; if the walk is cut off, Stand clears it.
        IsAttracted = false;
        if (!place.Exists())
            yield break;
        yield return Step.Through(TurnTo(AngleTo(place.Position)));
        yield return Step.Through(Do(AnimNames.PET_Investigate, 2.2f));
    }

    private IEnumerator<Step> CheerFor(MeadowPet friend)
    {
        IsFree = false;
        _interest = friend.Node;
        yield return Step.Through(TurnTo(AngleTo(friend.Node.Position)));
        yield return Step.Through(Keep("Cheer", Chance.Range(2.4f, 4f)));
    }

    private IEnumerator<Step> Celebrate()
    {
        IsFree = false;
        Node.LocalAngles = new(0, 180, 0);
        Play("Pet_Happy");
        yield return Step.Through(Do(AnimNames.PET_HappySpin, 1.5f));
        yield return Step.Through(Do(AnimNames.PET_WaveHelloTwoHands, 1.8f));
        yield return Step.Through(Keep("Cheer", 3.2f));
    }

    private IEnumerator<Step> Sleep()
    {
        IsFree = false;
        yield return Step.Through(TurnTo(AngleToViewer()));
        Animator?.SetBool("Sleep", true);
        yield return Step.Seconds(1);
        Dreams.IsSwitchedOn = true;
        // Morning ends the sleep here; a tap ends it earlier, by beginning WakeUp in place of this
        // routine.
        yield return Step.Until(() => !World.IsNight);
        yield return Step.Through(WakeUp());
    }

    private IEnumerator<Step> WakeUp()
    {
        // Live looks at this between pastimes, or a pet woken at night would lie down again at
        // once. The 4.4 seconds of waking up and waving count towards the 15.
        _awakeUntil = Clock.Seconds + SecondsAwakeAtNight;
        yield return Step.Through(Do(AnimNames.PET_WakeUp, 2.4f));
        Play("Pet_Hello");
        yield return Step.Through(Do(AnimNames.PET_WaveHello, 2));
    }

    /// <summary>To a tap. Never the same twice in a row.</summary>
    private IEnumerator<Step> Answer()
    {
        IsFree = false;
        _lastAnswer = Chance.Pick(Answers.Where(answer => answer != _lastAnswer).ToArray());
        Play(_lastAnswer.StartsWith("Wave", StringComparison.Ordinal) ? "Pet_Hello" : "Pet_Happy");
        yield return Step.Through(TurnTo(180));
        // The names are of three kinds: a switch that must be turned off again, a trigger that
        // fires once, and states of the controller.
        yield return Step.Through(_lastAnswer switch
        {
            "Tickled" => Keep("Tickled", 1.6f),
            "Jump" => Trigger("Jump", 1),
            _ => Do(_lastAnswer, 2),
        });
    }

    private IEnumerator<Step> Fall()
    {
        IsFree = false;
        // The speed grows before each step, and the height is cut off at exactly 0, which ends the
        // loop. A fall from 1.5 takes about half a second; on the ground there is none.
        for (var speed = 0f; Node.Position.Y > 0;)
        {
            speed += Gravity * Clock.DeltaSeconds;
            Node.YPositionSet(MathF.Max(Node.Position.Y - speed * Clock.DeltaSeconds, 0));
            yield return Step.NextFrame;
        }

        Destination = Node.Position;
        Stand();
        yield return Step.Seconds(0.6f);
        yield return Step.Through(Answer());
    }

    /// <summary>Plays a movement that the game knows by name.</summary>
    private IEnumerator<Step> Do(string state, float seconds)
    {
        _moves?.GoToState(state);
        yield return Step.Seconds(seconds);
        _moves?.GoToState(AnimNames.GENERIC_Idle);
    }

    /// <summary>Stays for a while in a movement that goes on.</summary>
    private IEnumerator<Step> Keep(string parameter, float seconds)
    {
        Animator?.SetBool(parameter, true);
        yield return Step.Seconds(seconds);
        Animator?.SetBool(parameter, false);
    }

    private IEnumerator<Step> Trigger(string parameter, float seconds)
    {
        Animator?.SetTrigger(parameter);
        yield return Step.Seconds(seconds);
    }

    /// <summary>
    /// Walks until the goal is within reach or 12 seconds are over. Callers to whom arrival matters
    /// must check it themselves. The goal is a function, so that it can move.
    /// </summary>
    private IEnumerator<Step> GoTo(Func<Vector3> goal, float speed, float reach = 0.15f)
    {
        var clock = Clock;
        for (var end = clock.Seconds + LongestWalkSeconds; clock.Seconds < end;)
        {
            Destination = goal() with { Y = 0 };
            if (Distance(Destination) <= reach)
                break;
            // Whoever looks the wrong way turns first.
            var way = Vector3.Normalize(Vector3.Normalize(Destination - Node.Position) + AwayFromOthers());
            var heading = Staging.ShowFace(AngleTo(Node.Position + way), ViewerDegrees, Staging.WalkingTurnDegrees);
            Turn(heading);
            // Pace follows how well the pet faces its heading: 60 degrees off halves it, and from
            // 90 on it turns on the spot.
            var pace = speed * MathF.Max(MathF.Cos(float.DegreesToRadians(Node.LocalAngles.Y - heading)), 0);
            Node.Position = World.Inside(Node.Position + way * pace * clock.DeltaSeconds);
            _walkedAt = clock.Seconds;
            // At least 0.3, so that the legs move even while it only turns.
            _moves?.UpdateLiveParam("Speed", MathF.Max(pace, 0.3f));
            yield return Step.NextFrame;
        }

        _moves?.UpdateLiveParam("Speed", 0);
        // It may have given up on the way, so the old goal no longer holds.
        Destination = Node.Position;
        // Its own angle goes through ShowFace once more, now with the limit for standing instead
        // of walking.
        yield return Step.Through(TurnTo(Node.LocalAngles.Y));
    }

    private IEnumerator<Step> TurnTo(float degrees)
    {
        while (!Turn(Staging.ShowFace(degrees, ViewerDegrees, Staging.StandingTurnDegrees)))
            yield return Step.NextFrame;
    }

    /// <summary>True when it has got there.</summary>
    private bool Turn(float degrees)
    {
        // Signed, so the clamp works both ways. At 60 frames a second one step is at most 5.3
        // degrees, and half a turn takes about 0.56 seconds.
        var missing = Angles.Difference(Node.LocalAngles.Y, degrees);
        var most = TurnDegreesPerSecond * Clock.DeltaSeconds;
        Node.LocalAngles = new(0, Node.LocalAngles.Y + Math.Clamp(missing, -most, most), 0);
        return MathF.Abs(missing) <= most;
    }

    /// <summary>Keeps pets out of each other's way.</summary>
    private Vector3 AwayFromOthers()
    {
        var push = Vector3.Zero;
        for (var i = 0; i < World.Pets.Count; i++)
        {
            var other = World.Pets[i].Node.Position;
            var distance = Distance(other);
            // The lower limit leaves out the pet itself, at distance 0, and keeps the division
            // sound. A pet standing right on the goal doesn't push either. At 0.65 the push is 0.5
            // * 1.5 = 0.75, against a pull of 1 towards the goal.
            if (distance is > 0.01f and < ArmsLength && other != Destination)
                push += (Node.Position - other) with { Y = 0 } / distance * (ArmsLength - distance) * 1.5f;
        }

        return push;
    }

    /// <summary>Those who stand shuffle apart; those who walk are soon past.</summary>
    private void MakeRoom()
    {
        if (!IsStanding)
            return;
        var (aside, isEarlier) = (Vector3.Zero, false);
        for (var i = 0; i < World.Pets.Count; i++)
        {
            var other = World.Pets[i];
            // Turns true once the loop has passed this pet, so for later ones it is the earlier of
            // the two. Both of a pair thus give StepAside opposite answers.
            isEarlier |= other == this;
            if (other != this && other.IsStanding)
                aside += Staging.StepAside(Node.Position, other.Node.Position, isEarlier);
        }

        // Destination moves along, so a standing pet is never on its way anywhere.
        Destination = Node.Position = World.Inside(Node.Position + aside * RunSpeed * App.Current.Clock.DeltaSeconds);
    }

    /// <summary>On the side that this pet comes from.</summary>
    private Vector3 Beside(Vector3 place) =>
        World.Inside(place + Vector3.UnitX * (Node.Position.X < place.X ? -1 : 1) * Staging.Spacing);

    /// <summary>The nearest, so that nobody walks through the others.</summary>
    private MeadowPet? FindFriend() =>
        World.Pets.Where(pet => pet != this && pet is { IsFree: true, IsAsleep: false }).MinBy(pet => Distance(pet.Node.Position));

    /// <summary>
    /// Compares the whole list, busy pets too, so no more than one pet goes after a toy.
    /// </summary>
    private bool IsNearestTo(Node toy) => World.Pets.MinBy(pet => pet.Distance(toy.Position)) == this;
    /// <summary>
    /// Height is left out, so a butterfly overhead counts as near.
    /// </summary>
    private float Distance(Vector3 place) => ((place - Node.Position) with { Y = 0 }).Length();
    /// <summary>
    /// 0 looks along positive Z and 90 along positive X.
    /// </summary>
    private float AngleTo(Vector3 place) => MathF.Atan2(place.X - Node.Position.X, place.Z - Node.Position.Z) * 180 / MathF.PI;

    /// <summary>More or less; faces are what children look for.</summary>
    private float AngleToViewer() => ViewerDegrees + Chance.Range(-22f, 22f);
}
