using Pelmora.Engine.Animation;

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
/// The wax works: the child mixes a colour, puts something into it, shakes it, and pours it into a mould on the floor below. Each
/// of these is a <see cref="MoldMakerStep"/>. This class holds the settings of them all, goes from one to the next, and passes
/// the touches on.
/// </summary>
public sealed class MoldMakerLocation : PieceGameLocation, IDragListener
{
    [NamesDialog] private const string ButtonsDialog = "MoldMakerDialog";

    private readonly MixStep _mix;
    private readonly ModifyStep _modify;
    private readonly ShakeStep _shake;
    private readonly DrainStep _drain;
    private readonly MoldStep _mold;

    /// <summary>In the order of <see cref="MoldMakerGameStep"/>; there is none for the time before the first.</summary>
    private readonly MoldMakerStep?[] _steps;

    public MoldMakerLocation()
    {
        var motion = new MoldMotion(this);
        (_mix, _modify, _shake, _drain, _mold) = (new(this), new(this), new(this), new(this), new(this, motion));
        _steps = [null, _mix, _modify, _shake, _drain, _mold, new BreakStep(this, motion), new RevealStep(this, motion)];
    }

    public enum MoldMakerOnboardingStep
    {
        TapMix,
        DragDropModifier,
        Shake,
        TapFillMold,
        TapBreak,
    }

    /// <summary>Looks at all that is touched.</summary>
    public required Camera EnvCamera { get; set; }

    /// <summary>What goes down to the second floor.</summary>
    public required Node CameraRef { get; set; }
    public required Node FirstFloorGrp { get; set; }
    public required Node SecondFloorGrp { get; set; }
    public required MoldMakerTank Tank { get; set; }

    public required Node MixGrp { get; set; }
    public required Animator MixAnimator { get; set; }

    /// <summary>The one that the first hint taps.</summary>
    public required MoldMakerHose RedHose { get; set; }

    public required Node ModifyGrp { get; set; }
    public required Animator ModifyAnimator { get; set; }
    public required MoldMakerBelt ModifiersBelt { get; set; }
    public required Template ModifierPoofFX { get; set; }

    /// <summary>Seen from the camera.</summary>
    public float ModifierDragZ { get; set; } = 20;

    /// <summary>In hundreds of pixels that the finger has gone.</summary>
    public float ShakeDeltaAmount { get; set; } = 100;
    public float ShakeZ { get; set; } = 20;

    /// <summary>In degrees for each pixel.</summary>
    public float ShakeDeltaRotation { get; set; } = 0.4f;
    public float ShakeMaxSFXTime { get; set; } = 0.5f;

    public required MoldMakerPipes Pipes { get; set; }

    /// <summary>How long the camera stays to see the colour run down.</summary>
    public float PipesShowTime { get; set; } = 3;
    public float CameraMiddleFloorYPos { get; set; } = -18.5f;
    public float CameraSecondFloorYPos { get; set; } = -30;
    public float CameraAnimateTime { get; set; } = 3;
    public EaseType CameraAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    public required Node MoldGrp { get; set; }
    public required Animator MoldAnimator { get; set; }
    public required Template MoldPrefab { get; set; }
    public required MoldMakerBelt MoldsBelt { get; set; }
    public required Template MoldCastFX { get; set; }
    public required Collider MoldsNosselCollider { get; set; }
    public required Node MoldsNosselButtonUP { get; set; }
    public required Node MoldsNosselButtonDN { get; set; }
    public required MoldMakerNosselFX MoldsNosselFX { get; set; }
    public float MoldAnimateTime { get; set; } = 1.5f;
    public EaseType MoldAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    public required Node BreakGrp { get; set; }
    public required Template BreakFX { get; set; }
    public required MoldMakerMoldBreakBG BreakBG { get; set; }
    public required Template BreakRingFX { get; set; }

    /// <summary>In taps.</summary>
    public int BreakMoldAmount { get; set; } = 5;
    public float BreakMoldShakeTime { get; set; } = 0.5f;

    /// <summary>How many moves fall into a tenth of a second.</summary>
    public float BreakMoldShakeFrequency { get; set; } = 3;
    public float BreakMoldShakeIntensity { get; set; } = 0.2f;
    public bool BreakMoldShakeX { get; set; } = true;
    public bool BreakMoldShakeY { get; set; } = true;

    public required Template MoldCastPrefab { get; set; }
    public required Template MoldCastRevealFX { get; set; }
    public float MoldCastRevealBreakTime { get; set; } = 1.9f;
    public float MoldCastScale { get; set; } = 0.75f;
    public float MoldCastAnimateYAmount { get; set; } = 1;
    public float MoldCastAnimateTime { get; set; } = 1;

    public MoldMakerGameStep CurrentStep { get; private set; }
    public MoldMakerStep? ActiveStep => _steps[(int)CurrentStep];

    /// <summary>The buttons; absent until they have come.</summary>
    public MoldMaker_Ctrl? Dialog { get; private set; }

    /// <summary>What is being made.</summary>
    public MoldMakerCastData? MoldCastData { get; private set; }

    /// <summary>The one that is being filled and broken.</summary>
    public MoldMakerMold? TargetMold { get; internal set; }

    /// <summary>Before the background of the breaking.</summary>
    public int CastOrder => BreakBG.BGSpriteOrder + 5;

    public override string CreativeId => MoldCastData?.MoldId ?? "";
    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];

    /// <summary>A figure is kept as soon as its mould breaks open.</summary>
    protected override bool WouldLoseWork =>
        CurrentStep is > MoldMakerGameStep.MIX and < MoldMakerGameStep.REVEAL
        || CurrentStep == MoldMakerGameStep.MIX && !Tank.IsEmpty;

    /// <summary>Goes on to the next step, as the child wishes.</summary>
    public void Done() => NextStep();

    /// <summary>The child only waits, and may not know how to go on.</summary>
    public void Remind() => ActiveStep?.ShowHint();

    /// <summary>Begins the present step anew.</summary>
    public void Restart()
    {
        if (ActiveStep == _mix)
            Tank.Reset();
        else if (ActiveStep == _modify)
            _modify.TakeOutModifier();
    }

    public void NextStep()
    {
        if ((int)CurrentStep + 1 >= _steps.Length)
            return;
        Managers.OnboardingManager.Stop();
        ActiveStep?.Stop();
        CurrentStep++;
        Log.Message($"Current Step : {CurrentStep}");
        ActiveStep?.Start();
    }

    public void OnDragStart(Vector2 position) => ActiveStep?.OnDragStart(position);
    public void OnDragUpdate(Vector2 position, Vector2 delta) => ActiveStep?.OnDragUpdate(position, delta);
    public void OnDragEnd(Vector2 position) => ActiveStep?.OnDragEnd(position);

    /// <summary>The hoses have gone up.</summary>
    public void OnMixAnimationDone()
    {
        if (CurrentStep != MoldMakerGameStep.MIX)
            MixGrp.IsSwitchedOn = false;
    }

    public void OnMixerAnimationEndComplete()
    {
        if (CurrentStep != MoldMakerGameStep.MIX)
            MixGrp.Destroy();
    }

    /// <summary>The belt with the jars has gone.</summary>
    public void OnModifyAnimationDone()
    {
        if (CurrentStep != MoldMakerGameStep.MODIFY)
            ModifyGrp.Destroy();
    }

    public void OnShakeCloseLidDone()
    {
        if (CurrentStep == MoldMakerGameStep.SHAKE)
            Run(_shake.EmptyBar());
    }

    /// <summary>The tank has run out, and the child follows its colour down.</summary>
    public void OnTankDrainDone()
    {
        if (CurrentStep != MoldMakerGameStep.DRAIN)
            return;
        _drain.GoToSecondFloor(animate: true, _mold.ArriveOnSecondFloor);
        NextStep();
    }

    public void DestroyDanglingMoldMakerModifiers()
    {
        if (Tank.Exists())
            Tank.DestroyDanglingMoldMakerModifiers();
    }

    public void ToggleButtons(bool restart, bool done)
    {
        Dialog?.RestartButton.Node.IsSwitchedOn = restart;
        Dialog?.ToggleDoneButton(done);
    }

    public void DelaySFX(SoundId sound, float delay) => Tween.Wait(delay, () => Managers.SoundManager.PlaySound(sound));

    public MoldMakerTank? FindTank(Vector2 position) =>
        EnvCamera.CheckTouch(position, Layers.All, 150)?.Collider.Node.FindInParents<MoldMakerTank>();

    /// <summary>It is not for tapping, but wobbles kindly.</summary>
    public void TapTank(Vector2 position)
    {
        if (Tank.Fill.Bounds.Contains(EnvCamera.ScreenToWorld(new(position, ShakeZ))))
            Tank.Container.FindOrAdd<Hop>().Play();
    }

    public override void Terminate()
    {
        foreach (var step in _steps)
            step?.Unload();
        base.Terminate();
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Taps, position => ActiveStep?.OnTap(position));
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Downs, position => ActiveStep?.OnDown(position));
        Listen(Managers.InputManager.Ups, _ => ActiveStep?.OnUp());
        MoldCastData = new();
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

    protected override void LateUpdate() => ActiveStep?.LateUpdate();

    private void StartGame(MoldMaker_Ctrl dialog)
    {
        if (Dialog != null)
            return;
        Dialog = dialog;
        Tank.Location = this;
        NextStep();
    }
}
