using Pelmora.Coloring;

namespace Pelmora.Testing;

/// <summary>What quests ask for, done where their dialogs lead.</summary>
public static class QuestTasks
{
    /// <summary>These are done when the child leaves them; the others, when it has won, which their own tests do.</summary>
    private static readonly string[] DoneByLeaving =
    [
        "Coloring", "GlowColoring", "PixelColoring", "IceCreamGame", "SimonDanceGame", "PetDressUp",
    ];

    extension(HeadlessGame game)
    {
        /// <param name="leave">goes somewhere else, and waits until the child is there</param>
        public void DoTask(QuestData task, Action leave)
        {
            var quests = Managers.QuestManager;
            switch (task.Type)
            {
                case QuestType.FindObjects:
                    game.Until(() => quests.WorldPosition.Count(hiding => hiding.Collider!.Enabled) == task.SeekPositions.Count);
                    foreach (var hiding in task.SeekPositions.Take(task.SeekObjectNeeded))
                        quests.FindPosition(hiding)!.OnClick();
                    game.Advance(3);
                    break;
                case QuestType.StartActivityInWorld:
                    // As its sign does, when the child has chosen a pet.
                    Managers.ActivityLauncher.LaunchActivity(
                        new(task.ActivityName) { IsWorldLaunch = true, CharacterId = Managers.PetBuilder.PetsList[^1].Id });
                    game.Until(() => Launch.IsShowing(task.ActivityName) && Launch.IsIdle);
                    break;
                case QuestType.WorldObjectInteraction:
                    Signal.Send(SignalType.WorldInteraction, task.ActivityName, 3f);
                    game.Advance(3.1f);
                    break;
                case QuestType.CompleteActivity when DoneByLeaving.Contains(task.ActivityName):
                    game.Advance(16);
                    leave();
                    break;
                // What these report depends on what the quest has told them.
                case QuestType.CompleteActivity when task.ActivityName == "LettersGame":
                    game.Spell();
                    game.Spray();
                    game.Until(() => quests.GetCurrentTask() != task);
                    break;
                case QuestType.CompleteActivity when task.ActivityName == "Tracing":
                    Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.CompleteTracing();
                    game.Until(() => quests.GetCurrentTask() != task);
                    leave();
                    break;
                case QuestType.CompleteActivity:
                    Signal.Send(SignalType.ActivityComplete, task.ActivityName);
                    break;
            }
        }
    }
}
