namespace Pelmora.Navigation.Studio;

/// <summary>The base of the studio's rooms in which pets stroll.</summary>
public abstract class StudioEnvironment : EnvironmentMap
{
    /// <summary>Puts each pet somewhere else than last time.</summary>
    protected void ScatterPets()
    {
        if (NavigableBounds?.Bounds is not { } bounds)
            return;
        foreach (var pet in Characters)
        {
            var wanted = new Vector3(Chance.Range(bounds.Min.X, bounds.Max.X), 0, Chance.Range(bounds.Min.Z, bounds.Max.Z));
            if (FloorMap.Current.Nearest(wanted, radius: 5) is { } place)
                pet.PutAt(place);
        }
    }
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
public sealed class Arcade_Environment : StudioEnvironment;
