/*
 * Checks that progress survives on disk through normal saves, failed writes, damaged or locked
 * files, documents of other versions and the closing of the game. Each test has a temporary folder
 * of its own, and a SavingGame created on it loads or creates the documents in its GameSave
 * subfolder. Saves are run to their end with Play, or started with Run and moved on by Step where
 * something has to happen meanwhile. Many tests then dispose the first game and start a second one
 * on the same folder, so that its values can only come from the files. Others put a file there
 * before the start, or compare the written text itself.
 */
using System.Text;
using System.Text.RegularExpressions;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.SaveTorture;

namespace Pelmora.Tests.Save;

/// <summary>What a child finds when it comes back, whatever has happened to the files.</summary>
public sealed class SaveTests
{
    private string _folder = "";

    /// <summary>
    /// Worked out on each use, because the folder changes with every test.
    /// </summary>
    private string PlayerFile => Path.Combine(_folder, "GameSave", "PlayerSave.txt");

    [SetUp]
    public void Begin() => _folder = Directory.CreateTempSubdirectory("pelmora-saves-").FullName;

    [TearDown]
    public void End() => Directory.Delete(_folder, true);

    [Test]
    public void AFirstStartWritesAllDocuments()
    {
        using var game = new SavingGame(_folder);

        // GetFiles does not list subfolders, so the one where SafeFile keeps its versions does not
        // count here.
        Assert.That(Directory.GetFiles(Path.Combine(_folder, "GameSave")).Select(Path.GetFileName),
            Is.EquivalentTo(["Admin.txt", "DeviceSave.txt", "PlayerSave.txt", "WorldSave.txt"]));
        // The order is checked too: admin, player, device, then world.
        Assert.That(game.Logged, Is.EqualTo([
            "[Save Manager] Creating New Admin Save File.",
            "[Save Manager] Creating New Player Save File.",
            "[Save Manager] Creating New Device Save File.",
            "[Save Manager] No Device world File found on Device.",
            "[Save Manager] Creating New World File.",
        ]));
        Assert.That(File.ReadAllText(PlayerFile),
            Does.Contain("""{"_eggs":3,"_lastRewardIndex":-1,"_lastWorldRewardIndex":-1,"""));
        Assert.That(File.ReadAllText(game.Saves.AdminFilePath),
            Does.StartWith("""{"m_lastModified":"0001-01-01T00:00:00.000","""));
        Assert.That(game.Player.IsDirty, Is.False, "There is nothing more to save.");
    }

    /// <summary>
    /// Only the Games record is changed, to 7, so the score in the next game tells what was
    /// written. Saving Misc without force finds Misc unchanged and writes nothing. With force it
    /// writes the whole document and so takes the 7 along. Challenges has no record in the player's
    /// document, and force does not change that. The cases that expect 0 also rely on disposing a
    /// game without saving it.
    /// </summary>
    [TestCase(SaveRecordType.Games, false, 7, TestName = "A record is saved when it has changed")]
    [TestCase(SaveRecordType.Misc, false, 0, TestName = "A record that has not changed is not, whatever the others have")]
    [TestCase(SaveRecordType.Misc, true, 7, TestName = "Force saves everything")]
    [TestCase(SaveRecordType.Challenges, true, 0, TestName = "What is no record saves nothing")]
    public void RecordsAreSavedByThemselves(SaveRecordType type, bool force, int score)
    {
        using (var game = new SavingGame(_folder))
        {
            game.Player.Games.SetSimonHighScore(7);
            game.Play(game.Saves.SavePlayerRecord(type, force));
        }

        using var next = new SavingGame(_folder);
        Assert.That(next.Player.Games.GetSimonHighScore(), Is.EqualTo(score));
    }

    [Test]
    public void WhatChangesDuringASaveIsNotForgotten()
    {
        using (var game = new SavingGame(_folder))
        {
            // The save is already under way when the eggs change. If its end marked everything as
            // saved, the unforced save below would find nothing to do and the 8 would be lost.
            var saving = game.Saves.Run(game.Saves.SavePlayerData(force: true));
            game.Player.Rewards.Eggs = 8;
            while (saving.Running)
                game.Step();
            game.Play(game.Saves.SavePlayerData(force: false));
        }

        using var next = new SavingGame(_folder);
        Assert.That(next.Player.Rewards.Eggs, Is.EqualTo(8));
    }

    [TestCase(true, TestName = "A full disk fails a save, and the next one makes up for it")]
    [TestCase(false, TestName = "A folder that cannot be written fails a save, and the next one makes up for it")]
    public void AFailedSaveIsMadeUpFor(bool isFull)
    {
        // A new version is written under this name before it takes the place of the real file, so
        // blocking the name makes the save fail while the existing document stays whole.
        var newVersion = Path.Combine(_folder, "GameSave", SafeFile.KeptFolder, "PlayerSave.txt.new");
        using (var game = new SavingGame(_folder))
        {
            // On Linux a link to /dev/full can be opened, but writing to it fails as on a full
            // disk. Elsewhere, and in the other case, a directory of that name prevents the file
            // from being opened. The obstacle is placed after the start, which has files of its
            // own to write.
            if (isFull && OperatingSystem.IsLinux())
                File.CreateSymbolicLink(newVersion, "/dev/full");
            else
                Directory.CreateDirectory(newVersion);
            game.Player.Misc.DataSet.SetValue("shell", "blue");
            game.Play(game.Saves.SavePlayerRecord(SaveRecordType.Misc, force: true));
            game.ExpectError("[Save Manager] Error Writing Player Data to Device: ");
            Assert.That(SafeFile.HeldCount, Is.EqualTo(1), "Somebody has to tell the child.");

            // Only the directory is removed here. The link does not lead to a directory, so the
            // test leaves it alone and the next save has to succeed without that help.
            if (Directory.Exists(newVersion))
                Directory.Delete(newVersion);
            // Nothing has changed since the failure and force is off, so this writes only if the
            // failed save left the record marked as changed.
            game.Play(game.Saves.SavePlayerData(force: false));
        }

        using var next = new SavingGame(_folder);
        Assert.That(next.Player.Misc.DataSet.GetValue("shell"), Is.EqualTo("blue"));
    }

    /// <summary>
    /// Each pattern spoils the saved text in one way. The first leaves perfectly valid JSON with 0
    /// instead of 6 eggs, so parsing alone cannot reveal it. The patterns that begin with a
    /// lookbehind match no characters: they insert text right after the opening bracket, which
    /// gives a list that starts with null, or a key without a value. The one for Rewards stops
    /// before the comma, so that the rest of the document stays valid.
    /// </summary>
    [TestCase("\"_eggs\":6", "\"_eggs\":0", TestName = "One digit has changed")]
    [TestCase("\"Quests.*", "", TestName = "The file is cut off")]
    [TestCase(".+", "null", TestName = "The file says null")]
    [TestCase(".+", "{}", TestName = "The file holds an empty document")]
    [TestCase(".+", "{\"x\":1}", TestName = "The file holds something else")]
    [TestCase("\"Rewards\":.*(?=,\"Trophies)", "\"Rewards\":null", TestName = "A record is null")]
    [TestCase("(?<=_unlockedItems\":.)", "null", TestName = "A list holds null")]
    [TestCase("(?<=_keys\":.)", "\"Whales\"", TestName = "A key has no value")]
    [TestCase("\"_eggs\":6", "\"_eggs\":[6]", TestName = "A number is a list")]
    public void OfADamagedFileThereIsACopy(string pattern, string replacement)
    {
        SaveSixEggs();
        File.WriteAllText(PlayerFile, Regex.Replace(File.ReadAllText(PlayerFile), pattern, replacement));

        using var next = new SavingGame(_folder);
        // A new document would have 3 eggs, so 6 can only come from the copy.
        Assert.That(next.Player.Rewards.Eggs, Is.EqualTo(6));
        Assert.That(next.TakeComplaints(), Has.Some.StartsWith("[Save Manager] Error Parsing Player Save Data: "));
    }

    [TestCase(false, 1, TestName = "Of a file that does not open there is a copy, and saving goes on")]
    [TestCase(true, 6, TestName = "When the copy does not open either, both are left for the next start")]
    public void FilesThatOthersHold(bool isCopyHeld, int eggsLater)
    {
        SaveSixEggs();
        var copy = Path.Combine(_folder, "GameSave", SafeFile.KeptFolder, "PlayerSave.txt.good");
        // FileShare.None keeps others from opening the file while the stream lives. Only the
        // player's file is held in the first case, and its copy as well in the second.
        FileStream[] held = [.. new[] { PlayerFile, copy }.Take(isCopyHeld ? 2 : 1)
            .Select(file => File.Open(file, FileMode.Open, FileAccess.Read, FileShare.None))];
        using (var game = new SavingGame(_folder))
        {
            // The files are released once the game has started, so nothing hinders the save below.
            // With the copy readable the game starts with 6 eggs and its save of 1 is found later.
            // With both held it starts with 3, and the save must not reach the file: the next
            // start still finds 6, not 1.
            Array.ForEach(held, file => file.Dispose());
            Assert.That(game.Player.Rewards.Eggs, Is.EqualTo(isCopyHeld ? 3 : 6));
            game.Player.Rewards.Eggs = 1;
            game.Play(game.Saves.SavePlayerData(force: false));
            Assert.That(game.TakeComplaints(), Has.Some.StartsWith("[Save Manager] Error Loading Player Save Data: "));
        }

        using var next = new SavingGame(_folder);
        Assert.That(next.Player.Rewards.Eggs, Is.EqualTo(eggsLater));
    }

    [Test]
    public void ASaveWaitsForTheOneThatHasTakenItsChanges()
    {
        using var game = new SavingGame(_folder);
        using var slowDisk = new ManualResetEventSlim();
        // This job occupies the writing of the player's file until the event is set, so the save
        // started next cannot finish.
        SafeFile.WriteLater(PlayerFile, () =>
        {
            slowDisk.Wait();
            return [];
        });
        game.Player.Rewards.Eggs = 8;
        // The first save takes over the changed eggs and then waits for the disk. The second finds
        // nothing changed any more, but it must not report its end before those eggs are written.
        game.Saves.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: false);
        var second = game.Saves.Run(game.Saves.SavePlayerData(force: false));
        // Read before the event is set, since afterwards the second save may end at any step.
        var hasWaited = second.Running;
        slowDisk.Set();
        game.Step(2);

        Assert.That((hasWaited, second.Running), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// The first text has a part that this version does not know, yet its 12 eggs are read. The
    /// second has no rewards and the third has eggs that are no number, so both start with the
    /// usual 3. In all three the text must still be found unchanged after a forced save.
    /// </summary>
    [TestCase("""{"Rewards":{"_eggs":12},"Moon":{"Craters":3}}""", 12,
        TestName = "What a later version has added is kept beside")]
    [TestCase("\uFEFF{\"Moon\":1}", 3, TestName = "So it is when an editor has marked the text")]
    [TestCase("""{"Rewards":{"_eggs":"a dozen"}}""", 3, TestName = "What a later version writes otherwise is kept beside")]
    public void ADocumentOfALaterVersionIsKept(string text, int eggs)
    {
        // No game has run in this folder yet, so the subfolder has to be made by hand.
        Directory.CreateDirectory(Path.GetDirectoryName(PlayerFile)!);
        File.WriteAllText(PlayerFile, text);

        using var game = new SavingGame(_folder);
        game.Play(game.Saves.SavePlayerData(force: true));
        game.TakeComplaints();

        Assert.That(game.Player.Rewards.Eggs, Is.EqualTo(eggs));
        Assert.That(File.ReadAllText(PlayerFile), Does.Not.Contain("Moon"));
        // The test does not depend on the name of the kept file and looks through all files beside
        // the document. Bytes are compared because reading as text would swallow the mark at the
        // start of the second case.
        Assert.That(Directory.GetFiles(Path.Combine(_folder, "GameSave")).Select(File.ReadAllBytes),
            Has.Member(Encoding.UTF8.GetBytes(text)));
    }

    [Test]
    public void TheWorldIsSavedEveryTenSeconds()
    {
        using var game = new SavingGame(_folder);
        game.Saves.StartWorldSaving();
        game.Saves.WorldSave.AddWorldIntEntry("Fountain", 1);
        // 9.9 seconds stay just below the interval and the further 0.2 bring it to 10.1, so the
        // entry has to appear between the two checks.
        game.Advance(9.9f);
        Assert.That(File.ReadAllText(game.Saves.WorldFilePath), Does.Not.Contain("Fountain"));
        game.Advance(0.2f);
        Assert.That(File.ReadAllText(game.Saves.WorldFilePath), Does.Contain("Fountain"));
    }

    [Test]
    public void ClosingTheGameSavesWhatNobodyHasSaved()
    {
        using (var game = new SavingGame(_folder))
        {
            game.Player.Lifetime.IncreaseVideoViewCount("Whales");
            game.Saves.WorldSave.AddWorldIntEntry("Fountain", 1);
            // Close only begins the end. The saves happen while the game is stepped on, so the
            // loop must run until HasEnded before the game is disposed.
            Lifecycle.Current.Close();
            while (!Lifecycle.Current.HasEnded)
                game.Step();
        }

        using var next = new SavingGame(_folder);
        Assert.That(next.Player.Lifetime.VideoViewCount("Whales"), Is.EqualTo(1));
        Assert.That(next.Saves.WorldSave.GetWorldIntForId("Fountain"), Is.EqualTo(1));
    }

    /// <summary>
    /// There are as many trials as Harm has values, so a value added there raises the number by
    /// itself.
    /// </summary>
    [Test]
    public async Task NothingIsLostInAnyKindOfTrouble() =>
        Assert.That((await Torturer.Run(new(Trials: Enum.GetValues<Harm>().Length))).Complaints, Is.Empty);

    /// <summary>Every field has a value of its own, so that none can change its name, place or form unnoticed.</summary>
    [TestCase("PlayerSave.txt", """
        {"Session":{"SessionId":"s","IsFirstSession":true,"StartTime":1.5,"LastTime":2.5,"LastTimestamp":638000000000000000,
        "RewardCount":1,"ColoringActivityCount":2,"PetActivityCount":3,"LabActivityCount":4,"ArcadeActivityCount":5,
        "LearningActivityCount":6},"Rewards":{"_eggs":4,"_lastRewardIndex":5,"_lastWorldRewardIndex":6,
        "_currentThemeRewardCount":7,"_creativityMeter":8,"_rewardsToday":9,"_lastRewardTime":10,"_lastWorldRewardTime":11,
        "_lastFishingRewardTime":12,"_totalRewards":13,"_rewardsThisVersion":14,"_playerUnlocks":[{"Id":"Sticker","Type":2,
        "Unlocked":["Bear"]}],"_newUnlocks":[],"_unlockedItems":[{"Id":"Fox","InvType":2,"Unlock":2,"IsNew":true,
        "ExpirationDate":{"Year":2026,"Month":3,"Day":1,"TimeOffsetKey":"k"}}]},"Trophies":{"_trophyCount":1,
        "_trophies":[{"Id":"t","Color":"FF0000FF","MoldId":"Duck","ModifierId":"Star","Date":5}]},
        "Plants":{"_plants":[{"Id":"p","Size":1.5,"Rotation":90,"IsMirrored":true,"IsWorldPlant":true,"Growth":-1,
        "PlantType":11,"Flowers":[{"Type":8,"PrimaryColor":"FF8000FF","SecondaryColor":"00FF00FF","TertiaryColor":"0000FF80",
        "Rotation":3,"Size":2}],"Index":2,"Date":6,"DateWatered":7,"IsUserCreated":true}]},
        "Crafting":{"Craftables":[{"Id":"Rocket2","Sections":[{"Id":"Body","PartId":"Fat","Color":"0000FFFF"}]}]},
        "AR":{"_plants":[{"_plantData":{"Id":"q","Size":1,"Rotation":0,"IsMirrored":false,"IsWorldPlant":false,"Growth":2,
        "PlantType":0,"Flowers":[],"Index":-1,"Date":0,"DateWatered":0,"IsUserCreated":false},
        "TrackableSubId1":18446744073709551615,"TrackableSubId2":7,"Scale":2,"Position":{"x":1,"y":2,"z":3},"Rotation":{"x":4,
        "y":5,"z":6}}],"_mapData":[1,255]},"Onboarding":{"_viewed":["World_Walk"]},"WorldArt":{"CanvasIds":["c"],
        "ArtIds":["a"]},"Games":{"IceCeamHighScore":21,"SimonHighScore":22},
        "Lifetime":{"_videoViewCountDictionary":{"_keys":["v"],"_values":[1]},"_creatorActivityTime":1.25,
        "_caretakerActivityTime":2.25,"_playerActivityTime":3.25},"Events":{"_earnedRewardIDs":["e"],
        "_unawardedRewardIDs":["u"]},"Quests":{"_completedTaskIDs":["1"],"_completedQuestIDs":["2"],
        "_unviewedCompletedTaskIDs":["3"],"_startedTaskIDs":["4"],"_foundObjectIDs":["5"],"_awardedStickers":["6"],
        "_lastTaskCompletionTime":7},"Times":{"_dataSet":{"_data":[{"_key":"k","_time":8,"_count":9}]}},
        "Scores":{"_dataSet":{"_intData":[{"_key":"i","_value":1}],"_floatData":[{"_key":"f","_value":1.5}]}},
        "Misc":{"_dataSet":{"_data":[{"_key":"k","_value":"ä"}]}},"_offset":-5,"SeenTutorials":["t"],"LanguageId":"en-US"}
        """)]
    [TestCase("Admin.txt", """
        {"m_lastModified":"2026-03-01T10:00:00.000","m_memberNames":["m"],"_hasRatedApp":true,"_lastAppVersion":"1.1",
        "_originalAppVersion":"1.0","_savedPermissions":[{"Permission":3,"State":2}],"_abOverrideTag":"a",
        "_forceOpenWorld":"true","_installDate":5}
        """)]
    [TestCase("DeviceSave.txt", """
        {"LastNewsEval":1,"LastAlert":2,"AlertsToday":3,"SurveySeenCount":4,"SessionCount":5,"LastLoadUnsuccessful":true,
        "SurveyLastSeenTimestamp":6,"HasSeenNotificationPermission":true,"Viewed":{"Data":[{"Reference":"n",
        "ViewedTimeStamp":7,"SessionViewed":8}]},"CurrentChallengeViewCount":9,"ActiveSchedules":[{"Tag":"t",
        "ScheduleId":"s"}],"ViewedParentAlerts":["p"],"MusicDisabled":true,"SoundDisabled":true,"ICloudDisabled":true,
        "SessionTimestamps":[11,10],"TimesSeenRatePrompt":12,"LastTimeRatePromptShown":13,"VersionPromptSeen":"1.2",
        "VisitedWorlds":["w"],"RecentPets":["r"],"IsLowEndDevice":true,
        "LastRequestToEnableLocalNotificationPermissionsTimestamp":14}
        """)]
    [TestCase("WorldSave.txt", """
        {"WorldInts":[{"Id":"i","EntryValue":1}],"WorldStrings":[{"Id":"s","EntryValue":"t"}],"WorldVectors":[{"Id":"v",
        "x":1.5,"y":2,"z":3}],"PixelArtSaves":["pix_1"]}
        """)]
    public void DocumentsKeepTheirForm(string name, string lines)
    {
        // The samples are wrapped only for reading, and the game writes one line. The breaks must
        // therefore stand where no blank belongs, because removing them leaves nothing in their
        // place.
        var text = lines.ReplaceLineEndings("");
        var file = Path.Combine(_folder, "GameSave", name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);

        using var game = new SavingGame(_folder);
        // Device and world have saves of their own, so all three calls are needed to have
        // whichever document is under test written anew.
        game.Play(game.Saves.SaveAllData(force: true));
        game.Saves.SaveDeviceData();
        game.Saves.SaveWorldData();
        game.Step();

        // Names, order, number forms and letters like ä must all come back exactly. A byte order
        // mark would fail as well, since GetString keeps it as a character.
        Assert.That(Encoding.UTF8.GetString(File.ReadAllBytes(file)), Is.EqualTo(text));
        // These are the four documents of a first start. A fifth file would be a text kept aside
        // because something in it was not recognised.
        Assert.That(Directory.GetFiles(Path.GetDirectoryName(file)!), Has.Length.EqualTo(4), "Nothing in it is unknown.");
    }

    [Test]
    public void OldDocumentsAreReadAsTheyWere()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(PlayerFile)!);
        // The list has the name _craftables here, while it is written as Craftables today. Plants
        // is null and SeenTutorials is missing, and both must be read as empty lists.
        const string Player = """{"Crafting":{"_craftables":[{"Id":"Rocket","Sections":[]}]},"Plants":null}""";
        File.WriteAllText(PlayerFile, Player);
        File.WriteAllText(Path.Combine(_folder, "GameSave", "DeviceSave.txt"), """{"SessionCount":5}""");
        File.WriteAllText(Path.Combine(_folder, "GameSave", "WorldSave.txt"), """{"WorldInts":[{"Id":"i","EntryValue":1}]}""");

        using var game = new SavingGame(_folder);
        Assert.That(game.Player.Crafting.GetCraftableData("Rocket"), Is.Not.Null);
        Assert.That(game.Player.Plants.GetPlants(), Is.Empty);
        Assert.That(game.Player.SeenTutorials, Is.Empty);
        Assert.That(File.ReadAllText(PlayerFile), Is.EqualTo(Player), "Only the next save writes it.");
        // Unlike the player's file, these two have been written again by the start alone: they now
        // hold parts that the old texts lacked, next to the old values.
        Assert.That(File.ReadAllText(game.Saves.DeviceFilePath), Does.Contain("\"SessionCount\":5").And.Contains("\"Viewed\""));
        Assert.That(File.ReadAllText(game.Saves.WorldFilePath), Does.Contain("\"EntryValue\":1}],\"WorldStrings\":[]"));
    }

    /// <summary>
    /// Leaves a player's file with 6 eggs, which differs from the 3 of a new one, and a good copy
    /// of it that the callers rely on. The game is disposed on return, so they can damage or lock
    /// the files.
    /// </summary>
    private void SaveSixEggs()
    {
        using var game = new SavingGame(_folder);
        game.Player.Rewards.Eggs = 6;
        game.Play(game.Saves.SavePlayerData(force: false));
    }
}
