namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>Lets the score of a dance-off climb towards the best one, and celebrates when it goes past.</summary>
public sealed class DanceOffScoreMeter : Component
{
    private const float EmptyFill = 0.06f;

    // Shares of the higher of the two scores.
    private float _percent;
    private float _passPercent;

    public required ScoreMarker ScoreMarker { get; set; }
    public required ScoreMarker HighScoreMarker { get; set; }

    /// <summary>Is as high as the meter when its scale is 1.</summary>
    public required Node ScoreMeterFill { get; set; }
    public required Particles CelebrationParticles { get; set; }
    public required Particles HighScoreParticles { get; set; }

    /// <summary>To be called before a new best score is stored.</summary>
    public void Setup(int score)
    {
        var best = SaveUtil.Games.GetSimonHighScore();
        float top = Math.Max(Math.Max(score, best), 1);
        (_percent, _passPercent) = (score / top, best / top);
        ScoreMarker.Setup(score, 0, isBest: false);
        HighScoreMarker.Node.IsSwitchedOn = best != 0;
        HighScoreMarker.Setup(best, _passPercent, isBest: true);
        Fill(EmptyFill);
    }

    public void PlayAnimation()
    {
        if (_percent > 0)
            this.PlayOwnSound("DanceOff_Meter");
        Tween.StepFunction(Climb, 1, EaseType.EaseInOutCubic, Celebrate, tag: "show_score");
    }

    public void Close()
    {
        Tween.KillAll();
        CelebrationParticles.Stop();
        HighScoreParticles.Stop();
    }

    private void Climb(float progress)
    {
        var share = Math.Clamp(progress, 0, 1);
        ScoreMarker.SetScorePosition(share * _percent);
        Fill(float.Lerp(EmptyFill, Math.Max(_percent, EmptyFill), share));
        if (share <= _passPercent)
            return;
        ScoreMarker.SetBackground(isBest: true);
        HighScoreMarker.SetCrownActive(false);
    }

    private void Fill(float share) => ScoreMeterFill.LocalScale = ScoreMeterFill.LocalScale with { Y = share };

    private void Celebrate()
    {
        if (_percent <= _passPercent)
            return;
        this.PlayOwnSound("DanceOff_NewHighScore");
        this.PlayOwnSound("DanceOff_VO_GreatJob");
        CelebrationParticles.Play();
        HighScoreParticles.Play();
    }
}
