using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.Dance;

/// <summary>A small stage on which every instrument that the child sets up joins one tune, and the pet dances to it.</summary>
public sealed partial class PetDanceLocation : PetActivityLocation
{
    private const float IntroDelaySeconds = 1;

    private Character? _petCharacter;
    private PetDance_Ctrl? _danceDialog;
    private (Node Thing, Vector3 Place)[] _narrowPlaces = [];

    public required Camera Cam { get; set; }
    public required Node PetContainer { get; set; }

    /// <summary>Takes the place of the pet's own movements.</summary>
    public required StateMachine DanceAnimController { get; set; }
    public IReadOnlyList<DanceSpotlight> Spotlights { get; set; } = [];

    /// <summary>Two to five, in the order in which tapped instruments fill them.</summary>
    public required IReadOnlyList<DanceSpeaker> Speakers { get; set; }
    public required DanceEmitter Fog { get; set; }
    public required DanceEmitter Bubbles { get; set; }
    public required DanceFloor Floor { get; set; }

    /// <summary>The seconds of music after which a visit earns dust, and those that earn all of it.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.PetPart, InvType.Instrument];

    private IEnumerable<DanceTouchable> Toys => [.. Spotlights, Fog, Bubbles];
    private Animator? PetAnimator => _petCharacter.Exists() ? _petCharacter.AnimationController.GetAnimator() : null;

    protected override void Initialize()
    {
        ListenToFingers();
        _autoAssignList.AddRange(Speakers);
        base.Initialize();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        _narrowPlaces = [.. Speakers.Concat<Component>(Toys).Select(thing => (thing.Node, thing.Node.Position))];
        FitWindow();
        Listen(App.Current.Get<Screen>().Resized, FitWindow);
        yield return Step.Through(LoadContent());
        InstantiatePet(PetContainer, pet =>
        {
            _petCharacter = pet;
            PetAnimator?.Machine = DanceAnimController;
            PetAnimator?.SetBool("Dance", _musicActive);
        });
    }

    protected override void Enter()
    {
        ShowGameDialog<PetDance_Ctrl>("PetDanceDialog", dialog => _danceDialog = dialog);
        Floor.AutoCycle(false);
        Tween.Wait(IntroDelaySeconds, () =>
        {
            if (!IsLeaving)
                this.PlayOwnSound("PetDance_Intro");
        });
        StartOnboardingDelayPrompt(PetDanceOnboardingStep.PickInstrument);
        Entered();
    }

    protected override void SumUp()
    {
        if (_playTime <= RewardTimeLimits.X)
            return;
        Signal.Send(SignalType.ActivityComplete, "PetDance");
        OweDustForTime(_playTime, RewardTimeLimits.Y);
    }

    private void FitWindow()
    {
        // Wide places move along with their things.
        foreach (var (thing, place) in _narrowPlaces)
            thing.Position = place;
        if (Managers.Game.ScreenType == ScreenAspectType.Tablet)
            return;
        foreach (var speaker in Speakers)
            speaker.MoveToWideTarget();
        foreach (var toy in Toys)
            toy.MoveToWideTarget();
    }
}
