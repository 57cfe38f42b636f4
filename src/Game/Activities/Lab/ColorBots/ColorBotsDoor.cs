/*
 * Slides a door up and down and ties one robot at a time to it. AddRobot links door and robot,
 * then Open is called; when the sliding part arrives, OnOpened tells the robot and closes the door
 * again after SecondsOpen. A robot on its way back in is no longer Active, so for it the door
 * stays open until Close is called. The end of the timer, too, is passed on only to an Active
 * robot.
 */
namespace Pelmora.Activities.Lab.ColorBots;

/// <summary>A sliding door. It lets a robot out, and back in when nobody has served it.</summary>
public sealed class ColorBotsDoor : Component
{
    private const float SecondsOpen = 1;

    private ColorBotsLocation? _location;
    private KivTween.Set? _anim;

    /// <summary>The height of the sliding part when it is closed, and when it is open.</summary>
    public Vector2 AnimateYPos { get; set; } = new(-0.49f, 8.3f);
    public float AnimateTime { get; set; } = 0.5f;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutBack;
    public required Node Door { get; set; }

    // A robot takes place and size of these.
    public required Node RobotBehindPos { get; set; }
    public required Node RobotInFrontPos { get; set; }
    public required ColorBotsTimer Timer { get; set; }

    public bool IsOpen { get; private set; }
    public int Index { get; set; }

    /// <summary>Whoever comes out of it, waits before it or goes back in.</summary>
    public ColorBotsRobot? Robot { get; set; }

    public void Setup(ColorBotsLocation location)
    {
        _location = location;
        ResetTimer();
    }

    public void AddRobot(ColorBotsRobot robot)
    {
        (Robot, robot.Door) = (robot, this);
        // Only local values are copied from RobotBehindPos, so the robot stands right only if that
        // node hangs on this same Node.
        robot.Node.SetParent(Node, keepWorldPlace: false);
        (robot.Node.LocalPosition, robot.Node.LocalScale) = (RobotBehindPos.LocalPosition, RobotBehindPos.LocalScale);
        robot.Node.LocalRotation = Quaternion.Identity;
        robot.Reset();
        ResetTimer();
    }

    public void Open(float delay = 0) => Animate(open: true, animate: true, delay);
    public void Close() => Animate(open: false, animate: true);

    public void Animate(bool open, bool animate, float delay = 0)
    {
        // Tells the last order, not where the door is: after OnOpened it is already false while
        // the door still stands open for SecondsOpen.
        IsOpen = open;
        _anim?.Kill();
        var place = Door.LocalPosition with { Y = open ? AnimateYPos.Y : AnimateYPos.X };
        if (!animate)
        {
            Door.LocalPosition = place;
            return;
        }

        _anim = Tween.CreateSet("AnimateDoor");
        _anim.AddTrack(0)
            .AddWait(delay, () => Managers.SoundManager.PlaySound(open ? "ColorBots_DoorOpen" : "ColorBots_DoorClose"));
        _anim.AddTrack(0).AddLocalMoveTo(Door, place, AnimateTime, AnimateEase, open ? OnOpened : null);
        _anim.Play();
    }

    public void StartTimer()
    {
        if (_location != null)
            Timer.StartTimer(_location.GetRandomRobotWaitTime());
    }

    public void StopTimer() => Timer.StopTimer();
    public void ResetTimer() => Timer.Reset();

    protected override void OnStart() => Timer.OnComplete += OnTimerComplete;
    protected override void OnDestroyed() => Timer.OnComplete -= OnTimerComplete;

    private void OnOpened()
    {
        if (Robot is not { Active: true } robot)
            return;
        robot.OnInFrontOfDoor();
        Animate(open: false, animate: true, SecondsOpen);
    }

    private void OnTimerComplete()
    {
        // A robot that has just been served is inactive, so a timer that ends late does not reach
        // it.
        if (Robot is { Active: true } robot)
            robot.OnTimerEnded();
    }
}
