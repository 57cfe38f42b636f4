namespace Pelmora.Activities.Pet.Feed;

/// <summary>
/// Lets that breathe which the newest treat needs next. Which treat and which flavour are right, the child finds out itself.
/// </summary>
public sealed class FeedInvitations : Component
{
    public required PetFeedLocation Location { get; set; }
    public required List<Node> TreatButtons { get; set; }
    public required Node Plate { get; set; }
    public required Node SprayButton { get; set; }

    protected override void Update()
    {
        var treat = Location.NewestTreat;
        var isPlain = treat is { FlavorId: "" };
        var isOnPlate = treat != null && Location.FlavorTargetArea.ContainsTreat(treat);
        foreach (var button in TreatButtons)
            button.Breathe(treat == null && !Location.IsBiting, 0.07f);
        Plate.Breathe(isPlain && !isOnPlate, 0.18f);
        SprayButton.Breathe(isPlain && isOnPlate, 0.12f);
    }
}
