namespace Pelmora.Activities.Lab.Molds;

public enum MoldMakerGameStep
{
    NONE,
    MIX,
    MODIFY,
    SHAKE,
    DRAIN,
    MOLD,
    BREAK,
    REVEAL,
}

/// <summary>
/// The wax works: the child mixes a colour, puts something into it, shakes it, and pours it into a mould on the floor below. This file
/// holds the visit, the order of its steps, and which of them each touch is for.
/// </summary>
public sealed partial class MoldMakerLocation : PieceGameLocation, IDragListener
{
    [NamesDialog] private const string ButtonsDialog = "MoldMakerDialog";
    [NamesDialog] private const string NavigationDialog = "NavigationDialog";
    private const string StandardCanvas = "Standard";

    private MoldMaker_Ctrl? _dialog;
    private int _currentStepIndex;
    private int _totalSteps;

    /// <summary>Looks at all that is touched.</summary>
    public required Camera EnvCamera { get; set; }

    /// <summary>What goes down to the second floor.</summary>
    public required Node CameraRef { get; set; }

    public MoldMakerGameStep CurrentStep { get; private set; }

    /// <summary>What is being made.</summary>
    public MoldMakerCastData? MoldCastData { get; private set; }

    public override string CreativeId => MoldCastData?.MoldId ?? "";
    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];

    protected override string Map => "LabMap";

    /// <summary>A figure is kept as soon as its mould breaks open.</summary>
    protected override bool WouldLoseWork =>
        CurrentStep is > MoldMakerGameStep.MIX and < MoldMakerGameStep.REVEAL || CurrentStep == MoldMakerGameStep.MIX && !Tank.IsEmpty;

    /// <summary>Goes on to the next step, as the child wishes.</summary>
    public void Done() => NextStep();

    /// <summary>Begins the present step anew.</summary>
    public void Restart()
    {
        if (CurrentStep == MoldMakerGameStep.MIX)
            Tank.Reset();
        else if (CurrentStep == MoldMakerGameStep.MODIFY)
            TakeOutModifier();
    }

    public void NextStep()
    {
        if (_currentStepIndex + 1 >= _totalSteps)
            return;
        Managers.OnboardingManager.Stop();
        StopStep();
        CurrentStep = (MoldMakerGameStep)(++_currentStepIndex);
        Log.Message($"Current Step : {CurrentStep}");
        StartStep();
    }

    public void OnDragStart(Vector2 position)
    {
        if (CurrentStep == MoldMakerGameStep.MODIFY)
            PickUpModifier(position);
        else if (CurrentStep == MoldMakerGameStep.SHAKE)
            PickUpTank(position);
        else if (CurrentStep == MoldMakerGameStep.MOLD)
            MoldsBelt.OnDragStart(position);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (CurrentStep == MoldMakerGameStep.MODIFY)
            DragModifier(position, delta);
        else if (CurrentStep == MoldMakerGameStep.SHAKE)
            ShakeTank(position, delta);
        else if (CurrentStep == MoldMakerGameStep.MOLD)
            MoldsBelt.OnDragUpdate(position, delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        if (CurrentStep == MoldMakerGameStep.MODIFY)
            DropModifier(position);
        else if (CurrentStep == MoldMakerGameStep.SHAKE)
            DropTank();
        else if (CurrentStep == MoldMakerGameStep.MOLD)
            MoldsBelt.OnDragEnd();
    }

    public override void Terminate()
    {
        UnloadModifiers();
        UnloadMolds();
        base.Terminate();
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Taps, OnTap);
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(Managers.InputManager.Ups, OnUp);
        (_totalSteps, MoldCastData) = (Enum.GetValues<MoldMakerGameStep>().Length, new());
        yield return Step.Through(LoadContent());
    }

    protected override void Enter()
    {
        ShowGameDialog<MoldMaker_Ctrl>(ButtonsDialog, StartGame);
        Entered();
    }

    protected override void Exit(bool back)
    {
        Managers.DialogManager.Remove(ButtonsDialog);
        Exited();
    }

    protected override void LateUpdate()
    {
        if (CurrentStep == MoldMakerGameStep.MODIFY && ModifiersBelt.Exists())
            ModifiersBelt.OnLateUpdate();
        else if (CurrentStep == MoldMakerGameStep.MOLD)
            MoldsBelt.OnLateUpdate();
    }

    private static void ToggleNavigation(bool isShown)
    {
        if (isShown)
            Managers.DialogManager.ShowAsync(NavigationDialog, StandardCanvas);
        else
            Managers.DialogManager.Hide(NavigationDialog);
    }

    private void StartGame(MoldMaker_Ctrl dialog)
    {
        if (_dialog != null)
            return;
        _dialog = dialog;
        Tank.Location = this;
        NextStep();
    }

    private void ToggleButtons(bool restart, bool done)
    {
        _dialog?.RestartButton.Node.IsSwitchedOn = restart;
        _dialog?.ToggleDoneButton(done);
    }

    private void StartStep()
    {
        switch (CurrentStep)
        {
            case MoldMakerGameStep.MIX:
                StartMix();
                break;
            case MoldMakerGameStep.MODIFY:
                StartModify();
                break;
            case MoldMakerGameStep.SHAKE:
                StartShake();
                break;
            case MoldMakerGameStep.DRAIN:
                StartDrain();
                break;
            case MoldMakerGameStep.MOLD:
                StartMold();
                break;
            case MoldMakerGameStep.BREAK:
                StartBreak();
                break;
            case MoldMakerGameStep.REVEAL:
                StartReveal();
                break;
        }
    }

    private void StopStep()
    {
        switch (CurrentStep)
        {
            case MoldMakerGameStep.MIX:
                StopMix();
                break;
            case MoldMakerGameStep.MODIFY:
                StopModify();
                break;
            case MoldMakerGameStep.MOLD:
                StopMold();
                break;
            case MoldMakerGameStep.BREAK:
                StopBreak();
                break;
        }
    }

    private void OnTap(Vector2 position)
    {
        switch (CurrentStep)
        {
            case MoldMakerGameStep.MIX:
                TapHose(position);
                TapTank(position);
                break;
            case MoldMakerGameStep.MODIFY:
                ModifiersBelt.OnTap(position);
                TapTank(position);
                break;
            case MoldMakerGameStep.SHAKE:
                TapTank(position);
                break;
            case MoldMakerGameStep.MOLD:
                MoldsBelt.OnTap(position);
                break;
            case MoldMakerGameStep.BREAK:
                TapMold(position);
                break;
            case MoldMakerGameStep.REVEAL:
                TapCast(position);
                break;
        }
    }

    private void OnDown(Vector2 position)
    {
        if (CurrentStep == MoldMakerGameStep.MOLD)
            PressNozzle(position);
    }

    private void OnUp(Vector2 position)
    {
        if (CurrentStep == MoldMakerGameStep.MOLD)
            ToggleNozzle(isPressed: false);
    }

    private void DelaySFX(SoundId sound, float delay) => Keep(Tween.Wait(delay, () => Managers.SoundManager.PlaySound(sound)));
}
