/*
 * Asks for the toy's shapes one at a time. RequestShape draws a request, shows it in the bubble
 * and lays out the choices, and OnTap compares the tapped token with _pickShape. A wrong tap
 * leaves the question open; a right one empties _pickShape and hands the token to ShapeRow, which
 * turns to the board for the next request or the build step when its animation is done.
 * _shapeRequestChoices holds the tokens that this class still has to despawn.
 */
using ShapesOnboardingStep = Pelmora.Activities.Learning.Shapes.ShapesLocation.ShapesOnboardingStep;

namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The crayon asks for one shape after the other, and the child picks each out.</summary>
public sealed class ShapeRequests(ShapesLocation board, ShapeSupply supply, ShapeRow row)
{
    /// <summary>The choices come, and go, one after another.</summary>
    private const float SecondsBetweenChoices = 0.1f;
    private const float CharacterRise = 10;
    private const int HeadShakePercent = 50;
    private const float TapHintSeconds = 6;

    private readonly List<ShapesShape> _shapeRequestChoices = [];

    /// <summary>None once it has been found.</summary>
    private ShapeColorSetting? _pickShape;
    private ShapesShape? _onboardingTapTarget;
    /// <summary>
    /// Stays true until the first right answer, so a request that replaces the first one can still
    /// start the tap hint.
    /// </summary>
    private bool _firstRequest = true;

    /// <summary>
    /// The moment at which the row of choices has finished its first scaling: with a delay of 2 and
    /// an animation of 1 that is 2.5 seconds.
    /// </summary>
    private float SecondsUntilChoices => board.ShapeRequestDelay + board.ShapeChoicesAnimateTime / 2;

    public void LoadBubble()
    {
        board.ShapeRequestBubbleTarget ??= board.CrayonCharacter.Node.SelfAndDescendants()
            .FirstOrDefault(node => node.IsActive && node.Name == board.ShapeRequestBubbleTargetName);
        board.ShapeRequestBubble.Init(board.ShapeRequestBubbleTarget, board.ShapeRequestSize);
    }

    /// <summary>In place of the one that the child is looking for.</summary>
    public void RequestAnotherShape()
    {
        if (_pickShape == null)
            return;
        ClearRequest();
        RequestShape();
    }

    public void RequestShape()
    {
        // Tested before CurrentStep changes, so the crayon rises when the step begins and not for
        // each question.
        if (board.CurrentStep != ShapesStep.ShapeRequest)
            RaiseCharacter();
        board.CrayonCharacter.AnimationController.GoToState("idle");
        board.CurrentStep = ShapesStep.ShapeRequest;
        // Takes its own array of the old tokens, because the list is emptied and refilled at once
        // while they stay until the new choices are due.
        board.Run(DelayClearRequest(SecondsUntilChoices, [.. _shapeRequestChoices]));
        _shapeRequestChoices.Clear();

        var request = _pickShape = supply.Dealer.DrawRequest();
        ShowRequestBubble(request);
        LayOutChoices(supply.Dealer.DrawChoices(request, board.ShapeChoicesCount, board.ChoiceSameShapeAsRequestChance));
        AnimateChoices(request);
        BeginTapHint(_shapeRequestChoices.Find(token => token.ShapeColor == request));
    }

    public void AskAgain()
    {
        if (_pickShape == null)
            return;
        board.ShapeRequestBubble.BounceIcon();
        board.Say(NameOf(_pickShape));
    }

    public void OnTap(Vector2 position)
    {
        // Between two questions no answer is wrong.
        if (board.CurrentStep != ShapesStep.ShapeRequest || _pickShape == null)
            return;
        if (board.EnvCamera.CheckRay<ShapesShape>(position) is not { } token)
            return;
        // Compares references, as ShapeColorSetting has no == operator. A token is right only when
        // it carries the very object that was drawn, which DrawChoices puts among the choices; a
        // lookalike would count as wrong.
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

    public void ClearRequest()
    {
        _shapeRequestChoices.ForEach(supply.DespawnShape);
        _shapeRequestChoices.Clear();
    }

    public void SkipRequests()
    {
        // Each draw comes from the missing shapes and Collect takes one entry away, so a toy that
        // needs two circles puts two in the row before the loop ends.
        while (!supply.Dealer.IsAllCollected)
        {
            var request = supply.Dealer.DrawRequest();
            supply.Dealer.Collect(request.Shape);
            row.AddToCollection(request, slotted: false);
        }

        board.ChangeToBuildShape();
    }

    private void RaiseCharacter()
    {
        var (crayon, seconds) = (board.CrayonCharacter.Node, board.ShapeRequestDelay / 2);
        var place = crayon.LocalPosition with { Y = board.AnimateCharacterYTo };
        // Starts 10 below its place and waits for half the delay. With a delay of 2 it rises from
        // second 1 to second 2, when the row of choices opens.
        crayon.LocalPosition = place - Vector3.UnitY * CharacterRise;
        board.Tween.LocalMoveTo(crayon, place, seconds, EaseType.EaseOutQuint, delay: seconds);
    }

    private void ShowRequestBubble(ShapeColorSetting request)
    {
        var delay = board.ShapeRequestDelay + 1;
        board.ShapeRequestBubble.SetIcon(supply.GetShape(request.Shape)?.Icon, Color.White, board.ShapeRequestIconSize);
        board.ShapeRequestIcon.Color = request.Color;
        board.ShapeRequestIcon.Node.LocalPosition = new(0, board.ShapeRequestIconYOffset, 0);
        board.ShapeRequestBubble.ShowBubble(delay);
        board.DelayPlaySound(delay, "Shapes_BubbleAsk");
    }

    private void LayOutChoices(List<ShapeColorSetting> choices)
    {
        var delay = SecondsUntilChoices;
        foreach (var (place, choice) in choices.Index())
        {
            // A choice that cannot be spawned leaves a gap, as place counts on, but adds no wait.
            // Otherwise the tokens show 0.1 seconds apart: at 2.5, 2.6 and 2.7 when the first is
            // due at 2.5.
            if (supply.SpawnShape(choice) is not { } token)
                continue;
            token.Node.SetParent(board.ShapeRequestShapesPos, keepWorldPlace: false);
            (token.Node.LocalPosition, token.Node.LocalScale) =
                (new(board.ShapesXSpacing * place, 0, 0), new(board.ShapeChoicesScale));
            token.ToggleSlot(false);
            token.ToggleShadow(true);
            token.ToggleVisible(false);
            token.OnCorrect(delay);
            board.Run(DelayShowShape(delay, token));
            _shapeRequestChoices.Add(token);
            delay += SecondsBetweenChoices;
        }
    }

    private void AnimateChoices(ShapeColorSetting request)
    {
        var set = board.Tween.CreateSet("AnimateChoices");
        var track = set.AddTrack(0);
        track.AddWait(board.ShapeRequestDelay, ShowChoiceRow);
        track.AddScaleTo(
            board.ShapeRequestChoices, board.ShapeChoicesAnimateScale, board.ShapeChoicesAnimateTime / 2,
            board.ShapeChoicesAnimateEase);
        track.AddScaleTo(board.ShapeRequestChoices, 1, board.ShapeChoicesAnimateTime / 2, board.ShapeChoicesAnimateEase);
        // Names the request that this set was made for, since a quick child may have emptied
        // _pickShape by now.
        track.AddWait(1, () => board.Say(NameOf(request)));
        set.Play();
    }

    private SoundId[] NameOf(ShapeColorSetting setting) =>
        [supply.Palette.GetColorSound(setting.Color), ShapePalette.GetShapeSound(setting.Shape)];

    private void ShowChoiceRow()
    {
        board.ShapeRequestChoices.IsSwitchedOn = true;
        // Fades in only from transparent, so a back that is already showing is left alone by later
        // requests.
        if (board.ShapeRequestBack.Color.A < 0.001f)
        {
            var fade = board.Tween.CreateSet("AnimateRequestBack");
            fade.AddTrack(0).AddSpriteFadeTo(board.ShapeRequestBack, 1, 0.5f, EaseType.Linear);
            fade.Play();
        }

        Managers.SoundManager.PlaySound("Shapes_BubbleChoice");
    }

    private void OnRequestMatch(ShapesShape token)
    {
        _pickShape = null;
        // The row flies this token away and despawns it, so ClearRequest and the delayed clearing
        // must not find it in the list.
        _shapeRequestChoices.Remove(token);
        // Comes before the reaction and the row, which both ask the dealer whether the toy has all
        // its shapes.
        supply.Dealer.Collect(token.ShapeColor.Shape);
        board.CrayonCharacter.PlayCharacterReaction(isCorrect: true, supply.Dealer.IsAllCollected ? 1 : 0);
        row.ShowCollection(token, enableDrag: false);
        Managers.SoundManager.PlaySound("Shapes_Correct");
    }

    private void OnRequestIncorrect()
    {
        if (MathUtils.RandomChance(HeadShakePercent))
            board.CrayonCharacter.PlayCharacterReaction(isCorrect: false, 0);
        Managers.SoundManager.PlaySound("Shapes_Incorrect");
    }

    private IEnumerator<Step> DelayClearRequest(float seconds, ShapesShape[] tokens)
    {
        yield return Step.Seconds(seconds);
        foreach (var (place, token) in tokens.Index())
        {
            supply.DespawnShape(token);
            yield return Step.Seconds(place * SecondsBetweenChoices);
        }
    }

    private static IEnumerator<Step> DelayShowShape(float seconds, ShapesShape token)
    {
        yield return Step.Seconds(seconds);
        if (!token.Exists())
            yield break;
        token.ToggleVisible(true);
        token.ColliderRef.Enabled = true;
    }

    private void BeginTapHint(ShapesShape? correct)
    {
        if (!board.IsFirstToy || !_firstRequest || correct == null)
            return;
        _onboardingTapTarget = correct;
        board.Hints.Start(ShapesOnboardingStep.Tap, TapHintSeconds, () =>
        {
            board.Say(["Shapes_TapThe", .. NameOf(correct.ShapeColor)]);
            Managers.OnboardingManager.Play(
                board.EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [correct.Node.Position], 0.75f, 0.5f));
        });
    }

    private void EndTapHint(ShapesShape tapped)
    {
        board.Hints.Stop(ShapesOnboardingStep.Tap);
        // Once the target is cleared, later right taps only stop the hint and do not complete it.
        if (tapped == _onboardingTapTarget)
            board.Hints.Complete(ShapesOnboardingStep.Tap);
        (_onboardingTapTarget, _firstRequest) = (null, false);
    }
}
