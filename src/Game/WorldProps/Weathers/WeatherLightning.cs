/*
 * Strikes at random intervals for as long as the weather is on. Begin starts the Strike loop and
 * End stops it, and SwitchedWeather sees to it that the two take turns, so one loop runs at a
 * time. The strike points are read once in OnStart, in world space, and WayTo builds the corners
 * of a bolt from this node to one of them.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Weathers;

/// <summary>Now and then a crooked bolt goes from this node to one of the strike points.</summary>
public sealed class WeatherLightning : SwitchedWeather
{
    private Vector3[] _strikePoints = [];
    private FrameTask? _striking;

    public required Line Bolt { get; set; }
    public required Animator Animator { get; set; }
    public required string Trigger { get; set; }

    /// <summary>This node and all below it are the strike points; without it no bolt comes.</summary>
    public Node? Grp_StrikeTransformsStatic { get; set; }
    public required WeatherColors MainColor { get; set; }
    public required WeatherColors EdgeColor { get; set; }

    public int BoltVertexMin { get; set; } = 10;
    public int BoltVertexMax { get; set; } = 20;
    public float XDeviationMax { get; set; } = 1;
    public float YDeviationMax { get; set; } = 1;
    public float ZDeviationMax { get; set; } = 1;
    public float StrikeIntervalMin { get; set; } = 1;
    public float StrikeIntervalMax { get; set; } = 10;

    public override void SetNewColor(int color)
    {
        var chosen = (WeatherColor)color;
        if (!Enum.IsDefined(chosen))
            return;
        Bolt.OwnMaterial.Set("_ColorCore", MainColor.Of(chosen));
        Bolt.OwnMaterial.Set("_Color", EdgeColor.Of(chosen));
    }

    /// <summary>
    /// Points that move later are not followed. Without the group the array stays empty, and Strike
    /// ends after its first wait.
    /// </summary>
    protected override void OnStart() =>
        _strikePoints = [.. Grp_StrikeTransformsStatic?.SelfAndDescendants().Select(point => point.Position) ?? []];

    protected override void Begin()
    {
        Bolt.Enabled = true;
        _striking = Run(Strike());
    }

    protected override void End()
    {
        // Hides a bolt that is still showing; stopping the loop alone would leave it there.
        Bolt.Enabled = false;
        _striking?.Stop();
    }

    private IEnumerator<Step> Strike()
    {
        yield return Step.Seconds(StrikeIntervalMin);
        while (_strikePoints.Length > 0)
        {
            // The upper end of the range is left out, hence the + 1: 10 to 20 corners by default.
            // They are made in world space and turned into the line's own.
            Bolt.Points =
                [.. WayTo(Chance.Pick(_strikePoints), Chance.Range(BoltVertexMin, BoltVertexMax + 1)).Select(Bolt.Node.ToLocal)];
            Animator.SetTrigger(Trigger);
            yield return Step.Seconds(Chance.Range(StrikeIntervalMin, StrikeIntervalMax));
        }
    }

    /// <summary>
    /// Gives as many points as corners asks for, both ends included, and just the two ends when
    /// that is less than 3. With 10 corners the inner ones lie at 0.1 to 0.8 of the way, so the
    /// last leg is about twice as long as the others. The ends are not shifted, so the bolt meets
    /// its strike point exactly.
    /// </summary>
    private IEnumerable<Vector3> WayTo(Vector3 strikePoint, int corners)
    {
        static float Within(float most) => Chance.Range(-most, most);

        yield return Node.Position;
        for (var i = 1; i < corners - 1; i++)
            yield return Vector3.Lerp(Node.Position, strikePoint, (float)i / corners)
                + new Vector3(Within(XDeviationMax), Within(YDeviationMax), Within(ZDeviationMax));
        yield return strikePoint;
    }
}
