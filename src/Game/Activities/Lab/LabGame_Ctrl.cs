namespace Pelmora.Activities.Lab;

/// <summary>What a game of the lab shows over its room: at least a mark for everything that a round asks for.</summary>
public abstract class LabGame_Ctrl : DialogController
{
    private readonly List<LabObjective> _objectives = [];

    /// <summary>Goes away during the show at the end of a round.</summary>
    public required CanvasGroup DialogGrp { get; set; }

    /// <summary>
    /// A row that is laid out from right to left: the mark that is added first stands for the last thing to do.
    /// </summary>
    public required Node ObjectivesRect { get; set; }

    protected IReadOnlyList<LabObjective> Objectives => _objectives;

    public void ResetObjectives() => _objectives.ForEach(objective => objective.SetObjective(false));
    public void CompleteObjective(int index) =>
        _objectives.FindAll(objective => objective.Index == index).ForEach(objective => objective.SetObjective(true));

    public void Unload()
    {
        _objectives.ForEach(DestroyModule);
        _objectives.Clear();
    }

    protected override void OnTerminate() => Unload();

    /// <summary>Replaces the marks by this many new ones.</summary>
    protected void LoadObjectives(string module, int count)
    {
        Unload();
        for (var index = count - 1; index >= 0; index--)
        {
            if (AddModule<LabObjective>(module, ObjectivesRect) is not { } objective)
                continue;
            objective.Index = index;
            objective.SetObjective(false);
            _objectives.Add(objective);
        }
    }
}
