namespace Pelmora.Activities.Pet.Dash;

// The street without end, of which only what is near the camera exists.
public sealed partial class DashGame
{
    private readonly List<DashSection> _activeSections = [];
    private readonly Queue<Template> _easySections = [];
    private List<SceneryScroll> _sceneries = [];
    private RandomizedSet<Template> _randomSections = null!;
    private RandomizedSet<Picture> _randomWalls = null!;
    private RandomizedSet<Picture> _randomDoors = null!;

    /// <summary>Holds the sections; those that stand in it at first are where the street begins.</summary>
    public required Node SectionContainer { get; set; }

    /// <summary>
    /// What the street goes on with. The easy ones come once, in this order, at the beginning of the first run.
    /// </summary>
    public required IReadOnlyList<Template> SectionPrefabs { get; set; }

    public required IReadOnlyList<Picture> HouseWalls { get; set; }
    public required IReadOnlyList<Picture> HouseDoors { get; set; }

    private void PrepareStreet()
    {
        (_randomWalls, _randomDoors) = (new(HouseWalls), new(HouseDoors));
        _sceneries = Node.FindAll<SceneryScroll>();
        _activeSections.AddRange(SectionContainer.FindAll<DashSection>().Where(section => !section.ShouldSpawn));
        _activeSections.ForEach(RandomizeHouses);

        // Each is made once to ask what it is, which also has its models ready before the pet runs.
        var ordinary = new List<Template>();
        foreach (var template in SectionPrefabs)
        {
            var sample = template.Spawn<DashSection>(SectionContainer);
            if (sample.IsEasy)
                _easySections.Enqueue(template);
            else
                ordinary.Add(template);
            sample.Node.Destroy();
        }

        _randomSections = new(ordinary);
    }

    /// <param name="populateCrayons">false leaves new sections bare, for the truck to drive through</param>
    private void MoveCameraToLocation(float xPosition, bool populateCrayons)
    {
        while (GetSectionEdge(_activeSections[^1]) < xPosition + ReferenceWidth)
            AddSection(populateCrayons);
        while (GetSectionEdge(_activeSections[0]) < xPosition - ReferenceWidth)
        {
            _activeSections[0].Node.Destroy();
            _activeSections.RemoveAt(0);
        }

        SetXPosition(Camera.Node, xPosition, isLocal: false);
        foreach (var scenery in _sceneries)
            scenery.SetTotalDistance(xPosition);
    }

    private float GetSectionEdge(DashSection section) =>
        section.Node.LocalPosition.X + SectionContainer.LocalPosition.X + section.SectionWidth / 2;

    private void AddSection(bool populateCrayons)
    {
        var template = populateCrayons && _easySections.Count > 0 ? _easySections.Dequeue() : _randomSections.Next();
        var (last, section) = (_activeSections[^1], template.Spawn<DashSection>(SectionContainer));
        section.Node.LocalPosition = new(last.Node.LocalPosition.X + (last.SectionWidth + section.SectionWidth) / 2, 0, 0);
        RandomizeHouses(section);
        if (!populateCrayons)
            section.ClearToys();
        _activeSections.Add(section);
    }

    private void RandomizeHouses(DashSection section)
    {
        foreach (var house in section.Node.FindAll<House>().OrderBy(house => house.Node.Position.X))
            house.SetSprites(_randomWalls.Next(), _randomDoors.Next());
    }
}
