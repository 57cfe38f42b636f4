namespace Pelmora.Content;

/// <summary>The kinds of content items. Saves hold their numbers.</summary>
public enum InvType
{
    Tool,
    Stamp,
    Sticker,
    Pattern,
    Brush,
    Page,
    Book,
    Color,
    LineArt,
    Effect,
    PetPart,
    AccessoryUI,
    PetTreat,
    PetTreatFlavor,
    PetActivity,
    Instrument,
    MoldModifier,
    Mold,
    ShapeObject,
    Egg,
    None,
    Tracing,
    Plant,
    GlowArt,
    PixelArt,
    Gardening,
    CraftingUI,
    Video,
}
