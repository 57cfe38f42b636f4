namespace Pelmora.Activities.Lab.Crafting;

/// <summary>What the child does with the trays of the workshop.</summary>
public static class CraftingSignals
{
    extension(SignalType)
    {
        public static SignalType<CraftablePartModule> CraftablePartSelect => new();

        /// <summary>With the place on the screen where it was let go.</summary>
        public static SignalType<Vector2, CraftablePartModule> CraftablePartDrop => new();

        public static SignalType<Color> CraftableColorSelect => new();

        /// <inheritdoc cref="CraftablePartDrop"/>
        public static SignalType<Color, Vector2> CraftableColorDrop => new();
    }
}
