/*
 * Draws the bar of the meter in units from 0 to SIZE and keeps its rainbow flowing. SetUpFill
 * blocks input and speeds up the flow; FillMeter then works out the new length, sends the dust
 * and, after a wait, lets AnimateMeterFill grow the bar. MeterFillComplete settles the level,
 * reports to the RewardManager and slows the flow again. Every change of length goes through Draw,
 * which keeps the sparkles in step with it.
 */
namespace Pelmora.Progression.Rewards;

// The rainbow in the tube: how far it reaches and how it flows.
public sealed partial class RewardFill_Ctrl
{
    private const int SIZE = 750;
    private const float FullSparkleRadius = 30;
    private const float RestingSpeed = 6;
    private const float FillingSpeed = 25;
    private const float ScrollEnd = 700;

    /// <summary>
    /// Gates only the flow of the strips in Update; the bar can fill and be drawn without it.
    /// </summary>
    private bool _active;
    private float _rainbowWidth;
    /// <summary>
    /// Keeps the old level while a fill runs, as Grow needs a fixed base to add to;
    /// MeterFillComplete moves it on.
    /// </summary>
    private int _currentFill;
    private int _amountToFill;
    private Color _shadowColor;
    private KivTween.Set? _fillAnim;

    /// <summary>Equal strips that lie end to end.</summary>
    public IReadOnlyList<Node> Rainbows { get; set; } = [];
    public required Particles Sparkles { get; set; }
    public required Node Fill { get; set; }
    public required Image FillShadow { get; set; }
    public bool ScrollLeft { get; set; }
    public float ScrollSpeed { get; set; } = RestingSpeed;
    public required Node CreativityParticles { get; set; }
    public required Node GlowTip { get; set; }
    public required RainbowBurst Burst { get; set; }

    // In seconds from the start of a fill.
    public float TimeBeforeFillingMeter { get; set; } = 1;
    public float TimeBeforeRemovingSparkles { get; set; } = 1.5f;

    public void SetUpFill()
    {
        InputBlock.IsSwitchedOn = true;
        ChangeSpeed(RestingSpeed, FillingSpeed);
    }

    /// <summary>Dust flies in and the bar grows, by a share of the whole.</summary>
    public void FillMeter(float share)
    {
        var isFull = _currentFill + UnitsOf(share) >= SIZE;
        // Cut to the room that is left: at 720, a share of 0.08 is 60 units, but only 30 are
        // added.
        _amountToFill = isFull ? SIZE - _currentFill : UnitsOf(share);
        Managers.SoundManager.PlaySound(isFull ? "TreasureChest_EarnPointsFull" : "TreasureChest_EarnPoints");
        CreativityParticles.IsSwitchedOn = GlowTip.IsSwitchedOn = true;
        // The tip must stand at the end of the bar first, because the drops are aimed at its
        // position.
        MoveTip(_currentFill);
        if (IsActive)
            Burst.Burst(GlowTip.Position, Math.Min(share, 1));
        Tween.Wait(TimeBeforeRemovingSparkles, () => CreativityParticles.IsSwitchedOn = false, FillTag);
        // Both waits count from here. With the usual times the bar grows from 1 to 1.5 seconds,
        // and the particles go off just as it ends.
        Tween.Wait(TimeBeforeFillingMeter, AnimateMeterFill, FillTag);
    }

    public void RefreshFill()
    {
        ReadFill();
        Draw(_currentFill);
        FillShadow.Color = _currentFill > 0 ? _shadowColor : _shadowColor.WithAlpha(0);
    }

    protected override void Update()
    {
        if (!_active)
            return;
        var way = Clock.DeltaSeconds * (ScrollLeft ? -ScrollSpeed : ScrollSpeed);
        for (var i = 0; i < Rainbows.Count; i++)
        {
            var x = (Rainbows[i].UseBox().Place += new Vector2(way, 0)).X;
            if (ScrollLeft ? x < -_rainbowWidth : x > ScrollEnd)
            {
                // By now the strips have moved one strip's width, so putting them all back looks
                // the same. The loop must end here, or the later strips would be pushed on once
                // more.
                ResetRainbows();
                return;
            }
        }
    }

    private static int UnitsOf(float share) => (int)MathF.Round(share * SIZE);

    /// <summary>
    /// A chest that is waiting counts as a full bar, whatever the percentage says.
    /// </summary>
    private void ReadFill() =>
        _currentFill = Managers.RewardManager.HasChest ? SIZE : UnitsOf(Managers.RewardManager.PercentFill);

    private void ResetRainbows()
    {
        // They overlap a little, so that no seam shows.
        _rainbowWidth = Rainbows.Count > 0 ? Rainbows[0].UseBox().Size.X - 4 : 0;
        for (var i = 0; i < Rainbows.Count; i++)
            Rainbows[i].UseBox().Place = new(ScrollLeft ? _rainbowWidth * i : ScrollEnd - _rainbowWidth * (i + 1), 0);
    }

    private void ChangeSpeed(float from, float to) =>
        Tween.StepFunction(share => ScrollSpeed = float.Lerp(from, to, share), 0.6f, EaseType.EaseInSine, tag: FillTag);

    private void AnimateMeterFill()
    {
        ChestAnim.SetInt("Anim", 1);
        _fillAnim = Tween.StepFunction(Grow, 0.5f, EaseType.EaseOutQuad, MeterFillComplete, tag: FillTag);
        // An empty bar has a transparent shadow, so the first fill has to fade it in.
        if (_currentFill == 0)
            Tween.StepFunction(share => FillShadow.Color = _shadowColor.WithAlpha(share), 0.15f, EaseType.Linear, tag: FillTag);

        void Grow(float share)
        {
            var width = (int)(_currentFill + share * _amountToFill);
            Draw(width);
            MoveTip(width);
        }
    }

    private void MeterFillComplete()
    {
        _currentFill = Math.Min(SIZE, _currentFill + _amountToFill);
        _fillAnim = null;
        Draw(_currentFill);
        // Tagged as the chest's, so that a chest animation started meanwhile cancels it and input
        // stays blocked.
        Tween.Wait(0.75f, () => GlowTip.IsSwitchedOn = InputBlock.IsSwitchedOn = false, ChestTag);
        Managers.RewardManager.FinishMeterFill();
        ChangeSpeed(FillingSpeed, RestingSpeed);
    }

    private void AnimateMeterEmpty(float share)
    {
        // Runs from full down to the level that ReInit has read: with 150 left, halfway shows 450.
        Draw((int)float.Lerp(SIZE, _currentFill, share));
        FillShadow.Color = _shadowColor.WithAlpha(1 - share);
    }

    private void MoveTip(int x) => GlowTip.UseBox().Place = GlowTip.UseBox().Place with { X = x };

    private void Draw(int width)
    {
        Fill.IsSwitchedOn = width > 0;
        Fill.UseBox().Size = Fill.UseBox().Size with { X = width };
        // Half a bar, 375, gives radius 15 and 30 sparkles a second; below 25 units the radius is
        // cut to 0.
        var radius = (int)(FullSparkleRadius * width / SIZE);
        (Sparkles.Radius, Sparkles.Center, Sparkles.PerSecond) = (radius, new(radius, 0, 0), 2 * radius);
    }
}
