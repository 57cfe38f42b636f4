using System.Diagnostics.CodeAnalysis;
using Pelmora.Engine.Animation;

namespace Pelmora.World.Characters;

/// <summary>
/// Brings a pet or a crayon into a state by its name, such as "Happy". A data file says what that means for the parameters of the
/// state machine on this node or below it.
/// </summary>
public sealed class CharacterAnimatorController : Component
{
    private Animator? _animator;
    private CharacterType _characterType;
    private string _lastRequestedState = "";

    /// <summary>Where it begins; empty for the first state of the machine.</summary>
    public string DefaultState { get; set; } = "";

    /// <summary>The data hub's file for its type, unless another one was given.</summary>
    public CharacterAnimationData? AnimData
    {
        get => field ??= Managers.DataHub is not { IsInitialized: true } hub ? null
            : _characterType == CharacterType.CRAYON ? hub.GetData<CrayonAnimationData>() : hub.GetData<CharacterAnimationData>();
        private set;
    }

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

    public string GetLastRequestedState() => _lastRequestedState;
    public bool GetBoolParam(string name) => AnimatorFor(name)?.GetBool(name) == true;

    /// <summary>Does nothing when there is no such state.</summary>
    public void GoToState(string name)
    {
        if (AnimData is not { } data)
            return;
        foreach (var state in data.States)
        {
            if (state.Name != name)
                continue;
            Enter(state);
            return;
        }
    }

    /// <summary>The same with the states of another file, where the last of a name counts. The defaults stay its own.</summary>
    public void GoToState(string name, CharacterAnimationData? data)
    {
        if (data?.States.FindLast(state => state.Name == name) is { } state)
            Enter(state);
    }

    /// <summary>Hands on a value that changes all the time, such as the speed.</summary>
    public void UpdateLiveParam(string name, float value)
    {
        if (AnimData is not { } data)
            return;
        foreach (var live in data.LiveParams)
        {
            if (live.Name == name)
                AnimatorFor(live.ParamName)?.SetFloat(live.ParamName, value);
        }
    }

    public bool TryGetRuntimeAnimatorControllerOverrider([NotNullWhen(true)] out RuntimeAnimatorControllerOverrider? overrider) =>
        (overrider = GetAnimator()?.Find<RuntimeAnimatorControllerOverrider>()) != null;

    public RuntimeAnimatorControllerOverrider AddRuntimeAnimatorControllerOverrider() =>
        (GetAnimator()?.Node ?? Node).FindOrAdd<RuntimeAnimatorControllerOverrider>();

    /// <summary>
    /// None while a borrowed machine is on that does not know the parameter; that would be no fault of the data.
    /// </summary>
    private Animator? AnimatorFor(string parameter) =>
        GetAnimator() is { } animator && (!TryGetRuntimeAnimatorControllerOverrider(out _) || Knows(animator, parameter))
            ? animator
            : null;

    private static bool Knows(Animator animator, string parameter)
    {
        for (var i = 0; i < animator.Parameters.Count; i++)
        {
            if (animator.Parameters[i].Name == parameter)
                return true;
        }

        return false;
    }

    private void Enter(CharacterAnimatorState state)
    {
        _lastRequestedState = state.Name;
        if (AnimData is { } data)
            Apply(data.DefaultValues);
        Apply(state);
    }

    private void Apply(CharacterAnimatorState state)
    {
        foreach (var param in state.Params)
            Apply(param);
    }

    private void Apply(AnimatorParam param)
    {
        if (AnimatorFor(param.Name) is not { } animator)
            return;
        switch (param.Type)
        {
            case ParamType.FLOAT:
                animator.SetFloat(param.Name, param.FloatValue);
                break;
            case ParamType.INT:
                animator.SetInt(param.Name, param.IntValue);
                break;
            case ParamType.BOOL:
                animator.SetBool(param.Name, param.BoolValue);
                break;
            case ParamType.TRIGGER when param.BoolValue:
                animator.SetTrigger(param.Name);
                break;
            default:
                animator.ResetTrigger(param.Name);
                break;
        }
    }
}
