namespace Pelmora.World.Characters.Actions;

public enum TargetType
{
    CHARACTER,
    ENVOBJECT,
    POSITION,
}

/// <summary>Whom or what an action is about.</summary>
public abstract class ActionTarget(TargetType type)
{
    public TargetType Type => type;

    public abstract Vector3 GetPos();
}

public sealed class CharacterTarget() : ActionTarget(TargetType.CHARACTER)
{
    public Character? Target { get; set; }

    public override Vector3 GetPos() => Target?.Node.Position ?? default;
    public override string ToString() => Target.Exists() ? Target.Node.Name : "<null>";
}

public sealed class EnvObjectTarget() : ActionTarget(TargetType.ENVOBJECT)
{
    public EnvObject? Target { get; set; }

    public override Vector3 GetPos() => Target?.MoveTarget.Position ?? default;
    public override string ToString() => Target.Exists() ? Target.Node.Name : "<null>";
}

public sealed class PositionTarget() : ActionTarget(TargetType.POSITION)
{
    public Vector3 Target { get; set; }

    public override Vector3 GetPos() => Target;
    public override string ToString() => Target.ToString();
}

/// <summary>Lends the same targets to each choice, so that thinking leaves no garbage.</summary>
internal sealed class TargetStock<T> where T : ActionTarget, new()
{
    private readonly List<T> _stock = [];

    /// <summary>Adds one that is not in the list yet, for the caller to fill in.</summary>
    public T AddTo(List<ActionTarget> targets)
    {
        while (_stock.Count <= targets.Count)
            _stock.Add(new());
        var target = _stock[targets.Count];
        targets.Add(target);
        return target;
    }
}
