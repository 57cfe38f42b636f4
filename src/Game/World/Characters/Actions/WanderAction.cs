namespace Pelmora.World.Characters.Actions;

/// <summary>Waits a little, strolls somewhere, and again.</summary>
public sealed class WanderAction : CharacterAction
{
    private const float PercentTowardsFriend = 50;

    private Bounds? _bounds;
    private double? _leaveTime;

    /// <summary>The least and the most seconds before each walk.</summary>
    public Vector2 WaitRange { get; set; } = new(1, 3);
    public float Radius { get; set; } = 10;

    /// <summary>Turns to the child between its walks.</summary>
    public bool ShowsFace { get; set; }

    public override void Begin(Character character)
    {
        base.Begin(character);
        FindBounds();
        Pause();
    }

    public override void UpdateAction()
    {
        if (Now >= _leaveTime)
        {
            _leaveTime = null;
            Character.SetDestination(FindTarget());
        }
        else if (_leaveTime == null && IsEnabled && Character.Agent is { IsOnFloor: true } agent
            && (!agent.HasPath || agent.RemainingDistance < agent.StoppingDistance))
        {
            Pause();
        }

        if (ShowsFace)
            Character.ShowFace();
    }

    private void Pause()
    {
        Stop();
        _leaveTime = Now + Chance.Range(WaitRange.X, WaitRange.Y);
    }

    private Bounds? FindBounds() => _bounds ??= (EnvironmentMap.OfHabitat ?? EnvironmentMap.Current)?.NavigableBounds?.Bounds;

    private Vector3 FindTarget()
    {
        var target = FindFriend()?.Node.Position - Place is { } way
            ? Place + way * MathF.Min(Radius / way.Length(), 1)
            : Place + Chance.InsideBall() * Radius;
        // In the world the bounds are those of one district, and say nothing about the others above and below it.
        return FindBounds() is { } bounds && MathF.Abs(Place.Y - bounds.Center.Y) <= bounds.Size.Y / 2 + Radius
            ? Vector3.Clamp(target, bounds.Min, bounds.Max)
            : target;
    }

    private Character? FindFriend() => WorldEnvironment.S_World_Environment?.WorldPetDirector is { } director
        && ProbabilityUtility.DiceRollPasses(PercentTowardsFriend) && Managers.PetBuilder.IsPet(Character.Id)
        && director.TryGetClosestPet(Character, director.DistanceBetweenPetsRequiredForGreetings, out var friend)
            ? friend
            : null;
}
