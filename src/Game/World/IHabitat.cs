namespace Pelmora.World;

/// <summary>A location that is a home of pets apart from the world. Only there do they play catch.</summary>
public interface IHabitat
{
    /// <summary>None unless the child is in a habitat.</summary>
    static EnvironmentMap? CurrentMap => (Managers.LocationManager.CurrentLocation as IHabitat)?.Env;

    EnvironmentMap Env { get; }
}
