namespace Pelmora.Activities.Pet.Dash;

/// <summary>A piece of the street, with its node in the middle.</summary>
public sealed class DashSection : Component
{
    private DashGround? _ground;

    /// <summary>False for those with which the street begins.</summary>
    public bool ShouldSpawn { get; set; } = true;

    public bool IsEasy { get; set; }

    public float SectionWidth =>
        (_ground ??= Node.FindInChildren<DashGround>()
            ?? throw new InvalidOperationException($"{this} has no ground.")).TotalWidth;

    /// <summary>Leaves only the street and its houses.</summary>
    public void ClearToys()
    {
        foreach (var toy in Node.FindAll<Component>().Where(component => component is DashInteractable or Springboard))
            toy.Node.Destroy();
    }
}

/// <summary>The pavement of a section.</summary>
public sealed class DashGround : Component
{
    public float TotalWidth { get; set; } = 15.72f;
}
