namespace Pelmora.Navigation.QuickMenu;

/// <summary>One tab of the menu, with all that it leads to.</summary>
public sealed class QuickNavMenuData
{
    public GameSection GameSection { get; set; }
    public Picture? TabBackground { get; set; }
    public Picture? TabIcon { get; set; }

    /// <summary>What the panel wears while the tab is chosen, from its lower edge up.</summary>
    public Gradient PanelColors { get; set; } = Gradient.White;

    /// <summary>Something new of these kinds puts a badge on the tab.</summary>
    public IReadOnlyList<InvType> ContentTypes { get; set; } = [];
    public IReadOnlyList<QuickNavButtonData> Stations { get; set; } = [];
    public SoundId TabSound { get; set; }
}

/// <summary>One button of a tab.</summary>
public sealed class QuickNavButtonData
{
    public PetActivityType ActivityType { get; set; }

    /// <summary>The place where the activity stands; the icon lies on it.</summary>
    public Picture? StationSprite { get; set; }
    public Picture? ButtonIcon { get; set; }
    public Color ButtonColor { get; set; } = Color.White;

    /// <summary>Something new of these kinds puts a badge on the button.</summary>
    public IReadOnlyList<InvType> ContentType { get; set; } = [];

    /// <summary>What the activity starts with.</summary>
    public string ActivityDestinationData { get; set; } = "";

    /// <summary>It is listed from this day on.</summary>
    public Date? ReleaseDate { get; set; }

    public bool IsListed =>
        ReleaseDate is not { IsCurrent: false }
        && (ActivityType != PetActivityType.GardeningAR || Managers.ARManager.IsARAvailable);
}
