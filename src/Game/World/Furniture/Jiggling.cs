namespace Pelmora.World.Furniture;

/// <summary>Scenery that shakes like jelly at a tap. It can be touched wherever its models stood when it came.</summary>
public sealed class Jiggling : Touchable
{
    private const float Seconds = 0.7f;
    private const float Swings = 2.5f;

    /// <summary>How far its top moves at most. A house that gave as much as a mushroom would seem to fall over.</summary>
    private const float MostTravel = 0.55f;
    private const float MostSquash = 0.22f;

    private KivTween.Set? _shaking;
    private Vector3 _restScale;
    private float _squash;

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        base.Activate(position, hitPoint, type);
        _shaking?.Kill();
        _shaking = Tween.StepFunction(Squash, Seconds, EaseType.Linear);
    }

    protected override void OnStart()
    {
        base.OnStart();
        var toLocal = Node.WorldToLocal;
        var boxes = Node.FindAll<Model>().ConvertAll(model => model.Mesh!.Bounds.Transformed(model.Node.WorldMatrix * toLocal));
        foreach (var box in boxes)
        {
            // One box around them all would also cover the toys that stand between them.
            var reach = new Node("Reach", Node) { Layer = BitOperations.TrailingZeroCount(MapLayers.Touchables) }
                .Add<BoxCollider>();
            (reach.Center, reach.Size) = (box.Center, box.Size);
        }

        var height = boxes.Max(box => box.Max.Y) - boxes.Min(box => box.Min.Y);
        (_restScale, _squash) = (Node.LocalScale, MathF.Min(MostSquash, MostTravel / (height * Node.WorldScale.Y)));
    }

    private void Squash(float share)
    {
        var amount = _squash * MathF.Sin(share * Swings * MathF.Tau) * (1 - share);
        Node.LocalScale = _restScale * new Vector3(1 + amount * 0.6f, 1 - amount, 1);
    }
}
