namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>The tower as a chain of springs. Only its upper links exist; the lowest of them is fixed to the cone.</summary>
public sealed class IceCreamStack(IceCreamLocation game)
{
    /// <summary>Pushes are tuned for this frame rate, and are as strong at any other.</summary>
    private const float PushSeconds = 1 / 60f;

    /// <summary>How much faster than the link below it each one sets out when the tower topples.</summary>
    private const float TopplingSpeed = 0.8f;

    private readonly List<IceCreamScoop> _links = [];

    /// <summary>From the bottom up.</summary>
    public IReadOnlyList<IceCreamScoop> Links => _links;
    public IceCreamScoop? Top => _links.LastOrDefault();

    /// <summary>Every landing makes the links below heavier to move, so the oldest are the stiffest.</summary>
    public void Add(IceCreamScoop scoop)
    {
        Top?.IsTop = false;
        scoop.IsTop = true;
        scoop.OnStacked();
        _links.Add(scoop);
        while (_links.Count > game.VisibleScoops)
        {
            game.DespawnScoop(_links[0]);
            _links.RemoveAt(0);
        }

        var lowest = _links[0];
        (lowest.Body.Motion, lowest.Body.GravityScale, lowest.Body.IsAwake, lowest.Joint.Enabled) =
            (FlatMotion.Static, 0, false, false);
        for (var i = 1; i < _links.Count; i++)
            Hang(_links[i], _links[i - 1]);
    }

    /// <summary>Pushes the top sideways, and each link below a little less.</summary>
    public void ApplyStackForce(float force)
    {
        for (var i = _links.Count - 1; i >= 0; i--, force *= 0.95f)
            _links[i].Body.AddImpulse(new(force * PushSeconds, 0));
    }

    /// <summary>
    /// The cone lets go, as its own turn would fling a high tower out of sight. They topple to the side to which the top leans.
    /// </summary>
    public void BreakOff()
    {
        var side = MathF.Sign(Top?.Node.Up.X ?? 0);
        for (var i = 0; i < _links.Count; i++)
        {
            _links[i].Node.SetParent(game.GameGrp);
            _links[i].BreakOff();
            _links[i].Body.Velocity = new(side * i * TopplingSpeed, 0);
        }

        Clear();
    }

    public void Clear() => _links.Clear();

    private void Hang(IceCreamScoop link, IceCreamScoop below)
    {
        var (joint, body) = (link.Joint, link.Body);
        (joint.Enabled, joint.To, joint.Distance) = (true, below.Body, game.StackSpringDistance);
        (joint.Anchor, joint.AnchorThere) = (Vector2.Zero, new(0, game.StackSpacing));
        body.GravityScale = Math.Max(body.GravityScale - 0.1f, 0);
        body.Drag += game.DragIncAmount;
        body.AngularDrag += game.AngularDragIncAmount;
        link.CheckLean();
    }
}
