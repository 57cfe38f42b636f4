using Pelmora.Engine.Platform;

namespace Pelmora.Activities;

/// <summary>
/// The base of every activity. It loads and gives back what the activity names, keeps its time, and takes its dialogs and hints
/// away at the end. All else is only offered: when to pay, what to signal and when to leave is up to each activity.
/// </summary>
public abstract class ActivityLocation : LocationController
{
    [NamesText] private const string FailureText = "activity-failed";
    [NamesText] private const string UnfinishedTitle = "unfinished";
    [NamesText] private const string UnfinishedQuestion = "unfinished-question";

    // Of the picture of what would be lost.
    private const float PhotoAspect = 4f / 3;
    private const int PhotoHeight = 480;

    private readonly List<string> _dialogs = [];

    /// <summary>For what is finished, but still being celebrated, and for time that was well spent.</summary>
    private readonly Queue<(CreativityRewardSize Size, float Share)> _owedDust = [];

    private bool _isSummedUp;

    /// <summary>Somebody has closed the window, and is asked whether what the child makes may be lost.</summary>
    private bool _isBeingClosed;

    /// <summary>All who want to know whether the child leaves.</summary>
    private Action<bool>? _askers;

    protected ActivityLocation() => Hints = new(this);

    /// <summary>Keeps the time from entering to leaving, when the scene says what kind of play this is.</summary>
    public ActivityAnalytics ActivityAnalytics { get; set; } = new();

    /// <summary>A development build gives all hints, also those that the child has seen.</summary>
    public bool EditorTestOnboarding { get; set; }

    public override bool ShowBars => false;
    public override string Parent => "World";

    /// <summary>The child is on its way out, whoever has asked for it.</summary>
    public bool IsLeaving { get; private set; }

    /// <summary>Sees what the child makes, for the picture of it in questions.</summary>
    protected virtual Camera? WorkCamera => SceneCamera;

    /// <summary>Where on the screen that lies, in shares from the lower left.</summary>
    protected virtual Rect Work => new(0, 0, 1, 1);

    /// <summary>
    /// The child has begun something that is only kept when it is finished. Whatever leads it away asks before that is thrown
    /// away, and so does closing the window.
    /// </summary>
    protected virtual bool WouldLoseWork => false;

    public Hints Hints { get; }

    /// <summary>The child has finished something for which it was not paid yet.</summary>
    protected bool OwesDust => _owedDust.Count > 0;

    /// <summary>The pet that the child has brought along; empty without one.</summary>
    protected string PetId => LocationStateInfo.Get(DestinationKey.PetId);

    /// <summary>Says one line after the other to the child.</summary>
    public void Say(params SoundId[] lines) => Managers.SoundManager.PlaySoundSequence(lines);

    public override bool GoBackOverride()
    {
        if (base.GoBackOverride())
            return true;
        if (IsLeaving || !WouldLoseWork)
            return false;
        AskToLeave(wantsToLeave =>
        {
            if (wantsToLeave)
                LeaveBack();
        });
        return true;
    }

    public override void AskToLeave(Action<bool> answer)
    {
        if (IsLeaving || !WouldLoseWork)
        {
            answer(true);
            return;
        }

        _askers += answer;
        var texts = Managers.LocalizationManager;
        ShowDialog<ConfirmMessage_Ctrl>("UnfinishedDialog", canvas: "Dialog", setUp: question =>
        {
            if (question.Picture is { } picture)
                Photograph(picture);
            question.SetUp(texts.GetText(UnfinishedTitle), texts.GetText(UnfinishedQuestion), Answer, "Unfinished_Question");
        });

        void Answer(bool wantsToLeave)
        {
            var askers = _askers;
            _askers = null;
            askers?.Invoke(wantsToLeave);
        }
    }

    /// <summary>An override ends with this one.</summary>
    public override void Terminate()
    {
        foreach (var name in _dialogs.Where(name => Managers.DialogManager.GetDialog(name) is { IsExiting: false }))
            Managers.DialogManager.Remove(name);
        base.Terminate();
    }

    /// <summary>An override goes through <see cref="LocationController.LoadContent"/> where it suits it.</summary>
    protected override IEnumerator<Step> InitializeAsync() => LoadContent();

    /// <summary>
    /// What a visit is worth when it ends: an override tells quests and events what was played, and owes the child its dust. This
    /// happens once, when the child leaves or the window is closed, whichever comes first.
    /// </summary>
    protected virtual void SumUp() { }

    /// <summary>Sums up at once, for an activity that rewards the child before it leaves.</summary>
    protected void EndVisit()
    {
        if (_isSummedUp)
            return;
        _isSummedUp = true;
        SumUp();
    }

    /// <summary>Shows a dialog that goes with the activity at the latest, behind the loading screen.</summary>
    /// <inheritdoc cref="DialogManager.ShowAsync{T}"/>
    public FrameTask ShowDialog<T>(
        [NamesDialog] string name, Action<T>? setUp = null, DialogTransitionDelegate? entered = null, Action<T?>? loaded = null,
        string canvas = "Standard") where T : DialogController
    {
        if (!_dialogs.Contains(name))
            _dialogs.Add(name);
        return Managers.DialogManager.ShowAsync(name, canvas, setUp, entered, loaded);
    }

    /// <inheritdoc cref="ShowDialog{T}"/>
    public FrameTask ShowDialog([NamesDialog] string name, DialogTransitionDelegate? entered = null,
        string canvas = "Standard") =>
        ShowDialog<DialogController>(name, entered: entered, canvas: canvas);

    /// <summary>
    /// Shows the dialog without which nothing can be played. If it does not come, the child is told and goes back.
    /// </summary>
    protected FrameTask ShowGameDialog<T>([NamesDialog] string name, Action<T> loaded) where T : DialogController =>
        ShowDialog<T>(name, loaded: dialog =>
        {
            if (dialog != null)
                loaded(dialog);
            else if (!IsLeaving)
                GenericMessage_Ctrl.Show("Sorry!", Managers.LocalizationManager.GetText(FailureText), LeaveBack);
        });

    /// <summary>
    /// Builds the pet that the child has brought along, or another of its pets. None when there is no such pet.
    /// </summary>
    protected Character? SpawnPet(Node parent, string? petId = null) =>
        Managers.PetBuilder.GetUserPet(petId ?? PetId) is { } pet
            ? Managers.PetBuilder.InstantiatePet(pet, parent)?.Find<Character>()
            : null;

    /// <inheritdoc cref="PayDust(int, CreativityFillComplete?)"/>
    public void PayDust(CreativityRewardSize size, CreativityFillComplete? then = null) =>
        PayDust(Managers.RewardManager.GetAmountForSize(size), then);

    /// <summary>Fills the reward meter.</summary>
    /// <param name="then">runs when the meter and its prizes are done, unless the activity is gone by then</param>
    public void PayDust(int amount, CreativityFillComplete? then = null) =>
        Managers.RewardManager.AddCreativityDust(amount, result =>
        {
            if (!IsDestroyed)
                this.Do(() => then?.Invoke(result));
        });

    /// <summary>
    /// The child has finished something, which is celebrated before <see cref="PayOwedDust"/>. Whoever leaves or closes the
    /// window earlier is paid on the way out.
    /// </summary>
    public void OweDust(CreativityRewardSize size) => _owedDust.Enqueue((size, 1));

    /// <summary>The time of play has earned this share of a medium reward.</summary>
    protected void OweDustForTime(float seconds, float secondsForAll) =>
        _owedDust.Enqueue((CreativityRewardSize.Medium, Math.Clamp(seconds / secondsForAll, 0, 1)));

    /// <summary>Does nothing when the child has got it already.</summary>
    /// <inheritdoc cref="PayDust(int, CreativityFillComplete?)"/>
    public void PayOwedDust(CreativityFillComplete? then = null)
    {
        if (_owedDust.TryDequeue(out var owed))
            PayDust((int)(Managers.RewardManager.GetAmountForSize(owed.Size) * owed.Share), then);
    }

    /// <summary>Goes where the way back leads. Nothing happens when the child is leaving already.</summary>
    public void LeaveBack()
    {
        if (!IsLeaving)
            Managers.LocationManager.GoBack(BeginToLeave());
    }

    /// <summary>Goes on to another location. Nothing happens when the child is leaving already.</summary>
    public void LeaveTo([NamesLocation] string location)
    {
        if (!IsLeaving)
            Managers.LocationManager.GoTo(location, BeginToLeave());
    }

    protected override void Exited(bool success = true)
    {
        if (OwesDust)
            PayOwedDust(_ => Exited(success));
        else
            base.Exited(success);
    }

    private protected override void BeforeEnter()
    {
        ActivityAnalytics.StartActivity();
        Listen(Lifecycle.Current.Questions, AskBeforeClosing);
        Listen(Lifecycle.Current.Closing, () =>
        {
            if (IsActive)
                EndVisit();
            while (OwesDust)
                PayOwedDust();
            // The managers were told first, and have saved before quests and events heard of this.
            Lifecycle.Current.StayOpenFor(Run(Managers.SaveManager.SaveAndMoveOn()));
        });
    }

    private protected override void BeforeExit()
    {
        IsLeaving = true;
        Hints.StopAll();
        ActivityAnalytics.EndActivity();
        EndVisit();
    }

    private void Photograph(TextureImage picture)
    {
        if (WorkCamera is not { } camera)
            return;
        var (work, aspect) = (Work, App.Current.Get<Screen>().Aspect);
        var height = MathF.Min(MathF.Max(work.Height, work.Width * aspect / PhotoAspect), MathF.Min(aspect / PhotoAspect, 1));
        picture.Texture = ImageCapturer.CaptureImage(camera, (int)(PhotoHeight * aspect / height), (int)(PhotoHeight / height));
        picture.Uv = Rect.Around(work.Center, new(height * PhotoAspect / aspect, height));
    }

    private bool AskBeforeClosing()
    {
        // Whoever closes the window a second time does not want to be asked.
        if (_isBeingClosed || !IsActive || IsLeaving || !WouldLoseWork)
            return false;
        _isBeingClosed = true;
        AskToLeave(wantsToLeave =>
        {
            _isBeingClosed = false;
            if (wantsToLeave)
                Lifecycle.Current.Close();
        });
        return true;
    }

    private LocationChangeCallback BeginToLeave()
    {
        IsLeaving = true;
        return _ =>
        {
            // An open dialog may have taken the wish to go back for itself.
            if (IsActive)
                IsLeaving = false;
        };
    }
}
