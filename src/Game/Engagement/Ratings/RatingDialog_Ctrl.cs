using Pelmora.Engine.Texts;

namespace Pelmora.Engagement.Ratings;

/// <summary>Asks for stars before the store does. Whoever gives few is shown the way to the form for letters instead.</summary>
public sealed class RatingDialog_Ctrl : RatingPrompt, IRatingFilter
{
    private const int LeastForStore = 4;
    private static readonly Color Chosen = Color.Hex("ED0E67");

    private IParentPage? _parentCtrl;
    private int _given;

    public required Text TapText { get; set; }
    public required Text LowRatingText { get; set; }
    public required IReadOnlyList<Image> Stars { get; set; }

    /// <summary>The part of the page that has shown this; none when the page did so itself.</summary>
    public DialogModule? Module { get; private set; }

    public void SetRatingModule(IParentPage? page, DialogModule? module) => (_parentCtrl, Module) = (page, module);

    /// <summary>Colours this many of the stars, from the first on; with 0 those that were given.</summary>
    public void HighlightStars(int count)
    {
        count = count > 0 ? count : _given;
        for (var i = 0; i < Stars.Count; i++)
            Stars[i].Color = i < count ? Chosen : Color.White;
    }

    public void Rate(int rating)
    {
        if (rating < LeastForStore)
        {
            _parentCtrl?.SelectTopic("Contact");
            ShowLowRatingObject();
            _given = rating;
            HighlightStars(rating);
            return;
        }

        Close();
        RateInStore("parent_portal");
    }

    public void ShowLowRatingObject() => (TapText.Node.IsSwitchedOn, LowRatingText.Node.IsSwitchedOn) = (false, true);

    protected override void OnInitialize() => Run(Prepare());

    private IEnumerator<Step> Prepare()
    {
        yield return Step.NextFrame;
        (TapText.Node.IsSwitchedOn, LowRatingText.Node.IsSwitchedOn) = (true, false);
        TapText.EnableUnderlay(0, -1, 0.25f);
    }
}
