/*
 * Holds one table of activity types and location names that is read in both directions.
 * GetLocation turns a pet's activity into a launcher type and looks up its location;
 * ActivityLauncher uses it for activities other than travel and launches nothing for an empty
 * name. GetActivityType goes from the name back to a type. Several types share a location, so
 * going there and back need not return the same type.
 */
namespace Pelmora.Navigation;

/// <summary>Where each activity is played.</summary>
public static class ActivityLocationMap
{
    /// <summary>
    /// The order matters, because both lookups take the first match. "Coloring" stands in four
    /// entries and leads back to the type Coloring, since that one comes before Tracing and the two
    /// free drawing types; "LettersGame" leads back to Spell, not Count. A new entry for a shared
    /// location belongs below the one that should be found by name.
    /// </summary>
    private static readonly (ActivityLauncherType Type, string Location)[] Locations =
    [
        (ActivityLauncherType.PetFeed, "PetFeed"),
        (ActivityLauncherType.PetDressUp, "PetDressUp"),
        (ActivityLauncherType.PetDance, "PetDance"),
        (ActivityLauncherType.PetWash, "PetWash"),
        (ActivityLauncherType.Travel, "ChooseHome"),
        (ActivityLauncherType.PetSelfie, "PetSelfie"),
        (ActivityLauncherType.Gallery, "Gallery"),
        (ActivityLauncherType.FreeDrawBrowser, "FreeDrawBrowser"),
        (ActivityLauncherType.GlowBrowser, "GlowBrowser"),
        (ActivityLauncherType.PixelBrowser, "PixelBrowser"),
        (ActivityLauncherType.ColorCritters, "Catapillar"),
        (ActivityLauncherType.CodeToTarget, "RoboLogicGame"),
        (ActivityLauncherType.CreateAPage, "CreateAPage"),
        (ActivityLauncherType.ColorLabVideos, "Videos"),
        (ActivityLauncherType.MoldMaker, "MoldMakerGame"),
        (ActivityLauncherType.ColorPop, "ColorPopGame"),
        (ActivityLauncherType.CrayonSort, "CrayonSortGame"),
        (ActivityLauncherType.HowToDrawVideos, "HowToDrawVideos"),
        (ActivityLauncherType.IceCream, "IceCreamGame"),
        (ActivityLauncherType.MoldGallery, "MoldGallery"),
        (ActivityLauncherType.PetDash, "PetDash"),
        (ActivityLauncherType.Puzzle, "PuzzleGame"),
        (ActivityLauncherType.ColorBots, "ColorBotsGame"),
        (ActivityLauncherType.Spell, "LettersGame"),
        (ActivityLauncherType.TracingBrowser, "TracingBrowser"),
        (ActivityLauncherType.ColoringBooks, "BookBrowser"),
        (ActivityLauncherType.Gardening, "Gardening"),
        (ActivityLauncherType.Hatchery, "Hatchery"),
        (ActivityLauncherType.PixelGallery, "PixelGallery"),
        (ActivityLauncherType.ShapesGame, "ShapesGame"),
        (ActivityLauncherType.Crafting, "Crafting"),
        (ActivityLauncherType.SimonDance, "SimonDanceGame"),
        (ActivityLauncherType.GardeningAR, "ARActivityScene"),
        (ActivityLauncherType.Quest, "QuestScene"),
        (ActivityLauncherType.Coloring, "Coloring"),
        (ActivityLauncherType.GlowColoring, "GlowColoring"),
        (ActivityLauncherType.Tracing, "Coloring"),
        (ActivityLauncherType.PixelColoring, "PixelColoring"),
        (ActivityLauncherType.RainbowRush, "RainbowRush"),
        (ActivityLauncherType.VideoPlayer, "VideoPlayer"),
        (ActivityLauncherType.CosmicPizza, "CosmicPizza"),
        (ActivityLauncherType.FreeDrawColoring, "Coloring"),
        (ActivityLauncherType.FreeDrawGlowColoring, "Coloring"),
        (ActivityLauncherType.MatchingGame, "MatchingGame"),
        (ActivityLauncherType.World, "World"),
        (ActivityLauncherType.Count, "LettersGame"),
    ];

    /// <summary>Empty for what has no location. The two lists of activities are numbered alike as far as the sticker book.</summary>
    public static string GetLocation(PetActivityType activity)
    {
        // Up to and including Quest the number itself is carried over, so an activity inserted
        // before it in just one of the enums would shift those after it to wrong locations. Later
        // activities are matched by name, and Enum.Parse throws an ArgumentException when the
        // launcher's enum lacks that name. A type without an entry makes Find return a default
        // tuple, whose null location becomes the empty text.
        var type = activity <= PetActivityType.Quest ? (ActivityLauncherType)activity : Enum.Parse<ActivityLauncherType>(activity.ToString());
        return Array.Find(Locations, entry => entry.Type == type).Location ?? "";
    }

    /// <summary>The first activity that is played at a location; None where there is none.</summary>
    public static ActivityLauncherType GetActivityType(string location) => Array.Find(Locations, entry => entry.Location == location).Type;
}
