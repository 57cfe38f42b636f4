namespace Pelmora.WorldProps.Homes;

/// <summary>
/// A log from the pile. It stays in the fire, and is gone when it lands anywhere else. What moves is the node above its own.
/// </summary>
public sealed class FirePlaceLog : ConstrainedEnvObject
{
    /// <summary>None once it has been taken.</summary>
    private FirePlace? _firePlace;

    /// <summary>Its first material takes the colour.</summary>
    public required Drawable LogRenderer { get; set; }

    public int PileIndex { get; set; }
    public int ColorIndex { get; private set; }
    public Color Color { get; private set; }

    public override ConstrainType ConstrainType => ConstrainType.Logs;

    public void Init(Color color, FirePlace firePlace, int pileIndex, int colorIndex)
    {
        LogRenderer.OwnMaterials()[0].Set("_Color", color);
        (Color, _firePlace, PileIndex, ColorIndex) = (color, firePlace, pileIndex, colorIndex);
        LogRenderer.Node.Rotation = Angles.Turn(Chance.Range(0, 360), 0, 0) * LogRenderer.Node.Rotation;
    }

    public override void StartDrag(Vector2 position)
    {
        _firePlace?.RemoveLog(PileIndex);
        _firePlace = null;
        base.StartDrag(position);
    }

    public override void EndDrag(Vector2 position)
    {
        base.EndDrag(position);

        // Snatching it out of the air would end its fall, and so the log, in the child's hand.
        Movable = false;
    }

    public override void SetConstrained(
        IConstrainer holder, Vector3 positionOffset, Vector3 rotationOffset, bool constrainZRotation)
    {
        Movable = false;
        base.SetConstrained(holder, positionOffset, rotationOffset, constrainZRotation);
    }

    public override void EndDrop()
    {
        base.EndDrop();
        if (!CurrentlyConstrained)
            SceneObject.Destroy();
    }
}
