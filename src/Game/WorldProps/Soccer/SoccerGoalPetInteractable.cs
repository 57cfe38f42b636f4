using Pelmora.Engine.Texts;
using System.Globalization;

namespace Pelmora.WorldProps.Soccer;

/// <summary>Counts the balls that roll into it, whoever has kicked them.</summary>
public sealed class SoccerGoalPetInteractable : Component, ITriggerEnter
{
    private int _score;

    public required SoccerPetInteractable SoccerInteractable { get; set; }

    /// <summary>Its number on the scoreboard.</summary>
    public required SpaceText Text { get; set; }

    /// <summary>It counts for the left team.</summary>
    public bool IsLeft { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (other.Find<SoccerBallPetInteractable>() == null)
            return;
        SoccerInteractable.Score(IsLeft);
        Text.Content = (++_score).ToString(CultureInfo.InvariantCulture);
    }
}
