/*
 * Runs the spelling of a word, from empty slots to the change to spraying. AskForWord spawns slots
 * and tiles, then NextLetterSlot opens one slot after another, reading signs aloud by itself.
 * Drags and taps end in OnDropCorrectLetter when the tile fits, which moves on to the next slot or
 * to FinishSpelling; a tile dropped wrongly flies home. _spellLetterIndex and _allowDragLetter
 * together decide AskedSlot, and while that is null no tile can be taken up.
 */
using LettersOnboardingStep = Pelmora.Activities.Learning.Letters.LettersLocation.LettersOnboardingStep;

namespace Pelmora.Activities.Learning.Letters;

/// <summary>
/// The first half of a round: slots ask for their characters from left to right, and the child finds the tiles.
/// </summary>
public sealed class WordSpelling(LettersLocation game)
{
    private const float FlightSeconds = 0.5f;

    /// <summary>A longer row is made smaller.</summary>
    private const int FullSizeSlots = 5;
    private const float SecondsUntilWiggle = 6;

    /// <summary>
    /// Tiles on their flight back, each with the tween that PickUp has to kill when the tile is
    /// caught on the way.
    /// </summary>
    private readonly Dictionary<LettersObject, KivTween.Set> _waysHome = [];
    private readonly List<LettersObject> _pickLetters = [];
    private readonly List<LettersDropSlot> _dropSlots = [];
    private LettersObject? _dragLetter;
    private Vector2 _dragStart;
    /// <summary>
    /// Place of the asked slot in _dropSlots, and so also the number of slots already done. Once it
    /// equals their count the word is complete.
    /// </summary>
    private int _spellLetterIndex;
    /// <summary>
    /// Off during the pauses, a tapped tile's flight and the finish, so that one slot cannot be
    /// answered twice.
    /// </summary>
    private bool _allowDragLetter;
    private FrameTask? _wigglePickLetterAnswer;

    /// <summary>The slot that waits for a tile now; none in the pauses between them.</summary>
    public LettersDropSlot? AskedSlot => _allowDragLetter ? _dropSlots.ElementAtOrDefault(_spellLetterIndex) : null;

    /// <summary>All tiles are there.</summary>
    public bool IsAskingForFirst => _pickLetters.Count > 0 && _spellLetterIndex == 0;

    private static Chance Chance => App.Current.Get<Chance>();

    public void OnDragStart(Vector2 position)
    {
        // No tile is found while another is held or no slot is asking, so a second drag cannot
        // replace the first.
        if (FindFreeTile(position) is not { } tile)
            return;
        (_dragLetter, _dragStart) = (tile, position);
        Managers.InputManager.Hold();
        PickUp(tile);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_dragLetter is not { Node: var tile })
            return;
        game.EnvCamera.Carry(tile, position, delta);
        // Keeps the carried tile at the depth of the slots, whatever Carry did to it.
        tile.Position = tile.Position with { Z = game.DropLettersGrp.Position.Z };
    }

    /// <summary>
    /// Tries three ways in turn: the slot under the finger has the tile's letter; the finger hardly
    /// moved and the tile fits the asked slot, which counts as a tap; else the tile goes home. A
    /// slot with another letter also brings the "oops", while empty ground stays silent.
    /// </summary>
    public void OnDragEnd(Vector2 position)
    {
        if (_dragLetter is not { } tile)
            return;
        // Given up first, because GetCurrentLetterAnswer finds nothing as long as a tile is held.
        _dragLetter = null;
        tile.Node.LocalRotation = Quaternion.Identity;
        var slot = CheckRay2D<LettersDropSlot>(position);
        if (slot?.Letter == tile.Letter)
        {
            OnDropCorrectLetter(tile, slot);
            return;
        }

        // Small fingers press for long, and slip meanwhile.
        if (Vector2.Distance(position, _dragStart) < Managers.InputManager.TapDistanceTolerance
            && AskedSlot is { } asked && asked.Letter == tile.Letter)
        {
            OnTapCorrectLetter(tile, asked);
            return;
        }

        if (slot != null)
            OnDropIncorrectLetter(slot);
        OnDroppedPickLetter(tile);
        // PickUp stopped the wiggle, so its wait starts again from the full time.
        DelayWigglePickLetterAnswer();
    }

    /// <summary>
    /// A tap on the asked slot repeats its sound. A tap on a tile that fits sends it to the slot,
    /// and one that does not stays where it is and makes the wrong sound.
    /// </summary>
    public void OnTap(Vector2 position)
    {
        if (AskedSlot is not { } slot)
            return;
        if (CheckRay2D<LettersDropSlot>(position) == slot)
            AskAgain();
        if (FindFreeTile(position) is not { } tile)
            return;
        if (tile.Letter == slot.Letter)
            OnTapCorrectLetter(tile, slot);
        else
            Managers.SoundManager.PlaySound("Letters_Spell_Incorrect");
    }

    public void AskAgain()
    {
        if (AskedSlot is not { } slot)
            return;
        game.SpawnEffect(game.NewLetterFX, slot.Node.Position);
        game.Voice.Say(LettersVoice.GetSound(slot.Letter[0]));
    }

    /// <summary>
    /// Needs the slots to be there, as they tell which characters the child has to place; signs are
    /// left out. ShuffleWord fills up to PickLetterCount but does not shorten, so a word that needs
    /// more gets more tiles.
    /// </summary>
    public void SpawnPickLetters()
    {
        DestroyPickLetters();
        var needed = string.Concat(_dropSlots.Where(slot => !slot.AutoFill).Select(slot => slot.Letter));
        var characters = game.TileMixer.ShuffleWord(needed, game.PickLetterCount);
        // A half is rounded to the even number: 7 tiles give 3.5 and so rows of 4 and 3, but 9
        // give 4.5 and rows of 4 and 5.
        var firstRow = (int)MathF.Round(characters.Length / 2f);
        foreach (var (index, character) in characters.Index())
        {
            var place = index < firstRow ? new Vector3(index, 0, 0) : new Vector3(index - firstRow, -1, 0);
            SpawnPickLetter(character, place * game.PickLetterSpacing);
        }
    }

    /// <summary>
    /// Forgets the held tile without moving it; the OnDragEnd that follows then finds nothing to
    /// do.
    /// </summary>
    public void LetGo() => _dragLetter = null;

    public void Clear()
    {
        DestroyPickLetters();
        DestroyDropSlots();
    }

    /// <summary>A tile that fits the asked slot and is not placed yet; none while one is being dragged.</summary>
    public LettersObject? GetCurrentLetterAnswer() =>
        _dragLetter == null && AskedSlot is { } slot
            ? _pickLetters.Find(tile => tile.Letter == slot.Letter && tile.Node.Parent == game.PickLettersGrp)
            : null;

    /// <summary>
    /// The index is set back before anything asks for a slot, and the slots come before the tiles,
    /// which are chosen from them. The first slot opens after 1.5 seconds.
    /// </summary>
    public void AskForWord()
    {
        (_spellLetterIndex, _allowDragLetter) = (0, false);
        SpawnDropSlots();
        SpawnPickLetters();
        game.CrayonCharacter.AnimationController.GoToState("idle");
        game.Run(NextLetterSlot(1.5f));
        if (game.IsFirstRound)
            game.Hints.Start(LettersOnboardingStep.DragDrop, 5, ShowDragDropHint);
    }

    private void DestroyPickLetters()
    {
        _pickLetters.ForEach(tile => tile.Node.Destroy());
        _pickLetters.Clear();
        // The held tile is one of those destroyed, and a drag going on must not reach for it.
        _dragLetter = null;
    }

    private void DestroyDropSlots()
    {
        _dropSlots.ForEach(slot => slot.Node.Destroy());
        _dropSlots.Clear();
    }

    private T? CheckRay2D<T>(Vector2 position) where T : class => game.EnvCamera.CheckRay2DAll<T>(position).FirstOrDefault();

    private LettersObject? FindFreeTile(Vector2 position) =>
        _dragLetter == null && AskedSlot != null ? CheckRay2D<LettersObject>(position) : null;

    private void OnTapCorrectLetter(LettersObject tile, LettersDropSlot slot)
    {
        // Asking ends before the flight, so that no other tile is taken during the half second. On
        // landing, OnDropCorrectLetter does the rest, just as after a drag.
        EndAsking();
        PickUp(tile);
        tile.Node.LocalRotation = Quaternion.Identity;
        game.Animate("AnimateLetter", set =>
        {
            set.AddTrack(0).AddMoveTo(tile.Node, slot.Node.Position, FlightSeconds, EaseType.EaseInQuad);
            set.AddTrack(1).AddScaleTo(tile.Node, game.DropLetterScale, FlightSeconds, EaseType.EaseInQuad);
        }, () => OnDropCorrectLetter(tile, slot));
    }

    private void PickUp(LettersObject tile)
    {
        // Quick hands catch a tile before it is home.
        if (_waysHome.Remove(tile, out var wayHome))
            wayHome.Kill();
        tile.Node.LocalScale = new(game.DragLetterScale);
        tile.Card.Order = game.DragPickLetterSortOrder;
        tile.OnDragged();
        _wigglePickLetterAnswer?.Stop();
        Managers.SoundManager.PlaySound("Letters_Spell_Pickup");
        Managers.OnboardingManager.Stop();
    }

    private void OnDroppedPickLetter(LettersObject tile)
    {
        tile.OnDropped();
        // A tile without a ghost has no home to fly to and stays where it was let go.
        if (tile.GhostCard is not { Node: var home })
            return;
        // The ghost marks the home until the tile has arrived, and is hidden then. The entry goes
        // when the whole set has ended, since there is nothing left to kill.
        _waysHome[tile] = game.Animate("AnimatePickLetter", set =>
        {
            set.AddTrack(0).AddMoveTo(
                tile.Node, home.Position, game.DropLetterAnimateTime, game.DropLetterAnimateEase,
                () => home.IsSwitchedOn = false);
            set.AddTrack(1).AddScaleTo(tile.Node, game.PickLetterScale, game.DropLetterAnimateTime, game.DropLetterAnimateEase);
            set.AddTrack(2).AddTiltTowards(tile.Node, home.LocalAngles.Z, game.DropLetterAnimateTime, game.DropLetterAnimateEase);
        }, () => _waysHome.Remove(tile));
    }

    private void SpawnPickLetter(char character, Vector3 place)
    {
        if (game.SpawnLetter(character, game.PickLettersGrp) is not { } tile)
            return;
        tile.Node.LocalPosition = place;
        tile.Node.LocalAngles = new(0, 0, Chance.Range(-game.PickLetterZRotation, game.PickLetterZRotation));
        tile.Node.LocalScale = new(game.PickLetterScale);
        // A tile that could not be spawned returns above and never enters the list, so the list
        // holds finished tiles.
        tile.BecomeTile(game.PickLetterSortOrder);
        _pickLetters.Add(tile);
    }

    private void SpawnDropSlots()
    {
        DestroyDropSlots();
        var count = game.CurrentWord.Length;
        // Each slot beyond five takes 0.15 off the scale: 6 give 0.85, 7 give 0.7, and from 9 on
        // it stays at 0.4. Shorter words would come out above 1 and are held at 1.
        game.DropLettersGrp.LocalScale = new(Math.Clamp(1 - 0.15f * (count - FullSizeSlots), 0.4f, 1));
        // For each character a letter is spawned just to read its picture and whether it is
        // coloured, and is then thrown away. A letter that is not coloured is a sign, and its slot
        // fills itself.
        foreach (var (index, character) in game.CurrentWord.Index())
        {
            // A template tells of its picture only once it is spawned.
            if (game.SpawnLetter(character, game.DropLettersGrp) is not { } sample)
                continue;
            var slot = game.DropSlotPrefab.Spawn<LettersDropSlot>(game.DropLettersGrp);
            // Centres the row on the group: four slots stand at -1.5, -0.5, 0.5 and 1.5 spacings.
            slot.Node.LocalPosition = new(game.DropSlotSpacing * (index + 0.5f - count / 2f), 0, 0);
            slot.Setup(sample.Letter, sample.LetterImage, autoFill: !sample.DoColor);
            _dropSlots.Add(slot);
            sample.Node.IsSwitchedOn = false;
            sample.Node.Destroy();
        }
    }

    /// <summary>
    /// Signs in a row are each said and stepped over, a second apart. In "2+3=5" the child places
    /// 2, hears the plus, and is asked for 3.
    /// </summary>
    private IEnumerator<Step> NextLetterSlot(float delaySeconds)
    {
        yield return Step.Seconds(delaySeconds);
        while (_dropSlots.ElementAtOrDefault(_spellLetterIndex) is { AutoFill: true } sign)
        {
            game.Voice.Say(LettersVoice.GetSound(sign.Letter[0]));
            _spellLetterIndex++;
            yield return Step.Seconds(1);
        }

        // Reached when signs end the word or there are no slots at all; a word that ends on a
        // placed tile finishes from OnDropCorrectLetter.
        if (_dropSlots.ElementAtOrDefault(_spellLetterIndex) is not { } slot)
        {
            yield return Step.Through(FinishSpelling());
            yield break;
        }

        // From here on AskedSlot gives this slot, which the wiggle and the hint rely on.
        _allowDragLetter = true;
        slot.ToggleActive(true);
        game.SpawnEffect(game.NewLetterFX, slot.Node.Position);
        Managers.SoundManager.PlaySound("Letters_Spell_RequestSpawn");
        DelayWigglePickLetterAnswer();
    }

    private void DelayWigglePickLetterAnswer()
    {
        // The old wait is stopped, so there is one at a time and it counts from the latest event.
        _wigglePickLetterAnswer?.Stop();
        _wigglePickLetterAnswer = game.Run(WigglePickLetterAnswer());
    }

    private IEnumerator<Step> WigglePickLetterAnswer()
    {
        yield return Step.Seconds(SecondsUntilWiggle);
        // The answer is looked up after the wait, not before, and there is none while a tile is
        // held.
        GetCurrentLetterAnswer()?.Wiggle();
    }

    private void ShowDragDropHint()
    {
        // The hint comes late, and by then a tile may be held or the slot closed; nothing is shown
        // then.
        if (GetCurrentLetterAnswer() is not { } tile || AskedSlot is not { } slot)
            return;
        game.Voice.Say(game.IsMath ? "Numbers_Drag_Numbers" : "Letters_Spell_Instruction_Drag");
        Managers.OnboardingManager.Play(
            game.EnvCamera,
            new OnboardingGesturePrompt(OnboardingGesture.DRAG, [tile.Node.Position, slot.Node.Position], 1.2f, 0.5f));
    }

    private void OnDropCorrectLetter(LettersObject tile, LettersDropSlot slot)
    {
        slot.OnDropLetter();
        LettersObject.OnCorrectDropped();
        // Counted before the next step is chosen, because the test for completeness and
        // NextLetterSlot both go by the new index.
        _spellLetterIndex++;
        EndAsking();
        // The new parent marks the tile as placed: GetCurrentLetterAnswer looks for tiles still
        // under PickLettersGrp. Otherwise the first O in "BOOK" could be offered again for the
        // second. As the world place is not kept, position, turn and scale are set anew.
        tile.Node.SetParent(slot.Node, keepWorldPlace: false);
        (tile.Node.LocalPosition, tile.Node.LocalRotation, tile.Node.LocalScale) =
            (Vector3.Zero, Quaternion.Identity, new(game.DropLetterScale));
        tile.Card.Order = game.DropPickLetterSortOrder;
        game.SpawnEffect(game.DropLetterCorrectFX, slot.Node.Position);
        Managers.SoundManager.PlaySound("Letters_Spell_Drop");
        Managers.SoundManager.PlaySound("Letters_Spell_Correct");
        game.Voice.Say(LettersVoice.GetSound(tile.Letter[0]));
        var isComplete = _spellLetterIndex == _dropSlots.Count;
        if (!isComplete)
            game.CrayonCharacter.PlayCharacterReaction(isCorrect: true);
        // If signs are still to come the index falls short of the count, and NextLetterSlot reads
        // them before it finishes.
        game.Run(isComplete ? FinishSpelling() : NextLetterSlot(1));
    }

    /// <summary>The right tile is found.</summary>
    private void EndAsking()
    {
        _allowDragLetter = false;
        _wigglePickLetterAnswer?.Stop();
        Managers.OnboardingManager.Stop();
        game.CompleteStep(LettersOnboardingStep.DragDrop);
    }

    /// <summary>
    /// Says the character that the slot wants, not the one that was dropped.
    /// </summary>
    private void OnDropIncorrectLetter(LettersDropSlot slot)
    {
        game.CrayonCharacter.PlayCharacterReaction(isCorrect: false);
        Managers.SoundManager.PlaySound("Letters_Spell_Incorrect");
        Managers.OnboardingManager.Stop();
        game.Voice.Say(game.IsMath ? "Numbers_Oops" : "Letters_Spell_Oops", LettersVoice.GetSound(slot.Letter[0]));
    }

    private IEnumerator<Step> FinishSpelling()
    {
        Log.Message("Spelling complete");
        Managers.SoundManager.PlaySound("Letters_Spell_Complete");
        yield return Step.Seconds(1.25f);
        game.CrayonCharacter.PlayCharacterReaction(isCorrect: true, reaction: 1);
        // The tiles stay in view but can no longer be hit.
        _pickLetters.ForEach(tile => tile.DragCollider?.Enabled = false);
        if (game.CurrentWordClip == null)
        {
            yield return Step.Through(PulseSlots());
        }
        else
        {
            var isSaid = false;
            game.Voice.SoundOut(game.CurrentWord, game.CurrentWordClip, () => isSaid = true);
            // SoundOut calls back even when the clip finds no free source, so that case does not
            // hold up the round.
            yield return Step.Until(() => isSaid);
        }

        yield return Step.Through(game.ChangeToSpraying());
    }

    /// <summary>Each swells while its character is said.</summary>
    private IEnumerator<Step> PulseSlots()
    {
        foreach (var slot in _dropSlots)
        {
            var sound = LettersVoice.GetSound(slot.Letter[0]);
            game.Voice.Say(sound);
            // The scale goes from 1 up to 1.2 at half the time and back to 1.
            yield return Step.Through(
                Gradually.Over(0.5f, share => slot.Node.LocalScale = new(1 + 0.2f * (1 - MathF.Abs(2 * share - 1)))));
            // Together with the half second above, a character takes 0.2 seconds longer than its
            // sound: one of 0.9 waits 0.6 more and makes 1.1 in all.
            yield return Step.Seconds(Managers.SoundManager.GetAudioLength(sound) - 0.3f);
        }
    }
}
