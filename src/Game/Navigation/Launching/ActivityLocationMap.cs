namespace Pelmora.Navigation.Launching;

/// <summary>Where each activity is played, what signs and pets call it, and which section of the game it belongs to.</summary>
public sealed class ActivityLocationMap
{
    /// <summary>Where two share a location or a pet activity, the upper one is what these stand for.</summary>
    private static readonly (ActivityLauncherType Type, string Location, PetActivityType PetActivity, GameSection Section)[] Entries =
    [
        (ActivityLauncherType.PetDance, "PetDance", PetActivityType.Dance, GameSection.PETS),
        (ActivityLauncherType.PetFeed, "PetFeed", PetActivityType.Feed, GameSection.PETS),
        (ActivityLauncherType.PetDressUp, "PetDressUp", PetActivityType.Dress, GameSection.PETS),
        (ActivityLauncherType.PetWash, "PetWash", PetActivityType.Wash, GameSection.PETS),
        (ActivityLauncherType.Travel, "ChooseHome", PetActivityType.Travel, GameSection.PETS),
        (ActivityLauncherType.PetSelfie, "PetSelfie", PetActivityType.Selfie, GameSection.PETS),
        (ActivityLauncherType.Gallery, "Gallery", PetActivityType.Gallery, GameSection.COLORING),
        (ActivityLauncherType.FreeDrawBrowser, "FreeDrawBrowser", PetActivityType.Draw, GameSection.COLORING),
        (ActivityLauncherType.GlowBrowser, "GlowBrowser", PetActivityType.Glow, GameSection.COLORING),
        (ActivityLauncherType.PixelBrowser, "PixelBrowser", PetActivityType.Pixel, GameSection.COLORING),
        (ActivityLauncherType.ColorCritters, "Catapillar", PetActivityType.ColorCritters, GameSection.ARCADE),
        (ActivityLauncherType.CodeToTarget, "RoboLogicGame", PetActivityType.CodeToTarget, GameSection.LEARNING),
        (ActivityLauncherType.CreateAPage, "CreateAPage", PetActivityType.ColorCamera, GameSection.COLORING),
        (ActivityLauncherType.ColorLabVideos, "Videos", PetActivityType.ColorLabVideos, GameSection.LAB),
        (ActivityLauncherType.MoldMaker, "MoldMakerGame", PetActivityType.MoldMaker, GameSection.LAB),
        (ActivityLauncherType.ColorPop, "ColorPopGame", PetActivityType.ColorPop, GameSection.LAB),
        (ActivityLauncherType.CrayonSort, "CrayonSortGame", PetActivityType.CrayonSort, GameSection.LAB),
        (ActivityLauncherType.HowToDrawVideos, "HowToDrawVideos", PetActivityType.DrawVideos, GameSection.COLORING),
        (ActivityLauncherType.VideoPlayer, "VideoPlayer", PetActivityType.VideoPlayer, GameSection.LEARNING),
        (ActivityLauncherType.IceCream, "IceCreamGame", PetActivityType.IceCream, GameSection.ARCADE),
        (ActivityLauncherType.MoldGallery, "MoldGallery", PetActivityType.MoldGallery, GameSection.LAB),
        (ActivityLauncherType.PetDash, "PetDash", PetActivityType.PetDash, GameSection.ARCADE),
        (ActivityLauncherType.Puzzle, "PuzzleGame", PetActivityType.Puzzle, GameSection.ARCADE),
        (ActivityLauncherType.ColorBots, "ColorBotsGame", PetActivityType.Robot, GameSection.LAB),
        (ActivityLauncherType.Spell, "LettersGame", PetActivityType.Spell, GameSection.LEARNING),
        (ActivityLauncherType.Count, "LettersGame", PetActivityType.Count, GameSection.LEARNING),
        (ActivityLauncherType.TracingBrowser, "TracingBrowser", PetActivityType.Tracing, GameSection.COLORING),
        (ActivityLauncherType.ColoringBooks, "BookBrowser", PetActivityType.ColoringBooks, GameSection.COLORING),
        (ActivityLauncherType.Gardening, "Gardening", PetActivityType.Gardening, GameSection.LAB),
        (ActivityLauncherType.PixelGallery, "PixelGallery", PetActivityType.PixelGallery, GameSection.COLORING),
        (ActivityLauncherType.Hatchery, "Hatchery", PetActivityType.Hatchery, GameSection.PETS),
        (ActivityLauncherType.ShapesGame, "ShapesGame", PetActivityType.ShapesGame, GameSection.LEARNING),
        (ActivityLauncherType.Crafting, "Crafting", PetActivityType.Crafting, GameSection.LAB),
        (ActivityLauncherType.SimonDance, "SimonDanceGame", PetActivityType.SimonDance, GameSection.ARCADE),
        (ActivityLauncherType.GardeningAR, "ARActivityScene", PetActivityType.GardeningAR, GameSection.LAB),
        (ActivityLauncherType.Quest, "QuestScene", PetActivityType.Quest, GameSection.LEARNING),
        (ActivityLauncherType.Coloring, "Coloring", PetActivityType.ColoringBooks, GameSection.COLORING),
        (ActivityLauncherType.GlowColoring, "GlowColoring", PetActivityType.Glow, GameSection.COLORING),
        (ActivityLauncherType.Tracing, "Coloring", PetActivityType.Tracing, GameSection.COLORING),
        (ActivityLauncherType.PixelColoring, "PixelColoring", PetActivityType.Pixel, GameSection.COLORING),
        (ActivityLauncherType.RainbowRush, "RainbowRush", PetActivityType.RainbowRush, GameSection.ARCADE),
        (ActivityLauncherType.CosmicPizza, "CosmicPizza", PetActivityType.CosmicPizza, GameSection.ARCADE),
        (ActivityLauncherType.FreeDrawColoring, "Coloring", PetActivityType.None, GameSection.COLORING),
        (ActivityLauncherType.FreeDrawGlowColoring, "Coloring", PetActivityType.None, GameSection.COLORING),
        (ActivityLauncherType.MatchingGame, "MatchingGame", PetActivityType.MatchingGame, GameSection.LEARNING),
        (ActivityLauncherType.World, "World", PetActivityType.World, GameSection.NONE),
    ];

    /// <summary>Empty for what is played nowhere.</summary>
    public string GetLocation(ActivityLauncherType type) => Array.Find(Entries, entry => entry.Type == type).Location ?? "";

    public ActivityLauncherType GetActivityType(string location) => Array.Find(Entries, entry => entry.Location == location).Type;

    public ActivityLauncherType GetActivityType(PetActivityType activity) =>
        activity == PetActivityType.None ? ActivityLauncherType.None : Array.Find(Entries, entry => entry.PetActivity == activity).Type;

    public GameSection GetSection(ActivityLauncherType type) => Array.Find(Entries, entry => entry.Type == type).Section;

    public PetActivityType GetPetActivity(ActivityLauncherType type) => Array.Find(Entries, entry => entry.Type == type).PetActivity;
    public PetActivityType GetPetActivity(string location) => GetPetActivity(GetActivityType(location));
}
