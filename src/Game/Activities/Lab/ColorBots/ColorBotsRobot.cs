/*
 * Drives a robot that steps out of a door, shows on its belly screen the paint it wants, and waits
 * there. Setup comes first, since SetColorPattern takes the pattern picture from the location.
 * OnInFrontOfDoor starts the walk, and OnMoved, on arrival, opens the collider and starts the
 * door's timer. AnimateTo keeps CurrentAnim and the animator in step; Update and the wait after a
 * refusal read CurrentAnim before they act. Reset leaves Active and Door alone, while Despawn
 * clears both before it calls Reset.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>
/// AnimateTo hands the number of an entry to the animator as "State", from 0 for Idle to 6 for
/// Exit, so moving an entry changes which state is asked for.
/// </summary>
public enum ColorBotsRobotAnim
{
    Idle,
    Movement,
    Floating,
    Pouring,
    Correct,
    Incorrect,
    Exit,
}

/// <summary>
/// Goes to the animator as a number too, from 0 for Blue to 5 for Yellow.
/// </summary>
public enum ColorBotsRobotColor
{
    Blue,
    Green,
    Orange,
    Purple,
    Red,
    Yellow,
}

/// <summary>Which body goes with a colour of the game.</summary>
public sealed class ColorBotsRobotColorSetting
{
    public ColorBotsRobotColor RobotColor { get; set; }
    public int ColorDataIndex { get; set; }
}

/// <summary>A robot with a screen on its belly that shows what it wants. This file holds its looks and its waiting.</summary>
public sealed partial class ColorBotsRobot : Component
{
    private ColorBotsLocation? _location;
    private KivTween.Set? _animateMove;
    private KivTween.Set? _refusal;
    private bool _idleBreakAllowed;
    private bool _idleBreaking;

    public int BehindDoorSpriteOrder { get; set; } = -2;
    public int InFrontDoorSpriteOrder { get; set; } = 2;
    public int TakeOffSpriteOrder { get; set; } = 10;

    // Bones of the figure.
    public string BellyBone { get; set; } = "belly";
    public string LeftFootBone { get; set; } = "toe L";
    public string RightFootBone { get; set; } = "toe R";

    /// <summary>Seconds of the way out of the door, or back.</summary>
    public float RobotMoveAnimateTime { get; set; } = 0.5f;

    /// <summary>One more than the movements of which it plays one when it gets impatient.</summary>
    public int IdleBreakCount { get; set; } = 1;

    /// <summary>In percent: how many robots get impatient at all.</summary>
    public int IdleBreakChance { get; set; } = 40;

    /// <summary>The share of its patience that is left by then.</summary>
    public float IdleBreakTimerMaxProgress { get; set; } = 0.3f;
    [OneForEachEntry<ColorsData>(nameof(ColorsData.ColorBotsColors))]
    public IReadOnlyList<ColorBotsRobotColorSetting> ColorSettings { get; set; } = [];

    /// <summary>Where a bucket is let go of over it.</summary>
    public required Collider ColliderRef { get; set; }
    public required Node RobotGrp { get; set; }
    public required Skeleton RobotMesh { get; set; }
    public required Animator RobotAnimator { get; set; }

    // The screen on its belly.
    public required Node LED { get; set; }
    public required SpriteMask LEDMask { get; set; }
    public required Sprite LEDPattern { get; set; }
    public required Sprite LEDFill { get; set; }
    public required Sprite LEDShading { get; set; }
    public required Sprite LEDFrameFill { get; set; }
    public required Sprite LEDFrameShading { get; set; }
    public required SortingGroup LEDSortingGrp { get; set; }

    /// <summary>It is out, or on its way, and can be served.</summary>
    public bool Active { get; private set; }
    public ColorBotsColorPattern? ColorPattern { get; private set; }
    public ColorBotsRobotColor RobotColor { get; private set; }
    public ColorBotsRobotAnim CurrentAnim { get; private set; }
    public ColorBotsDoor? Door { get; set; }

    public void Setup(ColorBotsLocation location) => (_location, Active) = (location, true);

    public void SetColorPattern(ColorBotsColorPattern pattern)
    {
        (ColorPattern, RobotColor) = (pattern, GetRobotColorFromColorIndex(pattern.ColorIndex));
        RobotAnimator.SetInt("Color", (int)RobotColor);
        LEDFill.Color = pattern.Color;
        // An index outside the list, or a robot without a location, gives null here instead of an
        // exception, and the screen then has no pattern picture.
        LEDPattern.Picture = _location?.Patterns.ElementAtOrDefault(pattern.PatternIndex);
    }

    /// <summary>
    /// The first setting with this index wins; an index that no setting has gives Blue.
    /// </summary>
    public ColorBotsRobotColor GetRobotColorFromColorIndex(int index) =>
        ColorSettings.FirstOrDefault(setting => setting.ColorDataIndex == index)?.RobotColor ?? ColorBotsRobotColor.Blue;

    public void Reset()
    {
        (_idleBreakAllowed, _idleBreaking) = (MathUtils.RandomChance(IdleBreakChance), false);
        // A walk still under way would go on moving and scaling the robot after the reset.
        _animateMove?.Kill();
        ColliderRef.Enabled = false;
        SetSpriteOrder(BehindDoorSpriteOrder);
        RobotGrp.IsSwitchedOn = true;
        AnimateTo(ColorBotsRobotAnim.Idle, moveForward: true);
        LetGoOfBucket();
        ToggleRockets(false);
    }

    public void AnimateTo(ColorBotsRobotAnim state, bool moveForward)
    {
        CurrentAnim = state;
        RobotAnimator.SetInt("State", (int)state);
        RobotAnimator.SetBool("MoveForward", moveForward);
        RobotAnimator.SetInt("Color", (int)RobotColor);
        // Only this state moves the node; the others just change the figure.
        if (state == ColorBotsRobotAnim.Movement)
            Move(moveForward);
    }

    public void OnBehindDoor() => Reset();

    /// <summary>Its door is open, and it walks out.</summary>
    public void OnInFrontOfDoor()
    {
        ColliderRef.Enabled = false;
        SetSpriteOrder(InFrontDoorSpriteOrder);
        AnimateTo(ColorBotsRobotAnim.Movement, moveForward: true);
    }

    /// <summary>That is not what it wants. It goes on waiting.</summary>
    public void OnIncorrect()
    {
        AnimateTo(ColorBotsRobotAnim.Incorrect, moveForward: true);
        // A second refusal during the first starts the wait anew, so the earlier wait can't cut
        // the new animation short.
        _refusal?.Kill();
        _refusal = Tween.Wait(RobotIncorrectAnimTime, () =>
        {
            // Another state may have begun during the wait, such as the exit, and must not be
            // thrown back to Idle.
            if (CurrentAnim == ColorBotsRobotAnim.Incorrect)
                AnimateTo(ColorBotsRobotAnim.Idle, moveForward: true);
        });
    }

    public void OnTimerEnded()
    {
        PlayExit(correct: false);
        Managers.SoundManager.PlaySound("ColorBots_TimeOut");
    }

    /// <summary>
    /// Spreads the parts around one base order, so that they keep their places among each other.
    /// With 2, the rockets get 0, the body 2, the frame 3 and 4, the fill 5, its shading 6, the
    /// pattern 7 and a held bucket 12. The mask spans 6 to 7, around the pattern's order.
    /// </summary>
    public void SetSpriteOrder(int order)
    {
        RobotMesh.Order = order;
        (LEDFrameFill.Order, LEDFrameShading.Order, LEDFill.Order, LEDShading.Order, LEDPattern.Order) =
            (order + 1, order + 2, order + 3, order + 4, order + 5);
        (LEDMask.FrontOrder, LEDMask.BackOrder, LEDSortingGrp.Order) = (order + 5, order + 4, order + 5);
        HoldingBucket?.SetSpriteOrder(order + 10);
        _leftRocket?.SetSpriteOrder(order - 2);
        _rightRocket?.SetSpriteOrder(order - 2);
    }

    public void Despawn()
    {
        (Active, Door) = (false, null);
        Reset();
        if (_location != null)
            _location.DespawnRobot(this);
        else
            Node.Destroy();
    }

    protected override void OnStart()
    {
        Follow(LED, BellyBone);
        _leftRocket = LightRocket(LeftRocketFX, LeftRocketFXOffset, LeftFootBone);
        _rightRocket = LightRocket(RightRocketFX, RightRocketFXOffset, RightFootBone);
    }

    protected override void Update()
    {
        // Progress stays at 1 while the bar fills and then falls evenly, so with 10 seconds of
        // patience and a limit of 0.3 this lets through from about 7 seconds on. The flag set
        // below keeps later frames from choosing again until Reset clears it.
        if (!Active || !_idleBreakAllowed || _idleBreaking || CurrentAnim != ColorBotsRobotAnim.Idle
            || Door is not { } door || door.Timer.Progress > IdleBreakTimerMaxProgress)
            return;
        _idleBreaking = true;
        RobotAnimator.SetInt("IdleBreak", Chance.Range(0, IdleBreakCount - 1));
    }

    private void Follow(Node node, string bone, bool turns = true)
    {
        var follower = node.FindOrAdd<BoneFollower>();
        (follower.Skeleton, follower.Bone, follower.FollowsTurn, follower.Enabled) = (RobotMesh, bone, turns, true);
    }

    private void Move(bool isForward)
    {
        _animateMove?.Kill();
        // Without a door there is nowhere to go: no tween starts, so OnMoved isn't reached and
        // neither collider nor timer is switched on.
        if (Door is not { } door)
            return;
        var target = isForward ? door.RobotInFrontPos : door.RobotBehindPos;
        _animateMove = Tween.CreateSet("AnimateMove", () => OnMoved(isForward));
        _animateMove.AddTrack(0).AddLocalMoveTo(Node, target.LocalPosition, RobotMoveAnimateTime, EaseType.Linear);
        _animateMove.AddTrack(1).AddScaleTo(Node, target.LocalScale, RobotMoveAnimateTime, EaseType.Linear);
        _animateMove.Play();
    }

    private void OnMoved(bool isForward)
    {
        if (!isForward || !Active)
            return;
        // Opened only on arrival, so that no bucket can be given during the walk, and patience
        // starts to count from here too.
        ColliderRef.Enabled = true;
        AnimateTo(ColorBotsRobotAnim.Idle, moveForward: true);
        Door?.StartTimer();
    }
}
