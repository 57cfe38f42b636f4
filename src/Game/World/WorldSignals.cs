namespace Pelmora.World;

/// <summary>What happens in the world.</summary>
public static class WorldSignals
{
    extension(SignalType)
    {
        /// <summary>The name of the scene.</summary>
        public static SignalType<string> WorldLoadedScene => new();

        /// <summary>The name of the scene.</summary>
        public static SignalType<string> WorldUnloadScene => new();

        /// <summary>What was played with, such as "Asteroid", and for how long.</summary>
        public static SignalType<string, float> WorldInteraction => new();

        /// <summary>The thing, and where it met the water.</summary>
        public static SignalType<Node, Vector3> ObjectPlacedInWater => new();

        public static SignalType<Node> ChestSelect => new();
    }
}
