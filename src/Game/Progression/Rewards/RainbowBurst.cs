namespace Pelmora.Progression.Rewards;

/// <summary>Creativity dust as the child sees it: drops of colour that burst out and gather in the meter.</summary>
public sealed class RainbowBurst : Component
{
    public required Template TemplateBall { get; set; }
    public int Count { get; set; } = 24;

    /// <param name="destination">where the bar ends now, in the world</param>
    /// <param name="share">of the meter that they fill; later ones land further along it</param>
    public void Burst(Vector3 destination, float share)
    {
        for (var i = 0; i < Count; i++)
        {
            var ball = TemplateBall.Spawn(Node);
            (ball.Name, ball.LocalPosition) = ($"Ball{i}", Vector3.Zero);
            var lateness = (float)i / Count;
            ball.Get<RainbowBall>()
                .Eject(GetRandDirection(), destination + new Vector3(share * 50 * lateness, 0, 0), 1 + 0.4f * lateness);
        }
    }

    /// <summary>Never upwards, where they are all to go in the end.</summary>
    private static Vector2 GetRandDirection()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Chance.Range(60f, 300f)));
        return new Vector2(-sin, cos) * Chance.Range(400, 900);
    }
}
