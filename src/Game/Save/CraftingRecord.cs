/*
 * Turns a craft into a plain design for saving and keeps one design per id. SaveCraftable builds a
 * CraftableSaveData from the live object, and GetCraftableData finds it again by the same id. When
 * there is a cloud copy, Merge lets RecordMerge compare and join the two lists by that id.
 */
using System.Text.Json.Serialization;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Files;

namespace Pelmora.Save;

/// <summary>How the child has built and painted its crafts. Whoever changes it saves the record by force.</summary>
public sealed class CraftingRecord : MergedRecord<CraftingRecord>
{
    [FormerName("_craftables")] public List<CraftableSaveData> Craftables = [];

    public override SaveRecordType RecordType => SaveRecordType.Crafting;

    public void SaveCraftable(Craftable craftable)
    {
        var data = new CraftableSaveData(craftable);
        // A known design is replaced whole and in its place, so saving again adds no second entry
        // for an id.
        var place = Craftables.FindIndex(known => known.CraftableId == data.CraftableId);
        if (place >= 0)
            Craftables[place] = data;
        else
            Craftables.Add(data);
    }

    public CraftableSaveData? GetCraftableData(string id) => Craftables.Find(known => known.CraftableId == id);

    protected override void Merge(CraftingRecord server, RecordMerge merge)
    {
        merge.Section("Server Craftabls Changes:");
        // Offer gets the local list as it was, so it has to run before the result of Take replaces
        // that list.
        merge.Offer(Craftables, server.Craftables, craftable => craftable.CraftableId);
        merge.Section("Local Craftabls Changes:");
        Craftables = merge.Take(Craftables, server.Craftables, craftable => craftable.CraftableId);
    }
}

/// <summary>The design of one craftable.</summary>
public sealed class CraftableSaveData
{
    [JsonInclude] private string Id = "";
    public List<CraftableSectionSaveData> Sections = [];

    public CraftableSaveData() { }

    public CraftableSaveData(Craftable craftable)
    {
        // Joined, so that crafts with the same Id but another AdditionalSaveId keep separate
        // designs. GetCraftableData needs the joined text.
        Id = craftable.Id + craftable.AdditionalSaveId;
        // The colour of the current part wins; the section's own is used when GetPart gives no
        // part.
        Sections = [.. craftable.Sections.Select(section => new CraftableSectionSaveData
        {
            Id = section.ID,
            PartId = section.CurrentPartId,
            Color = (section.GetPart(section.CurrentPartId)?.Color ?? section.Color).ToHex(),
        })];
    }

    public string CraftableId => Id;

    /// <summary>The part that was chosen for a section, and its colour.</summary>
    public sealed class CraftableSectionSaveData
    {
        public string Id = "";
        public string PartId = "";
        public string Color = "";
    }
}
