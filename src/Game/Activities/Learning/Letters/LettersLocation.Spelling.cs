/*
 * Runs the spelling half of a round, from the empty slots to the change of scene. AskForWord sets
 * up slots and tiles; NextLetterSlot says the signs, opens one slot and ends, and
 * OnDropCorrectLetter later starts it again for the next. _spellLetterIndex says which slot is
 * next and _allowDragLetter whether it takes a tile yet; together they make AskedSlot. After the
 * last slot FinishSpelling sounds out the word, and ChangeToSpraying swaps to the cards behind a
 * transition.
 */
namespace Pelmora.Activities.Learning.Letters;

// The slots ask for their characters from left to right, until the word is there and has been sounded out.
public sealed partial class LettersLocation
{
    private const float SecondsUntilWiggle = 6;

    private int _spellLetterIndex;
    private bool _allowDragLetter;
    private FrameTask? _wigglePickLetterAnswer;

    public int DropPickLetterSortOrder { get; set; } = 102;
    public float DropLetterScale { get; set; } = 0.22f;
    public required Template NewLetterFX { get; set; }
    public required Template DropLetterCorrectFX { get; set; }

    /// <summary>The slot that waits for a tile now; none in the pauses between them.</summary>
    public LettersDropSlot? AskedSlot => _allowDragLetter ? _dropSlots.ElementAtOrDefault(_spellLetterIndex) : null;

    /// <summary>A tile that fits the asked slot and is not placed yet; none while one is being dragged.</summary>
    public LettersObject? GetCurrentLetterAnswer() =>
        _dragLetter == null && AskedSlot is { } slot ? _pickLetters.Find(tile => tile.Letter == slot.Letter && tile.Node.Parent == PickLettersGrp) : null;

    private void AskForWord()
    {
        (_spellLetterIndex, _allowDragLetter) = (0, false);
        SpawnDropSlots();
        SpawnPickLetters();
        CrayonCharacter.AnimationController.GoToState("idle");
        Run(NextLetterSlot(1.5f));
        if (_rounds == 0)
            Hints.Start(LettersOnboardingStep.DragDrop, 5, ShowDragDropHint);
    }

    private IEnumerator<Step> NextLetterSlot(float delaySeconds)
    {
        yield return Step.Seconds(delaySeconds);
        // In 2+3 with the + filled in, the sign is said, the index goes from 1 to 2 and a second
        // passes before the 3 is asked for.
        while (_dropSlots.ElementAtOrDefault(_spellLetterIndex) is { AutoFill: true } sign)
        {
            _voice.Say(LettersVoice.GetSound(sign.Letter[0]));
            _spellLetterIndex++;
            yield return Step.Seconds(1);
        }

        // A word that ends in a sign finishes here, as no tile is left to drop.
        if (_dropSlots.ElementAtOrDefault(_spellLetterIndex) is not { } slot)
        {
            yield return Step.Through(FinishSpelling());
            yield break;
        }

        _allowDragLetter = true;
        slot.ToggleActive(true);
        SpawnEffect(NewLetterFX, slot.Node.Position);
        Managers.SoundManager.PlaySound("Letters_Spell_RequestSpawn");
        DelayWigglePickLetterAnswer();
    }

    private void DelayWigglePickLetterAnswer()
    {
        // One countdown at a time: each new slot and each failed drop starts the six seconds
        // afresh.
        _wigglePickLetterAnswer?.Stop();
        _wigglePickLetterAnswer = Run(WigglePickLetterAnswer());
    }

    private IEnumerator<Step> WigglePickLetterAnswer()
    {
        yield return Step.Seconds(SecondsUntilWiggle);
        GetCurrentLetterAnswer()?.Wiggle();
    }

    private void ShowDragDropHint()
    {
        if (GetCurrentLetterAnswer() is not { } tile || AskedSlot is not { } slot)
            return;
        _voice.Say(_isMath ? "Numbers_Drag_Numbers" : "Letters_Spell_Instruction_Drag");
        Managers.OnboardingManager.Play(EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [tile.Node.Position, slot.Node.Position], 1.2f, 0.5f));
    }

    private void OnDropCorrectLetter(LettersObject tile, LettersDropSlot slot)
    {
        slot.OnDropLetter();
        LettersObject.OnCorrectDropped();
        _spellLetterIndex++;
        EndAsking();
        // Leaving PickLettersGrp marks the tile as used: at the second E of BEE,
        // GetCurrentLetterAnswer passes over the one already placed.
        tile.Node.SetParent(slot.Node, keepWorldPlace: false);
        (tile.Node.LocalPosition, tile.Node.LocalRotation, tile.Node.LocalScale) = (Vector3.Zero, Quaternion.Identity, new(DropLetterScale));
        tile.Card.Order = DropPickLetterSortOrder;
        SpawnEffect(DropLetterCorrectFX, slot.Node.Position);
        Managers.SoundManager.PlaySound("Letters_Spell_Drop");
        Managers.SoundManager.PlaySound("Letters_Spell_Correct");
        _voice.Say(LettersVoice.GetSound(tile.Letter[0]));
        // The index has moved on already, so after the third of three slots 3 == 3 ends the word.
        // FinishSpelling brings its own reaction, hence none here.
        var isComplete = _spellLetterIndex == _dropSlots.Count;
        if (!isComplete)
            CrayonCharacter.PlayCharacterReaction(isCorrect: true);
        Run(isComplete ? FinishSpelling() : NextLetterSlot(1));
    }

    /// <summary>The right tile is found.</summary>
    private void EndAsking()
    {
        _allowDragLetter = false;
        _wigglePickLetterAnswer?.Stop();
        Managers.OnboardingManager.Stop();
        CompleteStep(LettersOnboardingStep.DragDrop);
    }

    private void OnDropIncorrectLetter(LettersDropSlot slot)
    {
        CrayonCharacter.PlayCharacterReaction(isCorrect: false);
        Managers.SoundManager.PlaySound("Letters_Spell_Incorrect");
        Managers.OnboardingManager.Stop();
        // Names the character that is asked for, not the one that was dropped.
        _voice.Say(_isMath ? "Numbers_Oops" : "Letters_Spell_Oops", LettersVoice.GetSound(slot.Letter[0]));
    }

    private IEnumerator<Step> FinishSpelling()
    {
        Log.Message("Spelling complete");
        Managers.SoundManager.PlaySound("Letters_Spell_Complete");
        yield return Step.Seconds(1.25f);
        CrayonCharacter.PlayCharacterReaction(isCorrect: true, reaction: 1);
        _pickLetters.ForEach(tile => tile.DragCollider?.Enabled = false);
        if (_currentWordClip == null)
        {
            yield return Step.Through(PulseSlots());
        }
        else
        {
            var isSaid = false;
            _voice.SoundOut(CurrentWord, _currentWordClip, () => isSaid = true);
            // The scene waits for the callback of SoundOut, so it has to come for the game to go
            // on.
            yield return Step.Until(() => isSaid);
        }

        yield return Step.Through(ChangeToSpraying());
    }

    /// <summary>Each swells while its character is said.</summary>
    private IEnumerator<Step> PulseSlots()
    {
        foreach (var slot in _dropSlots)
        {
            var sound = LettersVoice.GetSound(slot.Letter[0]);
            _voice.Say(sound);
            // Up and down in half a second: share 0 gives 1, 0.25 gives 1.1, 0.5 gives 1.2, and 1
            // gives 1 again.
            yield return Step.Through(Gradually.Over(0.5f, share => slot.Node.LocalScale = new(1 + 0.2f * (1 - MathF.Abs(2 * share - 1)))));
            // The pulse has used 0.5 seconds of the sound, so after a sound of one second 0.2
            // seconds of silence are left: 0.5 + 0.7 = 1.2.
            yield return Step.Seconds(Managers.SoundManager.GetAudioLength(sound) - 0.3f);
        }
    }

    private IEnumerator<Step> ChangeToSpraying(float delaySeconds = 0)
    {
        yield return Step.Seconds(delaySeconds);
        _dialog.PlayTransition(fadeIn: true);
        yield return Step.Seconds(_dialog.TransitionBG.FadeTime);
        // The swap waits until the fade has had its time, and the cover goes a frame later, when
        // the new scene stands.
        StartDrawingWord();
        yield return Step.NextFrame;
        _dialog.TransitionBG.Node.IsSwitchedOn = false;
    }
}
