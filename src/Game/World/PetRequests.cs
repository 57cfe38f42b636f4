/*
 * Hangs wish bubbles on the pets of a habitat and takes them away again when they are tapped, run
 * out of time or lose their pet. LoadRequests comes first: once the bubble template is there, it
 * lists the activities and starts a loop that looks for a free place at each interval. The loop
 * goes through DoNewRequest to StartRequest, which other code may also call directly. Tap, timer
 * and loop all finish a wish through EndRequest, which undoes what StartRequest set up.
 * TerminateRequests stops the loop and the timers and unloads the template.
 */
namespace Pelmora.World;

/// <summary>Now and then a pet wishes for an activity, and a tap on its bubble takes it there.</summary>
public sealed class PetRequests(Habitat_Environment habitat)
{
    private const string RequestBubbleName = "RequestBubble";
    private const int PetsForEachRequest = 4;
    /// <summary>
    /// Init gets it divided by the scale of the pets: 1.5 at scale 1, but 0.75 at scale 2.
    /// </summary>
    private const float BubbleScale = 1.5f;
    private const float SecondsUntilBubbleIsGone = 1;

    /// <summary>These lead back to the world, so a child that is elsewhere would not come back to its map.</summary>
    private static readonly PetActivityType[] WishesOfTheWorld =
        [PetActivityType.PetDash, PetActivityType.SimonDance, PetActivityType.RainbowRush];

    private readonly List<ActivityRequestInfo> _requests = [];
    private readonly List<PetActivityType> _potentialActivities = [];
    /// <summary>
    /// Holds the activities that are left out of the random draw too, so StartRequest can still be
    /// asked for them by name.
    /// </summary>
    private readonly Dictionary<PetActivityType, string> _activityMap = [];

    /// <summary>The pets that have not had their turn yet; the last one is next.</summary>
    private readonly List<Character> _shuffledCharacters = [];
    private Template? _requestBubblePrefab;
    private FrameTask? _requestUpdateCoroutine;
    private Character? _lastSelectedPet;

    /// <summary>
    /// This is the live list, not a copy, so walking it while a wish starts or ends throws.
    /// </summary>
    public IReadOnlyList<ActivityRequestInfo> Requests => _requests;

    /// <summary>
    /// Whole division, but at least 1 before the habitat's own maximum cuts it: 3 pets may have 1
    /// wish, 9 pets 2.
    /// </summary>
    private int RequestLimit => Math.Min(habitat.MaxRequests, Math.Max(1, habitat.Characters.Count / PetsForEachRequest));

    private static Chance Chance => App.Current.Get<Chance>();

    /// <summary>Does nothing unless the items of the kind <see cref="InvType.PetActivity"/> are loaded.</summary>
    public void StartRequest(Character pet, PetActivityType activity)
    {
        // Spawning comes last, so that a missing item or body leaves no stray bubble on the pet.
        if (!_activityMap.TryGetValue(activity, out var id)
            || Managers.Inventory.GetItem<PetActivityItem>(InvType.PetActivity, id) is not { } item
            || pet.Find<PetBase>() is not { } body
                || _requestBubblePrefab?.Spawn(pet.Node).Find<IRequestBubble>() is not { } bubble)
            return;

        bubble.SmoothFactor = 0.5f;
        // It keeps its size where pets are larger, or it would hide the signs behind it.
        bubble.Init(body.GetSocketTransform(PetSocket.HAT), BubbleScale / habitat.PetScale);
        bubble.SetIcon(item.Icon, item.Color, BubbleScale);
        bubble.SetTouchable(true);
        bubble.TouchCallback = OnRequestTouched;
        bubble.ShowBubble();

        // The timer needs the finished request, and the request needs the timer, so that an early
        // end can stop it.
        var request = new ActivityRequestInfo(pet, bubble, item.PetActivityType);
        request.EndCoroutine = habitat.Run(
            WaitAndEndRequest(request, Chance.Range(habitat.RequestDurationRange.X, habitat.RequestDurationRange.Y)));
        Signal.Send(SignalType.TriggerReaction, new ReactInfo
        {
            Source = habitat.EnvCam.Node,
            Target = pet,
            FaceSource = true,
            Range = 100,
            ReactAnimOverride = AnimNames.PET_PickMe,
            WaitOverride = 2.33f,
        });
        if (pet.DragEnvObject is PetDrag drag)
        {
            habitat.Listen(drag.OnSelect, OnSelectOrDragPet);
            habitat.Listen(drag.OnDrag, OnSelectOrDragPet);
        }

        _requests.Add(request);
    }

    public IEnumerator<Step> LoadRequests() =>
        Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(RequestBubbleName, sticky: false, template =>
    {
        // Stored before the loop starts, because StartRequest gives up without it.
        _requestBubblePrefab = template;
        InitializeRequests();
    });

    public void TerminateRequests()
    {
        _requestUpdateCoroutine?.Stop();
        foreach (var request in _requests)
            request.EndCoroutine?.Stop();
        // Unloads only what has really come; the null afterwards makes any later StartRequest do
        // nothing.
        if (_requestBubblePrefab != null)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Template>(RequestBubbleName);
        _requestBubblePrefab = null;
    }

    private void InitializeRequests()
    {
        foreach (var activity in Managers.DataHub.GetData<PetActivitiesData>()?.Activities ?? [])
        {
            // The first entry of a type wins. Repeated entries, or a second load, add nothing, so
            // each type keeps one equal share in the draw.
            if (_activityMap.TryAdd(activity.PetActivityType, activity.Id)
                && (habitat is WorldEnvironment || !WishesOfTheWorld.Contains(activity.PetActivityType)))
                _potentialActivities.Add(activity.PetActivityType);
        }

        _requestUpdateCoroutine = habitat.Run(RequestUpdate());
    }

    /// <summary>
    /// Waits before the first wish and adds at most one in each round. FindAll returns a list of
    /// its own, so EndRequest may remove from _requests meanwhile.
    /// </summary>
    private IEnumerator<Step> RequestUpdate()
    {
        while (true)
        {
            yield return Step.Seconds(habitat.RequestUpdateInterval);
            // The wish of a pet that has left would keep another from asking.
            _requests.FindAll(request => request.Character.IsDestroyed).ForEach(EndRequest);
            if (_requests.Count < RequestLimit)
                DoNewRequest();
        }
    }

    private void DoNewRequest()
    {
        if (Managers.TutorialManager.TutorialRunning)
            return;

        // Refills only when all have had their turn, without those that still wish; a pet that
        // arrives in between waits for the next refill.
        if (_shuffledCharacters.Count == 0)
        {
            _shuffledCharacters.AddRange(habitat.Characters.Except(_requests.Select(request => request.Character)));
            Chance.Shuffle(_shuffledCharacters);
        }

        if (_shuffledCharacters is not [.., var pet])
            return;

        // The turn is used up even if no wish follows, as with a companion pet that draws Dress.
        _shuffledCharacters.RemoveAt(_shuffledCharacters.Count - 1);
        if (pet.IsDestroyed)
            return;

        var activity = _potentialActivities.Count > 0 ? Chance.Pick(_potentialActivities) : PetActivityType.None;
        if (activity != PetActivityType.Dress || !PetBuilder.IsCompanionPet(pet.Id))
            StartRequest(pet, activity);
    }

    private IEnumerator<Step> WaitAndEndRequest(ActivityRequestInfo request, float seconds)
    {
        yield return Step.Seconds(seconds);
        EndRequest(request);
    }

    private void EndRequest(ActivityRequestInfo request)
    {
        // The bubble was spawned on the pet's node and may have gone with it.
        if (request.Bubble.Node.Exists())
        {
            request.Bubble.HideBubble();
            habitat.Tween.Wait(SecondsUntilBubbleIsGone, request.Bubble.Node.Destroy);
        }

        // When the timer itself got here, it stops its own task, which has nothing left to do.
        request.EndCoroutine?.Stop();
        if (request.Character.DragEnvObject is PetDrag drag)
        {
            habitat.StopListening(drag.OnSelect, OnSelectOrDragPet);
            habitat.StopListening(drag.OnDrag, OnSelectOrDragPet);
        }

        _requests.Remove(request);
    }

    private void OnRequestTouched(IRequestBubble bubble)
    {
        // A bubble that is still hiding has left the list, so a second tap finds nothing.
        if (Attention.IsTaken || _requests.Find(request => request.Bubble == bubble) is not { } granted)
            return;

        habitat.LaunchActivity(granted.ActivityType, granted.Character);
        EndRequest(granted);
    }

    private void OnSelectOrDragPet(Character pet)
    {
        // Selecting and then dragging the same pet both lead here, but sound only once.
        if (pet == _lastSelectedPet)
            return;

        _lastSelectedPet = pet;
        Managers.SoundManager.PlaySound("PetHabitat_Request");
    }
}
