namespace Pelmora.Creations.Gallery;

/// <summary>Makes the paper dark for as long as it is switched on, so that glowing paint shines on it.</summary>
public sealed class NightPaper : Component
{
    private Color _day;

    public required Graphic Paper { get; set; }
    public Color Night { get; set; } = Color.Hex("2C2058");

    protected override void OnEnabled() => (_day, Paper.Color) = (Paper.Color, Night);
    protected override void OnDisabled() => Paper.Color = _day;
}
