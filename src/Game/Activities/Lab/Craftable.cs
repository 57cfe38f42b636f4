namespace Pelmora.Activities.Lab;

/// <summary>Something that the child builds from parts and paints.</summary>
public class Craftable : Component
{
    public string Id { get; set; } = "";

    /// <summary>Tells apart the designs of several craftables with one id.</summary>
    public string AdditionalSaveId { get; set; } = "";
    public IReadOnlyList<CraftableSection> Sections { get; set; } = [];

    /// <summary>A place on it for one of several parts.</summary>
    public sealed class CraftableSection
    {
        public string Id { get; set; } = "";
        public string CurrentPartId { get; set; } = "";
        public IReadOnlyList<CraftablePart> Parts { get; set; } = [];

        public CraftablePart? GetPart(string id) => Parts.FirstOrDefault(part => part.Id == id);

        public sealed class CraftablePart
        {
            public string Id { get; set; } = "";
            public Color Color { get; set; } = Color.White;
        }
    }
}
