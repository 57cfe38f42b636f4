/*
 * Gathers a token for each shape the child has found, in a row that slides into and out of view. A
 * right answer leads to ShowCollection, which adds an empty slot and brings the row in; on arrival
 * the chosen shape flies to that slot, and its landing calls HideCollection. That asks for the
 * next shape at once or, after the last, starts building when the row is down. The tween callbacks
 * carry the round from step to step, so one that is dropped stops it.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>The row at the lower edge, in which the shapes that were found gather.</summary>
public sealed partial class ShapesLocation
{
    /// <summary>
    /// Measured down from the showing place: with the defaults the row hides at y = -2.42 - 3 =
    /// -5.42.
    /// </summary>
    private const float CollectionSinks = 3;

    private readonly List<ShapesShape> _shapeCollection = [];
    private KivTween.Set? _slide;

    public required Node ShapeCollection { get; set; }

    /// <summary>Holds its shapes, and gives them their size.</summary>
    public required Node ShapeCollectionShapesPos { get; set; }

    /// <summary>Where the row is while it shows.</summary>
    public Vector3 ShapeCollectionAnimateTo { get; set; } = new(0, -2.42f, 0);
    public float ShapeCollectionAnimateTime { get; set; } = 1;
    public EaseType ShapeCollectionAnimateEase { get; set; } = EaseType.EaseInOutBack;

    public int ShapeAddCollectionSpriteOrder { get; set; } = 55;
    public float ShapeAddCollectionAnimateTime { get; set; } = 1;
    public float ShapeAddCollectionAnimateScale { get; set; } = 1.2f;
    public EaseType ShapeAddCollectionAnimateEase { get; set; } = EaseType.EaseInOutQuad;
    public Template? ShapeCollectFX { get; set; }

    /// <param name="requestShape">flies into the row once that is there</param>
    private void ShowCollection(ShapesShape? requestShape, bool enableDrag)
    {
        ShapesShape? target = null;
        if (requestShape != null)
        {
            // The slot joins before the slide, so the row is already spread out when the flight
            // reads its place.
            target = AddToCollection(requestShape.ShapeColor, slotted: true);
            HideRequestBubble();
        }

        // Without a request shape the callback returns at once, and the row only slides in.
        SlideCollection(ShapeCollectionAnimateTo, delay: 0, () => AnimateShapeIntoCollection(requestShape, target));
        foreach (var token in _shapeCollection)
            token.ColliderRef.Enabled = enableDrag;
    }

    private void HideCollection(float delay, bool newRequest)
    {
        // Read once, so that the choice made here is the same one that OnHideCollectionDone acts
        // on.
        var doneWithRequests = _dealer.IsAllCollected;
        if (newRequest && !doneWithRequests)
            RequestShape();
        else if (newRequest)
            Say("Shapes_Step1_Encourage", "Shapes_Step1_Transition");
        SlideCollection(ShapeCollectionAnimateTo - Vector3.UnitY * CollectionSinks, delay, () => OnHideCollectionDone(newRequest, doneWithRequests));
    }

    private void OnHideCollectionDone(bool newRequest, bool doneWithRequests)
    {
        if (newRequest && doneWithRequests)
            ChangeToBuildShape();
    }

    private void SlideCollection(Vector3 place, float delay, Action arrived)
    {
        // A quick child finds the next shape while the row is still on its way down.
        _slide?.Kill();
        _slide = Keep(Tween.LocalMoveTo(ShapeCollection, place, ShapeCollectionAnimateTime, ShapeCollectionAnimateEase, arrived, delay));
    }

    private ShapesShape? AddToCollection(ShapeColorSetting setting, bool slotted)
    {
        if (SpawnShape(setting) is not { } added)
            return null;
        added.Node.SetParent(ShapeCollectionShapesPos, keepWorldPlace: false);
        added.ColliderRef.Enabled = false;
        added.ToggleSlot(slotted);
        added.ToggleShadow(!slotted);
        _shapeCollection.Add(added);
        // Each newcomer shifts the middle, so the whole row is laid out again. At a spacing of
        // 2.5, two tokens stand at -1.25 and 1.25, three at -2.5, 0 and 2.5.
        foreach (var (place, token) in _shapeCollection.Index())
            token.Node.LocalPosition = new(ShapesXSpacing * (place - (_shapeCollection.Count - 1) / 2f), 0, 0);
        return added;
    }

    private void AnimateShapeIntoCollection(ShapesShape? requestShape, ShapesShape? target)
    {
        // Either shape may have gone while the row was sliding.
        if (!requestShape.Exists() || !target.Exists())
            return;
        requestShape.SetSpriteOrder(ShapeAddCollectionSpriteOrder);
        var (node, seconds, ease) = (requestShape.Node, ShapeAddCollectionAnimateTime, ShapeAddCollectionAnimateEase);
        var set = Keep(Tween.CreateSet("AnimateShape", () => OnAnimateShapeIntoCollectionDone(requestShape, target)));
        set.AddTrack(0).AddMoveTo(node, target.Node.Position, seconds, ease);
        set.AddTrack(1).AddScaleTo(node, ShapeAddCollectionAnimateScale, seconds / 2, ease);
        // The flyer is no child of the row, so it must shrink to the holder's scale itself to
        // match the slot it lands on.
        set.AddTrack(1).AddScaleTo(node, ShapeCollectionShapesPos.LocalScale.X, seconds / 2, ease);
        set.Play();
    }

    private void OnAnimateShapeIntoCollectionDone(ShapesShape requestShape, ShapesShape target)
    {
        // The flyer goes back to the pool, and the slot turns into a full shape on the same spot.
        DespawnShape(requestShape);
        target.ToggleSlot(false);
        target.ToggleShadow(true);
        SpawnEffect(ShapeCollectFX, target.Node.Position);
        HideCollection(delay: 1, newRequest: true);
    }

    private void ClearCollection()
    {
        _shapeCollection.ForEach(DespawnShape);
        _shapeCollection.Clear();
    }
}
