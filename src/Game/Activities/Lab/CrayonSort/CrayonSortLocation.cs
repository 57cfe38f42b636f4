/*
 * Runs the rounds of the sorting game and owns the pool that belts and boxes draw their crayons
 * from. The loaded dialog starts the intro, whose end calls StartGame to set up boxes, belts and
 * the first hint. Each crayon that is sorted leads to CheckBoxes, and a full box goes through
 * FinishBox, which counts it and brings the box back with a new colour. The last objective starts
 * the cutscene, and that ends in StartGame again with CurrentRound one higher. Coroutines and
 * touches check IsPlaying, since the round may end while they wait.
 */
namespace Pelmora.Activities.Lab.CrayonSort;

public enum CrayonSortOnboardingStep
{
    DragDrop,
}

/// <summary>
/// Crayons ride by, and the child puts each into the box of its colour until the truck can take them away. This file holds the
/// rounds.
/// </summary>
public sealed partial class CrayonSortLocation : LabGameLocation, ICrayonStore
{
    private const float HintSeconds = 5;
    private const float SecondsBetweenBoxes = 0.2f;

    private readonly SpawnPool _crayonsSpawnPool = new();
    private CrayonSort_Ctrl? _dialog;
    /// <summary>
    /// Boxes filled in this round, and so also the index of the next objective and of the next
    /// crayon on the truck.
    /// </summary>
    private int _completedObjCount;

    public CrayonSortLocation() => ObjectiveCount = 5;

    /// <summary>Added to the speed of both belts in a round that is faster.</summary>
    public float RoundSpeedIncMultiplier { get; set; } = 0.1f;

    /// <summary>Added to their waits between two crayons.</summary>
    public float RoundSpawnRateIncMultiplier { get; set; } = -0.1f;

    /// <summary>How far the row of boxes moves for each box more.</summary>
    public float BoxSpacing { get; set; } = -4.63f;
    public IReadOnlyList<CrayonSortRound> RoundSettings { get; set; } = [];
    public required Template CrayonPrefab { get; set; }
    public required CrayonSortBelt Belt1 { get; set; }
    public required CrayonSortBelt Belt2 { get; set; }

    /// <summary>The first is there in every round.</summary>
    public required IReadOnlyList<CrayonSortBox> Boxes { get; set; }
    public required Node BoxesPos { get; set; }

    /// <summary>In a development build.</summary>
    public bool EditorSkipIntro { get; set; }

    private CrayonSortRound Round => GetRound(RoundSettings) ?? new();

    /// <summary>
    /// In the order of Boxes, so the one that is there in every round comes first. A box that has
    /// slid out of sight still counts, as its node stays switched on.
    /// </summary>
    public IReadOnlyList<CrayonSortBox> GetActiveBoxes() => [.. Boxes.Where(box => box.Node.IsSwitchedOn)];

    /// <summary>A crayon of any colour from the pool.</summary>
    public CrayonSortCrayon? SpawnCrayon()
    {
        // Null when the pool yields no crayon; a belt then skips this one, and AutoFill stops
        // filling.
        if (_crayonsSpawnPool.Spawn(CrayonPrefab)?.Find<CrayonSortCrayon>() is not { } crayon)
            return null;
        crayon.Setup(this);
        // Only a first choice: AutoFill always replaces it with the colour of the box, and a belt
        // sometimes does.
        crayon.SetColor(GetRandomColor());
        return crayon;
    }

    public void DespawnCrayon(CrayonSortCrayon crayon) => _crayonsSpawnPool.Despawn(crayon.Node);
    public void DestroyAllCrayons() => _crayonsSpawnPool.DestroyAll();

    public void ClearBoxes()
    {
        foreach (var box in Boxes)
            box.Reset();
    }

    /// <summary>
    /// Only the belts stop. IsPlaying stays true, so the child can still drag the crayon that a
    /// hint points to, and OnUp lets the belts go on.
    /// </summary>
    public void PauseGame()
    {
        Belt1.PauseBelt();
        Belt2.PauseBelt();
    }

    public void UnpauseGame()
    {
        Belt1.UnpauseBelt();
        Belt2.UnpauseBelt();
    }

    public override void Terminate()
    {
        // Comes first so that touches and waiting coroutines find IsPlaying false before their
        // crayons are destroyed.
        Unload();
        DestroyAllCrayons();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Updates, OnUpdate);
        Listen(Managers.InputManager.Ups, OnUp);
        Listen(CutsceneSpineAnim.Completed, OnCutsceneSpineAnimComplete);
        LoadPalette(colors => colors.CrayonSortColors);
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        ShowGameDialog<CrayonSort_Ctrl>("CrayonSortDialog", OnDialogLoaded);
        Entered();
    }

    protected override void StartGame()
    {
        IsPlaying = true;
        _completedObjCount = 0;
        if (_dialog is { IsActive: true })
            _dialog.ResetObjectives();
        // Colours the boxes already on show. SetupRound comes after it, so a box that it switches
        // on gets its colour in ShowBox and not twice.
        SetupBoxes();
        SetupRound();
        StartFirstHint(CrayonSortOnboardingStep.DragDrop, HintSeconds, ShowFirstHint);
    }

    protected override void StopGame()
    {
        IsPlaying = false;
        Belt1.StopBelt();
        Belt2.StopBelt();
    }

    private void Unload() => IsPlaying = IsCutscene = false;

    private void OnDialogLoaded(CrayonSort_Ctrl dialog)
    {
        _dialog ??= dialog;
        PlayIntro();
    }

    private void SetupBoxes()
    {
        var delay = 0f;
        foreach (var box in GetActiveBoxes())
        {
            // The colour has to be set before Setup, which fills some places with crayons of the
            // current colour.
            GiveFreeColor(box);
            box.Setup(this);
            box.Animate(isIn: true, delay);
            delay += SecondsBetweenBoxes;
        }
    }

    private void SetupRound()
    {
        var round = Round;
        Belt1.Setup(this);
        Belt1.StartBelt();
        // The steps add up from round to round, and end when the rounds run past the list. One
        // step takes the speed from 1 to 1.1 and the wait factor from 1 to 0.9, so waits of 0.75
        // to 1.5 seconds become 0.675 to 1.35.
        if (round.IncreaseSpeed && CurrentRound < RoundSettings.Count)
        {
            foreach (var belt in (CrayonSortBelt[])[Belt1, Belt2])
            {
                belt.SpeedMultiplier += RoundSpeedIncMultiplier;
                belt.SpawnRateMultiplier += RoundSpawnRateIncMultiplier;
            }
        }

        // Has to come before StartBelt, which does nothing on a node that is not active.
        Belt2.Node.IsSwitchedOn = round.SecondBelt;
        if (round.SecondBelt)
        {
            Belt2.Setup(this);
            Belt2.StartBelt();
        }

        // Turns the belts round from how they ran before, so a second such round turns them back.
        // The belts wait a second before their first crayon, so it already comes from the new end.
        if (round.SwitchDirections)
            (Belt1.Reversed, Belt2.Reversed) = (!Belt1.Reversed, !Belt2.Reversed);
        Belt1.CrayonColorFromBoxChance = Belt2.CrayonColorFromBoxChance = round.CrayonColorFromBoxChance;
        ShowBox(1, round.SecondBox);
        ShowBox(2, round.ThirdBox);
        // Set afresh and not added up: 0 for one box, -4.63 for two and -9.26 for three.
        BoxesPos.Position = BoxesPos.Position with { X = BoxSpacing * ((round.SecondBox ? 1 : 0) + (round.ThirdBox ? 1 : 0)) };
    }

    /// <summary>A box that comes back after some rounds is empty, and may not look like one that is there.</summary>
    private void ShowBox(int index, bool isShown)
    {
        // A box that stays on show keeps the colour that SetupBoxes gave it.
        if (Boxes.ElementAtOrDefault(index) is not { } box || box.Node.IsSwitchedOn == isShown)
            return;
        box.Node.IsSwitchedOn = isShown;
        if (!isShown)
            return;
        GiveFreeColor(box);
        box.Animate(isIn: true, SecondsBetweenBoxes * index);
    }

    private void GiveFreeColor(CrayonSortBox box)
    {
        (var color, box.CurrentColorIndex) = GetUnusedBoxColor();
        box.SetColor(color);
    }

    /// <summary>One that no box on show has, nor had just now.</summary>
    private (Color Color, int Index) GetUnusedBoxColor()
    {
        // The box being coloured still has its old index and is switched on, so its own last
        // colour is ruled out too.
        var index = Palette.Draw(Chance, IsColorUsedByBox);
        return (Palette.Colors[index], index);
    }

    private bool IsColorUsedByBox(int index) => Boxes.Any(box => box.Node.IsSwitchedOn && box.CurrentColorIndex == index);

    private void CheckBoxes()
    {
        foreach (var box in GetActiveBoxes())
        {
            if (box is { IsFull: true, IsCompleting: false })
                Run(FinishBox(box));
        }
    }

    private IEnumerator<Step> FinishBox(CrayonSortBox box)
    {
        if (!box.Node.IsSwitchedOn || !box.IsFull || box.IsAnimating || box.IsCompleting)
            yield break;
        // The box stays full until Reset, so without this mark the next sorted crayon would finish
        // it a second time.
        box.IsCompleting = true;
        Managers.SoundManager.PlaySound("CrayonSort_BoxComplete");
        // Lets the last crayon drop into its place before the box slides away.
        yield return Step.Seconds(box.AnimateCrayonTime);
        box.Animate(isIn: false, delay: 0);
        TruckCrayons.ElementAtOrDefault(_completedObjCount)?.Color = box.CurrentColor;
        // Passes the count from before the increase: the first box completes objective 0, the
        // fifth objective 4.
        CompleteObjective(_completedObjCount++);
        // Those that are left, if any, have to finish a round with two belts.
        var isLast = _completedObjCount >= ObjectiveCount - 1 && Round.SecondBelt && GetActiveBoxes().Count > 1;
        yield return Step.Seconds(box.AnimateTime);
        yield return Step.EndOfFrame;
        // The truck may be here already, and takes all boxes.
        if (!IsPlaying)
            yield break;
        // Has to come before AutoFill, which puts crayons into places without looking whether they
        // are taken.
        box.Reset();
        // With 5 objectives this holds from the fourth box on, as 4 >= 5 - 1, if the round has a
        // second belt and another box on show. The box then stays below, empty.
        if (isLast)
            yield break;
        GiveFreeColor(box);
        box.AutoFill();
        box.Animate(isIn: true, delay: 0);
    }

    private void CompleteObjective(int index)
    {
        if (_dialog is { IsActive: true })
            _dialog.CompleteObjective(index);
        // Reached with or without a dialog, so the round ends even when no objective can be shown.
        if (index >= ObjectiveCount - 1)
            PlayCutscene();
    }
}
