/*
 * Brings the game to the busiest moment of many screens and measures how fast it is drawn there. A
 * moment is a row in a table: an optional preparation in code, a script that leads there, and a
 * script that is timed. Measure runs the three in that order, in a game started anew, and hands
 * the last one to FrameWatch. The methods below it either put scripts together or fill the save
 * and set the clock, and so need a game that has started.
 */
using Pelmora.Creations.Pixels;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Pelmora.Progression.Events.LockerRocker;
using Pelmora.Progression.Events.RaredIvera;
using Pelmora.SnapshotPlayer;

namespace Pelmora.Bench;

/// <summary>The busiest moment of each screen.</summary>
internal static class MomentFigures
{
    /// <summary>
    /// There is no ';' at the end, so whoever adds more has to begin with one. The same holds for
    /// Visit and Times.
    /// </summary>
    private const string Street = "go World; until World; until idle; wait 2";

    /// <summary>
    /// The way there, and the play that is measured, in the words of the snapshot player with ';' between the lines.
    /// </summary>
    private static readonly Moment[] Moments =
    [
        new("title", Visit("TitleSplash") + "; wait 4", "wait 3"),
        new("quick menu", Street, "tap OpenMenu; wait 1; tap QuickNavTab/Slide; wait 1.5"),
        new("news", Street + "; tutorials; look 15 5; wait 1; tap NewsSign/Board; wait 0.5", "wait 3"),
        new("invitation to questions", Visit("SurveyScreen") + "; wait 1", "wait 3"),
        new("chest", Street, "dust 100; wait 5; tap 0.5 0.4; wait 7"),
        new("15 pixel figures", Street + "; look 82 5; wait 65", "wait 1", Before: KeepFigures),
        new("full pixel print", "until PixelColoring; until idle; wait 1",
            "tap PrintButton; wait 3; tap Hurry; wait 5", Before: OpenFullPage),
        new("feeding, thirty treats", Visit("PetFeed") + "; wait 3", Times(30, "tap Treat1") + "; wait 2"),
        new("washing, full suds", Visit("PetWash") + "; wait 3",
            "drag 0.17 0.45 0.45 0.55 0.57 0.55 0.45 0.4 0.57 0.4 0.45 0.3 0.57 0.3 5; wait 1"),
        new("band, five speakers and fog",
            Visit("PetDance") + "; wait 2; tap 0.25 0.08; tap 0.37 0.08; tap 0.5 0.08; tap 0.63 0.08; tap 0.75 0.08; wait 1",
            "tap FogMachine; tap BubbleMachine; wait 3"),
        new("dance club", Visit("SimonDanceGame") + "; wait 3", "tap 0.35 0.3; wait 8"),
        new("dress-up", Visit("PetDressUp") + "; wait 1", "tap 0.5 0.1; wait 2"),
        new("photo booth", Visit("PetSelfie") + "; wait 1", "tap 0.6 0.25; wait 2; tap TakePhoto; wait 4"),
        new("own page, live camera", Visit("CreateAPage") + "; wait 2; tap 0.595 0.255; wait 3", "wait 3"),
        new("dash", Visit("PetDash") + "; wait 8", "wait 3; tap 0.5 0.5; wait 3"),
        new("spell and spray", Visit("LettersGame") + "; wait 5; tap Letter_C; wait 2; tap Letter_A; wait 2; tap Letter_T",
            "until node Wall; wait 3; drag 0.58 0.66 0.51 0.71 0.44 0.66 0.41 0.54 0.44 0.42 0.51 0.37 0.58 0.42 2; wait 1"),
        new("shapes", Visit("ShapesGame") + "; wait 7", Times(2, "tap 0.478 0.415; tap 0.634 0.415; tap 0.79 0.415; wait 4.4")),
        new("matching", Visit("MatchingGame") + "; wait 1", "tap 0.22 0.5; wait 4; tap 0.44 0.44; tap 0.56 0.44; wait 2"),
        new("robot logic", Visit("RoboLogicGame") + "; wait 1", "tap Cannon; wait 4"),
        new("wax works",
            Visit("MoldMakerGame")
            + "; wait 2; tap Blue; wait 1; tap Done; wait 4.5; drag 0.5 0.72 0.5 0.3 0.5; wait 3.5; tap Done; wait 2; drag 0.5 0.3"
                + string.Concat(Enumerable.Repeat(" 0.3 0.5 0.7 0.5", 7)) + " 3; wait 19; tap NozzleButton; wait 10; "
                + Times(4, "tap 0.5 0.5; wait 0.6"), "tap 0.5 0.5; wait 4"),
        new("workshop, parts", Visit("Crafting") + "; wait 5", "tap 0.5 0.1; wait 1; drag 0.4 0.5 0.6 0.55 0.5; wait 1"),
        new("workshop, spraying",
            Visit("Crafting")
            + "; wait 5; tap 0.5 0.1; wait 1; tap GoOn; wait 7; tap 0.5 0.55; wait 1; tap 0.5 0.55; wait 1; tap GoOn; wait 4; drag 0.3 0.4 0.5 0.6 1",
            "wait 2; tap GoOn; wait 10"),
        new("300 casts", Visit("MoldGallery") + "; wait 1", Times(4, "drag 0.5 0.8 0.5 0.2 0.3; wait 0.8"), Before: CastMolds),
        new("500 pictures", Visit("Gallery") + "; wait 1", Times(4, "drag 0.9 0.1 0.1 0.1 0.3; wait 0.8"), Before: HangPictures),
        new("ice cream", Visit("IceCreamGame") + "; wait 9", "drag 0.5 0.2 0.54 0.2 0.46 0.2 0.5 0.2 6"),
        new("pizza, toppings", Visit("CosmicPizza") + "; wait 3; tap Continue; wait 20; tap BallTan; wait 14"
            + ";" + Times(4, "drag 0.7 0.55 0.3 0.55 0.76 0.55 0.3 0.55 0.76 0.55 3")
            + "; wait 5; tap Continue; wait 6; tap PotRed; wait 1"
            + ";"
            + Times(2,
                "drag 0.35 0.87 0.65 0.87 0.65 0.76 0.35 0.76 0.35 0.65 0.65 0.65 0.65 0.54 0.35 0.54 0.35 0.43 0.65 0.43 0.65 0.35 0.35 0.35 5")
            + "; wait 4; tap Continue; wait 7; tap Cheddar/Piece; drag 0.4 0.8 0.6 0.8 0.6 0.65 0.4 0.65 0.4 0.5 0.6 0.5 2; wait 1; tap Continue; wait 7; tap Pickles/Piece",
            "drag 0.4 0.8 0.6 0.8 0.6 0.7 0.4 0.7 0.4 0.6 0.6 0.6 0.6 0.5 0.4 0.5 3"),
        new("critter chase", Visit("Catapillar") + "; wait 1", "drag 0.7 0.5 0.7 0.7 0.4 0.7 0.3 0.4 0.7 0.4 12"),
        new("colour pop", Visit("ColorPopGame") + "; wait 6; tap 0.5 0.5",
            "drag 0.2 0.5 0.8 0.5 0.3; wait 1; drag 0.2 0.6 0.8 0.4 0.3; wait 2"),
        new("crayon sorting", Visit("CrayonSortGame") + "; wait 14; tap 0.5 0.5", "wait 3"),
        new("jigsaw", Visit("PuzzleGame") + "; wait 2", "drag 0.57 0.11 0.5 0.4 1; wait 1"),
        new("sticker book, a leaf turns", Visit("QuestScene") + "; wait 4",
            "tap 0.94 0.46; wait 2; tap 0.06 0.46; wait 2", Before: FillBook),
        new("rainbow rush", Visit("RainbowRush") + "; wait 24", "wait 8"),
        new("greenhouse, full shelf", Visit("Gardening") + "; wait 1", "wait 6", Before: FillGarden),
        new("greenhouse, strewing", Visit("Gardening") + "; wait 1; tap Pot0; wait 4; tap 0.5 0.68; wait 6",
            "drag 0.5 0.69 0.5 0.5 0.3 0.5 0.7 0.5 0.3 0.5 0.7 0.5 0.3 0.5 0.7 0.5 0.3 0.5 0.7 0.5 1.5"),
        new("greenhouse, watering", Visit("Gardening") + "; wait 1; tap Pot0; wait 4",
            "drag 0.24 0.7 0.42 0.66 0.45 0.66 0.42 0.66 3", Before: FillGarden),
        new("garden beds, all planted", Street + "; look 125 -2000; wait 3", "wait 2", Before: FillGarden),
        new("camera view, six plants", Visit("ARActivityScene") + "; " + Times(6, "tap OpenTray; wait 1.6; tap 0.5 0.2; wait 1.2")
            + "; drag 0.2 0.85 0.9 0.85 0.5; wait 4",
            "drag 0.9 0.85 0.2 0.85 0.5; wait 2"),
        new("advent calendar",
            Visit("ColoringMap") + "; wait 3; tap AdventCalendarCalloutDialog/Pebble; until AdventCalendarDialog; wait 14",
            "tap Window20; wait 3", Before: WaitForAdvent),
        new("full locker, a plant revealed",
            Visit("LabMap") + "; wait 2; tap LockerRockerCalloutDialog/Pebble/Picture; until LockerRockerDialog; wait 2.5",
            "wait 3", Before: FillLocker),
        new("cinema, programme", Visit("Videos") + "; wait 2", Times(2, "drag 0.5 0.2 0.5 0.9 0.3; wait 1")),
        new("cinema, film", Visit("Videos") + "; wait 2; tap 0.5 0.6; wait 1", "wait 8"),
        new("film over the world", Street + "; look 20 -2000; wait 3; tap CatPoster/Poster; wait 1", "wait 5"),
        new("camp, a badge revealed", Visit("LabMap")
            + "; wait 2; tap CampingCalloutDialog/Pebble/Picture; until CampingDialog; wait 3", "wait 3", Before: WinBadge),
        new("creativity week",
            Visit("LabMap") + "; wait 2; tap CreativityWeekCalloutDialog/Pebble/Picture; until CreativityWeekDialog; wait 1",
            "wait 3", Before: WaitForStudio),
        new("cloakroom, full locker", Visit("RaredIvera") + "; wait 3", "tap 0.5 0.5; wait 5", Before: PackCloakroom),
        new("grown-ups' page", "show ParentPageDialog WidthLocked; wait 2", Times(8, "drag 0.5 0.2 0.5 0.9 0.3; wait 0.5")),
        new("colour bots", Visit("ColorBotsGame") + "; wait 2", "drag 0.5 0.15 0.5 0.4 0.4; wait 3"),
    ];

    public static void Measure(Report report)
    {
        // Without BENCH_ONLY all moments are played. With it, those whose name holds its text, by
        // case.
        foreach (var moment in Moments.Where(moment => FrameWatch.IsWanted(moment.Name)))
        {
            using var player = new ScriptPlayer(Path.GetTempPath());
            // The player takes one line at a time, so a script is cut at each ';'. A ';' can
            // therefore not be part of a line.
            void Play(string script) => Array.ForEach(script.Split(';'), player.Play);
            try
            {
                Play($"start ErrorRecovery; until idle; tutorials; pets {WorldEnvironment.PetMaxCount}");
                // The managers and the save are there only after the start above, and what is
                // prepared must be in place before the screen is entered.
                moment.Before?.Invoke();
                Play(moment.Way);
                // The world is filled before the watch begins, so that the filling itself is not
                // measured.
                if (Launch.IsShowing("World"))
                    WorldFigures.Crowd(WorldEnvironment.S_World_Environment!);
                // A new watch for each moment, because it hooks into the app that is current when
                // it is made. The busy script has to last at least 28 steps: a picture is drawn
                // after every fourth, and the slowest stretch needs seven of them.
                new FrameWatch().Measure(report, moment.Name, () => Play(moment.Busy));
            }
            catch (Exception exception) when (exception is ScriptException or PlayException)
            {
                // A script that gets stuck costs only its own moment, and the next one is played.
                // This also catches a failure within the busy script, and then nothing is
                // reported, as the watch adds its line only after the play. Other exceptions end
                // the whole run.
                Console.Error.WriteLine($"{moment.Name} was not reached: {exception.Message}");
            }
        }
    }

    /// <summary>
    /// "PetWash" gives "go PetWash; until PetWash; until idle", so what follows starts on a screen
    /// that has settled.
    /// </summary>
    private static string Visit(string location) => $"go {location}; until {location}; until idle";

    /// <summary>
    /// Times(2, "tap A; wait 1") gives "tap A; wait 1;tap A; wait 1".
    /// </summary>
    private static string Times(int count, string line) => string.Join(';', Enumerable.Repeat(line, count));

    private static void FillBook()
    {
        foreach (var sticker in (string[])["FTUE", "ButterflyGarden", "BirthdayParty", "RobotRescue", "Glimmerfoal2023",
            "CloudConcert", "SecretTreasure", "ArtShow"])
            SaveUtil.Quests.ViewAwardedSticker(sticker);
    }

    /// <summary>Every pot and every bed has a plant in full flower.</summary>
    private static void FillGarden()
    {
        var plants = Managers.SaveManager.SaveFile!.Plants;
        for (var i = 0; i < 12; i++)
        {
            // Flowers of one plant differ in fertilizer: plant 8 gets 8, 1 and 3. The query reads
            // i only when it is run, which the spread below does within the same round of the
            // loop.
            var flowers = Enumerable.Range(0, 3).Select(flower => new GardeningPlantData.GardeningFlowerData(
                (GardeningFertilizerType)((i + flower * 2) % 9), Color.Hex("FF5F8F"), Color.Hex("FFD43B"),
                Color.Hex("FFFFFF"), 0, 1));
            // Plants 0 to 8 go on the shelf with their place as index. Plants 9 to 11 become
            // GardenPlot1 to GardenPlot3 in the world, with index -1. FillLocker relies on the id
            // "shelf 8".
            plants.SavePlant(new()
            {
                Id = i < 9 ? $"shelf {i}" : $"GardenPlot{i - 8}",
                Index = i < 9 ? i : -1,
                IsWorldPlant = i >= 9,
                PlantType = (GardeningSeedType)i,
                Growth = GardeningPlantData.GardeningPlantGrowthStage.Grown,
                Flowers = [.. flowers],
            });
        }
    }

    private static void WaitForAdvent()
    {
        // The day set here belongs to the Window20 that the script taps, so change them together.
        // The clock is set before the refresh, so that the events are looked at with the new time.
        App.Current.Clock.SetUtc(new(2027, 12, 20, 12, 0, 0, DateTimeKind.Utc));
        Managers.EventManager.Refresh();
    }

    private static void WaitForStudio()
    {
        // Clock first, then the refresh, as for the advent calendar.
        App.Current.Clock.SetUtc(new(2027, 2, 20, 12, 0, 0, DateTimeKind.Utc));
        Managers.EventManager.Refresh();
    }

    private static void PackCloakroom()
    {
        App.Current.Clock.SetUtc(new(2027, 9, 8, 12, 0, 0, DateTimeKind.Utc));
        Managers.EventManager.Refresh();
        SaveUtil.Quests.ViewAwardedSticker(RaredIveraLocation.EventId);
        // The event has to be found by now, which is why the clock and the refresh come first. Its
        // rewards are both earned and received, so that the locker is full on arrival.
        foreach (var day in Managers.EventManager.Find(RaredIveraLocation.EventId)!.EventRewards)
        {
            SaveUtil.Events.EarnReward(day.KeyIn(RaredIveraLocation.EventId));
            SaveUtil.Events.ReceiveReward(day.KeyIn(RaredIveraLocation.EventId));
        }
    }

    private static void WinBadge()
    {
        App.Current.Clock.SetUtc(new(2027, 7, 20, 12, 0, 0, DateTimeKind.Utc));
        Managers.EventManager.Refresh();
        // Earned but not received, unlike the rewards in PackCloakroom, so that the badge is still
        // to be revealed when the dialog opens.
        SaveUtil.Events.EarnReward(CampingDialog.EventId + "Coloring");
    }

    /// <summary>All that was made stands in it, and the last of it is just coming.</summary>
    private static void FillLocker()
    {
        App.Current.Clock.SetUtc(new(2027, 4, 18, 12, 0, 0, DateTimeKind.Utc));
        Managers.EventManager.Refresh();
        // These three come before the list below, which names a plant of FillGarden and takes the
        // first trophy. That lookup throws if there is none, as does the one for the first created
        // pixel page.
        FillGarden();
        KeepFigures();
        CastMolds();
        foreach (var (day, id) in new[]
        {
            ("Drawing", ""), ("Photo", ""), ("Page", ""), ("Plant", "shelf 8"), ("Cast", SaveUtil.Trophies.GetTrophies()[0].Id),
            ("Blocks", Managers.ArtOrganizer.CreatedPixelPages[0].PageId),
        })
        {
            var key = LockerRockerDialog.EventId + day;
            SaveUtil.Events.EarnReward(key);
            // The plant stays earned but not received, which leaves it to be revealed while the
            // moment is timed.
            if (day != "Plant")
                SaveUtil.Events.ReceiveReward(key);
            // The id of the thing that was made is stored under the same key as the reward, for
            // the plant too.
            SaveUtil.Misc.DataSet.SetValue(key, id);
        }
    }

    /// <summary>
    /// Takes pages from the front, up to as many as the world holds, and adds their pictures to the
    /// world's save. With fewer pages there are fewer figures.
    /// </summary>
    private static void KeepFigures() => Managers.SaveManager.WorldSave.PixelArtSaves.AddRange(
        Managers.ArtOrganizer.GetPixelPages().Take(WorldEnvironment.PixelArtMaxCount)
            .Select(page => PixelPictures.Keep(new PixelImageData(Assets.Current.Find<Texture>(page.Asset)!).Image)));

    private static void CastMolds()
    {
        var (molds, modifiers) = (Managers.AssetManager.MoldsData!.Molds, Managers.AssetManager.MoldsData.MoldModifiers);
        // Molds and modifiers are taken in turn and start over at the end of their lists, so
        // neither list may be empty. The hue moves on by 0.37 and wraps at 1: 0, 0.37, 0.74, 0.11.
        for (var i = 0; i < 300; i++)
            SaveUtil.Trophies.AddTrophy(new() { MoldId = molds[i % molds.Count].Id,
                ModifierId = modifiers[i % modifiers.Count].Id, CastColor = Color.FromHsv(i * 0.37f % 1, 0.8f, 0.95f) });
    }

    private static void HangPictures()
    {
        // Twelve thumbnails are encoded once and shared by the 500 pictures, so that the
        // preparation stays short. Picture 12 gets the first one again.
        var thumbnails = Managers.ArtOrganizer.GetPixelPages().Take(12)
            .Select(page => Assets.Current.Find<Texture>(page.Asset)!.EncodeJpeg(90)).ToArray();
        for (var i = 0; i < 500; i++)
        {
            var id = ColoringSerialization.GenerateFreeDrawId();
            var (drawing, thumbnail) =
                (ColoringSerialization.GetColoringSavePath(id), ColoringSerialization.GetThumbnailPath(id));
            // The drawing itself has no strokes, and only its thumbnail has something to show.
            // Both files are written before the history is told of them.
            ColoringSerialization.WriteJsonToDisk("""{"Strokes":[]}""", drawing);
            File.WriteAllBytes(thumbnail, thumbnails[i % thumbnails.Length]);
            Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, drawing, thumbnail);
        }
    }

    /// <summary>
    /// The filling waits in a callback, since the location must exist before its surface can be
    /// reached. The script of this moment therefore starts with "until PixelColoring" and has no
    /// "go" of its own.
    /// </summary>
    private static void OpenFullPage() => Managers.LocationManager.GoTo("PixelColoring", _ =>
    {
        var table = Managers.LocationManager.GetCurrentLocation<PixelColoringLocation>()!;
        // Thirty rows of forty equal letters, parted by spaces, make 1200 pixels with none left
        // out.
        table.Surface.Coloring.SetData(new(PixelPictures.Draw(string.Join(' ', Enumerable.Repeat(new string('r', 40), 30)))));
        table.SetColoringSavePageId(ColoringSerialization.GenerateCreatedPixelId(), false);
    });

    /// <summary>
    /// Way is played without being timed, Busy is timed, and Before runs ahead of both. The name
    /// also becomes the file name of the picture, so it must not hold a '/'.
    /// </summary>
    private sealed record Moment(string Name, string Way, string Busy, Action? Before = null);
}
