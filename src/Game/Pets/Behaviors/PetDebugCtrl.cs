namespace Pelmora.Pets.Behaviors;

/// <summary>Marks what only those who build a pet scene are to see. It is gone before a child could.</summary>
public sealed class PetDebugCtrl : Component
{
    protected override void OnCreated() => Node.Destroy();
}
