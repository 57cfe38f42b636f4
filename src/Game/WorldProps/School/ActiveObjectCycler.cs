namespace Pelmora.WorldProps.School;

/// <summary>A thing with several looks, each a node of its own. A pet comes to see the new one.</summary>
public sealed class ActiveObjectCycler : CyclingProp
{
    public required IReadOnlyList<Node> Objects { get; set; }

    protected override int LookCount => Objects.Count;

    public override void OnTouch()
    {
        base.OnTouch();
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "ActiveObjectCycler");
    }

    protected override void Show(int look)
    {
        for (var i = 0; i < Objects.Count; i++)
            Objects[i].IsSwitchedOn = i == look;
    }
}
