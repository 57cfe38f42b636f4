/*
 * Holds the tokens that were found and slides the row in and out. ShowCollection adds an empty
 * slot for the new shape, brings the row up and lets the tapped token fly into the slot; the end
 * of that flight fills the slot and calls HideCollection. That asks for the next shape at once,
 * or, when none is missing, moves on to the build step after the slide. _slide is the latest
 * slide, which the next one kills.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The row at the lower edge, in which the shapes that were found gather.</summary>
public sealed class ShapeRow(ShapesLocation board, ShapeSupply supply)
{
    private const float CollectionDrop = 3;

    private KivTween.Set? _slide;

    /// <summary>From left to right.</summary>
    public List<ShapesShape> Tokens { get; } = [];

    /// <param name="requestShape">flies into the row once that is there</param>
    public void ShowCollection(ShapesShape? requestShape, bool enableDrag)
    {
        ShapesShape? target = null;
        if (requestShape != null)
        {
            target = AddToCollection(requestShape.ShapeColor, slotted: true);
            board.HideRequestBubble();
        }

        SlideCollection(board.ShapeCollectionAnimateTo, delay: 0, () => AnimateShapeIntoCollection(requestShape, target));
        // AddToCollection leaves a new token's collider off, so this is what opens or closes the
        // row to dragging.
        foreach (var token in Tokens)
            token.ColliderRef.Enabled = enableDrag;
    }

    public void HideCollection(float delay, bool newRequest)
    {
        // Read once before the next request begins, so the end of the slide acts on what was true
        // when it started.
        var doneWithRequests = supply.Dealer.IsAllCollected;
        if (newRequest && !doneWithRequests)
            board.RequestShape();
        else if (newRequest)
            board.Say("Shapes_Step1_Encourage", "Shapes_Step1_Transition");
        SlideCollection(
            board.ShapeCollectionAnimateTo - Vector3.UnitY * CollectionDrop, delay,
            () => OnHideCollectionDone(newRequest, doneWithRequests));
    }

    public ShapesShape? AddToCollection(ShapeColorSetting setting, bool slotted)
    {
        if (supply.SpawnShape(setting) is not { } added)
            return null;
        added.Node.SetParent(board.ShapeCollectionShapesPos, keepWorldPlace: false);
        added.ColliderRef.Enabled = false;
        added.ToggleSlot(slotted);
        added.ToggleShadow(!slotted);
        Tokens.Add(added);
        // Every token is placed anew, as one more shifts the centre: with a spacing of 2, two
        // stand at -1 and 1, three at -2, 0 and 2.
        foreach (var (place, token) in Tokens.Index())
            token.Node.LocalPosition = new(board.ShapesXSpacing * (place - (Tokens.Count - 1) / 2f), 0, 0);
        return added;
    }

    public void ClearCollection()
    {
        Tokens.ForEach(supply.DespawnShape);
        Tokens.Clear();
    }

    private void OnHideCollectionDone(bool newRequest, bool doneWithRequests)
    {
        if (newRequest && doneWithRequests)
            board.ChangeToBuildShape();
    }

    private void SlideCollection(Vector3 place, float delay, Action arrived)
    {
        // A quick child finds the next shape while the row is still on its way down.
        _slide?.Kill();
        var (seconds, ease) = (board.ShapeCollectionAnimateTime, board.ShapeCollectionAnimateEase);
        _slide = board.Tween.LocalMoveTo(board.ShapeCollection, place, seconds, ease, arrived, delay);
    }

    private void AnimateShapeIntoCollection(ShapesShape? requestShape, ShapesShape? target)
    {
        if (!requestShape.Exists() || !target.Exists())
            return;
        requestShape.SetSpriteOrder(board.ShapeAddCollectionSpriteOrder);
        var (node, seconds, ease) = (requestShape.Node, board.ShapeAddCollectionAnimateTime, board.ShapeAddCollectionAnimateEase);
        var set = board.Tween.CreateSet("AnimateShape", () => OnAnimateShapeIntoCollectionDone(requestShape, target));
        set.AddTrack(0).AddMoveTo(node, target.Node.Position, seconds, ease);
        set.AddTrack(1).AddScaleTo(node, board.ShapeAddCollectionAnimateScale, seconds / 2, ease);
        // On the same track, so it follows the first scaling: each takes half the flight, and the
        // token has the row's scale when it lands.
        set.AddTrack(1).AddScaleTo(node, board.ShapeCollectionShapesPos.LocalScale.X, seconds / 2, ease);
        set.Play();
    }

    private void OnAnimateShapeIntoCollectionDone(ShapesShape requestShape, ShapesShape target)
    {
        supply.DespawnShape(requestShape);
        target.ToggleSlot(false);
        target.ToggleShadow(true);
        board.SpawnEffect(board.ShapeCollectFX, target.Node.Position);
        // The delay holds back only the slide; the next request starts at once.
        HideCollection(delay: 1, newRequest: true);
    }
}
