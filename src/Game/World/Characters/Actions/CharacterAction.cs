namespace Pelmora.World.Characters.Actions;

/// <summary>Something that a pet does of its own accord. Content writes its settings; each brain works with a copy.</summary>
public abstract class CharacterAction
{
    private const float SecondsSinceNever = 3600;

    private double? _beginTime;
    private double _endTime;

    protected Character Character { get; private set; } = null!;
    protected CharacterBrain Brain => Character.Brain!;
    protected bool IsEnabled { get; private set; } = true;
    protected Vector3 Place => Character.Node.Position;
    protected static double Now => App.Current.Clock.Seconds;
    protected static Chance Chance => App.Current.Get<Chance>();

    /// <summary>Called first. Makes whatever the copies must not share.</summary>
    public virtual void Init(Character character) => Character = character;

    public virtual void Begin(Character character) => (Character, _beginTime) = (character, Now);
    public virtual void End() => _endTime = Now;

    /// <summary>In each step between beginning and end, as long as the brain is on.</summary>
    public virtual void UpdateAction() { }

    public virtual bool Interruptible() => true;
    public virtual void SetEnabled(bool enabled) => IsEnabled = enabled;

    /// <summary>Adds what the action could be about. The targets are lent only until the next call.</summary>
    public virtual void GetPotentialTargets(List<ActionTarget> targets) { }

    /// <summary>Called when the action was chosen, a moment before it begins.</summary>
    public virtual void SetTarget(ActionTarget? target) { }

    public virtual float GetTimeSinceLastBegin() => (float?)(Now - _beginTime) ?? SecondsSinceNever;
    public virtual float GetTimeSinceLastEnd() => (float)(Now - _endTime);

    internal CharacterAction Copy() => (CharacterAction)MemberwiseClone();

    protected void GoToState(string state) => Character.AnimationController.GoToState(state);
    protected void Stop() => Character.SetDestination(Place);
    protected void StopHard() => Character.WarpAgent();
    protected void Face(Vector3 place) => Character.FaceDirection(place - Place);
}
