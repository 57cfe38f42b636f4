namespace Pelmora.Engine.Running;

/// <summary>The parts of one step of 1/60 s, in the order in which they run.</summary>
public enum Stage
{
    Input,
    Gestures,
    Update,
    Tasks,
    Physics,
    Animation,
    LateUpdate,

    /// <summary>Cameras that draw into textures; the window itself is drawn apart, once per real frame.</summary>
    Draw,
    EndOfFrame,
    Destruction,
}
