namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>A puddle of ice cream on the pavement.</summary>
public sealed class IceCreamMess : Component
{
    public required Sprite Mess { get; set; }
}
