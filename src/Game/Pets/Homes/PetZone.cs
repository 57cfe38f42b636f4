namespace Pelmora.Pets.Homes;

public enum BadgeType
{
    Count,
    Exclamation,
    Star,
}

/// <summary>One island of the pets' map.</summary>
public sealed class PetZone : Component
{
    /// <summary>The location that it leads to.</summary>
    [NamesLocation] public required string Id { get; set; }
    public required FlatCollider Collider { get; set; }
    public BadgeAlert? Badge { get; set; }
    public SoundId TapSound { get; set; }
    public required BtnUtil ButtonAnim { get; set; }

    /// <param name="type">makes no difference: all badges look alike</param>
    public void ShowBadge(BadgeType type, string text)
    {
        Badge?.TextBox.Content = text;
        Badge?.PopIn();
    }

    protected override void OnStart() => Badge?.Node.IsSwitchedOn = false;
}
