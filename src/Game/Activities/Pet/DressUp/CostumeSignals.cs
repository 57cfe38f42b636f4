namespace Pelmora.Activities.Pet.DressUp;

/// <summary>What the child does with a thing in the row of the dress-up room.</summary>
public static class CostumeSignals
{
    extension(SignalType)
    {
        public static SignalType<CostumeModule> CostumeSelect => new();
        public static SignalType<CostumeModule> CostumeDragStart => new();

        /// <summary>With the place on the screen where it was let go.</summary>
        public static SignalType<Vector2, CostumeModule> CostumeDrop => new();
    }
}
