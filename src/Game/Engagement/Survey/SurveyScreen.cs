/*
 * Reveals the survey invitation and takes a grown-up from its button to the web page. Enter starts
 * Appear, which records the visit and then switches the pieces on in turn. HandleContinue shows
 * the gate and keeps its dialog, so that OnAgeGateComplete can remove it once the gate is passed.
 */
namespace Pelmora.Engagement.Survey;

/// <summary>Shows the invitation piece by piece, and leads through the gate to the questions.</summary>
public sealed class SurveyScreen : Component
{
    private DialogController? _ageGateDialog;

    /// <summary>Stays away when there are no questions to go to.</summary>
    public required Node Button { get; set; }
    public required Node Clipboard { get; set; }
    public required Node Logo { get; set; }
    public required Node Crayon { get; set; }
    public required Node Bubble { get; set; }

    private static string Questions => ServiceSettings.Current.Links.Survey;

    public void Enter() => Run(Appear());

    public void HandleContinue() => Managers.DialogManager.ShowAsync<DialogController>(GrownUpGate.DialogName, "Dialog", gate =>
    {
        _ageGateDialog = gate;
        ((IGrownUpGate)gate).SetCallback(OnAgeGateComplete);
    });

    public void OnAgeGateComplete(bool hasPassed)
    {
        if (!hasPassed)
            return;
        // Passing the gate raises the count straight to the maximum of 2, however few visits there
        // were.
        Managers.SaveManager.DeviceSave.SurveySeenCount = SurveyLocation.MAX_SURVEY_APPEARANCES;
        Managers.SaveManager.SaveDeviceData();
        if (_ageGateDialog is { } gate)
            Managers.DialogManager.Remove(gate.Name);
        Managers.LocationManager.GoTo("IntroScreen");
        GrownUpGate.OpenAtOnce(Questions);
    }

    private IEnumerator<Step> Appear()
    {
        // Saved before the first wait, so a visit that is cut short still counts.
        var device = Managers.SaveManager.DeviceSave;
        device.SurveySeenCount++;
        device.SurveyLastSeenTimestamp = Managers.TimeManager.UtcNow.Ticks;
        Managers.SaveManager.SaveDeviceData();

        Node[] pieces = [Crayon, Bubble, Button, Clipboard, Logo];
        foreach (var piece in pieces)
            piece.IsSwitchedOn = false;
        yield return Step.Seconds(0.45f);
        foreach (var piece in pieces)
        {
            // Without an address the button stays off but keeps its turn. Pieces follow at 0.45,
            // 0.50, 0.55, 0.60 and 0.65 seconds.
            piece.IsSwitchedOn = piece != Button || Questions.Length > 0;
            yield return Step.Seconds(0.05f);
        }
    }
}
