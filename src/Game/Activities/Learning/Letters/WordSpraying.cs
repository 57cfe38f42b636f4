/*
 * Runs the spraying of a word, card by card. StartDrawingWord spawns the row of cards, slides the
 * group in and starts DrawNextLetter, which moves the index on, brings that card to the middle and
 * gives it paint. When the card reports OnComplete, the next button is switched on; NextDrawLetter
 * then saves the picture and runs DrawNextLetter again, until the index passes the last card and
 * the word is revealed. RememberPullDown has to run before StartDrawingWord, which restores the
 * kept place.
 */
namespace Pelmora.Activities.Learning.Letters;

/// <summary>The second half of a round: the characters as large cards, which are sprayed one after the other.</summary>
public sealed class WordSpraying(LettersLocation game, SprayCan can)
{
    private static readonly Color SignColor = new(0, 0.6f, 0.2f);

    /// <summary>
    /// At -1, as at Count or beyond, ElementAtOrDefault gives null; DrawNextLetter raises the index
    /// before it looks, so the first card is 0.
    /// </summary>
    private int _currentDrawLetterIndex = -1;
    /// <summary>
    /// Only the X scale is kept and goes back on all axes, so the wall is taken to be scaled
    /// evenly.
    /// </summary>
    private float _pullDownScale = 1;
    private Vector3 _pullDownStartPos;

    /// <summary>All cards of the word, also those with signs.</summary>
    public List<LettersObject> DrawLetters { get; } = [];

    /// <summary>The letter in the middle; none before the first and after the last.</summary>
    public LettersObject? CurrentDrawLetter => DrawLetters.ElementAtOrDefault(_currentDrawLetterIndex);

    /// <summary>Where the wall is while it is up.</summary>
    public void RememberPullDown() =>
        (_pullDownScale, _pullDownStartPos) = (game.PullDown.LocalScale.X, game.PullDown.LocalPosition);

    /// <summary>The child is content with the letter in the middle.</summary>
    public void NextDrawLetter()
    {
        // Until DrawNextLetter has set IsDrawing, a press does nothing, so a card that is still
        // sliding in cannot be skipped.
        if (game.IsLeaving || CurrentDrawLetter is not { IsDrawing: true } letter)
            return;
        can.SaveLetterImage(letter);
        game.Run(DrawNextLetter());
        can.EndDrawLetterPrompt();
    }

    public void StartDrawingWord()
    {
        game.SpellWordGrp.IsSwitchedOn = false;
        game.Dialog.SetInUse(true);
        game.Dialog.ShowHideBottles(true);
        game.DrawLettersGrp.IsSwitchedOn = true;
        (game.DrawLettersGrp.LocalPosition, game.DrawLettersGrp.LocalScale) = (new(1500, 0, 0), Vector3.One);
        SetupWordForDrawing();
        game.Tween.LocalMoveTo(game.DrawLettersGrp, Vector3.Zero, 0.5f, EaseType.EaseInOutBack, () =>
        {
            can.SetupDrawing(ShowDrawLetterHint);
            game.Run(DrawNextLetter());
        });
        game.PullDown.SetParent(null);
        (game.PullDown.LocalPosition, game.PullDown.LocalScale) = (_pullDownStartPos, new(_pullDownScale));
    }

    /// <summary>Says what the letter in the middle needs.</summary>
    public void AskAgain()
    {
        if (CurrentDrawLetter is not { IsDrawing: true } letter)
            return;
        if (letter.IsFillComplete)
            game.Voice.Say(game.IsMath ? "Numbers_Tap_Check" : "Letters_Spray_Instruction_Next");
        else
            game.Voice.Say(game.IsMath ? "Numbers_Trace_Number" : "Letters_Spray_Trace", LettersVoice.GetSound(letter.Letter[0]));
    }

    /// <summary>Their paint goes with them.</summary>
    public void DestroyDrawLetters()
    {
        DrawLetters.ForEach(letter => letter.Node.Destroy());
        DrawLetters.Clear();
    }

    /// <summary>
    /// Each step path gives one drag from point 0 to point 3 of its first group, so that group
    /// needs at least four points.
    /// </summary>
    private void ShowDrawLetterHint()
    {
        if (CurrentDrawLetter is not { } letter)
            return;
        game.Voice.Say(game.IsMath ? "Numbers_Trace_With_Finger" : "Letters_Spray_Instruction_Trace");
        Managers.OnboardingManager.Play(game.EnvCamera,
            [.. letter.StepPaths.Select(path => path.PathGrps[0].Points).Select(points =>
                new OnboardingGesturePrompt(OnboardingGesture.DRAG, [points[0].Position, points[3].Position], 0.75f, 0.25f))]);
    }

    private void SetupWordForDrawing()
    {
        // The list must be empty first: its Count decides below which card is unfaded and where
        // each one stands.
        DestroyDrawLetters();
        game.LettersDrawing.LocalPosition = game.LettersGrp.LocalPosition = game.EditLettersGrpPos;
        game.LettersGrp.LocalScale = Vector3.One;
        _currentDrawLetterIndex = -1;
        foreach (var character in game.CurrentWord)
            SpawnDrawLetter(character, isFaded: DrawLetters.Count > 0);
    }

    /// <summary>
    /// A character without a card leaves no gap, since the place comes from the Count of cards so
    /// far: the third card spawned stands at twice the spacing.
    /// </summary>
    private void SpawnDrawLetter(char character, bool isFaded)
    {
        if (game.SpawnLetter(character, game.LettersGrp) is not { } letter)
            return;
        (letter.Node.LocalPosition, letter.Node.LocalScale) =
            (new(DrawLetters.Count * game.EditLetterSpacing, 0, 0), new(game.EditLetterScale));
        (letter.Card.Picture, letter.Card.Order) = (letter.LetterCard, game.EditLetterSortOrder);
        letter.Fade(!isFaded, atOnce: true);
        if (letter.DoColor)
            letter.DrawLayers = game.LettersDrawLayersPrefab.Spawn<LettersDrawLayers>(letter.Node);
        else
            letter.Card.Color = SignColor.WithAlpha(0.5f);
        DrawLetters.Add(letter);
    }

    private IEnumerator<Step> DrawNextLetter()
    {
        // Signs are coloured and passed over in one go: if card 1 of three is a sign, the index
        // runs from 0 over 1 to 2. Signs at the end are coloured too before the word is revealed.
        for (_currentDrawLetterIndex++; CurrentDrawLetter is { DoColor: false } sign; _currentDrawLetterIndex++)
            sign.Card.Color = SignColor;
        if (CurrentDrawLetter is not { } letter)
        {
            Log.Message("finished drawing letters");
            game.RevealWord();
            yield break;
        }

        Log.Message($"Drawing letter {letter.Letter}");
        game.Dialog.ToggleNextButton(false);
        game.Dialog.DrawBlockers.IsSwitchedOn = true;
        Managers.SoundManager.PlaySound("Letters_Spray_Continue");
        letter.Fade(true);
        // The group moves against the row: card 2 stands at twice the spacing, so an X of minus
        // twice the spacing brings it to the middle.
        var place = game.EditLettersGrpPos with { X = -game.EditLetterSpacing * _currentDrawLetterIndex };
        if (_currentDrawLetterIndex > 0)
        {
            // The letter is measured where it stands, so it must have arrived.
            var slide = game.Tween.LocalMoveTo(game.LettersGrp, place, game.EditLetterAnimateTime, game.EditLetterAnimateEase);
            yield return Step.Until(() => !slide.Active);
        }

        game.LettersGrp.LocalPosition = place;
        letter.Setup(can.TakeFreshPaint(), game.PathDisplayStyle);
        letter.FillCompletionPercent = Math.Clamp(game.Round.FillCompletionPercent, 0, 1);
        letter.OnComplete += OnDrawLetterComplete;
        letter.IsDrawing = true;
        yield return Step.Seconds(0.5f);
        // A card that was filled within the half second needs no prompt to trace.
        if (!letter.IsFillComplete)
            AskAgain();
    }

    private void OnDrawLetterComplete(LettersObject letter)
    {
        game.Dialog.ToggleNextButton(true);
        if (letter == DrawLetters[0])
            AskAgain();
    }
}
