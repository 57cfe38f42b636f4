using Pelmora.Activities;
using Pelmora.Engine.Animation;
using Pelmora.Guidance;

namespace Pelmora.GardenAr.CameraView;

/// <summary>
/// Shows to a child who has never looked around that the room can be turned: a hand pulls at it, and the room goes along and
/// back.
/// </summary>
public sealed class LookAroundHint : Component
{
    [NamesDialog] private const string HandDialog = "OnboardingGesturePlayer";
    private const string LookAround = "LookAround";
    private const float LearntDegrees = 30;
    private const int TimesShown = 2;
    private const float KeptPerSecond = 0.01f;

    /// <summary>In shares of the screen's height.</summary>
    private const float Pull = 0.25f;

    /// <summary>
    /// Over the free floor beside the buttons, seen from the middle of the lower edge: on a thing it would seem to ask for that.
    /// </summary>
    private static readonly Vector2 Place = new(-0.42f, 0.24f);

    private readonly TweenGroup _wait;
    private float _turnedDegrees;
    private float _shownDegrees;
    private int _timesLeft = TimesShown;
    private bool _isShown;

    public LookAroundHint() => _wait = new(this, Hints.Tag);

    public required RoomView View { get; set; }
    public required ARInputController InputController { get; set; }
    public required ARGardeningController Garden { get; set; }

    /// <summary>Seconds after a plant was put down. Before, the empty room asks for a plant, and for nothing else.</summary>
    public float DelaySeconds { get; set; } = 12;

    protected override void OnStart()
    {
        Listen(Garden.OnPlacedCallback, _ =>
        {
            _wait.Kill();
            // There is enough to do without it, so nobody is told twice.
            if (_timesLeft == TimesShown)
                _wait.Wait(DelaySeconds, Show);
        });
        Listen(View.OnTurnedCallback, Learn);
    }

    protected override void Update()
    {
        if (InputController.IsInputStart && _isShown)
            End();
        if (!_isShown)
        {
            TurnBack();
            return;
        }

        var degrees = DegreesOfHand();
        View.Turn(new(degrees - _shownDegrees, 0));
        _shownDegrees = degrees;
    }

    /// <summary>
    /// A hand that was cut short leaves the room turned. It must not move on its own under a finger, so it comes back afterwards.
    /// </summary>
    private void TurnBack()
    {
        if (_shownDegrees == 0 || OnboardingManager.IsChildBusy)
            return;
        var left = MathF.Abs(_shownDegrees) < 0.1f ? 0 : _shownDegrees * MathF.Pow(KeptPerSecond, Clock.DeltaSeconds);
        View.Turn(new(left - _shownDegrees, 0));
        _shownDegrees = left;
    }

    /// <summary>The room follows the hand as it would follow a finger.</summary>
    private float DegreesOfHand()
    {
        if (Managers.DialogManager.GetActiveDialog<OnboardingGesturePlayer_Ctrl>(HandDialog) is not
            { IsPlaying: true, Prompts: [{ Positions: [var start, var end, ..] }] } hand)
            return 0;
        return (start.X - Math.Clamp(hand.Node.LocalPosition.X, end.X, start.X)) * View.DegreesPerHeight / Screen.Height;
    }

    private void Learn(float degrees)
    {
        _turnedDegrees += degrees;
        // Now it looks where the child wants.
        if (!_isShown)
            _shownDegrees = 0;
        if (_turnedDegrees < LearntDegrees || !Managers.OnboardingManager.CheckStep(LookAround))
            return;
        _wait.Kill();
        Managers.OnboardingManager.CompleteStep(LookAround);
    }

    private void Show()
    {
        // A table that is empty again asks for a plant.
        if (Garden.Plants.Count == 0 || !Managers.OnboardingManager.CheckStep(LookAround))
            return;
        (_isShown, _shownDegrees) = (true, 0);
        this.PlayOwnSound("AR_Look_Around");
        var perHeight = (float)Screen.Height / App.Current.Get<Screen>().Width;
        var pull = new Vector3(Pull / 2 * perHeight, 0, 0);
        var place = new Vector3(0.5f + Place.X * perHeight, Place.Y, 2);
        Vector3[] way = [place + pull, place - pull, place + pull];
        Managers.OnboardingManager.Play(View.Camera, new OnboardingGesturePrompt(
            OnboardingGesture.DRAG, [.. way.Select(View.Camera.ViewportToWorld)], 3, 0.5f, CountRound));
    }

    private void CountRound()
    {
        _timesLeft--;
        if (_timesLeft == 0)
            End();
    }

    private void End()
    {
        (_isShown, _timesLeft) = (false, 0);
        Managers.OnboardingManager.Stop();
    }
}
