namespace Pelmora.Activities.Arcade.RainbowRush;

/// <summary>Makes a run harder, step by step, the longer it lasts.</summary>
public sealed class RainbowRushDifficultyController : Component
{
    private float _timer;

    /// <summary>Seconds from one step to the next.</summary>
    public float DifficultyIncreaseTime { get; set; } = 60;

    public int CurrentDifficulty { get; private set; }

    public void Reset() => (CurrentDifficulty, _timer) = (0, 0);

    protected override void Update()
    {
        _timer += Clock.DeltaSeconds;
        if (_timer < DifficultyIncreaseTime)
            return;
        CurrentDifficulty++;
        _timer = 0;
    }
}
