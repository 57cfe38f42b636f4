namespace Pelmora.WorldProps.Rides;

/// <summary>A roundabout that goes faster with each tap, until its riders fly off one after another.</summary>
public sealed class MerryGoRoundController : Constrainer
{
    private const float FlyOffChanceInAFrame = 0.02f;
    private const float SecondsUntilIdle = 0.15f;

    private readonly Momentum _speed = new();
    private readonly List<IConstrainable> _constrainables = [];

    public required Node RotationObject { get; set; }

    /// <summary>About which axes it turns, and how much.</summary>
    public Vector3 RotationDirection { get; set; } = Vector3.UnitY;

    /// <summary>All speeds are in degrees a second.</summary>
    public float EmptySpeed { get; set; } = 2;
    public float IdleSpeed { get; set; } = 30;
    public float PushSpeedIncrement { get; set; } = 30;

    /// <summary>Above it, nobody can hold on for long.</summary>
    public float ReleaseSpeed { get; set; } = 100;

    private static string CalmPose => Chance.Value > 0.5f ? AnimNames.PET_MerryGoRound1 : AnimNames.PET_MerryGoRound3;

    public void OnTap() => _speed.Push(PushSpeedIncrement);

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        _constrainables.Remove(constrainable);
        constrainable.ShowShadow(true);

        // The pet's own task, since the roundabout may be going with its district.
        if (constrainable.Pet is { IsRunning: true, IsDestroyed: false } pet)
            pet.Run(ReleasePetRoutine(pet));
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        _constrainables.Add(constrainable);
        constrainable.ShowShadow(false);
        constrainable.Pose(CalmPose);
    }

    protected override void Update()
    {
        var (seconds, before) = (Clock.DeltaSeconds, _speed.Current);
        if (before > ReleaseSpeed)
            ThrowSomeOff();
        if (_constrainables.Count == 0)
            _speed.Relax(EmptySpeed, seconds);
        else
            _speed.Relax(IdleSpeed, seconds, Momentum.SlowEbb);
        RotationObject.LocalAngles += RotationDirection * (_speed.Current * seconds);

        // Told once as the speed crosses the mark, since a pose that is asked for in every frame never gets going.
        var wild = 0.75f * ReleaseSpeed;
        if (before < wild == _speed.Current < wild)
            return;
        foreach (var rider in _constrainables)
            rider.Pose(before < wild ? AnimNames.PET_MerryGoRound2 : CalmPose);
    }

    private static IEnumerator<Step> ReleasePetRoutine(Character pet)
    {
        yield return Step.Seconds(SecondsUntilIdle);
        if (pet is { CurrentlyConstrained: false, IsDragging: false })
            pet.Pose(AnimNames.GENERIC_Idle);
    }

    private void ThrowSomeOff()
    {
        for (var i = _constrainables.Count - 1; i >= 0; i--)
        {
            if (Chance.Value >= FlyOffChanceInAFrame)
                continue;
            var rider = _constrainables[i];
            rider.Throw(0.75f * (rider.SceneObject.Position - RotationObject.Position).Direction + 0.25f * Vector3.UnitY);
        }
    }
}
