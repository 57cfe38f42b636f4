namespace Pelmora.Navigation.Studio;

/// <summary>The base of the studio's rooms whose pets stand somewhere else at each visit.</summary>
public abstract class StudioEnvironment : EnvironmentMap
{
    private const int PlacesToTry = 20;

    /// <summary>As a share of the usual spacing: more than half the floor is wide, so that no two pets share a half.</summary>
    private const float Apart = 2.4f;

    /// <summary>Puts each pet somewhere else than last time, and none before another.</summary>
    protected void ScatterPets()
    {
        if (NavigableBounds?.Bounds is not { } bounds)
            return;
        foreach (var pet in Characters)
        {
            // The first place that is wide enough, or else the widest.
            var enough = Staging.Spacing * Apart * pet.Node.LocalScale.X;
            var place = Enumerable.Range(0, PlacesToTry)
                .Select(_ => new Vector3(Chance.Range(bounds.Min.X, bounds.Max.X), 0, Chance.Range(bounds.Min.Z, bounds.Max.Z)))
                .Select(wanted => FloorMap.Current.Nearest(wanted, radius: 5) ?? pet.Node.Position)
                .MaxBy(place => MathF.Min(GapAround(pet, place), enough));
            pet.PutAt(place);
        }
    }

    private float GapAround(Character pet, Vector3 place) => Characters.Where(other => other != pet)
        .Select(other => Staging.Gap(place, other.Node.Position, EnvCam.Node.Position)).DefaultIfEmpty(float.MaxValue).Min();
}

/// <summary>The lab, whose machines run by themselves.</summary>
public sealed class LabEnvironment : StudioEnvironment
{
    public override void Enter(Action? endAction)
    {
        ScatterPets();
        base.Enter(endAction);
    }
}

/// <summary>The arcade, which needs no more than any map.</summary>
public sealed class Arcade_Environment : EnvironmentMap;
