/*
 * Looks up the colour group and the spoken name for an activity in fixed tables. Of takes the
 * general label from Labels first, and then lets the start data replace the spoken name for a few
 * activities; for crafting, the name comes from Craftables. The colour group depends on the
 * activity alone, whatever the data says. Both tables are only read after they are built, so the
 * calls need no order.
 */
namespace Pelmora.World.Stations;

/// <summary>How an activity is made known to a child who cannot read.</summary>
/// <param name="ColorGroup">its place among the colours of a sign; 0 for none</param>
internal readonly record struct ActivityLabel(int ColorGroup, SoundId SpokenName)
{
    /// <summary>
    /// The groups start at 1 because 0, which an activity without an entry gets, means no colour.
    /// They do not follow from the activity's name: PetDash belongs to Arcade, not to Pets.
    /// </summary>
    private const int Drawing = 1;
    private const int Pets = 2;
    private const int Lab = 3;
    private const int Learning = 4;
    private const int Arcade = 5;

    /// <summary>
    /// Travel and World have a colour but name no sound here; World can still get one from its data
    /// in Of. Count is an activity like the others, and shares its sound with Spell until the data
    /// tells them otherwise. Entries are set by key, so a second one for the same activity would
    /// quietly replace the first instead of failing.
    /// </summary>
    private static readonly Dictionary<PetActivityType, ActivityLabel> Labels = new()
    {
        [PetActivityType.Feed] = new(Pets, "ActivitySound_PetFeeding"),
        [PetActivityType.Dress] = new(Pets, "ActivitySound_PetDressUp"),
        [PetActivityType.Dance] = new(Pets, "ActivitySound_PetDance"),
        [PetActivityType.Wash] = new(Pets, "ActivitySound_PetWashing"),
        [PetActivityType.Travel] = new(Pets, default),
        [PetActivityType.Selfie] = new(Pets, "ActivitySound_PetSelfie"),
        [PetActivityType.Gallery] = new(Drawing, "ActivitySound_Gallery"),
        [PetActivityType.Draw] = new(Drawing, "ActivitySound_Drawing"),
        [PetActivityType.Glow] = new(Drawing, "ActivitySound_GlowArt"),
        [PetActivityType.Pixel] = new(Drawing, "ActivitySound_PixelArt"),
        [PetActivityType.ColorCritters] = new(Arcade, "ActivitySound_ColorCritters"),
        [PetActivityType.CodeToTarget] = new(Learning, "ActivitySound_RoboLogic"),
        [PetActivityType.ColorCamera] = new(Drawing, "ActivitySound_ColorCamera"),
        [PetActivityType.ColorLabVideos] = new(Lab, "ActivitySound_LabVideos"),
        [PetActivityType.MoldMaker] = new(Lab, "ActivitySound_MoldMaker"),
        [PetActivityType.ColorPop] = new(Lab, "ActivitySound_ColorPop"),
        [PetActivityType.CrayonSort] = new(Lab, "ActivitySound_CrayonSorting"),
        [PetActivityType.DrawVideos] = new(Drawing, "ActivitySound_ColorVideos"),
        [PetActivityType.IceCream] = new(Arcade, "ActivitySound_ScoopStack"),
        [PetActivityType.MoldGallery] = new(Lab, "ActivitySound_MoldMakerGallery"),
        [PetActivityType.PetDash] = new(Arcade, "ActivitySound_PetDash"),
        [PetActivityType.Puzzle] = new(Arcade, "ActivitySound_Puzzles"),
        [PetActivityType.Robot] = new(Lab, "ActivitySound_RobotGame"),
        [PetActivityType.Spell] = new(Learning, "ActivitySound_Spell"),
        [PetActivityType.Tracing] = new(Drawing, "ActivitySound_Tracing"),
        [PetActivityType.ColoringBooks] = new(Drawing, "ActivitySound_ColoringPages"),
        [PetActivityType.Gardening] = new(Lab, "ActivitySound_Gardening"),
        [PetActivityType.Hatchery] = new(Pets, "ActivitySound_PetHatchery"),
        [PetActivityType.PixelGallery] = new(Drawing, "ActivitySound_Gallery"),
        [PetActivityType.ShapesGame] = new(Learning, "ActivitySound_Shapes"),
        [PetActivityType.Crafting] = new(Lab, "ActivitySound_Crafting"),
        [PetActivityType.SimonDance] = new(Arcade, "ActivitySound_DanceOff"),
        [PetActivityType.GardeningAR] = new(Lab, "ActivitySound_ArGardening"),
        [PetActivityType.Quest] = new(Learning, "ActivitySound_StickerBook"),
        [PetActivityType.RainbowRush] = new(Arcade, "ActivitySound_RainbowRush"),
        [PetActivityType.VideoPlayer] = new(Lab, "ActivitySound_LabVideos"),
        [PetActivityType.CosmicPizza] = new(Arcade, "ActivitySound_CosmicPizza"),
        [PetActivityType.MatchingGame] = new(Learning, "ActivitySound_ColorMatch"),
        [PetActivityType.World] = new(Learning, default),
        [PetActivityType.Count] = new(Learning, "ActivitySound_Spell"),
    };

    /// <summary>
    /// Keys are compared exactly, with upper and lower case. The sound cannot be built from the
    /// key, since Shoe leads to the Sneaker sound, and Spaceship and Spaceship1 share one. A model
    /// without an entry keeps the general crafting sound.
    /// </summary>
    private static readonly Dictionary<string, SoundId> Craftables = new()
    {
        ["Shoe"] = "ActivitySound_Crafting_Sneaker",
        ["Playground"] = "ActivitySound_Crafting_Playground",
        ["Dinosaur"] = "ActivitySound_Crafting_Dinosaur",
        ["Rocket"] = "ActivitySound_Crafting_Rocket",
        ["Kite"] = "ActivitySound_Crafting_Kite",
        ["Spaceship"] = "ActivitySound_Crafting_Spaceship",
        ["Spaceship1"] = "ActivitySound_Crafting_Spaceship",
        ["Planet"] = "ActivitySound_Crafting_Planet",
        ["Robot"] = "ActivitySound_Crafting_Robot",
        ["Backpack"] = "ActivitySound_Crafting_Backpack",
        ["HotAirBalloon"] = "ActivitySound_Crafting_HotAirBalloon",
        ["JungleFace"] = "ActivitySound_Crafting_JungleFace",
    };

    /// <param name="data">what the activity is to start with</param>
    public static ActivityLabel Of(PetActivityType activity, string? data = null)
    {
        // An activity that is not listed gives the default label, with group 0 and no spoken name,
        // rather than an exception.
        var label = Labels.GetValueOrDefault(activity);
        // Each special case copies the label with another sound, so the group stays and the table
        // is untouched. Crafting with "Kite" gives group 3 and the kite sound; with an unknown
        // model it falls through to the last arm and keeps "ActivitySound_Crafting". The pattern
        // for the model does not match null, which keeps null away from TryGetValue, where it
        // would throw. Count with "Math" gives group 4 and "ActivitySound_CountAndColor", but
        // without data it says "ActivitySound_Spell".
        return (activity, data) switch
        {
            (PetActivityType.Spell or PetActivityType.Count, "Math") => label with { SpokenName = "ActivitySound_CountAndColor" },
            (PetActivityType.World, "WorldNeighborhood") => label with { SpokenName = "Elevator_Neighborhood" },
            (PetActivityType.Crafting, { } model) when Craftables.TryGetValue(model, out var name) =>
            label with { SpokenName = name },
            _ => label,
        };
    }
}
