namespace Pelmora.Activities.Pet.Feed;

/// <summary>Stays on the floor under a treat, which tumbles too much to carry it, and goes with it.</summary>
public sealed class TreatShadow : Component
{
    public Node? Treat { get; set; }

    protected override void LateUpdate()
    {
        if (Treat is { IsActive: true, IsDestroyed: false })
            Node.Position = Treat.Position with { Y = Node.Position.Y };
        else
            Node.Destroy();
    }
}
