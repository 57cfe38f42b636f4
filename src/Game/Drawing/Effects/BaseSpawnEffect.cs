namespace Pelmora.Drawing.Effects;

/// <summary>A small effect that a magic wand leaves on the drawing canvas.</summary>
public abstract class BaseSpawnEffect : Component
{
    /// <param name="position">in the space of what the effect was put on</param>
    /// <param name="drawOrder">effects of a higher order lie above the others</param>
    public abstract void Init(Vector3 position, int drawOrder);
}
