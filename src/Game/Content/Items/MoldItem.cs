/*
 * Holds what the inventory keeps of a mould and of a thing to mix in. Names start empty, and
 * pictures and templates start as null, so readers must allow for both.
 */
namespace Pelmora.Content.Items;

/// <summary>A mould of the lab.</summary>
public sealed class MoldItem : BaseInventoryData
{
    public string Name { get; set; } = "";
    public Picture? Icon { get; set; }
    public Picture? Shape { get; set; }
    public Picture? ShapeBlur { get; set; }
    public Picture? Shading { get; set; }
}

/// <summary>What can be mixed in.</summary>
public sealed class MoldModifierItem : BaseInventoryData
{
    public string Name { get; set; } = "";
    public Picture? Icon { get; set; }
    public Template? ItemPrefab { get; set; }
    public Template? TankFXPrefab { get; set; }
    public Template? FXPrefab { get; set; }
}
