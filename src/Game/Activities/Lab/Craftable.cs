using System.Text.Json.Serialization;

namespace Pelmora.Activities.Lab;

/// <summary>Something that the child builds from parts and paints.</summary>
public class Craftable : Component
{
    public string Id { get; set; } = "";

    /// <summary>Tells apart the designs of several craftables with one id.</summary>
    public string AdditionalSaveId { get; set; } = "";
    public IReadOnlyList<CraftableSection> Sections { get; set; } = [];

    /// <summary>A place on it for one of several parts.</summary>
    public sealed class CraftableSection : BaseInventoryData
    {
        public List<CraftablePart> Parts = [];
        [JsonIgnore] public string CurrentPartId = "";

        public CraftablePart? GetPart(string id) => Parts.Find(part => part.Id == id);

        public sealed class CraftablePart : BaseInventoryData
        {
            /// <summary>Its template.</summary>
            public string CraftablePartPrefab = "";
            public string Icon = "";
            public int Order;
            [JsonIgnore] public Color Color = Color.White;
        }
    }
}
