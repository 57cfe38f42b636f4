namespace Pelmora.Guidance;

/// <summary>Lets a thing in the world introduce itself, once, when a child who has had its first hour stops before it.</summary>
public sealed class ObjectTutorial : Component
{
    private const float SecondsBetweenLooks = 3;
    private const float StandingSpeed = 0.01f;

    [NamesEntry<TutorialData>(nameof(TutorialData.Tutorials))] public required string TutorialId { get; set; }
    public bool WaitForStationaryTrain { get; set; }

    public static bool IsTrainMoving =>
        WorldEnvironment.S_World_Environment?.TrainController is { IsDragging: true } or { Speed: > StandingSpeed };
    public bool InViewFrustum => WorldEnvironment.S_Env_Camera is { } camera && TutorialManager.IsWellInView(Node, camera);

    /// <summary>A pet or the train stands before it, and would take the touch that the hand shows.</summary>
    private bool IsHidden
    {
        get
        {
            if (WorldEnvironment.S_Env_Camera is not { } camera)
                return false;
            var view = camera.ScreenRay(camera.WorldToScreen(Node.Position).AsVector2());
            var distance = Vector3.Distance(camera.Node.Position, Node.Position);
            var nearest =
                PhysicsWorld.Current.Ray(view, distance, MapLayers.Objects | MapLayers.Touchables)?.Collider.Node;
            return nearest?.FindInParents<EnvObject>() is { IsPet: true }
                || nearest?.FindInParents<RollingStock>() is { } train && train != Node.FindInParents<RollingStock>();
        }
    }

    /// <summary>A quest or a chest has its own hand there, and a second one would lead away from it.</summary>
    private static bool IsOtherHandInView => WorldEnvironment.S_World_Environment is { ShownPlace: { } place, EnvCam: var camera }
        && camera.Sees(new(place, Vector3.Zero));

    protected override void OnStart() => Run(IntroduceItself());

    private IEnumerator<Step> IntroduceItself()
    {
        yield return Step.Until(() => WorldEnvironment.S_World_Environment is { Initialized: true });
        if (!TutorialManager.ForcedTutorialComplete)
            yield break;

        while (!TutorialManager.HasSeen(TutorialId))
        {
            if (IsGoodMoment())
                yield return Step.Through(Introduce());
            yield return Step.Seconds(SecondsBetweenLooks);
        }
    }

    private IEnumerator<Step> Introduce()
    {
        using var others = WorldEnvironment.S_World_Environment?.HideHints();
        var tutorial = Managers.TutorialManager.ShowTutorial(TutorialId);
        // It stands until the child taps. What the child has earned does not wait for that, and the thing introduces itself
        // another time.
        yield return Step.Until(() => tutorial is not { Running: true } || Attention.IsAwaited);
        Managers.TutorialManager.Stop(tutorial);
    }

    // Behind the curtain or on a flight the child would miss it, and what it searches for comes first. What is being said is
    // heard to its end.
    private bool IsGoodMoment() =>
        InViewFrustum && Attention.IsFree && !Attention.IsOpening && Managers.LocationManager.IsReady
        && !Managers.SoundManager.IsSpeaking && !IsHidden && !IsOtherHandInView
        && WorldEnvironment.S_World_Environment is { IsCameraMoving: false, AreHintsHidden: false }
        && !(WaitForStationaryTrain && IsTrainMoving);
}
