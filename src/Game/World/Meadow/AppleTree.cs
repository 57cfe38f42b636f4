namespace Pelmora.World.Meadow;

/// <summary>Drops an apple when it is shaken, and somebody comes to eat it.</summary>
public sealed class AppleTree : Touchable
{
    private const int MostApples = 4;

    private readonly List<Node> _apples = [];

    public required Template Apple { get; set; }

    /// <summary>Where apples hang; they fall from between these places.</summary>
    public Vector3 Crown { get; set; } = new(0, 1.8f, -0.9f);
    public float CrownWidth { get; set; } = 1.2f;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        _apples.RemoveAll(apple => !apple.Exists());
        if (_apples.Count >= MostApples)
            return;
        var apple = Apple.Spawn(Node.Parent);
        apple.Position = Node.ToWorld(Crown) + new Vector3(Chance.Range(-0.5f, 0.5f) * CrownWidth, 0, 0);
        // It rolls to where pets can get it.
        apple.Get<RigidBody>().Velocity = new(0, 0, -2.6f);
        _apples.Add(apple);
        WorldEnvironment.S_World_Environment?.Pets.Where(pet => pet.IsFree)
            .MinBy(pet => Vector3.DistanceSquared(pet.Node.Position, apple.Position))?.GoAndEat(apple);
    }
}
