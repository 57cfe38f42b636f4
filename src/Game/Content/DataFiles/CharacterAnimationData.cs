namespace Pelmora.Content.DataFiles;

/// <summary>What the named states of pets mean for their state machine.</summary>
public class CharacterAnimationData : DataFile
{
    /// <summary>What holds before the values of any state.</summary>
    public CharacterAnimatorState DefaultValues = new();
    public List<CharacterAnimatorState> States = [];
    public List<LiveParamInfo> LiveParams = [];
}

/// <summary>The same for walking crayons.</summary>
public sealed class CrayonAnimationData : CharacterAnimationData;

public sealed class CharacterAnimatorState
{
    public string Name = "";
    public List<AnimatorParam> Params = [];
}

/// <summary>A value for one parameter of the state machine.</summary>
public sealed class AnimatorParam
{
    public AnimatorParamType Type;
    public string Name = "";
    public float FloatValue;
    public int IntValue;

    /// <summary>For a trigger: whether it is pulled or let go.</summary>
    public bool BoolValue;
}

/// <summary>Data files hold the numbers.</summary>
public enum AnimatorParamType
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
    public string ParamName = "";
}
