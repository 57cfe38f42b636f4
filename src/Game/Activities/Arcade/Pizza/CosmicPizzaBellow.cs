/*
 * Turns taps and up-and-down drags into pumps that heat the oven. OnDrag watches how far the
 * finger has moved since it last turned round and calls OnClick for each pull downwards, so both
 * ways of playing share one pump. OnClick plays the squeeze and feeds the oven through the same
 * tween set, and _isPulled with _turn makes the finger go up again before the next pull counts.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>The bellows: each tap blows into the fire, and so does each pull at the handle.</summary>
public sealed class CosmicPizzaBellow : Component
{
    private const float HalfPumpSeconds = 0.1f;
    /// <summary>
    /// Reached only at the start of a pump, as the heat fades while it runs.
    /// </summary>
    private const float MostHeatPerSecond = 2.8f;
    private const float PullLength = 60;

    private static readonly Vector3 Open = new(0.5f, 0.5f, 1);
    private static readonly Vector3 Squeezed = new(0.5f, 0.25f, 1);

    private bool _isPulled;

    /// <summary>How high the finger was where it last turned round.</summary>
    private float _turn;

    public required Node Accordian { get; set; }
    public required Node Top { get; set; }
    public Node? Bottom { get; set; }
    public required CosmicPizzaOven Oven { get; set; }

    public void OnDrag(PointerEvent pointer)
    {
        var height = pointer.Position.Y;
        // Follows the lowest point after a pull and the highest point otherwise. From 500 down to
        // 440 is a pull of 60 and pumps; if the finger then sinks to 420, it has to rise to 480
        // before a new pull can begin.
        _turn = _isPulled ? MathF.Min(_turn, height) : MathF.Max(_turn, height);
        if (MathF.Abs(height - _turn) < PullLength)
            return;
        if (_isPulled)
            (_isPulled, _turn) = (false, height);
        else
            OnClick();
    }

    /// <summary>
    /// The huge value for the turning point gives way to the finger's real height at the next drag,
    /// since the smaller of the two is kept.
    /// </summary>
    public void OnClick()
    {
        (_isPulled, _turn) = (true, float.MaxValue);
        // A quick second tap takes over from the first, so that two sets don't move the same
        // nodes; the heat still to come from the first is lost.
        Tween.Kill("Squish");
        Managers.SoundManager.PlaySound("CosmicPizza_Bellow_Pump");
        // Whoever pumps needs no hand that shows it.
        Oven.Location.Hints.Complete(KitchenLessons.Skill.PumpBellows);
        var squish = Tween.CreateSet("Squish");
        squish.AddTrack(0).AddScaleTo(Accordian, Squeezed, HalfPumpSeconds, EaseType.EaseInOutCubic);
        squish.AddTrack(0).AddScaleTo(Accordian, Open, HalfPumpSeconds, EaseType.EaseInOutCubic);
        squish.AddTrack(1).AddLocalMoveTo(Top, new(0, -1.8f, 0), HalfPumpSeconds, EaseType.EaseInOutCubic);
        squish.AddTrack(1).AddLocalMoveTo(Top, Vector3.Zero, HalfPumpSeconds, EaseType.EaseInOutCubic);
        squish.AddTrack(2).AddLocalMoveTo(Accordian, new(0, -0.45f, 0), HalfPumpSeconds, EaseType.EaseInOutCubic);
        squish.AddTrack(2).AddLocalMoveTo(Accordian, Vector3.Zero, HalfPumpSeconds, EaseType.EaseInOutCubic);
        // The value runs from 0 to 1, so the heat is strongest at first and fades out. On average
        // half the rate is given for 0.2 seconds, about 0.5 * 0.2 * 2.8 = 0.28 for a whole pump.
        squish.AddTrack(3).AddStepFunction(
            value => Oven.AddHeat((1 - value) * Clock.DeltaSeconds * MostHeatPerSecond),
            HalfPumpSeconds * 2, EaseType.EaseInOutCubic);
        squish.Play();
    }

    protected override void OnCreated() => Reset();

    private void Reset()
    {
        Accordian.LocalScale = Open;
        Top.LocalPosition = Vector3.Zero;
    }
}
