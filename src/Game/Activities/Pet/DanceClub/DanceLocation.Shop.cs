namespace Pelmora.Activities.Pet.DanceClub;

// How the shop looks, by night and in each season.
public sealed partial class DanceLocation
{
    /// <summary>The pictures of the seasons are this much smaller than they are shown.</summary>
    private const float SeasonalScale = 6.794405f;
    private const string WinterGiftDay = "Day3";
    private static readonly Color InTheDark = new(0.4f, 0.4f, 0.4f, 0.4f);

    /// <summary>The name of what was loaded for the season, to be given back.</summary>
    private string? _seasonalBackground;

    /// <summary>Those who look on from the dark.</summary>
    public IReadOnlyList<Drawable> CharacterParts { get; set; } = [];

    /// <summary>Show the picture of the season.</summary>
    public IReadOnlyList<Sprite> Backgrounds { get; set; } = [];

    /// <summary>Take the colour of the season.</summary>
    public IReadOnlyList<Sprite> ExtendedBackgrounds { get; set; } = [];

    /// <summary>Are put away in winter.</summary>
    public IReadOnlyList<Node> Supports { get; set; } = [];

    private IEnumerator<Step> DressShop()
    {
        foreach (var part in CharacterParts)
            part.Color = InTheDark;
        if (Managers.ThemeManager.CurrentTheme is not { DanceOffBackgroundAsset.Length: > 0 } theme)
            yield break;

        var isWinter = theme.Type == ThemeType.Winter;
        foreach (var support in Supports)
            support.IsSwitchedOn = !isWinter;
        if (isWinter && !AdventRewards.IsEarned(WinterGiftDay))
            yield break;
        yield return Step.Through(
            Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Texture>(theme.DanceOffBackgroundAsset, sticky: false,
                view => ShowSeason(theme, view)));
    }

    private void ShowSeason(ThemeItem theme, Texture? view)
    {
        if (view == null)
        {
            Log.Warning($"Could not find Sprite for Background: {theme.DanceOffBackgroundAsset}");
            return;
        }

        _seasonalBackground = theme.DanceOffBackgroundAsset;
        foreach (var background in Backgrounds)
        {
            (background.Picture, background.Size) = (Picture.Of(view), Vector2.Zero);
            background.Node.LocalScale *= SeasonalScale;
        }

        foreach (var background in ExtendedBackgrounds)
            background.Color = theme.DanceOffBackgroundColor;
    }
}
