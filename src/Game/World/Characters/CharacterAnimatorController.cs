using Pelmora.Engine.Animation;

namespace Pelmora.World.Characters;

/// <summary>
/// Brings a pet or a crayon into a state by its name, such as "Happy". A data file says what that means for the parameters of the state
/// machine on this node or below it.
/// </summary>
public sealed class CharacterAnimatorController : Component
{
    private Animator? _animator;
    private CharacterType _characterType;

    /// <summary>Where it begins; empty for the first state of the machine.</summary>
    public string DefaultState { get; set; } = "";

    /// <summary>The data hub's file for its type, unless another one was given.</summary>
    public CharacterAnimationData? AnimData
    {
        get => field ??= Managers.DataHub is not { IsInitialized: true } hub ? null
            : _characterType == CharacterType.CRAYON ? hub.GetData<CrayonAnimationData>() : hub.GetData<CharacterAnimationData>();
        private set;
    }

    public string LastRequestedState { get; private set; } = "";

    protected override void OnCreated()
    {
        if (GetAnimator() == null)
            Log.Error("Character Animator not found!  Exceptions will occur!");
    }

    protected override void OnStart()
    {
        if (DefaultState.Length > 0)
            GoToState(DefaultState);
    }

    public void SetAnimationDataManually(CharacterAnimationData data) => AnimData = data;

    public void SetCharacterType(CharacterType type) => (AnimData, _characterType) = (null, type);

    public Animator? GetAnimator() => _animator.Exists() ? _animator : _animator = Node.FindInChildren<Animator>();

    public bool GetBoolParam(string name) => GetAnimator()?.GetBool(name) == true;

    /// <summary>Does nothing when there is no such state.</summary>
    public void GoToState(string name)
    {
        if (AnimData?.States.Find(state => state.Name == name) is not { } state)
            return;
        LastRequestedState = name;
        AnimData.DefaultValues.Params.ForEach(Apply);
        state.Params.ForEach(Apply);
    }

    /// <summary>Hands on a value that changes all the time, such as the speed.</summary>
    public void UpdateLiveParam(string name, float value)
    {
        foreach (var live in AnimData?.LiveParams ?? [])
        {
            if (live.Name == name)
                GetAnimator()?.SetFloat(live.ParamName, value);
        }
    }

    private void Apply(AnimatorParam param)
    {
        if (GetAnimator() is not { } animator)
            return;
        switch (param.Type)
        {
            case AnimatorParamType.FLOAT:
                animator.SetFloat(param.Name, param.FloatValue);
                break;
            case AnimatorParamType.INT:
                animator.SetInt(param.Name, param.IntValue);
                break;
            case AnimatorParamType.BOOL:
                animator.SetBool(param.Name, param.BoolValue);
                break;
            case AnimatorParamType.TRIGGER when param.BoolValue:
                animator.SetTrigger(param.Name);
                break;
            default:
                animator.ResetTrigger(param.Name);
                break;
        }
    }
}
