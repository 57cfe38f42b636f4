namespace Pelmora.Activities.Pet.Feed;

/// <summary>The way of a treat from the machine, through the child's hand and through the air.</summary>
public sealed partial class PetFeedLocation
{
    private const float OrderSeconds = 0.3f;
    private const float LookAheadSeconds = 0.125f;
    private const float PredictingSeconds = 1.75f;

    /// <summary>In reference pixels a step: no toss goes over the top of the screen.</summary>
    private const float FastestRise = 40;

    /// <summary>More would bury the pet, and slow the game down.</summary>
    private const int MostTreats = 30;
    private const float HopSpeed = 8;

    /// <summary>Where an ordered treat leaves its rails and begins to tumble.</summary>
    private static readonly Vector3 LaunchPlace = new(-3.85f, -2, -2.01f);

    /// <summary>All that were ordered and not eaten.</summary>
    private readonly List<PetTreat> _treats = [];
    private readonly RingBuffer<Vector2> _velocityBuffer = new(5);

    /// <summary>The one in the child's hand.</summary>
    private PetTreat? _treat;

    /// <summary>That of the treat which the predictor runs ahead of.</summary>
    private RigidBody? _body;
    private KivTween.Set? _rotateTreat;
    private KivTween.Set? _drop;
    private float _lastVal;

    public required Node TreatSpawn { get; set; }

    /// <summary>What a treat in the hand turns to.</summary>
    public required Node LookTarget { get; set; }

    /// <summary>Flies a little ahead of a tossed treat, so that the mouth opens in time.</summary>
    public required Node Predictor { get; set; }

    /// <summary>Lies on the floor under each ordered treat.</summary>
    public required Template TreatShadow { get; set; }

    /// <summary>The puff in which a treat makes room for a new one.</summary>
    public required Template TreatClearedFX { get; set; }

    /// <summary>The one in the hand, or else the last that was ordered and is still there.</summary>
    public PetTreat? NewestTreat => _treat ?? _treats.LastOrDefault();

    /// <summary>A treat in the hand stays above this height, and so far from the walls: behind them it would be lost.</summary>
    public float LowestHold { get; set; }
    public float WallClearance { get; set; }

    /// <summary>Where a body will be, if nothing is in its way; the origin when that is more than a hundred steps ahead.</summary>
    public static Vector3 Predict(RigidBody body, Vector3 position, Vector3 velocity, float seconds)
    {
        const float Step = (float)Clock.StepLength;
        var (pull, kept, way) = (PhysicsWorld.Current.Gravity * Step * Step, 1 - Step * body.Drag, velocity * Step);
        for (var i = 0; i < 100; i++)
        {
            way = kept * (way + pull);
            position += way;
            if (i * Step >= seconds)
                return position;
        }

        return Vector3.Zero;
    }

    public void SpawnTreat(string treatId)
    {
        Treats.ShuffleTreats();
        if (TreatDispenser.MakeTreat(treatId, TreatSpawn) is not { Body: { } body } treat)
            return;
        if (_treats.Count == MostTreats)
            ClearOldestTreat();
        _treats.Add(treat);
        TreatShadow.Spawn<TreatShadow>(Node).Treat = treat.Node;
        FlyOut(treat.Node, body);
        Managers.SoundManager.PlaySound("Feeding_DispenserButton");
        Managers.SoundManager.PlaySound("Feeding_DispenserShuffle");
        Hints.Complete(PetFeedOnboardingStep.TapForTreat);
        StartOnboardingDelayPrompt(PetFeedOnboardingStep.DragAndTapSpray);
    }

    public void OnDragStart(Vector2 position)
    {
        if (LooseTreatAt(position) is not { Body: { } body } treat)
            return;
        _treat = treat;
        Managers.InputManager.Hold();
        _velocityBuffer.Clear();
        body.IsKinematic = true;
        PickUp();
        Managers.OnboardingManager.Stop();
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_treat is not { Body: { } body } treat)
            return;
        _treat = null;
        _rotateTreat?.Kill();
        body.IsKinematic = false;
        body.Velocity = TossVelocity();
        ReleaseTreat(body);
        if (ChompTrigger.ContainsTreat(treat) && ChompTrigger.ContainsPos(Predictor.Position))
        {
            Predictor.IsSwitchedOn = false;
            TriggerChomp(treat);
        }
    }

    protected override void Update() => MovePredictor();

    /// <summary>One that is still on its way out of the machine would be torn from the hand.</summary>
    private PetTreat? LooseTreatAt(Vector2 position) => Cam.CheckRay<PetTreat>(position, TreatMask) is { Body.IsKinematic: false } treat ? treat : null;

    private void OnTap(Vector2 position)
    {
        if (LooseTreatAt(position) is not { Body: { } body })
            return;
        body.Velocity = Vector3.UnitY * HopSpeed;
        Managers.SoundManager.PlaySound("Feeding_TreatPickup");
    }

    /// <summary>One that the child has sprayed is kept as long as there are plain ones.</summary>
    private void ClearOldestTreat()
    {
        var oldest = _treats.Where(treat => treat != _treat).MinBy(treat => treat.FlavorId.Length > 0)!;
        Tween.Wait(1, TreatClearedFX.Spawn(Node, oldest.Node.Position).Destroy);
        TakeOutOfPlay(oldest);
        oldest.Node.Destroy();
    }

    private void TakeOutOfPlay(PetTreat treat)
    {
        treat.Node.IsSwitchedOn = false;
        _treats.Remove(treat);
        Signal.Send(SignalType.TreatRemoved, treat);
    }

    private void FlyOut(Node treat, RigidBody body)
    {
        var scale = treat.LocalScale;
        treat.LocalScale = scale / 2;
        body.IsKinematic = true;
        var set = Tween.CreateSet("treat");
        set.AddTrack(0).AddMoveTo(treat, LaunchPlace, OrderSeconds, EaseType.Linear);
        set.AddTrack(1).AddMoveToModifier(treat, new(0, -0.75f, 0), OrderSeconds / 2, EaseType.EaseOutSine);
        set.AddTrack(1).AddMoveToModifier(treat, new(0, 0.75f, 0), OrderSeconds / 2, EaseType.EaseInSine);
        set.AddTrack(2).AddScaleTo(treat, scale, OrderSeconds, EaseType.EaseInQuad);
        set.AddTrack(3).AddLocalRotateTo(treat, new(60, 0, 0), OrderSeconds, EaseType.EaseOutSine);
        set.AddTrack(4).AddWait(OrderSeconds, () =>
        {
            body.IsKinematic = false;
            body.Velocity = new(Chance.Range(2f, 16), Chance.Range(4f, 14), Chance.Range(-6f, 0));
            body.AddTorque(body.Velocity * 10);
        });
        set.Play();
    }

    private void PickUp()
    {
        _rotateTreat = Tween.StepFunction(StepRotate, 1, EaseType.EaseOutQuad, tag: "RotateTreat");
        Managers.SoundManager.PlaySound("Feeding_TreatPickup");
    }

    private void StepRotate(float value)
    {
        if (_treat?.Node is { } treat)
        {
            var facing = Angles.Facing(LookTarget.Position - treat.Position, Vector3.UnitY);
            treat.Rotation = Quaternion.Slerp(treat.Rotation, facing, Math.Clamp(4 * (value - _lastVal), 0, 1));
        }

        _lastVal = value;
    }

    private void DragTreat(Vector2 position, Vector2 delta)
    {
        if (_treat == null || Cam.CheckTouch(position, DragSurfaceMask) is not { Point: var place })
            return;
        var reach = RightWall.Position.X - WallClearance;
        _treat.Node.Position = new(Math.Clamp(place.X, -reach, reach), MathF.Max(place.Y, LowestHold), place.Z);
        _velocityBuffer.Add(delta);
    }

    private Vector3 TossVelocity()
    {
        var mean = Vector2.Zero;
        for (var age = 0; age < _velocityBuffer.Size; age++)
            mean += _velocityBuffer.ValueAt(age) / _velocityBuffer.Size;
        return new Vector3(mean.X, MathF.Min(mean.Y, FastestRise), 0) * 0.5f;
    }

    private void ReleaseTreat(RigidBody body)
    {
        _drop?.Kill();
        _body = body;
        MovePredictor();
        Predictor.IsSwitchedOn = true;
        _drop = Tween.Wait(PredictingSeconds, StopPredicting, "drop");
        Managers.SoundManager.PlaySound("Feeding_TreatDrop");
    }

    private void StopPredicting() => (_body, Predictor.IsSwitchedOn) = (null, false);

    private void MovePredictor()
    {
        if (_body.Exists())
            Predictor.Position = Predict(_body, _body.Node.Position, _body.Velocity, LookAheadSeconds);
    }
}
