namespace Pelmora.Activities.Learning.Shapes;

/// <summary>What the child is doing in the shapes game.</summary>
public enum ShapesStep
{
    Start,
    ShapeRequest,
    BuildShapeObj,
}

/// <summary>
/// The felt board: a crayon asks for shapes, the child builds a toy of them, and the toy comes alive. Then the next one.
/// </summary>
public sealed class ShapesLocation : LearningLocation, IDragListener
{
    public static readonly Vector3 OutOfView = new(-100, 0, 0);

    private readonly ShapeSupply _supply;
    private readonly ShapeRow _row;
    private readonly ShapeRequests _requests;
    private readonly ShapeBuilding _building;
    private ShapeObjectItem[] _shapeObjectItems = [];
    private int[] _shapeObjectOrder = [];
    private int _currentShapeObjIndex;
    private bool _completedShape;
    private bool _givenReward;

    public ShapesLocation()
    {
        _supply = new(this);
        _row = new(this, _supply);
        (_requests, _building) = (new(this, _supply, _row), new(this, _supply, _row));
    }

    public enum ShapesOnboardingStep
    {
        Tap,
        DragDrop,
    }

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

    public float ShapeReturnToCollectionAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeReturnToCollectionAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public float ShapeDropOnObjPartAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeDropOnObjPartAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public Template? ShapePlaceFX { get; set; }
    public Template? ShapeObjectCompleteFX { get; set; }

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

    public required Character CrayonCharacter { get; set; }
    public float AnimateCharacterYTo { get; set; } = -6.81f;
    public float ShapeRequestDelay { get; set; } = 1;

    public required RequestBubble ShapeRequestBubble { get; set; }

    /// <summary>
    /// Where the bubble hangs; without one, at the crayon's node of <see cref="ShapeRequestBubbleTargetName"/>.
    /// </summary>
    public Node? ShapeRequestBubbleTarget { get; set; }
    public string ShapeRequestBubbleTargetName { get; set; } = "";
    public float ShapeRequestSize { get; set; } = 5;
    public required Sprite ShapeRequestIcon { get; set; }
    public float ShapeRequestIconSize { get; set; } = 0.5f;
    public float ShapeRequestIconYOffset { get; set; } = 0.034f;

    public required Node ShapeRequestChoices { get; set; }

    /// <summary>Holds the choices, and is the place of the first.</summary>
    public required Node ShapeRequestShapesPos { get; set; }
    public required Sprite ShapeRequestBack { get; set; }

    /// <summary>How many shapes there are to choose from, the right one among them.</summary>
    public int ShapeChoicesCount { get; set; } = 3;

    /// <summary>How often, in percent, only the colour tells the choices apart.</summary>
    public int ChoiceSameShapeAsRequestChance { get; set; } = 20;
    public float ShapeChoicesScale { get; set; } = 0.75f;
    public float ShapeChoicesAnimateScale { get; set; } = 1.2f;
    public float ShapeChoicesAnimateTime { get; set; } = 0.5f;
    public EaseType ShapeChoicesAnimateEase { get; set; } = EaseType.EaseInOutBack;

    public IReadOnlyList<ShapesSetting> Shapes { get; set; } = [];
    public required Template ShapePrefab { get; set; }

    /// <summary>Between neighbours, among the choices and in the collection.</summary>
    public float ShapesXSpacing { get; set; } = 2.5f;

    public bool IsFirstToy { get; private set; } = true;

    public ShapesStep CurrentStep { get; internal set; }

    /// <summary>The toy of this round.</summary>
    public ShapesObject? ShapeObject { get; private set; }

    /// <summary>The names of the colours are those of the tool box.</summary>
    public override IReadOnlyList<string> SoundBundles => [.. base.SoundBundles, DrawingContent.Sounds];

    protected override IReadOnlyList<InvType> ItemKinds => [InvType.ShapeObject];

    public void OnDragStart(Vector2 position) => _building.OnDragStart(position);
    public void OnDragUpdate(Vector2 position, Vector2 delta) => _building.OnDragUpdate(position, delta);
    public void OnDragEnd(Vector2 position) => _building.OnDragEnd(position);
    public void RequestShape() => _requests.RequestShape();

    /// <summary>The child wants to hear once more what it shall find.</summary>
    public void AskAgain() => _requests.AskAgain();

    /// <summary>The child only waits, and may not know how to go on.</summary>
    public void Remind()
    {
        if (CurrentStep == ShapesStep.BuildShapeObj)
            _building.Remind();
        else
            _requests.AskAgain();
    }

    public void OnFadeDissolverDone()
    {
        if (CurrentStep == ShapesStep.ShapeRequest)
            ShapeObjBuildBG.Node.IsSwitchedOn = false;
        if (CurrentStep != ShapesStep.BuildShapeObj || !ShapeObject.Exists())
            return;
        ShapeObject.Node.LocalPosition = Vector3.Zero;
        _row.ShowCollection(null, enableDrag: true);
        _building.BeginDragHint();
    }

    public override void Terminate()
    {
        _completedShape = true;
        DestroyShapesObject();
        _supply.DestroyAllShapes();
        base.Terminate();
    }

    public void ChangeToBuildShape()
    {
        CurrentStep = ShapesStep.BuildShapeObj;
        _completedShape = false;
        _building.Begin();
        ShapeObject?.SetShapeOutlineColors(_row.Tokens.ConvertAll(token => token.ShapeColor));
        ShapeRequestChoices.IsSwitchedOn = ShapeRequestGrp.IsSwitchedOn = false;
        ShapeObjBuildBG.Node.IsSwitchedOn = ShapeObjBuildGrp.IsSwitchedOn = true;
        Dissolve(toBoard: true);
        _requests.ClearRequest();
        Managers.SoundManager.PlaySound("Shapes_Transition");
    }

    public IEnumerator<Step> DelayGiveReward(float seconds)
    {
        yield return Step.Seconds(seconds);
        GiveReward();
    }

    public void HideRequestBubble() => ShapeRequestBubble.HideBubble();

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.NextFrame;
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, _requests.OnTap);
        Listen(Managers.InputManager.Taps, _building.OnTap);
        yield return Step.Through(LoadContent());
        _supply.LoadPalette();
        _requests.LoadBubble();
        _shapeObjectItems = Managers.Inventory.GetItemList<ShapeObjectItem>(InvType.ShapeObject);
    }

    protected override void Enter()
    {
        Entered();
        Managers.SoundManager.PlaySound("Shapes_Intro");
        PickRandomShapeObject();
    }

    protected override void Exit(bool back)
    {
        // The next toy would come while the child is still being paid for the last.
        _completedShape = true;
        Exited();
    }

    protected override void Update()
    {
        if (!EditorNewRequest || !IsDevelopment)
            return;
        EditorNewRequest = false;
        if (CurrentStep == ShapesStep.ShapeRequest)
            _requests.RequestAnotherShape();
    }

    protected override void Drop(Vector2 position) => _building.OnDragEnd(position);

    private void PickRandomShapeObject()
    {
        if (SpawnNextPlayable() is not var (item, toy))
        {
            Log.Error($"{this}: there is no toy that can be built, going back");
            Tween.Wait(1, LeaveBack);
            return;
        }

        ShapeObject = toy;
        _supply.Dealer.BeginObject(toy.GetRequiredShapes());
        Log.Message($"{this}: Picked shape object: {item.Name}");
        _row.ClearCollection();
        if (EditorSkipRequests && IsDevelopment)
            _requests.SkipRequests();
        else
            RequestShape();
    }

    private (ShapeObjectItem Item, ShapesObject Toy)? SpawnNextPlayable()
    {
        // The rest of one shuffle and all of the next have held every toy.
        for (var tries = 0; tries < _shapeObjectItems.Length * 2 && _supply.Palette.Colors.Count > 0; tries++)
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
        if (node?.Find<ShapesObject>() is not { } toy || !_supply.Dealer.CanAskFor(toy.GetRequiredShapes()))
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

    private void GiveReward()
    {
        _givenReward = false;
        PayOwedDust(OnGiveRewardComplete);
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
        (_completedShape, IsFirstToy) = (true, false);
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
