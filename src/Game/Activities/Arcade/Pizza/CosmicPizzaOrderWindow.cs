/*
 * Plays the scenes at the counter, from the arrival of a guest to its verdict on the pizza.
 * SetupRandomOrder draws the wishes and keeps the order, BringInPet builds a guest and walks it
 * in, and ShowOrderResults judges the finished pizza, so SetupRandomOrder must have run before it.
 * Guests are moved by moving the attach point they hang on, one for entering and one for leaving,
 * which lets two of them be on their way at once. A happy guest leaves through SendAway, which
 * goes on to the next round while it walks; otherwise PizzaLocation.OnContinue waits for the whole
 * scene to end.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The counter: a pet comes and asks for a pizza, and later tastes what the child has made of it.</summary>
public sealed class CosmicPizzaOrderWindow : Component
{
    private const string Moving = "Moving";
    private const string IdleTrigger = "IdleTrigger";

    /// <summary>In seconds, one way across the backdrop.</summary>
    private const float AcrossSeconds = 200;
    private const float UpwardsSeconds = 100;

    /// <summary>
    /// Twenty units above its place, as the receipt hangs at zero when it is shown.
    /// </summary>
    private static readonly Vector3 ReceiptAway = new(0, 20, 0);

    private CosmicPizzaOrder _order = null!;
    /// <summary>
    /// Stays set after the guest has gone, so that ChooseGuest can pass it over next time.
    /// </summary>
    private PetDefinition? _guest;
    /// <summary>
    /// Null while no guest could be built, and again once SendAway has let the guest go.
    /// </summary>
    private Character? _pet;
    private PetBase? _petBase;
    private KivTween.Set? _answer;
    private Vector3 _backgroundPosition;
    private float _percentX;
    private float _percentY;

    public required CosmicPizzaResults Results { get; set; }
    public required CosmicPizzaContinueButton ContinueButton { get; set; }
    public required CosmicPizzaLocation PizzaLocation { get; set; }
    public required CosmicPizzaMonitor Monitor { get; set; }
    public required Sprite Background { get; set; }

    /// <summary>The backdrop in the weeks of the camp.</summary>
    public Picture? CampBackground { get; set; }
    public required Node PetEnterAttachPoint { get; set; }
    public required Node PetLeaveAttachPoint { get; set; }
    public required Node Box { get; set; }
    public required Node Receipt { get; set; }
    public required Node RequestBubble { get; set; }
    public required Node ReactBubble { get; set; }
    public required Node HappyReact { get; set; }
    public required Node MistakeReact { get; set; }
    public required Node TimeReact { get; set; }

    /// <summary>How guests move at the counter.</summary>
    public required StateMachine PetMoves { get; set; }
    public bool DoesBackgroundMove { get; set; } = true;

    public void SetupRandomOrder(CosmicPizzaOrder order, bool showWinterIngredients)
    {
        _order = order;
        order.Randomize(showWinterIngredients);
        Results.Node.IsSwitchedOn = ReactBubble.IsSwitchedOn = false;
        // After a wrong pizza it still hangs there.
        Receipt.LocalPosition = ReceiptAway;
    }

    /// <summary>What only stands about answers a finger, too.</summary>
    public void ClinkBottles(Node bottles) => Answer(bottles, "CosmicPizza_Ladle_Sauce_Can");
    public void AskAgain() => Answer(RequestBubble, "Shapes_BubbleAsk");
    public void RingBell() => Managers.SoundManager.PlaySound("CosmicPizza_Oven_Ding");

    public void SetupRandomPet()
    {
        // A guest that was not happy is still here, as only SendAway clears the field.
        if (_pet.Exists())
            _pet.Node.Destroy();
        _pet = null;
        Node.IsSwitchedOn = true;
        _guest = ChooseGuest();
        var body = Managers.PetBuilder.InstantiatePet(_guest, Node);
        // Without a Character there is no guest, but the scene goes on: what follows accepts a
        // null pet.
        if (body?.Find<Character>() is not { } pet)
            return;
        // With its local place cleared below, the guest stands exactly on the attach point, and
        // moving that point moves the guest.
        pet.Node.SetParent(PetEnterAttachPoint, keepWorldPlace: false);
        (pet.Node.LocalPosition, pet.Node.LocalScale, pet.Node.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
        (_pet, _petBase) = (pet, pet.Find<PetBase>());
        pet.Node.FindInChildren<ShadowComponent>()?.Node.IsSwitchedOn = false;
        _petBase?.Node.FindInChildren<CompanionPetAnimation>()?.Enabled = false;
        pet.AnimationController.AddRuntimeAnimatorControllerOverrider().Override(PetMoves);
        // From here on this window sets the animator's triggers and flags itself, through
        // AnimatorOf.
        pet.AnimationController.Enabled = false;
    }

    public void BringInPet()
    {
        ContinueButton.Display(show: false, immediate: false);
        RequestBubble.IsSwitchedOn = true;
        RequestBubble.LocalScale = Vector3.Zero;
        SetupRandomPet();
        // The callbacks below keep hold of this guest, whatever _pet has become by the time they
        // run.
        var pet = _pet;
        PetEnterAttachPoint.LocalAngles = new(0, -50, 0);
        PetEnterAttachPoint.LocalPosition = new(10, 0, -1);
        SetMoving(pet, true);

        var enter = PizzaLocation.Tween.CreateSet("transition", () => ContinueButton.Display(show: true, immediate: false));
        var track = enter.AddTrack(0);
        track.AddLocalMoveTo(PetEnterAttachPoint, Vector3.Zero, 1.4f, EaseType.EaseInOutQuad, () =>
        {
            SetMoving(pet, false);
            AnimatorOf(pet)?.SetTrigger(IdleTrigger);
            Managers.SoundManager.PlaySound("CosmicPizza_Ordering_Step");
        });
        track.AddWobble(RequestBubble);
        track.AddWait(0, () => Managers.SoundManager.PlaySound("Shapes_BubbleAsk"));
        // Tracks run side by side, and the steps within one follow each other. Waiting 1 second
        // and turning for 0.4 ends together with the walk of 1.4.
        enter.AddTrack(1).AddWait(1);
        enter.AddTrack(1).AddLocalRotateTo(PetEnterAttachPoint, new(0, 360, 0), 0.4f, EaseType.EaseInOutQuad);
        enter.Play();
    }

    /// <param name="didTimeRunOut">the monitor knows it, too</param>
    public void ShowOrderResults(bool didTimeRunOut)
    {
        var isCorrect = _order.IsCorrect();
        var isInTime = Monitor.TimeLeft > 0;
        // Being right is not enough. Of the three faces below exactly one is shown: a pizza that
        // is both wrong and late gets only TimeReact, since MistakeReact also asks for isInTime.
        var isHappy = isCorrect && isInTime;
        RequestBubble.LocalScale = Vector3.Zero;
        Results.Setup(_order);
        Results.Node.IsSwitchedOn = true;

        var pet = _pet;
        // The leaving point takes over the place and turn of the entering one before the guest
        // changes over, so nothing is seen to jump. This frees the entering point for the next
        // guest.
        PetLeaveAttachPoint.Position = PetEnterAttachPoint.Position;
        PetLeaveAttachPoint.LocalRotation = PetEnterAttachPoint.LocalRotation;
        pet?.Node.SetParent(PetLeaveAttachPoint, keepWorldPlace: false);

        ReactBubble.IsSwitchedOn = true;
        ReactBubble.LocalScale = Vector3.Zero;
        HappyReact.IsSwitchedOn = isHappy;
        TimeReact.IsSwitchedOn = !isInTime;
        MistakeReact.IsSwitchedOn = !isCorrect && isInTime;
        Box.IsSwitchedOn = true;
        Box.LocalPosition = new(-7, -7, 0);
        Receipt.LocalPosition = ReceiptAway;

        var handOver = Tween.CreateSet("results");
        var camera = PizzaLocation.EnvCamera.Node;
        // Read before the camera moves, so that the last step can bring it back. The trip takes
        // 1.5 + 3 + 1.5 = 6 seconds.
        var home = camera.LocalPosition;
        handOver.AddTrack(1).AddLocalMoveTo(camera, home with { X = -4.5f }, 1.5f, EaseType.EaseOutQuad);
        handOver.AddTrack(1).AddWait(3);
        handOver.AddTrack(1).AddLocalMoveTo(camera, home, 1.5f, EaseType.EaseOutQuad);

        var track = handOver.AddTrack(0);
        track.AddLocalMoveTo(Box, Vector3.One, 0.5f, EaseType.EaseOutQuad,
            () => Managers.SoundManager.PlaySound("CosmicPizza_Receipt_Print"));
        // The results start only when the receipt has arrived, 1 second into the scene.
        track.AddLocalMoveTo(Receipt, Vector3.Zero, 0.5f, EaseType.EaseOutQuad, Results.AnimateResults);
        track.AddWait(2, () =>
        {
            // Praise depends on the pizza alone, so a right one that comes late is still praised,
            // though the guest wonders instead of tasting.
            if (isCorrect)
                Managers.SoundManager.PlaySound(ChoosePraise());
            Box.IsSwitchedOn = false;
            AnimatorOf(pet)?.SetTrigger(isHappy ? "Taste" : "Wonder");
        });
        track.AddWobble(ReactBubble);
        if (isHappy)
            track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Cash_Register"));
        else
            AddRegret(track, isInTime);
        track.AddWait(2);

        // SendAway calls OnContinue itself, in the middle of the scene, and needs the end action
        // for removing the guest. Setting both here would continue twice or lose one of them.
        if (isHappy)
            SendAway(handOver, pet);
        else
            handOver.SetEndAction(PizzaLocation.OnContinue);
        handOver.Play();
    }

    protected override void OnCreated()
    {
        RequestBubble.LocalScale = Vector3.Zero;
        // Update moves X and Y, and takes only the depth from here.
        _backgroundPosition = Background.Node.LocalPosition;
        if (CampBackground != null && Managers.ThemeManager.CurrentTheme is { ThemeId: "camp" })
            Background.Picture = CampBackground;
    }

    protected override void Update()
    {
        if (!DoesBackgroundMove)
            return;
        _percentX = PingPong(AcrossSeconds);
        _percentY = PingPong(UpwardsSeconds);
        Background.Node.LocalPosition = new(
            Easing.Ease(EaseType.EaseOutCubic, -20, 40, _percentX),
            Easing.Ease(EaseType.EaseOutCubic, -10, 15, _percentY), _backgroundPosition.Z);
    }

    private static float PingPong(float seconds)
    {
        // Runs from 0 to 2 and is folded back at 1, so the backdrop turns round without a jump:
        // with 200 seconds for one way, second 300 gives 1.5 and so 0.5.
        var way = (float)(Clock.Seconds / seconds % 2);
        return way > 1 ? 2 - way : way;
    }

    /// <summary>
    /// Gives null for a guest that does not exist, so delayed callbacks may use it even after the
    /// guest has been destroyed.
    /// </summary>
    private static Animator? AnimatorOf(Character? pet) => pet.Exists() ? pet.AnimationController.GetAnimator() : null;
    private static void SetMoving(Character? pet, bool isMoving) => AnimatorOf(pet)?.SetBool(Moving, isMoving);

    private static SoundId ChoosePraise() =>
        Chance.Value > 0.66f ? "CosmicPizza_Love_it" : Chance.Value > 0.5f ? "CosmicPizza_Well_Done" : "CosmicPizza_Belicima";

    /// <summary>
    /// Any of the child's pets, but for the last guest, which may still be on its way out. A child without one serves a
    /// stranger.
    /// </summary>
    private PetDefinition? ChooseGuest()
    {
        // With a single pet, others is empty from its second visit on, and the same pet comes
        // again. With no pets at all, FirstOrDefault gives null and the default pet steps in.
        var pets = Managers.PetBuilder.PetsList;
        var others = pets.FindAll(pet => pet != _guest);
        return others.Count > 0 ? Chance.Pick(others) : pets.FirstOrDefault() ?? PetBuilder.GenerateDefaultPet();
    }

    private void Answer(Node thing, SoundId sound)
    {
        // The bubble opens only when the guest has come.
        if (thing.LocalScale == Vector3.Zero || _answer is { Active: true })
            return;
        Managers.SoundManager.PlaySound(sound);
        // Remembered so that further taps are ignored while it is active. One field serves bottles
        // and bubble, so only one of them wobbles at a time.
        _answer = Tween.CreateSet("answer");
        _answer.AddTrack(0).AddWobble(thing);
        _answer.Play();
    }

    private void AddRegret(KivTween.Track track, bool isInTime)
    {
        var face = isInTime ? MistakeReact : TimeReact;
        // Each stretch is reckoned from the size at the start and not from the one before, so the
        // last step returns the face to exactly that size.
        var scale = face.LocalScale;
        track.AddWait(0, () => Managers.SoundManager.PlaySound("CosmicPizza_Order_Incorrect"));
        track.AddScaleTo(face, scale * new Vector3(1.15f, 1, 1), 0.2f, EaseType.EaseOutQuad);
        track.AddScaleTo(face, scale * new Vector3(0.95f, 1.05f, 1), 0.15f, EaseType.EaseInOutQuad);
        track.AddScaleTo(face, scale, 0.15f, EaseType.EaseInQuad, () =>
        {
            if (isInTime)
                Managers.SoundManager.PlaySound("CosmicPizza_Oops");
            else
                PizzaLocation.PlaySound("CosmicPizza_Whoops");
        });
    }

    private void SendAway(KivTween.Set handOver, Character? pet)
    {
        var track = handOver.AddTrack(0);
        track.AddScaleTo(ReactBubble, 0, 0.1f, EaseType.EaseInOutQuad, () => ReactBubble.IsSwitchedOn = false);
        // The length so far includes the shrinking bubble. The receipt then takes 0.5 seconds
        // before the walk begins, and the turn starts 0.1 before that. It lasts 0.4, so it ends
        // 0.3 seconds into the walk.
        var secondsToTurn = track.Length + 0.5f - 0.1f;
        track.AddLocalMoveTo(Receipt, ReceiptAway, 0.5f, EaseType.EaseOutQuad);
        track.AddLocalMoveTo(PetLeaveAttachPoint, new(-10, 0, -1), 1.4f, EaseType.EaseInOutQuad, () => SetMoving(pet, false));

        handOver.AddTrack(2).AddWait(secondsToTurn);
        handOver.AddTrack(2).AddLocalRotateTo(PetLeaveAttachPoint, new(0, -120, 0), 0.4f, EaseType.EaseInOutQuad, () =>
        {
            // It walks off by itself while the next guest comes in.
            (_pet, _petBase) = (null, null);
            // Must follow the clearing of _pet, because SetupRandomPet destroys whatever guest
            // that field still holds, and this one is still walking.
            PizzaLocation.OnContinue();
            SetMoving(pet, true);
        });
        // Nothing else refers to this guest by now, so it is removed here, when all tracks have
        // ended.
        handOver.SetEndAction(() =>
        {
            if (pet.Exists())
                pet.Node.Destroy();
        });
    }
}
