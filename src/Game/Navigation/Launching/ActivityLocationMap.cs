/*
 * Translates between an activity, the location where it is played and the pet activity that stands
 * for it. One ordered table holds the triples, and each lookup searches it from the top and takes
 * a field of the first match. Some activities share a location or a pet activity, so a translation
 * there and back may end at another activity, and moving a row can change the answers. A search
 * without a match yields the default tuple, whose enum fields are zero and whose string is null.
 */
namespace Pelmora.Navigation.Launching;

/// <summary>Where each activity is played, and what signs and pets call it.</summary>
public sealed class ActivityLocationMap
{
    /// <summary>Where two share a location or a pet activity, the upper one is what these stand for.</summary>
    private static readonly (ActivityLauncherType Type, string Location, PetActivityType PetActivity)[] Entries =
    [
        (ActivityLauncherType.PetDance, "PetDance", PetActivityType.Dance),
        (ActivityLauncherType.PetFeed, "PetFeed", PetActivityType.Feed),
        (ActivityLauncherType.PetDressUp, "PetDressUp", PetActivityType.Dress),
        (ActivityLauncherType.PetWash, "PetWash", PetActivityType.Wash),
        (ActivityLauncherType.Travel, "ChooseHome", PetActivityType.Travel),
        (ActivityLauncherType.PetSelfie, "PetSelfie", PetActivityType.Selfie),
        (ActivityLauncherType.Gallery, "Gallery", PetActivityType.Gallery),
        (ActivityLauncherType.FreeDrawBrowser, "FreeDrawBrowser", PetActivityType.Draw),
        (ActivityLauncherType.GlowBrowser, "GlowBrowser", PetActivityType.Glow),
        (ActivityLauncherType.PixelBrowser, "PixelBrowser", PetActivityType.Pixel),
        (ActivityLauncherType.ColorCritters, "Catapillar", PetActivityType.ColorCritters),
        (ActivityLauncherType.CodeToTarget, "RoboLogicGame", PetActivityType.CodeToTarget),
        (ActivityLauncherType.CreateAPage, "CreateAPage", PetActivityType.ColorCamera),
        (ActivityLauncherType.ColorLabVideos, "Videos", PetActivityType.ColorLabVideos),
        (ActivityLauncherType.MoldMaker, "MoldMakerGame", PetActivityType.MoldMaker),
        (ActivityLauncherType.ColorPop, "ColorPopGame", PetActivityType.ColorPop),
        (ActivityLauncherType.CrayonSort, "CrayonSortGame", PetActivityType.CrayonSort),
        (ActivityLauncherType.HowToDrawVideos, "HowToDrawVideos", PetActivityType.DrawVideos),
        (ActivityLauncherType.VideoPlayer, "VideoPlayer", PetActivityType.VideoPlayer),
        (ActivityLauncherType.IceCream, "IceCreamGame", PetActivityType.IceCream),
        (ActivityLauncherType.MoldGallery, "MoldGallery", PetActivityType.MoldGallery),
        (ActivityLauncherType.PetDash, "PetDash", PetActivityType.PetDash),
        (ActivityLauncherType.Puzzle, "PuzzleGame", PetActivityType.Puzzle),
        (ActivityLauncherType.ColorBots, "ColorBotsGame", PetActivityType.Robot),
        (ActivityLauncherType.Spell, "LettersGame", PetActivityType.Spell),
        (ActivityLauncherType.Count, "LettersGame", PetActivityType.Count),
        (ActivityLauncherType.TracingBrowser, "TracingBrowser", PetActivityType.Tracing),
        (ActivityLauncherType.ColoringBooks, "BookBrowser", PetActivityType.ColoringBooks),
        (ActivityLauncherType.Gardening, "Gardening", PetActivityType.Gardening),
        (ActivityLauncherType.PixelGallery, "PixelGallery", PetActivityType.PixelGallery),
        (ActivityLauncherType.Hatchery, "Hatchery", PetActivityType.Hatchery),
        (ActivityLauncherType.ShapesGame, "ShapesGame", PetActivityType.ShapesGame),
        (ActivityLauncherType.Crafting, "Crafting", PetActivityType.Crafting),
        (ActivityLauncherType.SimonDance, "SimonDanceGame", PetActivityType.SimonDance),
        (ActivityLauncherType.GardeningAR, "ARActivityScene", PetActivityType.GardeningAR),
        (ActivityLauncherType.Quest, "QuestScene", PetActivityType.Quest),
        (ActivityLauncherType.Coloring, "Coloring", PetActivityType.ColoringBooks),
        (ActivityLauncherType.GlowColoring, "GlowColoring", PetActivityType.Glow),
        (ActivityLauncherType.Tracing, "Coloring", PetActivityType.Tracing),
        (ActivityLauncherType.PixelColoring, "PixelColoring", PetActivityType.Pixel),
        (ActivityLauncherType.RainbowRush, "RainbowRush", PetActivityType.RainbowRush),
        (ActivityLauncherType.CosmicPizza, "CosmicPizza", PetActivityType.CosmicPizza),
        (ActivityLauncherType.FreeDrawColoring, "Coloring", PetActivityType.None),
        (ActivityLauncherType.FreeDrawGlowColoring, "Coloring", PetActivityType.None),
        (ActivityLauncherType.MatchingGame, "MatchingGame", PetActivityType.MatchingGame),
        (ActivityLauncherType.World, "World", PetActivityType.World),
    ];

    /// <summary>Empty for what is played nowhere.</summary>
    public string GetLocation(ActivityLauncherType type) => Array.Find(Entries, entry => entry.Type == type).Location ?? "";

    /// <summary>
    /// LettersGame gives Spell, whose row stands above that of Count, and Coloring gives the type
    /// Coloring rather than Tracing or the two free drawing types further down. A launch that means
    /// one of the lower rows must therefore name the activity and not the location. The comparison
    /// is exact, letter case included, and an unknown location gives the zero value of the enum.
    /// </summary>
    public ActivityLauncherType GetActivityType(string location) => Array.Find(Entries, entry => entry.Location == location).Type;

    /// <summary>
    /// None is caught first because the two free drawing rows carry it, and the search would
    /// otherwise answer FreeDrawColoring. Where a browser and its activity share a value, the
    /// browser stands higher and wins: Pixel gives PixelBrowser, not PixelColoring, and Glow gives
    /// GlowBrowser, not GlowColoring.
    /// </summary>
    public ActivityLauncherType GetActivityType(PetActivityType activity) =>
        activity == PetActivityType.None
            ? ActivityLauncherType.None
            : Array.Find(Entries, entry => entry.PetActivity == activity).Type;

    /// <summary>
    /// Each type has a single row, so the order of the table does not matter here. A second row for
    /// the same type would never be reached by this search.
    /// </summary>
    public PetActivityType GetPetActivity(ActivityLauncherType type) =>
        Array.Find(Entries, entry => entry.Type == type).PetActivity;
    /// <summary>
    /// Goes by way of the activity type, so the topmost row of a location decides. Coloring becomes
    /// the type Coloring and then ColoringBooks, even though tracing is played there too.
    /// </summary>
    public PetActivityType GetPetActivity(string location) => GetPetActivity(GetActivityType(location));
}
