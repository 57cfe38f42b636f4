namespace Pelmora.Activities.Arcade.RainbowRush.Track;

/// <summary>What of all that can lie on a section does lie there.</summary>
public sealed record RainbowRushSlideSectionRules
{
    public bool UseFan { get; set; }
    public bool UseWall { get; set; }
    public bool UseMouseHole { get; set; }
    public bool UseCollectables { get; set; } = true;
    public bool UsePaint { get; set; }
    public bool UseSprayer { get; set; }
    public bool UseCrescent { get; set; }
    public bool UseYinYang { get; set; }
    public bool UseMarker { get; set; }

    /// <summary>Crayons of other colours lie there, too.</summary>
    public bool AllowWrongColors { get; set; } = true;
    public int Difficulty { get; set; }
}
