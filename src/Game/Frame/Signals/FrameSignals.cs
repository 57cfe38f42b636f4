namespace Pelmora.Frame.Signals;

/// <summary>What happens to the game as a whole.</summary>
public static class FrameSignals
{
    extension(SignalType)
    {
        public static SignalType CoreInitializeComplete => new();
        public static SignalType<bool> DialogManagerInitialized => new();
        public static SignalType<LocationController> LocationInitialized => new();
        public static SignalType<LocationController> LocationLeaving => new();
        public static SignalType SessionTimeUp => new();
        public static SignalType FiveFingerTouch => new();

        /// <summary>The location that was left, and the destination.</summary>
        public static SignalType<string, string> LocationEnterFinishing => new();

        /// <summary>A press that no finger made: its place on the screen, and the number of its finger.</summary>
        public static SignalType<Vector3, int> Touch => new();

        /// <summary>The seconds without a touch.</summary>
        public static SignalType<float> GameInactvity => new();

        /// <summary>The destination, and whether the child comes from the world.</summary>
        public static SignalType<string, bool> ActivityLaunched => new();

        /// <summary>The activity, such as "PetFeed".</summary>
        public static SignalType<string> ActivityComplete => new();

        /// <summary>The activity, and the id of what was played in it.</summary>
        public static SignalType<string, string> SpecificActivityComplete => new();

        public static SignalType<bool> MiniGameRoundFinished => new();
        public static SignalType<GameSection> MiniGameFinished => new();

        /// <summary>The amount of dust.</summary>
        public static SignalType<float> CreativityAwarded => new();
    }
}
