namespace Pelmora.World.Furniture;

/// <summary>Turns the hands of a clock to the time of the device. Unturned, both point to twelve.</summary>
public sealed class WorldClockTower : Component
{
    public required Node HourHand { get; set; }
    public required Node MinuteHand { get; set; }
    public bool UseLocalRotation { get; set; }

    /// <summary>For a face that is seen from behind.</summary>
    public bool ReverseDirection { get; set; }

    protected override void OnStart() => Run(KeepTime());

    private IEnumerator<Step> KeepTime()
    {
        while (true)
        {
            var now = Clock.LocalNow;
            Turn(HourHand, (now.Minute / 60f + now.Hour % 12) / 12);
            Turn(MinuteHand, (now.Second / 60f + now.Minute) / 60);
            yield return Step.Seconds(1);
        }
    }

    private void Turn(Node hand, float shareOfRound)
    {
        var angles = new Vector3(0, 0, (ReverseDirection ? 360 : -360) * shareOfRound);
        if (UseLocalRotation)
            hand.LocalAngles = angles;
        else
            hand.WorldAngles = angles;
    }
}
