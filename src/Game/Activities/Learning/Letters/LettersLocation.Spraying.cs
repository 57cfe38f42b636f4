/*
 * Brings the cards of the word to the middle one after the other and hears when each is sprayed
 * enough. StartDrawingWord clears the spelling scene, spawns the cards and slides them in;
 * SetupDrawing and DrawNextLetter follow on arrival. DrawNextLetter shifts the whole group, not
 * the card, and gives the letter fresh paint. OnDrawLetterComplete offers the next button,
 * NextDrawLetter saves the paint and goes on, and past the last card RevealDrawing takes over.
 * _currentDrawLetterIndex ties these together: -1 or past the end means no letter.
 */
namespace Pelmora.Activities.Learning.Letters;

// The word as large cards, of which one after the other comes to the middle to be sprayed.
public sealed partial class LettersLocation
{
    private static readonly Color SignColor = new(0, 0.6f, 0.2f);

    private readonly List<LettersObject> _drawLetters = [];
    private int _currentDrawLetterIndex = -1;
    private float _pullDownScale = 1;
    private Vector3 _pullDownStartPos;

    public Vector3 EditLettersGrpPos { get; set; } = new(0, 60, 0);
    public float EditLetterScale { get; set; } = 0.9f;
    public float EditLetterSpacing { get; set; } = 1000;
    public float EditLetterAnimateTime { get; set; } = 1;
    public EaseType EditLetterAnimateEase { get; set; } = EaseType.EaseInOutBack;

    /// <summary>The cards lie between the layers of their paint.</summary>
    public int EditLetterSortOrder { get; set; } = 220;
    public BezierPathDisplayStyle PathDisplayStyle { get; set; } = new();

    public required Node DrawLettersGrp { get; set; }

    /// <summary>Holds the paint surface.</summary>
    public required Node LettersDrawing { get; set; }
    public required Node LettersGrp { get; set; }

    /// <summary>The wall, which hides the yard.</summary>
    public required Node PullDown { get; set; }
    public required Template LettersDrawLayersPrefab { get; set; }

    /// <summary>The letter in the middle; none before the first and after the last.</summary>
    public LettersObject? CurrentDrawLetter => _drawLetters.ElementAtOrDefault(_currentDrawLetterIndex);

    /// <summary>The child is content with the letter in the middle.</summary>
    public void NextDrawLetter()
    {
        // SaveLetterImage ends IsDrawing, so a second press during the slide does nothing.
        if (IsLeaving || CurrentDrawLetter is not { IsDrawing: true } letter)
            return;
        // Must come before DrawNextLetter, which readies the shared surface for the next letter.
        SaveLetterImage(letter);
        Run(DrawNextLetter());
        EndDrawLetterPrompt();
    }

    private void StartDrawingWord()
    {
        CurrentState = LettersState.DrawWord;
        DestroyPickLetters();
        DestroyDropSlots();
        KillAllAnimations();
        SpellWordGrp.IsSwitchedOn = false;
        _dialog.SetInUse(true);
        _dialog.ShowHideBottles(true);
        DrawLettersGrp.IsSwitchedOn = true;
        (DrawLettersGrp.LocalPosition, DrawLettersGrp.LocalScale) = (new(1500, 0, 0), Vector3.One);
        SetupWordForDrawing();
        // The surface starts when the cards have arrived, and before DrawNextLetter, which takes
        // paint from it.
        Keep(Tween.LocalMoveTo(DrawLettersGrp, Vector3.Zero, 0.5f, EaseType.EaseInOutBack, () =>
        {
            SetupDrawing();
            Run(DrawNextLetter());
        }));
        // MakeWayForNextRound may have left the wall under DrawLettersGrp and out of place, so it
        // is taken out and put back at its start.
        PullDown.SetParent(null);
        (PullDown.LocalPosition, PullDown.LocalScale) = (_pullDownStartPos, new(_pullDownScale));
    }

    private void SetupWordForDrawing()
    {
        DestroyDrawLetters();
        LettersDrawing.LocalPosition = LettersGrp.LocalPosition = EditLettersGrpPos;
        LettersGrp.LocalScale = Vector3.One;
        _currentDrawLetterIndex = -1;
        foreach (var character in CurrentWord)
            SpawnDrawLetter(character, isFaded: _drawLetters.Count > 0);
    }

    private void SpawnDrawLetter(char character, bool isFaded)
    {
        // A character without a letter gets no card, and no gap either, since places go by the
        // number of cards so far: 0, 1000, 2000.
        if (SpawnLetter(character, LettersGrp) is not { } letter)
            return;
        (letter.Node.LocalPosition, letter.Node.LocalScale) = (new(_drawLetters.Count * EditLetterSpacing, 0, 0), new(EditLetterScale));
        (letter.Card.Picture, letter.Card.Order) = (letter.LetterCard, EditLetterSortOrder);
        letter.Fade(!isFaded, atOnce: true);
        if (letter.DoColor)
            letter.DrawLayers = LettersDrawLayersPrefab.Spawn<LettersDrawLayers>(letter.Node);
        else
            letter.Card.Color = SignColor.WithAlpha(0.5f);
        _drawLetters.Add(letter);
    }

    private IEnumerator<Step> DrawNextLetter()
    {
        // Signs are passed over and turn solid: in 2+3, with + as a sign, the index goes from 0
        // past 1 to 2. Past the end CurrentDrawLetter is null, which ends the loop too.
        for (_currentDrawLetterIndex++; CurrentDrawLetter is { DoColor: false } sign; _currentDrawLetterIndex++)
            sign.Card.Color = SignColor;
        if (CurrentDrawLetter is not { } letter)
        {
            Log.Message("finished drawing letters");
            Run(RevealDrawing());
            yield break;
        }

        Log.Message($"Drawing letter {letter.Letter}");
        _dialog.ToggleNextButton(false);
        _dialog.DrawBlockers.IsSwitchedOn = true;
        Managers.SoundManager.PlaySound("Letters_Spray_Continue");
        letter.Fade(true);
        // The group goes left as far as the card stands right: index 2 gives -2000, which brings
        // the card at 2000 to the middle.
        var place = EditLettersGrpPos with { X = -EditLetterSpacing * _currentDrawLetterIndex };
        if (_currentDrawLetterIndex > 0)
        {
            // The letter is measured where it stands, so it must have arrived.
            var slide = Tween.LocalMoveTo(LettersGrp, place, EditLetterAnimateTime, EditLetterAnimateEase);
            Keep(slide);
            yield return Step.Until(() => !slide.Active);
        }

        LettersGrp.LocalPosition = place;
        letter.Setup(TakeFreshPaint(), PathDisplayStyle);
        letter.FillCompletionPercent = Math.Clamp(Round.FillCompletionPercent, 0, 1);
        letter.OnComplete += OnDrawLetterComplete;
        // Set last, because LateUpdate and CheckForDownInput treat the letter as ready from here
        // on.
        letter.IsDrawing = true;
        yield return Step.Seconds(0.5f);
        // A quick finger can be done within that half second, and then needs no telling.
        if (!letter.IsFillComplete)
            _voice.Say(_isMath ? "Numbers_Trace_Number" : "Letters_Spray_Trace", LettersVoice.GetSound(letter.Letter[0]));
    }

    private void OnDrawLetterComplete(LettersObject letter)
    {
        _dialog.ToggleNextButton(true);
        if (letter == _drawLetters[0])
            _voice.Say(_isMath ? "Numbers_Tap_Check" : "Letters_Spray_Instruction_Next");
    }

    private void ShowDrawLetterHint()
    {
        if (CurrentDrawLetter is not { } letter)
            return;
        _voice.Say(_isMath ? "Numbers_Trace_With_Finger" : "Letters_Spray_Instruction_Trace");
        // One drag for each step, from the first to the fourth point of its first path group, so
        // that group needs at least four points.
        Managers.OnboardingManager.Play(EnvCamera, [.. letter.StepPaths.Select(path => path.PathGrps[0].Points).Select(points =>
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [points[0].Position, points[3].Position], 0.75f, 0.25f))]);
    }

    /// <summary>Their paint goes with them.</summary>
    private void DestroyDrawLetters()
    {
        _drawLetters.ForEach(letter => letter.Node.Destroy());
        _drawLetters.Clear();
    }
}
