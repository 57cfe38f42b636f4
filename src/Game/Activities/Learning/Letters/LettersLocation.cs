/*
 * Runs the rounds of a game in which a word or a sum is first spelled with tiles and then sprayed.
 * The location holds the settings and the current word, and passes input and work on to its
 * helpers for spelling, the can, spraying and the reveal. InitializeAsync loads the words and then
 * the dialog, whose arrival starts the first round. ChangeToSpraying leads from the first half of
 * a round to the second, and StartNextRound begins another. Exit stops input, tasks and
 * animations, while Terminate destroys the letters and unloads the sounds.
 */
using Pelmora.Engine.Audio;

namespace Pelmora.Activities.Learning.Letters;

/// <summary>How hard a round is.</summary>
public sealed record LettersRound
{
    /// <summary>The share of a letter that has to be sprayed.</summary>
    public float FillCompletionPercent { get; set; } = 0.85f;

    /// <summary>The shortest and the longest word.</summary>
    public Vector2 MinMaxLetters { get; set; } = new(3, 5);
}

/// <summary>Spell and spray: the child lays a word or a sum with tiles, then sprays it onto the school's wall.</summary>
public sealed class LettersLocation : LearningLocation, IDragListener
{
    private readonly WordSpelling _spelling;
    private readonly SprayCan _can;
    private readonly WordSpraying _spraying;
    private readonly WordReveal _reveal;
    /// <summary>
    /// Null until LoadWords has run, so no round may start before that.
    /// </summary>
    private WordPicker _wordPicker = null!;

    /// <summary>
    /// Stays null when the letter data cannot be loaded. The picker then gets an empty list, and no
    /// sound bundle is loaded or unloaded.
    /// </summary>
    private WordPackData? _currentWordPack;
    /// <summary>
    /// Index into RoundSettings, which therefore needs at least one entry.
    /// </summary>
    private int _rounds;

    /// <summary>
    /// The helpers get this location before an object initializer has set its required members, so
    /// their constructors must not read those. The can has to exist before the spraying, and the
    /// spraying before the reveal, as each is handed to the next.
    /// </summary>
    public LettersLocation()
    {
        (_spelling, _can) = (new(this), new(this));
        _spraying = new(this, _can);
        _reveal = new(this, _spraying);
    }

    /// <summary>
    /// SpellWord is the default value, so a new location counts as spelling before its first round
    /// has begun.
    /// </summary>
    public enum LettersState
    {
        SpellWord,
        DrawWord,
    }

    public enum LettersOnboardingStep
    {
        DragDrop,
        DrawLetter,
    }

    // For trying things out in a development build.
    public bool EditorUseTestWord { get; set; }
    public string EditorTestWord { get; set; } = "";
    public bool EditorShuffleLetters { get; set; }
    public bool EditorSkipSpelling { get; set; }

    /// <summary>For each finished word.</summary>
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>One for each round; the last holds for all that follow.</summary>
    public required IReadOnlyList<LettersRound> RoundSettings { get; set; }

    /// <summary>
    /// Templates of a <see cref="LettersObject"/>, named after what they show: "Letter_A", "Letter_7", "Letter_Plus".
    /// </summary>
    public required IReadOnlyList<Template> Letters { get; set; }
    public required IReadOnlyList<Template> Numbers { get; set; }
    public required Camera EnvCamera { get; set; }
    public required Character CrayonCharacter { get; set; }

    public float DragLetterScale { get; set; } = 0.22f;
    public int DragPickLetterSortOrder { get; set; } = 105;

    /// <summary>For the way home of a tile that did not fit.</summary>
    public float DropLetterAnimateTime { get; set; } = 0.5f;
    public EaseType DropLetterAnimateEase { get; set; } = EaseType.EaseOutBack;

    /// <summary>The only layer that the camera of the page sees.</summary>
    public string CaptureLayer { get; set; } = "EggCapture";
    public required Camera CaptureCamera { get; set; }

    public float BrushSize { get; set; } = 260;
    public float RainbowBrushDisPerColor { get; set; } = 500;
    public required SurfaceManager SurfaceMgr { get; set; }
    public required ColoringSurface DrawSurface { get; set; }

    /// <summary>Shows the whole surface while a letter is sprayed: the wet mist that drifts far from the card.</summary>
    public required Sprite LettersDrawMesh { get; set; }

    public float RevealWordCenterTime { get; set; } = 2;
    public EaseType RevealWordCenterEase { get; set; } = EaseType.EaseInOutQuad;
    public float RevealWordKerningTime { get; set; } = 2;
    public EaseType RevealWordKerningEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Between two letters of the finished word.</summary>
    public float RevealWordSpacing { get; set; } = 100;
    public required Sprite DoodlesReveal { get; set; }
    public required Template ConfettiFX { get; set; }

    public int DropPickLetterSortOrder { get; set; } = 102;
    public float DropLetterScale { get; set; } = 0.22f;
    public required Template NewLetterFX { get; set; }
    public required Template DropLetterCorrectFX { get; set; }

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

    public int PickLetterCount { get; set; } = 10;
    public int PickLetterSortOrder { get; set; } = 99;
    public float PickLetterScale { get; set; } = 0.2f;

    /// <summary>The most that a tile leans, in degrees.</summary>
    public float PickLetterZRotation { get; set; } = 10;
    public float PickLetterSpacing { get; set; } = 200;
    public float DropSlotSpacing { get; set; } = 200;

    public required Node SpellWordGrp { get; set; }

    /// <summary>Where the first tile lies.</summary>
    public required Node PickLettersGrp { get; set; }

    /// <summary>The middle of the row of slots.</summary>
    public required Node DropLettersGrp { get; set; }
    public required Template DropSlotPrefab { get; set; }

    public LettersVoice Voice { get; } = new();

    /// <summary>There before the first round, as all that follow.</summary>
    public Letters_Ctrl Dialog { get; private set; } = null!;
    public TileMixer TileMixer { get; private set; } = null!;
    public Sound? CurrentWordClip { get; private set; }
    public bool HasTargetWord { get; private set; }
    public bool IsMath { get; private set; }

    public LettersState CurrentState { get; private set; }

    /// <summary>In upper case; empty while there is none.</summary>
    public string CurrentWord { get; private set; } = "";

    public LettersRound Round => RoundSettings[_rounds];
    public bool IsFirstRound => _rounds == 0;

    /// <inheritdoc cref="WordSpelling.AskedSlot"/>
    public LettersDropSlot? AskedSlot => _spelling.AskedSlot;

    /// <inheritdoc cref="WordSpraying.CurrentDrawLetter"/>
    public LettersObject? CurrentDrawLetter => _spraying.CurrentDrawLetter;

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Brush];

    /// <summary>Somebody waits for the word. All others are only sprayed for fun.</summary>
    protected override bool WouldLoseWork =>
        LocationStateInfo.Get(DestinationKey.MiscSaveTo).Length > 0 && !_reveal.IsKept && SurfaceMgr.HasWork;

    /// <inheritdoc cref="WordSpelling.GetCurrentLetterAnswer"/>
    public LettersObject? GetCurrentLetterAnswer() => _spelling.GetCurrentLetterAnswer();

    /// <summary>The child wants to hear which character is wanted.</summary>
    public void AskAgain() => _spelling.AskAgain();

    /// <summary>The child only waits, and may not know how to go on.</summary>
    public void Remind()
    {
        if (CurrentState == LettersState.SpellWord)
            _spelling.AskAgain();
        else
            _spraying.AskAgain();
    }

    /// <inheritdoc cref="WordSpraying.NextDrawLetter"/>
    public void NextDrawLetter() => _spraying.NextDrawLetter();
    public void SetBrushColor(Color color, bool isRainbow) => _can.SetBrushColor(color, isRainbow);
    public void OnDragStart(Vector2 position) => _spelling.OnDragStart(position);
    public void OnDragUpdate(Vector2 position, Vector2 delta) => _spelling.OnDragUpdate(position, delta);
    public void OnDragEnd(Vector2 position) => _spelling.OnDragEnd(position);

    /// <summary>All letters are sprayed.</summary>
    public void RevealWord() => Run(_reveal.RevealDrawing());

    public void StartNextRound()
    {
        // Stops at the last entry: with three settings the rounds use 0, 1, 2, 2 and so on.
        _rounds = Math.Min(_rounds + 1, RoundSettings.Count - 1);
        StartSpellingWord();
    }

    public override void Terminate()
    {
        _spraying.DestroyDrawLetters();
        _spelling.Clear();
        _can.StopDrawingWord();
        if (_currentWordPack != null)
            Managers.SoundManager.UnloadAudioBundle(_currentWordPack.SoundBundle);
        base.Terminate();
    }

    public void CompleteStep(LettersOnboardingStep step)
    {
        // A step that is not due is passed over, so callers need not check this themselves.
        if (Hints.IsDue(step))
            Hints.Complete(step);
    }

    /// <summary>
    /// Lets the caller add its tracks before the set is played, and returns the set so that the
    /// caller can hold on to it, for example to stop it early.
    /// </summary>
    public KivTween.Set Animate(string tag, Action<KivTween.Set> fill, Action? end = null)
    {
        var set = Tween.CreateSet(tag, end);
        fill(set);
        set.Play();
        return set;
    }

    public IEnumerator<Step> ChangeToSpraying(float delaySeconds = 0)
    {
        yield return Step.Seconds(delaySeconds);
        Dialog.PlayTransition(fadeIn: true);
        // Waits until the transition has faded in, so that the exchange of tiles for letters below
        // happens behind it.
        yield return Step.Seconds(Dialog.TransitionBG.FadeTime);
        CurrentState = LettersState.DrawWord;
        _spelling.Clear();
        // Has to come before StartDrawingWord, or it would also end whatever animations that call
        // starts.
        KillAllAnimations();
        _spraying.StartDrawingWord();
        // Gives the new letters one frame behind the transition before it is switched off.
        yield return Step.NextFrame;
        Dialog.TransitionBG.Node.IsSwitchedOn = false;
    }

    /// <summary>
    /// Gives null when there is no template for the character, so callers have to check the result.
    /// </summary>
    public LettersObject? SpawnLetter(char character, Node parent) => GetLetterPrefab(character)?.Spawn<LettersObject>(parent);

    protected override IEnumerator<Step> InitializeAsync()
    {
        var input = Managers.InputManager;
        Listen(input.Downs, _can.OnDown);
        Listen(input.Ups, _can.OnUp);
        Listen(input.Taps, _spelling.OnTap);
        Listen(input.Drags, this);
        yield return Step.Through(LoadContent());
        _can.PrepareSpraying();
        _spraying.RememberPullDown();
        // Must be done before the dialog is shown: OnDialogLoaded starts a round at once, and that
        // round picks its word from what is loaded here.
        yield return Step.Through(LoadWords());
        var (screen, crayon) = (App.Current.Get<Screen>(), CrayonCharacter.Node);
        // Remembered once, because FitCrayon runs again at each change of the screen's size. It
        // always counts from this place, so the shifts do not add up.
        var home = crayon.LocalPosition;
        FitCrayon();
        Listen(screen.Resized, FitCrayon);
        yield return Step.After(ShowGameDialog<Letters_Ctrl>("LettersDialog", OnDialogLoaded));

        // Only a screen more than twice as wide as high moves the crayon: an aspect of 2.2 shifts
        // it by 100, one of 1.8 puts it back home.
        void FitCrayon() => crayon.LocalPosition = home + new Vector3(screen.Aspect > 2 ? 100 : 0, 0, 0);
    }

    protected override void Enter()
    {
        // The word is still empty if the dialog did not load or no word could be picked. There is
        // nothing to play then, so the location is left after a short wait.
        if (CurrentWord.Length == 0)
            Tween.Wait(1, LeaveBack);
        else
            Voice.Say(!IsMath ? "Letters_Intro" : Chance.Value > 0.5f ? "CountAndColor_Intro_1" : "CountAndColor_Intro_2");
        Entered();
    }

    /// <summary>The round ends here, and not only behind the curtain: its controls are gone.</summary>
    protected override void Exit(bool back)
    {
        // Tasks end before the animations are killed. Otherwise a ChangeToSpraying that is still
        // waiting could go on and set up letters in a location that is being left.
        StopTasks();
        StopListening();
        _spelling.LetGo();
        KillAllAnimations();
        _can.StopDrawingWord();
        Voice.Hush();
        Managers.DialogManager.Remove("LettersDialog");
        Exited();
    }

    /// <summary>Whoever has asked for the word hears of it, also when the child leaves while it is celebrated.</summary>
    protected override void SumUp()
    {
        // Three things must hold: a word was asked for during this visit, its reveal has begun,
        // and leaving now loses no work. If the drawing is to be saved somewhere but is not kept
        // yet, no signal is sent.
        if (HasTargetWord && _reveal.HasBegun && !WouldLoseWork)
            Signal.Send(SignalType.ActivityComplete, "LettersGame");
    }

    protected override void Update()
    {
        if (IsActive)
            _can.CheckForDownInput();
        // EditorShuffleLetters works like a button in a development build. It stays set until the
        // spelling waits for its first letter, then clears itself and deals the tiles anew once.
        if (!EditorShuffleLetters || !IsDevelopment || !_spelling.IsAskingForFirst)
            return;
        EditorShuffleLetters = false;
        _spelling.SpawnPickLetters();
    }

    protected override void Drop(Vector2 position) => _spelling.OnDragEnd(position);
    protected override void LateUpdate() => _can.ShowNewTexture();

    private void StartSpellingWord()
    {
        // The last word is still on its way out.
        if (CurrentState != LettersState.DrawWord)
            DrawLettersGrp.IsSwitchedOn = false;
        // Set only after the check above, which needs to know how the round before ended.
        CurrentState = LettersState.SpellWord;
        _can.StopDrawingWord();
        Dialog.SetInUse(false);
        SpellWordGrp.IsSwitchedOn = true;
        // Without a word the round goes no further. In the first round CurrentWord is then still
        // empty, and Enter reacts to that by leaving.
        if (PickWord() is not { } word)
            return;
        // Gives "CAT" for "cat" whatever the language of the device, while digits and signs stay
        // as they are.
        CurrentWord = word.Word.ToUpperInvariant();
        Log.Message($"Picked word {CurrentWord}");
        LoadWordClip(word.SoundId);
        if (EditorSkipSpelling && IsDevelopment)
            Run(ChangeToSpraying(delaySeconds: 2));
        else
            _spelling.AskForWord();
    }

    private IEnumerator<Step> LoadWords()
    {
        IsMath = LocationStateInfo.Get(DestinationKey.SelectorData) == "Math";
        if (Managers.DataHub.GetData<LettersData>() is { } data)
        {
            // Without schedule data an empty schedule is used, so that a pack can still be chosen.
            var schedule = Managers.DataHub.GetData<LettersScheduleData>() ?? new();
            var pack = LocationStateInfo.Get(DestinationKey.TargetWordPack);
            _currentWordPack = WordPacks.Choose(data, schedule, IsMath, pack, Managers.TimeManager.UtcNow);
        }
        else
        {
            Log.Error("Could not load letter data!");
        }

        // The mixer and the picker are made even if there is no pack. PickWord can then run as
        // usual on an empty list instead of meeting a null picker.
        TileMixer = new(IsMath, Chance);
        _wordPicker = new(_currentWordPack?.Words.FindAll(IsPlayable) ?? [], Chance);
        if (_currentWordPack == null)
            yield break;
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle(_currentWordPack.SoundBundle));
        yield return Step.NextFrame;
    }

    private bool IsPlayable(LetterWordData word)
    {
        // The length is checked on its own because All is true for an empty word, which would
        // otherwise pass as playable. A single character without a template is enough to leave the
        // whole word out.
        if (word.Word.Length > 0 && word.Word.All(character => GetLetterPrefab(character) != null))
            return true;
        Log.Warning($"There are no letters for the word '{word.Word}', so it is left out.");
        return false;
    }

    private Template? GetLetterPrefab(char character)
    {
        // Signs have names of their own, and all else is put in upper case: '+' looks for
        // "Letter_Plus", 'a' for "Letter_A" and '7' for "Letter_7".
        var name = character switch
        {
            '+' => "Plus",
            '-' => "Minus",
            '=' => "Equals",
            _ => $"{char.ToUpperInvariant(character)}",
        };
        // The name must match exactly. Letters are searched before Numbers, the first match wins,
        // and null means that there is none.
        return Letters.Concat(Numbers).FirstOrDefault(prefab => prefab.Name == $"Letter_{name}");
    }

    private void OnDialogLoaded(Letters_Ctrl? dialog)
    {
        // No round starts without the dialog, so CurrentWord stays empty and Enter leaves.
        if (dialog == null)
            return;
        // Has to be set before StartSpellingWord, which uses it straight away.
        Dialog = dialog;
        dialog.Setup(this, _can.Colors);
        StartSpellingWord();
    }

    private LetterWordData? PickWord()
    {
        var target = LocationStateInfo.Take(DestinationKey.TargetWord);
        // Once true it stays true, also when a later round finds no target, because SumUp asks
        // about the whole visit.
        HasTargetWord |= target.Length > 0;
        // In a development build the test word goes before all others, but only if each of its
        // characters has a template. Otherwise the usual choice below is made.
        if (EditorUseTestWord && IsDevelopment && new LetterWordData { Word = EditorTestWord } is var test && IsPlayable(test))
            return test;
        // The first of three choices that gives a word wins: the word that was asked for, then the
        // starting word of the pack while the hint for dragging is due, then a random one within
        // the lengths of this round. A target that is not among the playable words thus falls
        // through to the other two.
        return _wordPicker.Pick(word => word.Word.Equals(target, StringComparison.OrdinalIgnoreCase))
            ?? _wordPicker.Pick(
                word => word.Id == _currentWordPack?.StartingWordId && Hints.IsDue(LettersOnboardingStep.DragDrop))
            ?? _wordPicker.PickRandomWord(Round.MinMaxLetters);
    }

    private void LoadWordClip(string soundId)
    {
        // Loading takes a while and may fail. Clearing the clip first keeps the sound of the last
        // word from being taken for that of the new one.
        CurrentWordClip = null;
        Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<AudioItem>(soundId, false, item =>
        {
            if (item == null)
                Log.Error($"Audio Item for Word: {soundId} could not be found.");
            else if (item.Clips.Count == 0)
                Log.Error($"No clip was assigned to Audio Item: {item.Name}");
            else
                CurrentWordClip = item.Clips[0];
        }));
    }
}
