namespace Pelmora.Engagement.Survey;

/// <summary>Invites grown-ups to a few questions on the web.</summary>
public sealed class SurveyLocation : LocationController
{
    public const int MAX_SURVEY_APPEARANCES = 2;

    public required SurveyScreen SurveyScreen { get; set; }

    public override bool ShowBars => false;
    public override string Parent => "TitleSplash";

    /// <summary>
    /// Whether the start leads here. Nobody is asked unasked, so grown-ups find the questions on their own page.
    /// </summary>
    public static bool ShouldShowSurvey(bool ignoreTimeRestriction) => false;

    protected override void Initialize() => InitComplete();

    protected override void Enter()
    {
        SurveyScreen.Enter();
        Entered();
    }
}
