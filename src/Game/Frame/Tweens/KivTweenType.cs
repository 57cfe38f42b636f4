/*
 * Selects a clip's warning text when its target is lost and its colour in the visualizer.
 */
namespace Pelmora.Frame.Tweens;

/// <summary>What a clip does.</summary>
public enum KivTweenType
{
    Wait,
    MoveTo,
    LocalMoveTo,
    MoveBy,
    LocalMoveBy,
    MoveToModifier,
    ScaleTo,
    ScaleFrom,
    RotateTo,
    RotateBy,
    Function,
    UIMoveBy,
    UIMoveTo,
    UIFadeTo,
    UIScrollTo,
}
