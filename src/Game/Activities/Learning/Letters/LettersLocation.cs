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

/// <summary>Spell and spray: the child lays a word or a sum with tiles, and then sprays it onto the wall of the school yard.</summary>
public sealed partial class LettersLocation : LearningLocation
{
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

    private readonly LettersVoice _voice = new();

    // These three are there before the first round.
    private Letters_Ctrl _dialog = null!;
    private WordPicker _wordPicker = null!;
    private TileMixer _tileMixer = null!;

    private WordPackData? _currentWordPack;
    private Sound? _currentWordClip;
    private int _rounds;
    private bool _hasTargetWord;
    private bool _isMath;

    // For trying things out in a development build.
    public bool EditorUseTestWord { get; set; }
    public string EditorTestWord { get; set; } = "";
    public bool EditorShuffleLetters { get; set; }
    public bool EditorSkipSpelling { get; set; }

    /// <summary>For each finished word.</summary>
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>One for each round; the last holds for all that follow.</summary>
    public required IReadOnlyList<LettersRound> RoundSettings { get; set; }

    /// <summary>Templates of a <see cref="LettersObject"/>, named after what they show: "Letter_A", "Letter_7", "Letter_Plus".</summary>
    public required IReadOnlyList<Template> Letters { get; set; }
    public required IReadOnlyList<Template> Numbers { get; set; }
    public required Camera EnvCamera { get; set; }
    public required Character CrayonCharacter { get; set; }

    public LettersState CurrentState { get; private set; }

    /// <summary>In upper case; empty while there is none.</summary>
    public string CurrentWord { get; private set; } = "";

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.Brush];

    private LettersRound Round => RoundSettings[_rounds];

    public override void Terminate()
    {
        DestroyDrawLetters();
        DestroyDropSlots();
        DestroyPickLetters();
        StopDrawingWord();
        if (_currentWordPack != null)
            Managers.SoundManager.UnloadAudioBundle(_currentWordPack.SoundBundle);
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var input = Managers.InputManager;
        Listen(input.Downs, OnDown);
        Listen(input.Ups, OnUp);
        Listen(input.Taps, OnTap);
        Listen(input.Drags, this);
        yield return Step.Through(LoadContent());
        PrepareSpraying();
        yield return Step.Through(LoadWords());
        var (screen, crayon) = (App.Current.Get<Screen>(), CrayonCharacter.Node);
        var home = crayon.LocalPosition;
        FitCrayon();
        Listen(screen.Resized, FitCrayon);
        yield return Step.After(ShowGameDialog<Letters_Ctrl>("LettersDialog", OnDialogLoaded));

        void FitCrayon() => crayon.LocalPosition = home + new Vector3(screen.Aspect > 2 ? 100 : 0, 0, 0);
    }

    protected override void Enter()
    {
        if (CurrentWord.Length == 0)
            Tween.Wait(1, LeaveBack);
        else
            _voice.Say(!_isMath ? "Letters_Intro" : Chance.Value > 0.5f ? "CountAndColor_Intro_1" : "CountAndColor_Intro_2");
        Entered();
    }

    /// <summary>The round ends here, and not only behind the curtain: its controls are gone.</summary>
    protected override void Exit(bool back)
    {
        StopTasks();
        StopListening();
        _dragLetter = null;
        KillAllAnimations();
        StopDrawingWord();
        _voice.Hush();
        Managers.DialogManager.Remove("LettersDialog");
        Exited();
    }

    protected override void Update()
    {
        if (IsActive)
            CheckForDownInput();
        if (!EditorShuffleLetters || !IsDevelopment || _pickLetters.Count == 0 || _spellLetterIndex > 0)
            return;
        EditorShuffleLetters = false;
        SpawnPickLetters();
    }

    private IEnumerator<Step> LoadWords()
    {
        _isMath = LocationStateInfo.Get(DestinationKey.SelectorData) == "Math";
        if (Managers.DataHub.GetData<LettersData>() is { } data)
        {
            var schedule = Managers.DataHub.GetData<LettersScheduleData>() ?? new();
            var pack = LocationStateInfo.Get(DestinationKey.TargetWordPack);
            _currentWordPack = WordPacks.Choose(data, schedule, _isMath, pack, Managers.TimeManager.UtcNow);
        }
        else
        {
            Log.Error("Could not load letter data!");
        }

        _tileMixer = new(_isMath, Chance);
        _wordPicker = new(_currentWordPack?.Words.FindAll(IsPlayable) ?? [], Chance);
        if (_currentWordPack == null)
            yield break;
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle(_currentWordPack.SoundBundle));
        yield return Step.NextFrame;
    }

    private bool IsPlayable(LetterWordData word)
    {
        if (word.Word.Length > 0 && word.Word.All(character => GetLetterPrefab(character) != null))
            return true;
        Log.Warning($"There are no letters for the word '{word.Word}', so it is left out.");
        return false;
    }

    private Template? GetLetterPrefab(char character)
    {
        var name = character switch { '+' => "Plus", '-' => "Minus", '=' => "Equals", _ => $"{char.ToUpperInvariant(character)}" };
        return Letters.Concat(Numbers).FirstOrDefault(prefab => prefab.Name == $"Letter_{name}");
    }

    private void OnDialogLoaded(Letters_Ctrl? dialog)
    {
        if (dialog == null)
            return;
        _dialog = dialog;
        dialog.Setup(this, _colors);
        StartSpellingWord();
    }

    private void StartSpellingWord()
    {
        // The last word is still on its way out.
        if (CurrentState != LettersState.DrawWord)
            DrawLettersGrp.IsSwitchedOn = false;
        CurrentState = LettersState.SpellWord;
        StopDrawingWord();
        _dialog.SetInUse(false);
        SpellWordGrp.IsSwitchedOn = true;
        if (PickWord() is not { } word)
            return;
        CurrentWord = word.Word.ToUpperInvariant();
        Log.Message($"Picked word {CurrentWord}");
        LoadWordClip(word.SoundId);
        if (EditorSkipSpelling && IsDevelopment)
            Run(ChangeToSpraying(delaySeconds: 2));
        else
            AskForWord();
    }

    private LetterWordData? PickWord()
    {
        var target = LocationStateInfo.Take(DestinationKey.TargetWord);
        _hasTargetWord |= target.Length > 0;
        if (EditorUseTestWord && IsDevelopment && new LetterWordData { Word = EditorTestWord } is var test && IsPlayable(test))
            return test;
        return _wordPicker.Pick(word => word.Word.Equals(target, StringComparison.OrdinalIgnoreCase))
            ?? _wordPicker.Pick(word => word.Id == _currentWordPack?.StartingWordId && Hints.IsDue(LettersOnboardingStep.DragDrop))
            ?? _wordPicker.PickRandomWord(Round.MinMaxLetters);
    }

    private void LoadWordClip(string soundId)
    {
        _currentWordClip = null;
        Run(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<AudioItem>(soundId, false, item =>
        {
            if (item == null)
                Log.Error($"Audio Item for Word: {soundId} could not be found.");
            else if (item.Clips.Count == 0)
                Log.Error($"No clip was assigned to Audio Item: {item.Name}");
            else
                _currentWordClip = item.Clips[0];
        }));
    }

    private void CompleteStep(LettersOnboardingStep step)
    {
        if (Hints.IsDue(step))
            Hints.Complete(step);
    }

    private KivTween.Set Animate(string tag, Action<KivTween.Set> fill, Action? end = null)
    {
        var set = Tween.CreateSet(tag, end);
        fill(set);
        set.Play();
        return Keep(set);
    }
}
