/*
 * Checks what passes between a player's save and its copy in the cloud when a game starts, saves
 * or is cleared, and what happens when the cloud gives trouble. A fresh temporary folder plays the
 * cloud for each test: the set-up makes it, the tests hand it to a SavingGame and the tear-down
 * deletes it. A test that needs a certain copy or trouble puts it in place before it creates the
 * game, because the start is when the copy is read.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Tests.Save;

public sealed class CloudTests
{
    private string _folder = "";
    private CloudFolder _cloud = null!;

    [SetUp]
    public void Begin()
    {
        _folder = Directory.CreateTempSubdirectory("pelmora-cloud-").FullName;
        _cloud = new(_folder);
    }

    [TearDown]
    public void End() => Directory.Delete(_folder, true);

    [Test]
    public void AnotherComputerGoesOnWhereThisOneStopped()
    {
        using (var first = new SavingGame(cloud: _cloud))
        {
            first.Player.Rewards.Eggs = 9;
            first.Play(first.Saves.SavePlayerData(force: false));
            first.Saves.Admin.SetSavedPermission(new() { State = PermissionState.DENIED });
            first.Play(first.Saves.SaveAdminData(force: false));
        }

        // The first game is disposed before this one starts, and only the cloud is handed on from
        // one to the other.
        using var second = new SavingGame(cloud: _cloud);
        Assert.That(second.Player.Rewards.Eggs, Is.EqualTo(9));
        Assert.That(second.Saves.Admin.FindSavedPermission(PermissionType.CAMERA)?.State, Is.EqualTo(PermissionState.DENIED));
        Assert.That(File.ReadAllText(second.Saves.SaveFilePath), Does.Contain("\"_eggs\":9"));
    }

    [TestCase("down", TestName = "A cloud that fails keeps its copy")]
    [TestCase("slow", TestName = "A cloud that answers too late keeps its copy")]
    [TestCase("scrambled", TestName = "An answer that is no copy at all changes none")]
    [TestCase("later", TestName = "A copy that only a later version can read is kept")]
    [TestCase("strange", false, TestName = "One with null in a list is damaged and replaced, and nothing of it is taken over")]
    [TestCase("uneven", false, TestName = "So is one with more keys than values")]
    public void WhatCouldNotBeReadIsNotWrittenOver(string trouble, bool isKept = true)
    {
        // The 99 eggs would show if a bad copy were taken over, since the start must end with 3.
        // For "down" and "slow" the copy itself is sound and only the answer fails.
        var copy = trouble switch
        {
            "scrambled" => "{\"Rewards\":",
            "later" => """{"Rewards":{"_eggs":{"blue":99}},"Gardens":[]}""",
            "strange" => """{"Rewards":{"_eggs":99},"Quests":{"_startedTaskIDs":[null]}}""",
            "uneven" => """{"Rewards":{"_eggs":99},"Lifetime":{"_videoViewCountDictionary":{"_keys":["a"]}}}""",
            _ => RecordJson.Write(new PelmoraSaveFile { LanguageId = "kept" }),
        };
        _cloud.Write("USERS/12/MEMBERS", copy);
        _cloud.Trouble = trouble;

        using var game = new SavingGame(cloud: _cloud);
        Assert.That(game.Player.Rewards.Eggs, Is.EqualTo(3));
        // The cloud answers again from here on, so a copy that survives the forced save shows that
        // the failed read at the start still counts. The check below needs this too: with "slow"
        // left on, its Result would never return.
        _cloud.Trouble = "";
        game.Player.Rewards.Eggs = 1;
        game.Play(game.Saves.SavePlayerData(force: true));

        Assert.That(_cloud.Read("USERS/12/MEMBERS").Result, isKept ? Is.EqualTo(copy) : Does.Contain("\"_eggs\":1"));
        Assert.That(File.ReadAllText(game.Saves.SaveFilePath), Does.Contain("\"_eggs\":1"), "Here it is saved all the same.");
        game.TakeComplaints();
    }

    [TestCase("slow", 5.5, TestName = "The start waits for both copies at once")]
    [TestCase("mute", 1, TestName = "Nobody waits for a copy to be written")]
    public void PatienceOfTheStart(string trouble, double seconds)
    {
        // With "slow" no read is ever answered, so the start has to give up in less than 5.5
        // seconds of the game's clock. With "mute" only the writes stay open, and the limit is one
        // second.
        _cloud.Trouble = trouble;
        using var game = new SavingGame(cloud: _cloud);
        Assert.That(game.App.Clock.Seconds, Is.LessThan(seconds));
    }

    [Test]
    public void ANewStartClearsTheCopyToo()
    {
        using var game = new SavingGame(cloud: _cloud);
        game.Player.Misc.DataSet.SetValue("shell", "blue");
        game.Play(game.Saves.SavePlayerRecord(SaveRecordType.Misc, force: true));
        Assert.That(_cloud.Read("USERS/12/MEMBERS").Result, Does.Contain("shell"));
        game.Play(game.Saves.ClearPlayerSaveData());
        Assert.That(_cloud.Read("USERS/12/MEMBERS").Result, Does.Not.Contain("shell"));
    }

    /// <summary>A folder that plays the cloud.</summary>
    private sealed class CloudFolder(string folder) : IHostedDatabase
    {
        public string Trouble { get; set; } = "";

        /// <summary>
        /// A failure comes as a faulted task, not as a throw, and "slow" as a task that nothing
        /// completes. A path without a file gives an empty text.
        /// </summary>
        public Task<string> Read(string path) => Trouble switch
        {
            "down" => Task.FromException<string>(new IOException("The network is down.")),
            "slow" => new TaskCompletionSource<string>().Task,
            _ => Task.FromResult(File.Exists(FileOf(path)) ? File.ReadAllText(FileOf(path)) : ""),
        };

        public Task Write(string path, string json)
        {
            File.WriteAllText(FileOf(path), json);
            // The file is written before the task is handed out, so with "mute" the copy is there
            // although the write never reports its end.
            return Trouble == "mute" ? new TaskCompletionSource().Task : Task.CompletedTask;
        }

        /// <summary>
        /// USERS/12/MEMBERS becomes the file USERS-12-MEMBERS, so no subfolders have to be made.
        /// </summary>
        private string FileOf(string path) => Path.Combine(folder, path.Replace('/', '-'));
    }
}
