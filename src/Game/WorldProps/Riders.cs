namespace Pelmora.WorldProps;

/// <summary>What toys want to know of whoever they hold, be it a pet or a thing.</summary>
public static class Riders
{
    extension(IConstrainable rider)
    {
        /// <summary>None for a thing.</summary>
        public Character? Pet => rider as Character;

        /// <summary>What the child carries it by; none when it is gone.</summary>
        public EnvObject? Draggable =>
            (rider as EnvObject ?? rider.Pet?.DragEnvObject) is { IsDestroyed: false } draggable ? draggable : null;

        /// <summary>Things have no poses, and stay as they are.</summary>
        public void Pose(string state)
        {
            if (rider.Pet is { IsDestroyed: false } pet)
                pet.AnimationController.GoToState(state);
        }

        public void ShowShadow(bool isShown)
        {
            if (rider.Draggable?.ShadowManager is { IsDestroyed: false } shadow)
                shadow.Node.IsSwitchedOn = shadow.Sprite.Node.IsSwitchedOn = isShown;
        }

        /// <summary>
        /// Its holder goes with the district. What has no saved place to go back to is taken again at the next visit.
        /// </summary>
        public void LeaveBehind()
        {
            if (rider.Draggable == null)
                return;
            rider.ReleaseConstrained(reset: true, enableBehavior: true);
            rider.CurrentlyConstrainable = true;
        }

        /// <summary>Flies off its ride, and lands like anything that the child has thrown.</summary>
        public void Throw(Vector3 velocity)
        {
            rider.ReleaseConstrained(reset: false, enableBehavior: false);
            if (rider.Draggable is not { } draggable)
                return;
            draggable.DragVelocity = velocity;
            EnvironmentMap.Current?.ForceDropObject(draggable);
        }
    }
}
