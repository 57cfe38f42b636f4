/*
 * Lets the child drag shapes from the row onto the toy during the build step. OnDragStart puts a
 * spawned copy and its token into _drag; OnDragEnd, also reached through Drop, looks for a
 * matching part and starts the settling coroutine, or sends the copy back. The coroutine completes
 * the part, and after the last one Celebrate closes the step to dragging through _isBuilt and
 * starts the wait for the reward. A token is an empty slot while its copy is in the hand or on its
 * way back.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>Shapes are dragged from the row onto the toy. What moves is a copy, so that one shape fills many parts.</summary>
public sealed partial class ShapesLocation
{
    private const int DraggedAbove = 5;
    private const float SecondsUntilReward = 2;

    /// <summary>Parts that are taken, though their shape is still on its way into them.</summary>
    private readonly HashSet<Collider> _settling = [];
    private (ShapesShape Copy, ShapesShape Picked)? _drag;
    private bool _isBuilt;

    public float ShapeReturnToCollectionAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeReturnToCollectionAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public float ShapeDropOnObjPartAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeDropOnObjPartAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public Template? ShapePlaceFX { get; set; }
    public Template? ShapeObjectCompleteFX { get; set; }

    public void OnDragStart(Vector2 position)
    {
        if (CurrentStep != ShapesStep.BuildShapeObj || _isBuilt || EnvCamera.CheckRay<ShapesShape>(position) is not { } picked)
            return;
        // A copy still in the hand has to go home before _drag is overwritten, or nothing would
        // lead back to it.
        SendDragBack();
        if (SpawnShape(picked.ShapeColor) is not { } copy)
            return;
        _drag = (copy, picked);
        Managers.InputManager.Hold();
        copy.Node.Position = picked.Node.Position;
        copy.ToggleShadow(true);
        copy.SetSpriteOrder(copy.ShapesDefaultSpriteOrder + DraggedAbove);
        // The token cannot be picked a second time while its copy is out;
        // OnShapeReturnToCollection opens it again.
        copy.ColliderRef.Enabled = picked.ColliderRef.Enabled = false;
        picked.ToggleSlot(true);
        picked.ToggleShadow(false);
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        Say(ShapePalette.GetShapeSound(picked.ShapeColor.Shape));
        if (picked == _onboardingDragTarget)
            Managers.OnboardingManager.Stop();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        // The positional pattern fails on null, so a drag that picked nothing, or whose copy
        // Celebrate has sent home, moves nothing.
        if (_drag is var (copy, _))
            EnvCamera.Carry(copy.Node, position, delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_drag is not var (copy, picked) || ShapeObject is not { } toy)
            return;
        // A part in _settling is passed over: a second circle dropped on it finds another match
        // under the finger or goes back to the row.
        var part = EnvCamera.CheckRay2DAll<Collider>(position)
            .Find(hit => toy.IsObjectPartMatch(hit, copy.ShapeColor.Shape) && !_settling.Contains(hit));
        if (part == null)
        {
            SendDragBack();
            return;
        }

        _drag = null;
        EndDragHint();
        Run(AnimateCorrectDroppedShape(copy, toy, part));
        // Null stands for the copy, which the coroutine despawns once it has settled. The token
        // can be dragged again meanwhile.
        OnShapeReturnToCollection(null, picked);
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    private IEnumerator<Step> AnimateCorrectDroppedShape(ShapesShape copy, ShapesObject toy, Collider part)
    {
        _settling.Add(part);
        // Without a marker the copy skips the flight, and the part is completed all the same.
        if (toy.GetShapePartPosition(part) is { } marker)
        {
            var settling = Settle(copy, marker);
            while (settling.Active)
                yield return Step.NextFrame;
        }

        SpawnEffect(ShapePlaceFX, part.Node.Position);
        yield return Step.EndOfFrame;
        DespawnShape(copy);
        // Released in the same step that completes the part, so no drop falls between the two.
        _settling.Remove(part);
        if (toy.CompleteObjectPart(part))
            Celebrate(toy);
    }

    private KivTween.Set Settle(ShapesShape copy, Node marker)
    {
        var (node, seconds, ease) = (copy.Node, ShapeDropOnObjPartAnimateTime, ShapeDropOnObjPartAnimateEase);
        copy.ToggleShadow(false);
        var set = Keep(Tween.CreateSet("AnimatedDroppedShape"));
        set.AddTrack(0).AddMoveTo(node, marker.Position, seconds, ease);
        set.AddTrack(1).AddStepFunction(share => node.Rotation = Quaternion.Slerp(node.Rotation, marker.Rotation, share), seconds, ease);
        set.AddTrack(2).AddScaleTo(node, Vector3.Abs(marker.WorldScale), seconds, ease, OnAnimateCorrectDropDone);
        // Fades to half in half the time: 0.25 of the default 0.5 seconds.
        set.AddTrack(3).AddSpriteFadeTo(copy.Icon, 0.5f, seconds / 2, ease);
        set.Play();
        return set;
    }

    private static void OnAnimateCorrectDropDone() => Managers.SoundManager.PlaySound("Shapes_DropShapeInPlace");

    private void Celebrate(ShapesObject toy)
    {
        _isBuilt = true;
        // Another copy may be in the hand by now, and no part is left to take it.
        SendDragBack();
        Log.Message($"{this}: Completed shape object");
        SpawnEffect(ShapeObjectCompleteFX, toy.Node.Position);
        Managers.SoundManager.PlaySound("Shapes_Solve");
        Run(DelayGiveReward(SecondsUntilReward));
        HideCollection(delay: 0, newRequest: false);
    }

    private void SendDragBack()
    {
        if (_drag is var (copy, picked))
            AnimateDragShapeBackIntoCollection(copy, picked);
        // The animation keeps its own references, so emptying _drag leaves the return undisturbed
        // and a second call does nothing.
        _drag = null;
    }

    private void AnimateDragShapeBackIntoCollection(ShapesShape copy, ShapesShape picked)
    {
        var (seconds, ease) = (ShapeReturnToCollectionAnimateTime, ShapeReturnToCollectionAnimateEase);
        copy.Node.Rotation = Quaternion.Identity;
        var set = Keep(Tween.CreateSet("AnimateReturnDragShape", () => OnShapeReturnToCollection(copy, picked)));
        set.AddTrack(0).AddMoveTo(copy.Node, picked.Node.Position, seconds, ease);
        set.AddTrack(1).AddScaleTo(copy.Node, ShapeCollectionShapesPos.LocalScale.X, seconds, ease);
        set.Play();
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    private void OnShapeReturnToCollection(ShapesShape? copy, ShapesShape picked)
    {
        DespawnShape(copy);
        picked.ToggleSlot(false);
        picked.ToggleShadow(true);
        picked.OnCorrect(0);
        picked.ColliderRef.Enabled = true;
    }
}
