namespace Pelmora.Engagement.Ratings;

/// <summary>A row of stars that leads straight to the store.</summary>
public sealed class RateApp_Ctrl : RatingPrompt
{
    /// <summary>From the last to the first: a touch colours the star and all that come after it here.</summary>
    public required IReadOnlyList<Image> StarImages { get; set; }
    public Color UntappedColor { get; set; } = Color.White;
    public Color TappedColor { get; set; } = Color.White;

    public void OnRateApp(int star)
    {
        ColorFrom(star);
        RateInStore("rate_prompt");
        Close();
    }

    protected override void OnInitialize() => ColorFrom(StarImages.Count);

    private void ColorFrom(int firstTapped)
    {
        for (var i = 0; i < StarImages.Count; i++)
            StarImages[i].Color = i < firstTapped ? UntappedColor : TappedColor;
    }
}
