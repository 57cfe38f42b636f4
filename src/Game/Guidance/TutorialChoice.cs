using static Pelmora.Content.DataFiles.TutorialData;

namespace Pelmora.Guidance;

/// <summary>Which tutorial is due.</summary>
public static class TutorialChoice
{
    private const string AfterAnother = "TutorialComplete";

    /// <summary>The one for a scene that has loaded: of the highest priority, and of those the last.</summary>
    public static Tutorial? For(string scene, IReadOnlyList<Tutorial> tutorials, IReadOnlyList<string> seen)
    {
        var here = tutorials.Where(tutorial => tutorial.Scene == scene && tutorial.Enabled && PassesPreReq(tutorial))
            .OrderBy(tutorial => tutorial.Priority).ToList();
        return here.FindLast(tutorial => !seen.Contains(tutorial.Id))
            // A game that was closed in the middle of the first hour begins again in the street, which has to lead the child
            // back.
            ?? here.FindLast(tutorial => !TutorialManager.ForcedTutorialComplete
                && tutorial.Steps is [.., { ActionType: "LaunchCanvasDrawing" or "LaunchPixelArt" }]
                && tutorials.Any(next => next is { Enabled: true, PreReq: AfterAnother } && next.PreReqDataString == tutorial.Id
                    && !seen.Contains(next.Id)));
    }

    public static bool PassesPreReq(Tutorial tutorial) => tutorial.PreReq switch
    {
        "HasNoPets" => Managers.PetBuilder.PetsList.Count(pet => !pet.Id.Contains("Default", StringComparison.Ordinal)
            && !PetBuilder.IsCompanionPet(pet.Id)) < 2,
        "ThirdToFifthSession" => Managers.SaveManager.DeviceSave.SessionCount is >= 3 and <= 5,
        "SixthToEighthSession" => Managers.SaveManager.DeviceSave.SessionCount is >= 6 and <= 8,
        "NinthAndAboveSession" => Managers.SaveManager.DeviceSave.SessionCount >= 9,
        AfterAnother => TutorialManager.HasSeen(tutorial.PreReqDataString),
        _ => true,
    };
}
