using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>A number beside the meter: pink, or gold with a crown for the best score.</summary>
public sealed class ScoreMarker : Component
{
    public required Text Text { get; set; }
    public required Node Crown { get; set; }
    public required Node PinkBackground { get; set; }
    public required Node GoldBackground { get; set; }

    /// <summary>Its height at the foot of the meter, and at its top.</summary>
    public Vector2 MinMax { get; set; }

    public void Setup(int score, float share, bool isBest)
    {
        Text.Content = $"{score}";
        SetScorePosition(share);
        SetBackground(isBest);
    }

    public void SetScorePosition(float share) => Node.YPositionLocalSet(float.Lerp(MinMax.X, MinMax.Y, Math.Clamp(share, 0, 1)));
    public void SetCrownActive(bool isShown) => Crown.IsSwitchedOn = isShown;

    public void SetBackground(bool isBest)
    {
        (PinkBackground.IsSwitchedOn, GoldBackground.IsSwitchedOn) = (!isBest, isBest);
        SetCrownActive(isBest);
    }
}
