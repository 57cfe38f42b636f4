using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Animation;

/// <summary>
/// Plays a state machine on the nodes below its own. It goes on where it was when only the component was switched off, and
/// begins anew with its node.
/// </summary>
public sealed class Animator : Component, IAnimated
{
    private readonly Dictionary<string, float> _values = [];
    private readonly HashSet<string> _missing = [];
    private StateMachine? _machine;
    private LayerRun[]? _layers;
    private Rig? _rig;
    private float[] _numbers = [];

    /// <summary>Another machine begins at its first states, with its own parameters.</summary>
    public StateMachine? Machine
    {
        get => _machine;
        set
        {
            if (_machine == value)
                return;
            Stop();
            _machine = value;
            TakeParameters();
        }
    }

    /// <summary>1 is normal, 0 stands still.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>All parameters of the machine, with their first values.</summary>
    public IReadOnlyList<AnimatorParameter> Parameters => _machine?.Parameters ?? [];
    internal ClipCalls Calls => field ??= new(Node, Node.Find<Skeleton>()?.Happened);

    private LayerRun[] Layers => _layers ??= Start();

    public void SetFloat([NamesParameter] string parameter, float value) => Set(parameter, value);
    public void SetInt([NamesParameter] string parameter, int value) => Set(parameter, value);
    public void SetBool([NamesParameter] string parameter, bool value) => Set(parameter, value ? 1 : 0);

    /// <summary>Waits until a transition uses it.</summary>
    public void SetTrigger([NamesParameter] string parameter) => Set(parameter, 1);
    public void ResetTrigger([NamesParameter] string parameter) => Set(parameter, 0);

    public void ResetAllTriggers()
    {
        foreach (var parameter in Parameters)
        {
            if (parameter.Type == ParameterType.Trigger)
                _values[parameter.Name] = 0;
        }
    }

    public float GetFloat(string parameter) => Has(parameter) ? _values[parameter] : 0;
    public int GetInt(string parameter) => (int)GetFloat(parameter);
    public bool GetBool(string parameter) => GetFloat(parameter) != 0;

    /// <summary>Shows a state at once. A state that is on already goes to the given time, or on.</summary>
    /// <param name="state">a full path such as "Base Layer.Actions.Happy", or the name alone</param>
    /// <param name="normalizedTime">in loops of the state</param>
    public void Play([NamesState] string state, int layer = 0, float? normalizedTime = null) =>
        Play(StateMachine.IdOf(state), layer, normalizedTime, state);
    public void Play(int state, int layer = 0, float? normalizedTime = null) => Play(state, layer, normalizedTime, "");

    /// <summary>Changes softly into a state, also into the one that is on.</summary>
    /// <param name="share">how long the change takes, as a share of the new state's length</param>
    public void CrossFade([NamesState] string state, float share, int layer = 0, float normalizedTime = 0) =>
        CrossFade(StateMachine.IdOf(state), share, layer, normalizedTime, state);
    public void CrossFade(int state, float share, int layer = 0, float normalizedTime = 0) =>
        CrossFade(state, share, layer, normalizedTime, "");

    public StateInfo CurrentState(int layer = 0) => layer < Layers.Length ? Layers[layer].Current : default;

    /// <summary>The state that a change leads to; without a change the current one.</summary>
    public StateInfo NextState(int layer = 0) => layer < Layers.Length ? Layers[layer].Next : default;
    public bool IsChanging(int layer = 0) => layer < Layers.Length && Layers[layer].IsChanging;

    /// <summary>Whether the change came from no state in particular, or was asked for by code.</summary>
    public bool IsChangeFromAny(int layer = 0) => layer < Layers.Length && Layers[layer].IsFromAny;
    public Clip? CurrentClip(int layer = 0) => layer < Layers.Length ? Layers[layer].CurrentClip : null;

    public Clip? FindClip(string name) => _machine?.Clips.FirstOrDefault(clip => clip.Name == name);

    /// <summary>-1 when there is none of that name.</summary>
    public int FindLayer(string name) => Array.FindIndex(Layers, layer => layer.Layer.Name == name);

    public void SetLayerWeight(int layer, float weight)
    {
        if (layer < Layers.Length)
            Layers[layer].Weight = weight;
    }

    /// <summary>Moves on by hand and shows the pose, whatever the speed.</summary>
    public void Advance(float seconds)
    {
        var layers = Layers;
        for (var i = 0; i < layers.Length && _layers == layers; i++)
            layers[i].Advance(seconds);
        if (_layers != layers || _rig == null)
            return;

        for (var i = 0; i < _numbers.Length; i++)
            _numbers[i] = _rig.RestOf(i);
        foreach (var layer in layers)
            layer.LayOver(_numbers);
        _rig.Apply(_numbers);
        foreach (var layer in layers)
            layer.Correct();
    }

    void IAnimated.Animate(float seconds) => Advance(seconds * Speed);

    internal bool Meets(Condition[] conditions)
    {
        foreach (var condition in conditions)
        {
            var value = GetFloat(condition.Parameter);
            var isMet = condition.Test switch
            {
                '>' => value > condition.Value,
                '<' => value < condition.Value,
                '=' => value == condition.Value,
                _ => value != condition.Value,
            };
            if (!isMet)
                return false;
        }

        return true;
    }

    internal void UseTriggers(Condition[] conditions)
    {
        foreach (var condition in conditions)
        {
            for (var i = 0; i < Parameters.Count; i++)
            {
                if (Parameters[i] is { Type: ParameterType.Trigger } parameter && parameter.Name == condition.Parameter)
                    _values[parameter.Name] = 0;
            }
        }
    }

    protected internal override void OnEnabled() => Animations.Current.Add(this);

    protected internal override void OnDisabled()
    {
        Animations.Current.Remove(this);
        if (Node.IsActive)
            return;
        Stop();
        TakeParameters();
    }

    private LayerRun[] Start()
    {
        if (_machine == null)
            return [];
        _rig = new(Node, _machine.Clips);
        _numbers = new float[_rig.Count];
        return [.. _machine.Layers.Select((layer, number) => new LayerRun(this, layer, number, _rig))];
    }

    private void Stop()
    {
        // The nodes are to stand as they were when the next machine asks how they stand.
        _rig?.Release();
        (_rig, _layers) = (null, null);
    }

    private void TakeParameters()
    {
        _values.Clear();
        foreach (var parameter in Parameters)
            _values[parameter.Name] = parameter.Value;
    }

    private void Set(string name, float value)
    {
        if (Has(name))
            _values[name] = value;
    }

    private bool Has(string parameter)
    {
        if (_values.ContainsKey(parameter))
            return true;
        if (_machine != null && parameter.Length > 0 && _missing.Add(parameter))
            Log.Error($"{Node.Path}/Animator: {_machine.Name} has no parameter '{parameter}'.");
        return false;
    }

    private void Play(int id, int layer, float? time, string name)
    {
        if (Find(id, layer, name) is { } state)
            Layers[layer].Play(state, time);
    }

    private void CrossFade(int id, float share, int layer, float time, string name)
    {
        if (Find(id, layer, name) is { } state)
            Layers[layer].CrossFade(state, share * state.Length, time);
    }

    private State? Find(int id, int layer, string name)
    {
        var state = layer >= 0 && layer < Layers.Length ? Layers[layer].Layer.Find(id) : null;
        if (state == null && _missing.Add($"{layer}.{name}{id}"))
            Log.Error($"{Node.Path}/Animator: {_machine?.Name} has no state '{(name.Length > 0 ? name : id)}' in layer {layer}.");
        return state;
    }
}
