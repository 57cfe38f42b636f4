/*
 * Runs the question part of a round: the crayon's bubble shows a shape, a row of choices appears,
 * and taps are judged against _pickShape. RequestShape sets everything going at once, and the
 * delays derived from ShapeRequestDelay put the crayon, the choices, the bubble and the spoken
 * name in order. A right tap clears _pickShape and hands the token to the collection, which calls
 * RequestShape again while shapes are still missing. A wrong tap leaves the question open.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The crayon asks for a shape, and the child picks it out.</summary>
public sealed partial class ShapesLocation
{
    /// <summary>The choices come, and go, one after another.</summary>
    private const float SecondsBetweenChoices = 0.1f;
    private const float CharacterRise = 10;
    private const int HeadShakePercent = 50;

    /// <summary>
    /// Holds the tokens of the current question. The one that was found is taken out, so that
    /// clearing the rest does not remove it in flight.
    /// </summary>
    private readonly List<ShapesShape> _shapeRequestChoices = [];

    /// <summary>None once it has been found.</summary>
    private ShapeColorSetting? _pickShape;

    public required Character CrayonCharacter { get; set; }
    public float AnimateCharacterYTo { get; set; } = -6.81f;
    public float ShapeRequestDelay { get; set; } = 1;

    public required RequestBubble ShapeRequestBubble { get; set; }

    /// <summary>Where the bubble hangs; without one, at the crayon's node of <see cref="ShapeRequestBubbleTargetName"/>.</summary>
    public Node? ShapeRequestBubbleTarget { get; set; }
    public string ShapeRequestBubbleTargetName { get; set; } = "";
    public float ShapeRequestSize { get; set; } = 5;
    public required Sprite ShapeRequestIcon { get; set; }
    public float ShapeRequestIconSize { get; set; } = 0.5f;
    public float ShapeRequestIconYOffset { get; set; } = 0.034f;

    public required Node ShapeRequestChoices { get; set; }

    /// <summary>Holds the choices, and is the place of the first.</summary>
    public required Node ShapeRequestShapesPos { get; set; }
    public required Sprite ShapeRequestBack { get; set; }

    /// <summary>With the right one.</summary>
    public int ShapeChoicesCount { get; set; } = 3;

    /// <summary>How often, in percent, only the colour tells the choices apart.</summary>
    public int ChoiceSameShapeAsRequestChance { get; set; } = 20;
    public float ShapeChoicesScale { get; set; } = 0.75f;
    public float ShapeChoicesAnimateScale { get; set; } = 1.2f;
    public float ShapeChoicesAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeChoicesAnimateEase { get; set; } = EaseType.EaseInOutBack;

    /// <summary>
    /// The moment when the row is at its largest, halfway through its animation: 1 + 0.5 / 2 = 1.25
    /// seconds with the defaults. The old choices start to leave at the same time.
    /// </summary>
    private float SecondsUntilChoices => ShapeRequestDelay + ShapeChoicesAnimateTime / 2;

    private void LoadBubble()
    {
        // Searched only if no target was set. Nodes that are not active are passed over, and
        // without a match the target stays null.
        ShapeRequestBubbleTarget ??= CrayonCharacter.Node.SelfAndDescendants()
            .FirstOrDefault(node => node.IsActive && node.Name == ShapeRequestBubbleTargetName);
        ShapeRequestBubble.Init(ShapeRequestBubbleTarget, ShapeRequestSize);
    }

    private void RequestShape()
    {
        // Must be tested before CurrentStep changes below; between two requests of one toy the
        // crayon is already up.
        if (CurrentStep != ShapesStep.ShapeRequest)
            RaiseCharacter();
        CrayonCharacter.AnimationController.GoToState("idle");
        CurrentStep = ShapesStep.ShapeRequest;
        // The tokens are copied into an array, because the list is emptied at once and refilled
        // while the coroutine still waits.
        Run(DelayClearRequest(SecondsUntilChoices, [.. _shapeRequestChoices]));
        _shapeRequestChoices.Clear();

        var request = _pickShape = _dealer.DrawRequest();
        ShowRequestBubble(request);
        LayOutChoices(_dealer.DrawChoices(request, ShapeChoicesCount, ChoiceSameShapeAsRequestChance));
        AnimateChoices(request);
        // Finds nothing if the right token could not be spawned, and then no hint begins.
        BeginTapHint(_shapeRequestChoices.Find(token => token.ShapeColor == request));
    }

    private void RaiseCharacter()
    {
        var crayon = CrayonCharacter.Node;
        var place = crayon.LocalPosition with { Y = AnimateCharacterYTo };
        // With the defaults the crayon starts at y = -16.81, waits half a second and rises for
        // another half, so it arrives just as the row of choices is switched on.
        crayon.LocalPosition = place - Vector3.UnitY * CharacterRise;
        Keep(Tween.LocalMoveTo(crayon, place, ShapeRequestDelay / 2, EaseType.EaseOutQuint, delay: ShapeRequestDelay / 2));
    }

    private void ShowRequestBubble(ShapeColorSetting request)
    {
        // One second after the row of choices is switched on; the sound waits equally long, so
        // that it comes with the bubble.
        var delay = ShapeRequestDelay + 1;
        ShapeRequestBubble.SetIcon(GetShape(request.Shape)?.Icon, Color.White, ShapeRequestIconSize);
        ShapeRequestIcon.Color = request.Color;
        ShapeRequestIcon.Node.LocalPosition = new(0, ShapeRequestIconYOffset, 0);
        ShapeRequestBubble.ShowBubble(delay);
        Run(DelayPlaySound(delay, "Shapes_BubbleAsk"));
    }

    private void LayOutChoices(List<ShapeColorSetting> choices)
    {
        // With the defaults the tokens show at 1.25, 1.35 and 1.45 seconds.
        var delay = SecondsUntilChoices;
        foreach (var (place, choice) in choices.Index())
        {
            // A choice that cannot be spawned leaves a gap in the row, since the place still
            // counts, but takes up no time.
            if (SpawnShape(choice) is not { } token)
                continue;
            token.Node.SetParent(ShapeRequestShapesPos, keepWorldPlace: false);
            (token.Node.LocalPosition, token.Node.LocalScale) = (new(ShapesXSpacing * place, 0, 0), new(ShapeChoicesScale));
            token.ToggleSlot(false);
            token.ToggleShadow(true);
            // Hidden until DelayShowShape makes it visible and turns on its collider.
            token.ToggleVisible(false);
            token.OnCorrect(delay);
            Run(DelayShowShape(delay, token));
            _shapeRequestChoices.Add(token);
            delay += SecondsBetweenChoices;
        }
    }

    private void AnimateChoices(ShapeColorSetting request)
    {
        var set = Keep(Tween.CreateSet("AnimateChoices"));
        var track = set.AddTrack(0);
        // Every later step on this track counts from here. With the defaults the row appears at 1
        // second, is back at normal size at 1.5, and the name is spoken at 2.5, after the bubble
        // has come at 2.
        track.AddWait(ShapeRequestDelay, ShowChoiceRow);
        track.AddScaleTo(ShapeRequestChoices, ShapeChoicesAnimateScale, ShapeChoicesAnimateTime / 2, ShapeChoicesAnimateEase);
        track.AddScaleTo(ShapeRequestChoices, 1, ShapeChoicesAnimateTime / 2, ShapeChoicesAnimateEase);
        track.AddWait(1, () => Say(NameOf(request)));
        set.Play();
    }

    private SoundId[] NameOf(ShapeColorSetting setting) => [_palette.GetColorSound(setting.Color), ShapePalette.GetShapeSound(setting.Shape)];

    private void ShowChoiceRow()
    {
        ShapeRequestChoices.IsSwitchedOn = true;
        // Fades in only from full transparency, which the end of a toy restores; for further
        // requests of the same toy the back simply stays.
        if (ShapeRequestBack.Color.A < 0.001f)
        {
            var fade = Keep(Tween.CreateSet("AnimateRequestBack"));
            fade.AddTrack(0).AddSpriteFadeTo(ShapeRequestBack, 1, 0.5f, EaseType.Linear);
            fade.Play();
        }

        Managers.SoundManager.PlaySound("Shapes_BubbleChoice");
    }

    private void OnTap(Vector2 position)
    {
        // Between two questions no answer is wrong.
        if (CurrentStep != ShapesStep.ShapeRequest || _pickShape == null || EnvCamera.CheckRay<ShapesShape>(position) is not { } token)
            return;
        if (token.ShapeColor != _pickShape)
        {
            token.OnIncorrect();
            OnRequestIncorrect();
            return;
        }

        token.OnCorrect(0);
        OnRequestMatch(token);
        EndTapHint(token);
    }

    private void OnRequestMatch(ShapesShape token)
    {
        // Closes the question: OnTap ignores taps until RequestShape draws the next one.
        _pickShape = null;
        // From here the flight into the collection owns the token and despawns it on landing.
        _shapeRequestChoices.Remove(token);
        // Has to come before the reaction below, which reads IsAllCollected to treat the last
        // shape differently.
        _dealer.Collect(token.ShapeColor.Shape);
        CrayonCharacter.PlayCharacterReaction(isCorrect: true, _dealer.IsAllCollected ? 1 : 0);
        ShowCollection(token, enableDrag: false);
        Managers.SoundManager.PlaySound("Shapes_Correct");
    }

    private void OnRequestIncorrect()
    {
        // The crayon reacts to about half of the wrong taps, while the sound comes with each of
        // them.
        if (MathUtils.RandomChance(HeadShakePercent))
            CrayonCharacter.PlayCharacterReaction(isCorrect: false, 0);
        Managers.SoundManager.PlaySound("Shapes_Incorrect");
    }

    private void HideRequestBubble() => ShapeRequestBubble.HideBubble();

    private void ClearRequest()
    {
        _shapeRequestChoices.ForEach(DespawnShape);
        _shapeRequestChoices.Clear();
    }

    private void SkipRequests()
    {
        // Collects the requests without asking. The tokens go in unslotted, as no shape will fly
        // in to fill them.
        while (!_dealer.IsAllCollected)
        {
            var request = _dealer.DrawRequest();
            _dealer.Collect(request.Shape);
            AddToCollection(request, slotted: false);
        }

        ChangeToBuildShape();
    }

    private IEnumerator<Step> DelayClearRequest(float seconds, ShapesShape[] tokens)
    {
        yield return Step.Seconds(seconds);
        foreach (var (place, token) in tokens.Index())
        {
            DespawnShape(token);
            // The pause grows with the place: none after the first token, 0.1 seconds after the
            // second, 0.2 after the third.
            yield return Step.Seconds(place * SecondsBetweenChoices);
        }
    }

    private static IEnumerator<Step> DelayShowShape(float seconds, ShapesShape token)
    {
        yield return Step.Seconds(seconds);
        // The token may be gone before its turn comes.
        if (!token.Exists())
            yield break;
        token.ToggleVisible(true);
        token.ColliderRef.Enabled = true;
    }

    private static IEnumerator<Step> DelayPlaySound(float seconds, SoundId sound)
    {
        yield return Step.Seconds(seconds);
        Managers.SoundManager.PlaySound(sound);
    }
}
