using Pelmora.Engine.Animation;

namespace Pelmora.Content.DataFiles;

/// <summary>What the named states of pets mean for their state machine.</summary>
[DataAsset("PetAnimationData")]
public class CharacterAnimationData : DataFile
{
    /// <summary>What holds before the values of any state.</summary>
    public CharacterAnimatorState DefaultValues = new();
    public List<CharacterAnimatorState> States = [];
    public List<LiveParamInfo> LiveParams = [];

    internal virtual string MachineName => "PetLife";
}

/// <summary>The same for walking crayons.</summary>
public sealed class CrayonAnimationData : CharacterAnimationData
{
    internal override string MachineName => "CrayonLife";
}

public sealed class CharacterAnimatorState
{
    public string Name = "";
    public List<AnimatorParam> Params = [];
}

/// <summary>A value for one parameter of the state machine.</summary>
public sealed class AnimatorParam
{
    public ParamType Type;
    [NamesCharacterParameter] public string Name = "";
    public float FloatValue;
    public int IntValue;

    /// <summary>For a trigger: whether it is pulled or let go.</summary>
    public bool BoolValue;
}

/// <summary>Data files hold the numbers.</summary>
public enum ParamType
{
    FLOAT,
    INT,
    BOOL,
    TRIGGER,
}

/// <summary>A value that changes all the time, such as a speed, and the parameter that follows it.</summary>
public sealed class LiveParamInfo
{
    public string Name = "";
    [NamesCharacterParameter] public string ParamName = "";
}

/// <summary>A parameter of the state machine that the file is written for.</summary>
internal sealed class NamesCharacterParameterAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Assets.Current.Find<StateMachine>(((CharacterAnimationData)use.Owner).MachineName) is { } machine
            ? new NamesParameterAttribute().FaultOf(name, use with { Owner = machine })
            : "its state machine is not there";
}

/// <summary>A state that pets can be told to go to.</summary>
public sealed class NamesPetStateAttribute : NamesAttribute
{
    public override string? FaultOf(string name, NameUse use) =>
        Managers.DataHub.GetData<CharacterAnimationData>()!.States.Exists(state => state.Name == name)
            ? null
            : $"pets have no state '{name}'";
}
