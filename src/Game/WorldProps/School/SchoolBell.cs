/*
 * A tap or the clock starts a ring, a task that plays the sound and swings arm and bell together.
 */
using Pelmora.WorldProps.Rides;

namespace Pelmora.WorldProps.School;

/// <summary>Rings when it is tapped, and by itself at every quarter of an hour.</summary>
public sealed class SchoolBell : Component
{
    private const int MinutesBetweenRings = 15;

    private FrameTask? _ringing;
    private int _previousTime;

    public required Node ArmTransform { get; set; }
    public required Node BellTransform { get; set; }

    /// <summary>How far each of them swings, in degrees.</summary>
    public Vector3 ArmRotation { get; set; }
    public Vector3 BellRotation { get; set; }

    /// <summary>Swings out or back in a second.</summary>
    public float SwingRate { get; set; } = 0.5f;

    /// <summary>In seconds.</summary>
    public float RingTime { get; set; } = 1.5f;

    public void OnTap() => Ring();

    public void Ring()
    {
        // A ring under way is left to finish, so two tasks never set the same angles.
        if (_ringing is not { Running: true })
            _ringing = Run(RingCoroutine());
    }

    /// <summary>
    /// Begun with the present minute, so a bell that appears during minute 15 stays quiet.
    /// </summary>
    protected override void OnCreated() => _previousTime = Managers.TimeManager.LocalNow.Minute;

    protected override void Update()
    {
        var minute = Managers.TimeManager.LocalNow.Minute;
        // Holds only in the frame where the minute changes, as from 14 to 15 or from 59 to 0.
        if (minute % MinutesBetweenRings == 0 && _previousTime % MinutesBetweenRings == MinutesBetweenRings - 1)
            Ring();
        _previousTime = minute;
    }

    private IEnumerator<Step> RingCoroutine()
    {
        this.PlayHere("Neighborhood_School_Bell");
        yield return Step.Through(Gradually.Over(RingTime, share => Swing(Pendulum.PingPong(share * RingTime * SwingRate))));
        // Time can run out in mid-swing: the defaults end at phase 1.5 * 0.5 = 0.75, so both are
        // put to rest here.
        Swing(0);
    }

    private void Swing(float share) =>
        (ArmTransform.LocalAngles, BellTransform.LocalAngles) = (ArmRotation * share, BellRotation * share);
}
