namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>The place of one piece on the board.</summary>
public sealed class PuzzleSlot : Component
{
    public required Sprite Outline { get; set; }
    public required FlatPolygon ColliderRef { get; set; }
    public int Index { get; set; }
}
