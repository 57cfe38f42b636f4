namespace Pelmora.World.Maps;

/// <summary>What happens to the things of a map.</summary>
public static class MapSignals
{
    extension(SignalType)
    {
        public static SignalType<EnvObject> EnvObjectDragBegan => new();
        public static SignalType<EnvObject> EnvObjectDragEnded => new();

        /// <summary>Something that was let go of has landed.</summary>
        public static SignalType<EnvObject> EnvObjectDrop => new();
    }
}
