namespace Pelmora.Activities.Arcade.RainbowRush.Contents;

/// <summary>A wall with a gap, which only begins to swing when the run has become harder.</summary>
public sealed class RainbowRushMouseHole : RainbowRushObstacle
{
    public override void Setup(int difficulty)
    {
        base.Setup(difficulty);
        PingPongRange = Math.Clamp(5 * difficulty, 0, 30);
    }

    protected override void Update()
    {
        AddTime();
        Turn(Swing(PingPongRange));
    }
}
