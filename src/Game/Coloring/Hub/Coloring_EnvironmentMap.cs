/*
 * Keeps clouds drifting through the room and greets the child on entry. Initialize places four
 * clouds along the way, then a timer adds one at the right end and sets itself again; each
 * ColoringCloud moves and destroys itself. The delayed welcome is held in a field so that Enter
 * and Terminate can cancel it.
 */
namespace Pelmora.Coloring.Hub;

/// <summary>The colouring room, over whose wall clouds drift.</summary>
public sealed class Coloring_EnvironmentMap : StudioEnvironment
{
    private const float CloudsBegin = 20;
    private const float CloudsEnd = -20;
    private const float CloudSpeed = -0.6f;
    private static readonly SoundId Welcome = "Coloring_OnLoad";

    private bool _upperDecker;
    private FrameTask? _delaySound;

    public Template? Cloud { get; set; }

    /// <summary>The parent of the clouds.</summary>
    public Node? Background { get; set; }

    public override IEnumerator<Step> Initialize()
    {
        yield return Step.Through(base.Initialize());
        StartCloudSpawn();
    }

    public override void Enter(Action? endAction)
    {
        ScatterPets();
        StopDelaySound();
        if (Managers.GetManager<DeepLinkManager>() is not { OpeningDeepLink: true })
            _delaySound = this.DelayPlaySound(1.5f, Welcome, isPolite: true);
        base.Enter(endAction);
    }

    public override void Terminate()
    {
        // The first call cancels a welcome that still waits, the second ends one that already
        // sounds.
        StopDelaySound();
        Managers.SoundManager.StopSounds(Welcome);
        base.Terminate();
    }

    public void StopDelaySound() => this.StopCoroutineNull(ref _delaySound);

    private void StartCloudSpawn()
    {
        foreach (var x in new[] { -10, 0, 10, CloudsBegin })
            SpawnCloud(x, CloudsEnd, reset: false);
        ResetCloudSpawn();
    }

    private void SpawnCloud(float xPos, float targetPos, bool reset)
    {
        // Returning here or below skips ResetCloudSpawn, so a timed cloud that ends this way is
        // followed by no other.
        if (Cloud == null || Background == null)
            return;
        var node = Cloud.Spawn(Background);
        node.LocalPosition = new(xPos, _upperDecker ? 3.5f : 1.5f, 0);
        node.LocalScale = new(Chance.Range(2.5f, 4f), Chance.Range(0.75f, 1.5f), 1);
        _upperDecker = !_upperDecker;
        if (node.Find<ColoringCloud>() is not { } cloud)
        {
            node.Destroy();
            return;
        }

        // From 20 to -20 this is -40, about 67 seconds at -0.6; the cloud that starts at -10 has
        // only -10 to go.
        cloud.Initialize(targetPos - xPos, CloudSpeed);
        if (reset)
            ResetCloudSpawn();
    }

    private void ResetCloudSpawn() =>
        Tween.Wait(16, () => SpawnCloud(CloudsBegin, CloudsEnd, reset: true), "CloudSpawner");
}
