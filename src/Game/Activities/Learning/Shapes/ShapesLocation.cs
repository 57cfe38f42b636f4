namespace Pelmora.Activities.Learning.Shapes;

/// <summary>What the child is doing in the shapes game.</summary>
public enum ShapesStep
{
    Start,
    ShapeRequest,
    BuildShapeObj,
}

/// <summary>The felt board: a crayon asks for shapes, the child builds a toy of them, and the toy comes alive. Then the next one.</summary>
public sealed partial class ShapesLocation : LearningLocation, IDragListener
{
    private static readonly Vector3 OutOfView = new(-100, 0, 0);

    private ShapeObjectItem[] _shapeObjectItems = [];
    private int[] _shapeObjectOrder = [];
    private int _currentShapeObjIndex;
    private bool _firstShapeObj = true;
    private bool _completedShape;
    private bool _givenReward;

    // For trying things out in a development build.
    public bool EditorSkipRequests { get; set; }
    public bool EditorNewRequest { get; set; }
    public bool EditorTestShape { get; set; }
    public int EditorTestShapeIndex { get; set; }

    /// <summary>For each finished toy.</summary>
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;
    public required Camera EnvCamera { get; set; }
    public required Node ShapeRequestGrp { get; set; }
    public required Image ShapeRequestBG { get; set; }
    public required Node ShapeObjBuildGrp { get; set; }
    public required Image ShapeObjBuildBG { get; set; }

    /// <summary>Holds the toy.</summary>
    public required Node ShapeObjPos { get; set; }

    /// <summary>Brings the board over the room and takes it away; its end calls <see cref="OnFadeDissolverDone"/>.</summary>
    public required UIFadeDissolve FadeDissolve { get; set; }
    public Template? ShapeObjRemoveFX { get; set; }

    public ShapesStep CurrentStep { get; private set; }

    /// <summary>The toy of this round.</summary>
    public ShapesObject? ShapeObject { get; private set; }

    /// <summary>The names of the colours are those of the tool box.</summary>
    public override IReadOnlyList<string> SoundBundles => [.. base.SoundBundles, DrawingContent.Sounds];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.ShapeObject];

    public void OnFadeDissolverDone()
    {
        if (CurrentStep == ShapesStep.ShapeRequest)
            ShapeObjBuildBG.Node.IsSwitchedOn = false;
        if (CurrentStep != ShapesStep.BuildShapeObj || !ShapeObject.Exists())
            return;
        ShapeObject.Node.LocalPosition = Vector3.Zero;
        ShowCollection(null, enableDrag: true);
        BeginDragHint();
    }

    public override void Terminate()
    {
        _completedShape = true;
        DestroyShapesObject();
        DestroyAllShapes();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, OnTap);
        yield return Step.Through(LoadContent());
        LoadPalette();
        LoadBubble();
        _shapeObjectItems = Managers.Inventory.GetItemList<ShapeObjectItem>(InvType.ShapeObject);
    }

    protected override void Enter()
    {
        Entered();
        Managers.SoundManager.PlaySound("Shapes_Intro");
        PickRandomShapeObject();
    }

    protected override void Update()
    {
        if (!EditorNewRequest || !IsDevelopment)
            return;
        EditorNewRequest = false;
        if (CurrentStep != ShapesStep.ShapeRequest || _pickShape == null)
            return;
        ClearRequest();
        RequestShape();
    }

    private void PickRandomShapeObject()
    {
        if (SpawnNextPlayable() is not var (item, toy))
        {
            Log.Error($"{this}: there is no toy that can be built, going back");
            Keep(Tween.Wait(1, LeaveBack));
            return;
        }

        ShapeObject = toy;
        _dealer.BeginObject(toy.GetRequiredShapes());
        Log.Message($"{this}: Picked shape object: {item.Name}");
        ClearCollection();
        if (EditorSkipRequests && IsDevelopment)
            SkipRequests();
        else
            RequestShape();
    }

    private (ShapeObjectItem Item, ShapesObject Toy)? SpawnNextPlayable()
    {
        // The rest of one shuffle and all of the next have held every toy.
        for (var tries = 0; tries < _shapeObjectItems.Length * 2 && _palette.Colors.Count > 0; tries++)
        {
            var item = _shapeObjectItems[NextObjectIndex()];
            if (SpawnShapesObject(item) is { } toy)
                return (item, toy);
        }

        return null;
    }

    /// <summary>Every toy comes once before any comes again.</summary>
    private int NextObjectIndex()
    {
        if (EditorTestShape && IsDevelopment)
            return Math.Clamp(EditorTestShapeIndex, 0, _shapeObjectItems.Length - 1);
        if (_currentShapeObjIndex == 0)
        {
            _shapeObjectOrder = [.. Enumerable.Range(0, _shapeObjectItems.Length)];
            Chance.Shuffle(_shapeObjectOrder);
        }

        var index = _shapeObjectOrder[_currentShapeObjIndex];
        _currentShapeObjIndex = (_currentShapeObjIndex + 1) % _shapeObjectOrder.Length;
        return index;
    }

    private ShapesObject? SpawnShapesObject(ShapeObjectItem item)
    {
        var node = item.ObjectPrefab?.Spawn(ShapeObjPos);
        if (node?.Find<ShapesObject>() is not { } toy || !_dealer.CanAskFor(toy.GetRequiredShapes()))
        {
            Log.Error($"{this}: the shape object {item.Id} has no toy that can be built, taking another");
            node?.Destroy();
            return null;
        }

        (node.LocalPosition, node.LocalScale) = (OutOfView, Vector3.One);
        toy.Setup();
        toy.AnimationCompleted += OnCompletedShapeObject;
        toy.Named += Say;
        return toy;
    }

    private void DestroyShapesObject()
    {
        if (ShapeObject.Exists())
            ShapeObject.Node.Destroy();
        ShapeObject = null;
    }

    private void ChangeToBuildShape()
    {
        CurrentStep = ShapesStep.BuildShapeObj;
        _completedShape = _isBuilt = false;
        ShapeObject?.SetShapeOutlineColors(_shapeCollection.ConvertAll(token => token.ShapeColor));
        ShapeRequestChoices.IsSwitchedOn = ShapeRequestGrp.IsSwitchedOn = false;
        ShapeObjBuildBG.Node.IsSwitchedOn = ShapeObjBuildGrp.IsSwitchedOn = true;
        Dissolve(toBoard: true);
        ClearRequest();
        Managers.SoundManager.PlaySound("Shapes_Transition");
    }

    private IEnumerator<Step> DelayGiveReward(float seconds)
    {
        yield return Step.Seconds(seconds);
        GiveReward();
    }

    private void GiveReward()
    {
        _givenReward = false;
        PayDust(RewardSize, OnGiveRewardComplete);
    }

    private void OnGiveRewardComplete(CreativityFillReturnType outcome)
    {
        _givenReward = true;
        OnCompletedShapeObject();
    }

    /// <summary>The round ends with the payment, even if the toy is still playing.</summary>
    private void OnCompletedShapeObject()
    {
        if (_completedShape || !_givenReward)
            return;
        (_completedShape, _firstShapeObj) = (true, false);
        ShapeRequestBack.Color = Color.White.WithAlpha(0);
        ShapeRequestBG.Node.IsSwitchedOn = ShapeRequestGrp.IsSwitchedOn = true;
        ShapeObjBuildGrp.IsSwitchedOn = false;
        if (ShapeObject is { AnimateOffScreen: false })
            SpawnEffect(ShapeObjRemoveFX, ShapeObject.Node.Position);
        DestroyShapesObject();
        PickRandomShapeObject();
        if (CurrentStep == ShapesStep.ShapeRequest)
            Dissolve(toBoard: false);
    }

    private void Dissolve(bool toBoard)
    {
        FadeDissolve.FadeIn = toBoard;
        FadeDissolve.Play();
    }
}
