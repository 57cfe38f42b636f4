using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.DanceClub;

// How the dancers come in, and the pet's way to the meter and back.
public sealed partial class DanceOffSequence
{
    private const float TurnShare = 2;
    private static readonly Vector3 MeterInView = new(-300, 0, 0);

    private ClubDancer? _pet;
    private bool _autoLook;

    /// <summary>The pet turns to it.</summary>
    public required Camera Camera { get; set; }
    public required Node PetParent { get; set; }

    /// <summary>Takes the place of the pet's own movements.</summary>
    public required StateMachine SimonAnimator { get; set; }

    /// <summary>The lead, whom the pet follows.</summary>
    public required Node FollowPet { get; set; }
    public required Animator FollowingAnimator { get; set; }

    /// <summary>Where the lead comes from; beside it in the tree.</summary>
    public required Node FollowPetOffscreenPosition { get; set; }

    /// <summary>Where the pet comes from, and stands by the meter; beside it in the tree.</summary>
    public required Node ScorePetPosition { get; set; }
    public required DanceOffScoreMeter ScoreMeter { get; set; }
    public required Node PlayAgainButton { get; set; }

    private Animator? Pet => _pet?.Animator;

    public void PlayAgain()
    {
        PlayAgainButton.IsSwitchedOn = false;
        ScoreMeter.Close();
        // Whoever is quick finds the pet still rolling for joy.
        Tween.Kill("score");
        var set = Tween.CreateSet("restart");
        var stage = set.AddTrack(0);
        stage.AddLocalMoveTo(Node, Vector3.Zero, 1, EaseType.EaseInOutCubic, () => ScoreMeter.Node.IsSwitchedOn = false);
        stage.AddWait(1.5f, RestartSequence);
        AddWalk(set.AddTrack(1), Vector3.Zero, headingDegrees: -90, seconds: 1, then: "Dance");
        set.Play();
    }

    protected override void Update()
    {
        if (!_autoLook || _pet?.Node is not { } pet)
            return;
        // It turns only about the upright axis of its floor.
        var ahead = Vector3.Lerp(pet.Forward, Camera.Node.Position - pet.Position, Math.Min(TurnShare * Clock.DeltaSeconds, 1));
        var heading = Vector3.Transform(ahead, Quaternion.Inverse(PetParent.Rotation));
        pet.LocalAngles = new(0, float.RadiansToDegrees(MathF.Atan2(heading.X, heading.Z)), 0);
    }

    private void Setup(string petId)
    {
        FollowingAnimator.SetBool("Reverse", true);
        _pet ??= ClubDancer.Build(petId, PetParent, SimonAnimator);
    }

    private void Intro()
    {
        ShowCount(0);
        FollowPet.LocalPosition = FollowPetOffscreenPosition.LocalPosition;
        _pet?.Node.LocalPosition = ScorePetPosition.LocalPosition;
        _pet?.Node.LocalAngles = new(0, 180, 0);

        var set = Tween.CreateSet("intro", RestartSequence);
        var (pet, lead) = (set.AddTrack(0), set.AddTrack(1));
        pet.AddWait(0.5f, () =>
        {
            this.PlayOwnSound("DanceOff_VO_Strut");
            Pet?.SetTrigger("Slide");
        });
        AddMove(pet, Vector3.Zero, 2.667f, EaseType.EaseOutCubic);
        lead.AddWait(0.5f, () => FollowingAnimator.SetTrigger("Roll"));
        lead.AddLocalMoveTo(FollowPet, Vector3.Zero, 2, EaseType.EaseOutCubic);
        set.Play();
    }

    private void ShowScore()
    {
        ScoreMeter.Node.IsSwitchedOn = true;
        // From here on the meter tells it.
        ShowCount(0);
        ClubMusic.TurnUp();
        // The meter shows the best score that was to beat.
        ScoreMeter.Setup(_roundsWon);
        var isBest = KeepBest();

        var set = Tween.CreateSet("score");
        var stage = set.AddTrack(0);
        stage.AddLocalMoveTo(Node, MeterInView, 2, EaseType.EaseInOutCubic, ScoreMeter.PlayAnimation);
        stage.AddWait(1.5f, () =>
        {
            if (isBest)
                Pet?.SetTrigger("Roll");
            PlayAgainButton.IsSwitchedOn = true;
            this.Greet("DanceOff_VO_DanceAgain");
        });
        if (isBest)
            stage.AddWait(1.4f, () => Pet?.SetTrigger("Idle"));
        AddWalk(set.AddTrack(1), ScorePetPosition.LocalPosition, headingDegrees: 90, seconds: 2, then: "Idle");
        set.Play();
    }

    private void AddWalk(KivTween.Track track, Vector3 goal, float headingDegrees, float seconds, [NamesParameter] string then)
    {
        track.AddWait(0.8f, () =>
        {
            _autoLook = false;
            _pet?.Node.LocalAngles = new(0, headingDegrees, 0);
            Pet?.SetTrigger("Walk");
        });
        AddMove(track, goal, seconds, EaseType.Linear);
        track.AddWait(0, () =>
        {
            _autoLook = true;
            Pet?.SetTrigger(then);
        });
    }

    /// <summary>Without a pet, the game takes just as long.</summary>
    private void AddMove(KivTween.Track track, Vector3 goal, float seconds, EaseType ease)
    {
        if (_pet == null)
            track.AddWait(seconds);
        else
            track.AddLocalMoveTo(_pet.Node, goal, seconds, ease);
    }
}
