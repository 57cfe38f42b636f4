namespace Pelmora.Activities.Pet.Feed;

/// <summary>The picture of one flavour in the window of the flavour machine.</summary>
public sealed class FlavorScreen : Component
{
    public required Sprite Background { get; set; }
    public required Sprite Icon { get; set; }
    public required Sprite Icon2 { get; set; }

    /// <summary>None while it waits outside the window.</summary>
    public PetTreatFlavorItem? Item { get; private set; }

    /// <summary>It has slid into the window.</summary>
    public bool IsCurrent { get; private set; }

    public void SetFlavor(PetTreatFlavorItem flavor)
    {
        (Item, Background.Picture) = (flavor, flavor.Background);
        (Icon.Picture, Icon.Color) = (flavor.Icon, flavor.BaseColor);
        (Icon2.Picture, Icon2.Color) = (flavor.Icon2, flavor.AccentColor);
        Node.IsSwitchedOn = true;
    }

    public void SetCurrent() => IsCurrent = true;
    public void Clear() => (Item, IsCurrent) = (null, false);
}
