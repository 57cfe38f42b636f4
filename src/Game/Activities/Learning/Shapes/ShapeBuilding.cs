/*
 * Runs the building of the toy, from picking a shape out of the row to the celebration.
 * OnDragStart spawns a copy of the token under the finger, OnDragUpdate carries it, and OnDragEnd
 * either lets it settle into a matching part or sends it back. _drag holds the copy in the hand
 * with its token, and is emptied when an animation takes the copy over. After the last part
 * Celebrate sets _isBuilt, and no shape can be picked until Begin clears it.
 */
using ShapesOnboardingStep = Pelmora.Activities.Learning.Shapes.ShapesLocation.ShapesOnboardingStep;

namespace Pelmora.Activities.Learning.Shapes;

/// <summary>Shapes are dragged from the row onto the toy. What moves is a copy, so that one shape fills many parts.</summary>
public sealed class ShapeBuilding(ShapesLocation board, ShapeSupply supply, ShapeRow row)
{
    private const int DraggedAbove = 5;
    private const float SecondsUntilReward = 2;
    private const float DragHintSeconds = 5;

    /// <summary>Parts that are taken, though their shape is still on its way into them.</summary>
    private readonly HashSet<Collider> _settling = [];
    /// <summary>
    /// Null while nothing is in the hand. The token is kept beside the copy because it waits as an
    /// empty slot, with its collider off, until OnShapeReturnToCollection restores it.
    /// </summary>
    private (ShapesShape Copy, ShapesShape Picked)? _drag;
    private bool _isBuilt;
    private ShapesShape? _onboardingDragTarget;

    /// <summary>A new toy waits for its shapes.</summary>
    public void Begin() => _isBuilt = false;

    /// <summary>A shape that is only tapped answers, so that the child tries it again with a pull.</summary>
    public void OnTap(Vector2 position)
    {
        if (FindShape(position) is not { } shape)
            return;
        shape.OnCorrect(0);
        shape.ColliderRef.Enabled = true;
        board.Say(ShapePalette.GetShapeSound(shape.ShapeColor.Shape));
    }

    public void OnDragStart(Vector2 position)
    {
        if (FindShape(position) is not { } picked)
            return;
        // A copy whose drag never got its end must be sent home before _drag is overwritten, or
        // nothing would lead back to it.
        SendDragBack();
        if (supply.SpawnShape(picked.ShapeColor) is not { } copy)
            return;
        _drag = (copy, picked);
        Managers.InputManager.Hold();
        copy.Node.Position = picked.Node.Position;
        copy.ToggleShadow(true);
        copy.SetSpriteOrder(copy.ShapesDefaultSpriteOrder + DraggedAbove);
        copy.ColliderRef.Enabled = picked.ColliderRef.Enabled = false;
        picked.ToggleSlot(true);
        picked.ToggleShadow(false);
        Managers.SoundManager.PlaySound("General_ObjectPickUp");
        board.Say(ShapePalette.GetShapeSound(picked.ShapeColor.Shape));
        if (picked == _onboardingDragTarget)
            Managers.OnboardingManager.Stop();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_drag is var (copy, _))
            board.EnvCamera.Carry(copy.Node, position, delta);
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_drag is not var (copy, picked) || board.ShapeObject is not { } toy)
            return;
        // Looks through all that lies under the finger for a part of this shape that is not
        // claimed yet. While one circle is still settling into a part, a second one dropped there
        // passes over it.
        var part = board.EnvCamera.CheckRay2DAll<Collider>(position)
            .Find(hit => toy.IsObjectPartMatch(hit, copy.ShapeColor.Shape) && !_settling.Contains(hit));
        if (part == null)
        {
            SendDragBack();
            return;
        }

        // Emptied first, so that a later SendDragBack cannot pull the copy out of its flight into
        // the part.
        _drag = null;
        EndDragHint();
        board.Run(AnimateCorrectDroppedShape(copy, toy, part));
        // No copy is passed, as it is still settling and the coroutine despawns it. The token
        // alone is restored, ready to be dragged again at once.
        OnShapeReturnToCollection(null, picked);
    }

    public void AskAgain()
    {
        if (!_isBuilt)
            board.Say("Shapes_Step2_Instruction");
    }

    /// <summary>A part that is still open may look finished, so the hand brings its shape.</summary>
    public void Remind()
    {
        if (_isBuilt || board.ShapeObject is not { } toy)
            return;
        AskAgain();
        // The leftmost token whose shape still has an open part: with a circle and a square in the
        // row and the circles all filled, the hand shows the square. When there is none, only the
        // instruction is spoken.
        _onboardingDragTarget = row.Tokens.Find(token => toy.FindOpenPart(token.ShapeColor.Shape) != null);
        if (_onboardingDragTarget is { } missing)
            ShowDrag(missing, toy.FindOpenPart(missing.ShapeColor.Shape)!);
    }

    public void BeginDragHint()
    {
        if (!board.IsFirstToy || row.Tokens is not [var first, ..])
            return;
        if (!board.Hints.IsDue(ShapesOnboardingStep.DragDrop))
            return;
        _onboardingDragTarget = first;
        board.Hints.Start(ShapesOnboardingStep.DragDrop, DragHintSeconds, () =>
        {
            // Looked up when the callback runs, because the toy may have changed or gone since the
            // hint was started.
            if (board.ShapeObject?.GetAnyShapePartPosition(first.ShapeColor.Shape) is not { } part)
                return;
            AskAgain();
            ShowDrag(first, part);
        });
    }

    private void ShowDrag(ShapesShape shape, Node part) => Managers.OnboardingManager.Play(
        board.EnvCamera, new OnboardingGesturePrompt(OnboardingGesture.DRAG, [shape.Node.Position, part.Position], 1.5f, 0.5f));

    private ShapesShape? FindShape(Vector2 position) =>
        board.CurrentStep == ShapesStep.BuildShapeObj && !_isBuilt ? board.EnvCamera.CheckRay<ShapesShape>(position) : null;

    private IEnumerator<Step> AnimateCorrectDroppedShape(ShapesShape copy, ShapesObject toy, Collider part)
    {
        // The claim lasts until the part is completed below. No yield lies between its removal and
        // CompleteObjectPart, so no other drop can slip in.
        _settling.Add(part);
        if (toy.GetShapePartPosition(part) is { } marker)
        {
            var settling = Settle(copy, marker);
            while (settling.Active)
                yield return Step.NextFrame;
        }

        board.SpawnEffect(board.ShapePlaceFX, part.Node.Position);
        yield return Step.EndOfFrame;
        supply.DespawnShape(copy);
        _settling.Remove(part);
        if (toy.CompleteObjectPart(part))
            Celebrate(toy);
    }

    private KivTween.Set Settle(ShapesShape copy, Node marker)
    {
        var (node, seconds, ease) = (copy.Node, board.ShapeDropOnObjPartAnimateTime, board.ShapeDropOnObjPartAnimateEase);
        copy.ToggleShadow(false);
        var set = board.Tween.CreateSet("AnimatedDroppedShape");
        set.AddTrack(0).AddMoveTo(node, marker.Position, seconds, ease);
        // Each step turns from where the last one left off, so the turn runs ahead of the share:
        // from 90 degrees away, shares of 0.5 and then 0.75 leave 45 and then 11.25 degrees. A
        // share of 1 lands exactly on the marker.
        set.AddTrack(1).AddStepFunction(
            share => node.Rotation = Quaternion.Slerp(node.Rotation, marker.Rotation, share), seconds, ease);
        // Abs drops the sign of a mirrored marker: a world scale of (-2, 2, 1) gives the copy (2,
        // 2, 1).
        set.AddTrack(2).AddScaleTo(node, Vector3.Abs(marker.WorldScale), seconds, ease, OnAnimateCorrectDropDone);
        set.AddTrack(3).AddSpriteFadeTo(copy.Icon, 0.5f, seconds / 2, ease);
        set.Play();
        return set;
    }

    private static void OnAnimateCorrectDropDone() => Managers.SoundManager.PlaySound("Shapes_DropShapeInPlace");

    private void Celebrate(ShapesObject toy)
    {
        _isBuilt = true;
        SendDragBack();
        Log.Message($"{board}: Completed shape object");
        board.SpawnEffect(board.ShapeObjectCompleteFX, toy.Node.Position);
        Managers.SoundManager.PlaySound("Shapes_Solve");
        board.OweDust(board.RewardSize);
        board.Run(board.DelayGiveReward(SecondsUntilReward));
        row.HideCollection(delay: 0, newRequest: false);
    }

    private void SendDragBack()
    {
        if (_drag is var (copy, picked))
            AnimateDragShapeBackIntoCollection(copy, picked);
        _drag = null;
    }

    private void AnimateDragShapeBackIntoCollection(ShapesShape copy, ShapesShape picked)
    {
        var (seconds, ease) = (board.ShapeReturnToCollectionAnimateTime, board.ShapeReturnToCollectionAnimateEase);
        copy.Node.Rotation = Quaternion.Identity;
        var set = board.Tween.CreateSet("AnimateReturnDragShape", () => OnShapeReturnToCollection(copy, picked));
        set.AddTrack(0).AddMoveTo(copy.Node, picked.Node.Position, seconds, ease);
        set.AddTrack(1).AddScaleTo(copy.Node, board.ShapeCollectionShapesPos.LocalScale.X, seconds, ease);
        set.Play();
        Managers.SoundManager.PlaySound("General_ObjectDrop");
    }

    private void OnShapeReturnToCollection(ShapesShape? copy, ShapesShape picked)
    {
        supply.DespawnShape(copy);
        picked.ToggleSlot(false);
        picked.ToggleShadow(true);
        picked.OnCorrect(0);
        picked.ColliderRef.Enabled = true;
    }

    private void EndDragHint()
    {
        // Any fitting drop counts once a target is set, whichever token it came from. Without a
        // target no hint is completed.
        if (_onboardingDragTarget != null)
            board.Hints.Complete(ShapesOnboardingStep.DragDrop);
        _onboardingDragTarget = null;
    }
}
