namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>What a tile or a slot shows for one kind.</summary>
public abstract class RoboLogicInputSetting
{
    public RoboLogicInputType InputType { get; set; }
    public Node? InputGrp { get; set; }

    internal static void ShowOnly(IReadOnlyList<RoboLogicInputSetting> settings, RoboLogicInputType type)
    {
        foreach (var setting in settings)
            setting.InputGrp?.IsSwitchedOn = setting.InputType == type;
    }
}

/// <summary>The face of a tile of one kind.</summary>
public sealed class RoboLogicInputTileSetting : RoboLogicInputSetting;

/// <summary>The mark in a slot of one kind.</summary>
public sealed class RoboLogicInputSlotSetting : RoboLogicInputSetting;
