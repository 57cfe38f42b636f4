/*
 * Plays a short jerk on the node's local height and angles, scaled by amounts drawn anew for each
 * call. Joggle stops a running routine and starts Play, which adds the curves to the pose that
 * OnStart stored. That pose is zero until OnStart has run, so Joggle belongs after it.
 */
namespace Pelmora.Presentation.Motion;

/// <summary>Jerks a node up and turns it, a little differently each time. Its curves bring it home.</summary>
public sealed class GenericJoggle : Component
{
    private FrameTask? _transformRoutine;
    private Vector3 _startingPos;
    private Vector3 _startingRot;

    // In seconds.
    public float JoggleTimeMin { get; set; } = 1;
    public float JoggleTimeMax { get; set; } = 1;

    public Curve CurvePosY { get; set; } = Curve.Constant(0);
    public Curve CurveRotX { get; set; } = Curve.Constant(0);
    public Curve CurveRotY { get; set; } = Curve.Constant(0);
    public Curve CurveRotZ { get; set; } = Curve.Constant(0);

    // What the curves are multiplied by: units, and degrees.
    public float MagnitudePosYMin { get; set; }
    public float MagnitudePosYMax { get; set; }
    public float MagnitudeRotXMin { get; set; }
    public float MagnitudeRotXMax { get; set; }
    public float MagnitudeRotYMin { get; set; }
    public float MagnitudeRotYMax { get; set; }
    public float MagnitudeRotZMin { get; set; }
    public float MagnitudeRotZMax { get; set; }

    public void Joggle()
    {
        _transformRoutine?.Stop();
        _transformRoutine = Run(Play());
    }

    /// <summary>
    /// Offsets are added to this pose and not to the current one, so a joggle that cuts off another
    /// does not drift away.
    /// </summary>
    protected override void OnStart() => (_startingPos, _startingRot) = (Node.LocalPosition, Node.LocalAngles);

    private IEnumerator<Step> Play()
    {
        var chance = Chance;
        var joggleTime = chance.Range(JoggleTimeMin, JoggleTimeMax);
        var height = chance.Range(MagnitudePosYMin, MagnitudePosYMax);
        var turn = new Vector3(
            chance.Range(MagnitudeRotXMin, MagnitudeRotXMax),
            chance.Range(MagnitudeRotYMin, MagnitudeRotYMax),
            chance.Range(MagnitudeRotZMin, MagnitudeRotZMax));
        for (var seconds = 0f; seconds < joggleTime;)
        {
            // Time is added before the curves are read, so the last frame reads them at a share of
            // 1 or slightly more. Nothing resets the pose afterwards: the values there are where
            // the node stays.
            seconds += Clock.DeltaSeconds;
            var share = seconds / joggleTime;
            Node.LocalPosition = _startingPos + new Vector3(0, CurvePosY.At(share) * height, 0);
            // The product goes axis by axis: a curve value of 0.5 with a drawn magnitude of 20
            // turns that axis 10 degrees from its start.
            Node.LocalAngles = _startingRot + new Vector3(CurveRotX.At(share), CurveRotY.At(share), CurveRotZ.At(share)) * turn;
            yield return Step.NextFrame;
        }
    }
}
