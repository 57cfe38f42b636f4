namespace Pelmora.WorldProps.Space;

/// <summary>Tells the planet when its animation has come to the moment for something.</summary>
public sealed class HungryPlanetAnimator : Component
{
    public required HungryPlanet Planet { get; set; }

    /// <summary>Chewing changes nothing for what is chewed.</summary>
    public void Chew() { }
    public void Poop() => Planet.Poop();
    public void Spit() => Planet.Spit();
}
