/*
 * A press plays the sound and, 1.65 seconds later, either pans the running world's camera to the
 * place or leaves the place in a static property and goes to the World scene.
 */
namespace Pelmora.World.Overworld;

/// <summary>Takes the child to a place in the world, once.</summary>
public sealed class WorldTransitionButton : Component
{
    private bool _isTransitioning;

    /// <summary>The district in which the place is.</summary>
    [NamesAsset<SceneContent>] public string WorldLocation { get; set; } = District.MainStreet.Scene;
    public Vector3 TransitionToPosition { get; set; }
    public SoundId Sound { get; set; }

    public void OnSelect()
    {
        if (_isTransitioning)
            return;
        _isTransitioning = true;
        Managers.SoundManager.PlaySound(Sound);
        Tween.Wait(1.65f, Travel);
    }

    private void Travel()
    {
        // Judged after the wait, by what is loaded then; a running world without this district
        // loaded also takes the way below.
        if (Managers.LocationManager.SceneLoaded(WorldLocation) && WorldEnvironment.S_World_Environment is { } world)
        {
            world.PanCamera(TransitionToPosition, 2, restartZoomHold: true, remember: true);
            return;
        }

        // Set before the scene change is asked for, and static, so it needs no running world.
        WorldEnvironment.CameraLocation = TransitionToPosition;
        Managers.LocationManager.GoTo("World");
    }
}
