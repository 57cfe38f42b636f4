/*
 * Holds a carried object above a DragIntercept while the finger's ray meets one that will take it.
 * MoveObject asks CheckDragIntercept on each update; the first hit starts a snap tween, later ones
 * only let the camera slide, and a miss gives the object back to the finger. DropObject reads
 * _currentInterceptor before ForgetIntercept clears it.
 */
namespace Pelmora.World.Maps;

// What is carried over an intercept leaves the finger and waits above it.
public partial class EnvironmentMap
{
    private DragIntercept? _currentInterceptor;

    /// <summary>
    /// Pets are judged by AcceptPets alone, other objects by size, where an equal size still fits.
    /// </summary>
    private DragIntercept? CheckForDragIntercept(EnvObject obj, (Vector3 Origin, Vector3 Direction) ray) =>
        Physics.Ray(ray, RayCastDistance, MapLayers.Intercepts)?.Collider.Find<DragIntercept>() is { } intercept
        && (obj.IsPet ? intercept.AcceptPets : intercept.AcceptsObjectsOfSize >= obj.Size)
            ? intercept
            : null;

    /// <summary>True while an intercept has it.</summary>
    private bool CheckDragIntercept(EnvObject obj, (Vector3 Origin, Vector3 Direction) ray)
    {
        if (CheckForDragIntercept(obj, ray) is { IsFull: false, CanAcceptIntercept: true } intercept)
        {
            // The intercept that the object is being taken out of must not catch it again.
            if (intercept == obj.InterceptedBy)
            {
                ForgetIntercept();
                return false;
            }

            // Already snapped: starting again would restart the tween on each update.
            if (intercept == _currentInterceptor)
                SlideCameraForEdgeDrag(obj);
            else
                SnapCurrentToIntercept(obj, intercept);
            return true;
        }

        // Without this condition the shadow fade would restart on each update over open ground.
        if (_currentInterceptor != null || obj.IsIntercepted)
        {
            ForgetIntercept();
            obj.ShadowManager?.FadeShadow(fadeIn: true, 0.15f, resetSize: true);
            obj.Setintercepted(null);
        }

        return false;
    }

    private void ForgetIntercept()
    {
        if (_currentInterceptor == null)
            return;
        // Otherwise the tween would go on pulling the object away from the finger.
        _snapAnim?.Kill();
        if (_currentInterceptor.Parent.Exists())
            _currentInterceptor.Parent.ShadowManager?.ToggleDropTarget(false);
        _currentInterceptor = null;
    }

    private void SnapCurrentToIntercept(EnvObject obj, DragIntercept intercept)
    {
        // Must precede the assignment below, or it would forget the new intercept.
        ForgetIntercept();
        LeaveStackSnap(obj);
        _currentInterceptor = intercept;
        var (place, angles) = (intercept.TargetPlatform.Position, intercept.TargetPlatform.WorldAngles);
        if (intercept.Parent is { } parent)
        {
            angles = ShadowComponent.RestingAngles;
            obj.ShadowManager?.FadeShadow(fadeIn: false, 0.25f, resetSize: false);
            parent.ShadowManager?.ToggleDropTarget(true);
        }

        _snapAnim = obj.Tween.CreateSet("snapToIntercept", obj.SetSpriteOrder);
        // The lift is read once: caught at 0.5, the object waits 0.5 above the platform.
        _snapAnim.AddTrack(0).AddMoveTo(obj.MoveTarget, place + Vector3.UnitY * _dragFloat, 0.25f, EaseType.EaseOutQuint);
        // The start values are captured once, so each step blends from the same point rather than
        // from the last result.
        if (obj.ShadowManager is { Target: var from, Angle: var fromAngles } shadow)
        {
            _snapAnim.AddTrack(1).AddStepFunction(
                progress => shadow.SetShadow(Vector3.Lerp(from, place, progress), Vector3.Lerp(fromAngles, angles, progress), shadow.FootPrint),
                0.3f, EaseType.EaseOutQuint);
        }

        _snapAnim.Play();
    }
}
