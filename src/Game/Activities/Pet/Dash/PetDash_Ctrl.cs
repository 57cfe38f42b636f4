/*
 * Builds a row of marks and passes colours and completions on to the mark with the given index.
 * LoadObjectives has to come first: while no mark has that index, the calls do nothing.
 */
namespace Pelmora.Activities.Pet.Dash;

/// <summary>The bar with a place for each crayon of a round.</summary>
public sealed class PetDash_Ctrl : DialogController
{
    private readonly List<PetDashObjective> _objectives = [];

    public required CanvasGroup DialogGrp { get; set; }

    /// <summary>A row that is laid out from right to left.</summary>
    public required Node ObjectivesRect { get; set; }

    public void LoadObjectives(int count)
    {
        DestroyAllModules();
        _objectives.Clear();
        // Counts down because the row is laid out from right to left: for 3 the marks are added as
        // 2, 1, 0, which leaves 0 at the far left.
        for (var index = count - 1; index >= 0; index--)
        {
            if (AddModule<PetDashObjective>("PetDashObjective_Module", ObjectivesRect) is not { } objective)
                continue;
            objective.Index = index;
            _objectives.Add(objective);
        }

        ResetObjectives();
    }

    public void ColorObjective(int index, Color color) => Objective(index)?.SetColor(color);

    public void CompleteObjective(int index) => Objective(index)?.SetObjective(true);

    public void ResetObjectives() => _objectives.ForEach(objective => objective.SetObjective(false));

    private PetDashObjective? Objective(int index) => _objectives.Find(objective => objective.Index == index);
}
