/*
 * Holds the paint level, from 0 to 1, the score and the timer of the rainbow. Crayons, hits and
 * the drain in Update change the level through SetFillAmount, which does nothing while the timer
 * runs, updates the images and the trail, and starts the rainbow when the level would pass 1.
 * Update then counts the timer down and calls EndSpecial, which sets the level back to half.
 */
namespace Pelmora.Activities.Arcade.RainbowRush.Meter;

/// <summary>
/// The paint that the pet has left, which is what it slides on, and the score. It runs dry by itself; when it overflows, a
/// rainbow carries the pet for a while. It shows from the first paint of a run on.
/// </summary>
public sealed class RainbowRushFillMeter : Component
{
    private const float Start = 0.5f;
    private const float Empty = 0.01f;
    private const float Low = 0.3f;
    private const float DrainPerSecond = 0.01f;
    private const float SpecialSeconds = 5;
    private const float RainbowHeight = 200;
    private const float RainbowGrowth = 500;

    private float _delayedFillAmount = Start;
    private float _specialTimer;

    public required Image FillImage { get; set; }
    public required Image FillBackground { get; set; }

    /// <summary>Shows for a moment what was lost.</summary>
    public required Image DelayedFillImage { get; set; }
    public required PaintTrailColorChanger Trail { get; set; }
    public required RR_Collectible_FX CollectEffect { get; set; }
    public required RR_Collectible_FX ObstacleHitEffect { get; set; }
    public required Particles SputterEffect { get; set; }
    public required Node RainbowMode { get; set; }
    public required Node LowIcon { get; set; }
    public required Node CrayonIcon { get; set; }
    public required RainbowRushCharacter Character { get; set; }
    public required Image RainbowImage { get; set; }

    /// <summary>The rainbow has begun, or is over.</summary>
    public Action? OnSpecialStart { get; set; }
    public Action? OnSpecialEnd { get; set; }

    public int Score { get; private set; }
    public float FillAmount { get; private set; } = Start;
    public RainbowRushSimpleColorName CurrentColor { get; private set; }
    public Vector3 CenterPosition => CrayonIcon.Position;

    /// <summary>
    /// Hides the meter, which OnCollectPaint shows again. The fields are set directly and not
    /// through SetFillAmount, so no sound or effect plays.
    /// </summary>
    public void Reset()
    {
        (Score, FillAmount, _delayedFillAmount, _specialTimer) = (0, Start, Start, 0);
        Node.IsSwitchedOn = Trail.Node.IsSwitchedOn = false;
    }

    public void IncreaseScore(int amount) => Score += amount;

    /// <summary>The pet has another colour now.</summary>
    public void OnCollectPaint(RainbowRushSimpleColorName color)
    {
        Node.IsSwitchedOn = true;
        Trail.SetColor(color);
        Splash();
        Managers.SoundManager.PlaySound("RainbowRushPuddle");
        // Set before EndSpecial, which gives the trail CurrentColor.
        CurrentColor = color;
        EndSpecial(force: false);
        CollectEffect.SetColor(color);
        CollectEffect.Burst();
        FillImage.Color = color.GetPaint();
        FillBackground.Color = color.GetPaint();
        // Lifts a level of 0.2 to 0.5 but leaves 0.7 as it is.
        SetFillAmount(MathF.Max(FillAmount, Start));
    }

    public void CollectColor(RainbowRushSimpleColorName color)
    {
        var isCorrect = color == CurrentColor;
        Managers.SoundManager.PlaySound(isCorrect ? "RainbowRushCollectCorrectCrayon" : "RainbowRushCollectIncorrectCrayon");
        SetFillAmount(FillAmount + (isCorrect ? 0.1f : -0.07f));
        if (isCorrect)
            IncreaseScore(1);
    }

    public void HitObstacle()
    {
        Managers.SoundManager.PlaySound("RainbowRushHitObstacle");
        ObstacleHitEffect.SetColor(CurrentColor);
        ObstacleHitEffect.Burst();
        SetFillAmount(FillAmount - 0.25f);
    }

    /// <summary>One of another colour.</summary>
    public void HitWall()
    {
        Managers.SoundManager.PlaySound("RainbowRushSmashIntoWall");
        // Near the bottom a wall takes all: 0.36 falls to 0.06, but 0.35 falls to 0.
        SetFillAmount(FillAmount > 0.35f ? FillAmount - 0.3f : 0);
    }

    public void RemoveAmount(float amount) => SetFillAmount(FillAmount - amount);

    public void Splash()
    {
        Trail.Node.IsSwitchedOn = true;
        Trail.PuddleSplash();
    }

    /// <summary>Nothing is painted in the air.</summary>
    public void Jump() => Trail.Node.IsSwitchedOn = false;

    protected override void Update()
    {
        if (_specialTimer <= 0)
        {
            // A full meter runs dry in 100 seconds. The call each frame also lets the delayed bar
            // catch up.
            SetFillAmount(FillAmount - DrainPerSecond * Clock.DeltaSeconds);
            return;
        }

        _specialTimer -= Clock.DeltaSeconds;
        var box = RainbowImage.Node.UseBox();
        // Grows from 200 to about 2700 in the five seconds.
        box.Size = box.Size with { Y = box.Size.Y + RainbowGrowth * Clock.DeltaSeconds };
        if (_specialTimer <= 0)
            EndSpecial(force: true);
    }

    private void SetFillAmount(float amount)
    {
        if (_specialTimer > 0)
            return;
        // 0.95 and a right crayon make 1.05, which starts the rainbow; exactly 1 does not. This
        // call still goes on and shows the bar full, while later ones return early until the timer
        // has run out.
        if (amount > 1)
            StartSpecial();

        amount = Math.Clamp(amount, 0, 1);
        // A gain shows at once, and a gap below 0.05 is closed at once. After a larger loss the
        // bar slides: from 0.8 to 0.55 at 60 frames a second, the first step covers a twentieth of
        // the gap, to 0.7875.
        _delayedFillAmount = DelayedFillImage.FillAmount < amount || MathF.Abs(_delayedFillAmount - amount) < 0.05f
            ? amount
            : float.Lerp(_delayedFillAmount, amount, Math.Clamp(3 * Clock.DeltaSeconds, 0, 1));
        // FillAmount still holds the old level here and in the low check below, so both fire only
        // on the way down past the limit, not each frame. It must be assigned after them.
        if (amount <= Empty && FillAmount > Empty)
        {
            SputterEffect.Dye(CurrentColor.GetPaint());
            SputterEffect.Play();
        }

        if (amount < Low && FillAmount >= Low)
            Managers.SoundManager.PlaySound("RainbowRushLowFuelWarning");
        (LowIcon.IsSwitchedOn, CrayonIcon.IsSwitchedOn) = (amount < Low, amount >= Low);
        FillAmount = amount;
        Trail.SetPaintPercent(amount);
        (FillImage.FillAmount, DelayedFillImage.FillAmount) = (FillAmount, _delayedFillAmount);
    }

    private void StartSpecial()
    {
        OnSpecialStart?.Invoke();
        Managers.SoundManager.PlaySound("RainbowRushRRMode");
        _specialTimer = SpecialSeconds;
        RainbowMode.IsSwitchedOn = true;
        Character.RainbowModeIsActive = true;
        IncreaseScore(10);
        var box = RainbowImage.Node.UseBox();
        box.Size = box.Size with { Y = RainbowHeight };
        Trail.RainbowMode = true;
    }

    private void EndSpecial(bool force)
    {
        // At the end of the countdown the timer is already 0 or less, so Update has to force its
        // way past this check.
        if (_specialTimer <= 0 && !force)
            return;
        OnSpecialEnd?.Invoke();
        (FillAmount, _delayedFillAmount) = (Start, Start);
        RainbowMode.IsSwitchedOn = false;
        Character.RainbowModeIsActive = false;
        Trail.RainbowMode = false;
        // The rainbow has moved the trail's hue, so the pet's colour is set again.
        Trail.SetColor(CurrentColor);
    }
}
