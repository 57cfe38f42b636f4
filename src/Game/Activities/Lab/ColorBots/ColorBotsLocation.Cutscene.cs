/*
 * Plays the end of a round as a chain of waits and callbacks. PlayCutscene stops play and runs
 * PlayingCutscene, which brings the last robot and the camera upstairs, colours the crayons and
 * clears the floor below. The animator's clip makes the robot pour and gives the reward;
 * OnGiveRewardComplete then leads to EndCutscene, which sends the camera down. Only when it
 * arrives does OnEndCutScene drop the robot, choose the next round and call StartGame. IsCutscene
 * stays set until then, and SpawnRobot and OnDragStart do nothing meanwhile.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>The end of a round: upstairs, the last robot pours its paint into the machine, and out come crayons.</summary>
public sealed partial class ColorBotsLocation
{
    private FrameTask? _playCutscene;
    private KivTween.Set? _cameraMove;
    private ColorBotsRobot? _cutsceneRobot;
    private Color? _lastCrayonColor;

    public required Node SecondFloorGrp { get; set; }

    /// <summary>How high the camera is upstairs; downstairs it is at 0.</summary>
    public float CameraSecondFloorYPos { get; set; } = 18.44f;
    public float CameraAnimateTime { get; set; } = 3;
    public EaseType CameraAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Seconds for the robot to fly out of the picture.</summary>
    public float CutsceneDelayTime { get; set; } = 1.867f;
    public int CutsceneRobotSpriteOrder { get; set; } = 55;
    public float CutsceneRobotScale { get; set; } = 0.6f;
    public int CutsceneCrayonsSpriteOrder { get; set; } = 103;

    /// <summary>
    /// Its clip calls <see cref="CutSceneRobotStartPouring"/>, and <see cref="LabGameLocation.GiveReward"/> when the crayons are
    /// there.
    /// </summary>
    public required Animator CutsceneAnimator { get; set; }
    public required Node CutsceneRobotPos { get; set; }
    public required Sprite CutsceneMachineWindowTint { get; set; }

    /// <summary>Those of the round before, and those that are made now.</summary>
    public IReadOnlyList<CrayonSortCrayon> CutsceneLastCrayons { get; set; } = [];
    public IReadOnlyList<CrayonSortCrayon> CutsceneNewCrayons { get; set; } = [];

    public void PlayCutscene(ColorBotsRobot lastRobot)
    {
        if (!IsActive)
            return;
        // Comes before IsPlaying is cleared and ends any drag under way, so _targetBucket is empty
        // when the cutscene begins.
        OnDragEnd(default);
        (IsPlaying, IsCutscene, _cutsceneRobot) = (false, true, lastRobot);
        _playCutscene?.Stop();
        _playCutscene = Run(PlayingCutscene(lastRobot));
    }

    public void CutSceneRobotStartPouring()
    {
        if (IsCutscene)
            _cutsceneRobot?.Pour();
    }

    public void EndCutscene()
    {
        _playCutscene?.Stop();
        MoveToFloor(isFirstFloor: true, animate: true);
    }

    protected override void OnGiveRewardComplete()
    {
        if (IsCutscene)
            EndCutscene();
    }

    private IEnumerator<Step> PlayingCutscene(ColorBotsRobot robot)
    {
        Hints.StopAll();
        _dialog?.Show(false);
        HidesWayBack = true;
        Managers.SoundManager.PlaySound("ColorBots_End");
        yield return Step.Seconds(CutsceneDelayTime);

        // What hangs on a floor that is switched off would begin anew with it.
        SecondFloorGrp.IsSwitchedOn = true;
        robot.Node.SetParent(CutsceneRobotPos, keepWorldPlace: false);
        (robot.Node.LocalPosition, robot.Node.LocalScale) = (Vector3.Zero, new(CutsceneRobotScale));
        robot.SetSpriteOrder(CutsceneRobotSpriteOrder);
        ColorCrayons(robot.ColorPattern?.Color ?? Color.White);
        MoveToFloor(isFirstFloor: false, animate: true);
        robot.AnimateTo(ColorBotsRobotAnim.Floating, moveForward: true);
        CutsceneAnimator.SetTrigger("Play");
        yield return Step.Seconds(1);
        Managers.SoundManager.PlaySound("ColorPop_Payoff");
        // One second has passed since the camera set off, so with 3 seconds of travel this waits 2
        // more, and the floor is cleared when it is out of sight.
        yield return Step.Seconds(CameraAnimateTime - 1);
        ClearFirstFloor(robot);
    }

    private void ColorCrayons(Color color)
    {
        // Drawn only in the first cutscene, when no earlier colour is known. If rounds end in red
        // and then blue, the second one paints the last crayons red and the new ones blue.
        _lastCrayonColor ??= Palette.Colors[Palette.Draw(Chance, place => Palette.Colors[place].IsSame(color))];
        CutsceneMachineWindowTint.Color = color;
        Paint(CutsceneLastCrayons, _lastCrayonColor.Value);
        Paint(CutsceneNewCrayons, color);
        _lastCrayonColor = color;

        void Paint(IReadOnlyList<CrayonSortCrayon> crayons, Color paint)
        {
            foreach (var crayon in crayons)
            {
                crayon.SetColor(paint);
                crayon.SetSpriteOrder(CutsceneCrayonsSpriteOrder);
            }
        }
    }

    /// <summary>
    /// Spares the cutscene robot and the bucket it holds, as both are upstairs by now.
    /// </summary>
    private void ClearFirstFloor(ColorBotsRobot cutsceneRobot)
    {
        foreach (var door in Doors)
        {
            door.ResetTimer();
            door.Robot = null;
        }

        foreach (var robot in _robots)
        {
            if (robot != cutsceneRobot)
                robot?.Despawn();
        }

        foreach (var bucket in _buckets)
        {
            if (bucket != cutsceneRobot.HoldingBucket)
                bucket?.Despawn();
        }

        // SpawnBucket does nothing while a platform still has a bucket, so without this the next
        // round would bring up no new ones.
        foreach (var platform in Platforms)
            platform.OnRemoveBucket();
        Array.Clear(_robots);
        Array.Clear(_buckets);
    }

    /// <summary>
    /// Both floors are on while the camera travels; Arrive switches off the one it has left.
    /// </summary>
    private void MoveToFloor(bool isFirstFloor, bool animate)
    {
        (isFirstFloor ? FirstFloorGrp : SecondFloorGrp).IsSwitchedOn = true;
        var camera = EnvCamera.Node;
        var place = camera.LocalPosition with { Y = isFirstFloor ? 0 : CameraSecondFloorYPos };
        _cameraMove?.Kill();
        if (animate)
        {
            _cameraMove = Tween.LocalMoveTo(camera, place, CameraAnimateTime, CameraAnimateEase, () => Arrive(isFirstFloor));
            return;
        }

        camera.LocalPosition = place;
        Arrive(isFirstFloor);
    }

    private void Arrive(bool atFirstFloor)
    {
        (atFirstFloor ? SecondFloorGrp : FirstFloorGrp).IsSwitchedOn = false;
        // Load comes here too, but with IsCutscene unset, so it does not start a round.
        if (atFirstFloor && IsCutscene)
            OnEndCutScene();
    }

    private void OnEndCutScene()
    {
        // Has to be cleared before StartGame, as SpawnRobot sends nobody while it is set.
        IsCutscene = false;
        // With three rounds this goes 0, 1, 2 and then stays at 2; with none it stays at 0.
        CurrentRound = Math.Min(CurrentRound + 1, Math.Max(RoundSettings.Count - 1, 0));
        _dialog?.Show(true);
        HidesWayBack = false;
        _cutsceneRobot?.Node.Destroy();
        _cutsceneRobot = null;
        StartGame();
    }
}
