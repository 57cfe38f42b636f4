/*
 * Gives quest tests their made-up quests, their shortcuts into the running game and a replacement
 * for the quest dialog. Begin writes the quests and their dialogs into the game's files before it
 * starts the game, then skips the first day; GoTo moves on from there, and LookAtDialog carries a
 * quest from one task to the next.
 */
using System.Globalization;
using System.Text.Json;

namespace Pelmora.Tests.Progression.Quests;

/// <summary>Stands in for the dialogs of quests that only a test knows.</summary>
public sealed class PlainQuestDialog : DialogController;

/// <summary>A child who has been shown around, and is offered quests that a test has made up.</summary>
internal static class Questing
{
    public const string Elsewhere = "ErrorRecovery";

    /// <summary>
    /// Asked anew at each use, so a second game in the same test is not served the manager of the
    /// first.
    /// </summary>
    public static QuestManager Manager => Managers.QuestManager;
    public static QuestsRecord Record => SaveUtil.Quests;

    /// <summary>
    /// Marks the parsed time as UTC without shifting it, so T12:00 is noon UTC in any time zone of
    /// the machine. The text must carry no offset of its own.
    /// </summary>
    public static DateTime Time(string text) =>
        DateTime.SpecifyKind(DateTime.Parse(text, CultureInfo.InvariantCulture), DateTimeKind.Utc);

    public static QuestData Task(string id, QuestType type = QuestType.CompleteActivity,
        string activity = "Ball", string specifics = "") =>
        new() { TaskId = id, Type = type, ActivityName = activity, ActivitySpecifics = specifics };

    /// <summary>
    /// The ID is also the name, from which WriteDialogs builds the file names.
    /// </summary>
    public static QuestInformation Quest(string id, params QuestData[] tasks) =>
        new() { Id = id, Name = id, AudioBundle = "general", QuestData = [.. tasks] };

    extension(HeadlessGame game)
    {
        /// <summary>Starts away from the world, with only these quests, all of them open.</summary>
        public void Begin(string localNow, params QuestInformation[] quests)
        {
            game.App.Clock.SetUtc(Time(localNow));
            // One wide span for all of them, so that the clock of a test closes none.
            var schedule =
                quests.Select(
                    quest =>
                        $$"""{ "Reference": "{{quest.Id}}", "StartYear": 2020, "StartMonth": 1, "StartDay": 1, "EndYear": 2090, "EndMonth": 1, "EndDay": 1 }""");
            game.Write("QuestScheduleData.json", $$"""{ "Schedule": [{{string.Join(", ", schedule)}}] }""");
            game.Write("QuestInformationData.json", JsonSerializer.Serialize(new { Quests = quests }, AsWritten));
            foreach (var quest in quests)
                game.WriteDialogs(quest.Name);
            game.Start(Elsewhere);
            game.Until(() => Launch.IsShowing(Elsewhere) && Launch.IsIdle);
            FirstDay.Skip();
        }

        public void WriteDialogs(string quest)
        {
            game.Write($"{quest}QuestDialog.xml", "<Node><PlainQuestDialog /></Node>");
            game.Write($"{quest}QuestCalloutDialog.xml", "<Node><PlainQuestDialog /></Node>");
        }

        public void GoTo(string location)
        {
            Managers.LocationManager.GoTo(location);
            game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
        }
    }

    /// <summary>What the quest's dialog does when it opens: it praises what is done, and begins what is next.</summary>
    public static void LookAtDialog()
    {
        if (Manager.Quest is not { } quest)
            return;
        // Copied first, because viewing a task changes the record while the query would still be
        // running.
        foreach (var task in quest.QuestData.Where(task => task.IsUnviewedComplete(quest.Id)).ToArray())
            Record.ViewCompletedTask(task.KeyIn(quest.Id));
        // Checked after the viewing. A complete quest earns its sticker; otherwise the first task
        // that is ready starts, if there is one.
        if (quest.IsComplete)
            Record.EarnSticker(quest.Id);
        else if (quest.QuestData.Find(task => quest.IsTaskReadyToStart(task.TaskId)) is { } next)
            Manager.StartTask(quest.Id, next.TaskId);
    }

    /// <summary>
    /// Public fields are written too, NaN and the infinities as text, and properties without a
    /// setter are left out.
    /// </summary>
    private static readonly JsonSerializerOptions AsWritten = new()
    {
        IncludeFields = true,
        NumberHandling = System.Text.Json.Serialization.JsonNumberHandling.AllowNamedFloatingPointLiterals,
        IgnoreReadOnlyProperties = true,
    };
}
