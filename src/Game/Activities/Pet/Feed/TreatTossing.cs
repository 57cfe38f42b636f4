using PetFeedOnboardingStep = Pelmora.Activities.Pet.Feed.PetFeedLocation.PetFeedOnboardingStep;

namespace Pelmora.Activities.Pet.Feed;

/// <summary>The way of a treat from the machine, through the child's hand and through the air.</summary>
public sealed class TreatTossing(PetFeedLocation bar)
{
    public const string DropTag = "drop";
    private const float OrderSeconds = 0.3f;
    private const float LookAheadSeconds = 0.125f;
    private const float PredictingSeconds = 1.75f;

    /// <summary>In reference pixels a step: no toss goes over the top of the screen.</summary>
    private const float FastestRise = 40;

    /// <summary>More would bury the pet, and slow the game down.</summary>
    private const int MostTreats = 30;
    private const float HopSpeed = 8;

    /// <summary>In heights of the screen, from the middle of a treat.</summary>
    private const float FingerReach = 0.07f;

    /// <summary>Where an ordered treat leaves its rails and begins to tumble.</summary>
    private static readonly Vector3 LaunchPlace = new(-3.85f, -2, -2.01f);

    private readonly RingBuffer<Vector2> _velocityBuffer = new(5);

    /// <summary>That of the treat which the predictor runs ahead of.</summary>
    private RigidBody? _body;
    private float _lastVal;

    /// <summary>All that were ordered and not eaten.</summary>
    public List<PetTreat> Treats { get; } = [];

    /// <summary>The one in the child's hand.</summary>
    public PetTreat? Held { get; private set; }

    /// <summary>The one in the hand, or else the last that was ordered and is still there.</summary>
    public PetTreat? NewestTreat => Held ?? Treats.LastOrDefault();

    private static Chance Chance => App.Current.Get<Chance>();
    private static Clock Clock => App.Current.Clock;

    /// <summary>
    /// Where a body will be, if nothing is in its way; the origin when that is more than a hundred steps ahead.
    /// </summary>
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
        bar.Treats.ShuffleTreats();
        if (TreatDispenser.MakeTreat(treatId, bar.TreatSpawn) is not { Body: { } body } treat)
            return;
        if (Treats.Count == MostTreats)
            ClearOldestTreat();
        Treats.Add(treat);
        bar.TreatShadow.Spawn<TreatShadow>(bar.Node).Treat = treat.Node;
        FlyOut(treat.Node, body);
        Managers.SoundManager.PlaySound("Feeding_DispenserButton");
        Managers.SoundManager.PlaySound("Feeding_DispenserShuffle");
        bar.Hints.Complete(PetFeedOnboardingStep.TapForTreat);
        bar.StartOnboardingDelayPrompt(PetFeedOnboardingStep.DragAndTapSpray);
    }

    public void OnDragStart(Vector2 position)
    {
        if ((LooseTreatAt(position) ?? LooseTreatBeside(position)) is not { Body: { } body } treat)
            return;
        Held = treat;
        Managers.InputManager.Hold();
        _velocityBuffer.Clear();
        body.IsKinematic = true;
        PickUp();
        Managers.OnboardingManager.Stop();
    }

    public void OnDragEnd(Vector2 position)
    {
        if (Held is not { Body: { } body } treat)
            return;
        Held = null;
        bar.Tween.Kill("RotateTreat");
        body.IsKinematic = false;
        body.Velocity = TossVelocity();
        ReleaseTreat(body);
        if (bar.ChompTrigger.ContainsTreat(treat) && bar.ChompTrigger.ContainsPos(bar.Predictor.Position))
        {
            bar.Predictor.IsSwitchedOn = false;
            bar.TriggerChomp(treat);
        }
    }

    public void OnTap(Vector2 position)
    {
        if (LooseTreatAt(position) is not { Body: { } body })
            return;
        body.Velocity = Vector3.UnitY * HopSpeed;
        Managers.SoundManager.PlaySound("Feeding_TreatPickup");
    }

    public void TakeOutOfPlay(PetTreat treat)
    {
        treat.Node.IsSwitchedOn = false;
        Treats.Remove(treat);
        Signal.Send(SignalType.TreatRemoved, treat);
    }

    public void DragTreat(Vector2 position, Vector2 delta)
    {
        if (Held == null || bar.Cam.CheckTouch(position, PetFeedLocation.DragSurfaceMask) is not { Point: var place })
            return;
        var reach = bar.RightWall.Position.X - bar.WallClearance;
        Held.Node.Position = new(Math.Clamp(place.X, -reach, reach), MathF.Max(place.Y, bar.LowestHold), place.Z);
        _velocityBuffer.Add(delta);
    }

    public void MovePredictor()
    {
        if (_body.Exists())
            bar.Predictor.Position = Predict(_body, _body.Node.Position, _body.Velocity, LookAheadSeconds);
    }

    /// <summary>One that is still on its way out of the machine would be torn from the hand.</summary>
    private PetTreat? LooseTreatAt(Vector2 position) =>
        bar.Cam.CheckRay<PetTreat>(position, PetFeedLocation.TreatMask) is { Body.IsKinematic: false } treat ? treat : null;

    /// <summary>On the floor they lie flat, and small fingers come down just beside them.</summary>
    private PetTreat? LooseTreatBeside(Vector2 position)
    {
        var nearest = Treats.Where(treat => treat is { Body.IsKinematic: false }).MinBy(Distance);
        return nearest != null && Distance(nearest) < FingerReach && !bar.IsOnButton(position) ? nearest : null;

        float Distance(PetTreat treat) =>
            Vector2.Distance(bar.Cam.WorldToScreen(treat.Node.Position).AsVector2(), position) / App.Current.Get<Screen>().Size.Y;
    }

    /// <summary>One that the child has sprayed is kept as long as there are plain ones.</summary>
    private void ClearOldestTreat()
    {
        var oldest = Treats.Where(treat => treat != Held).MinBy(treat => treat.FlavorId.Length > 0)!;
        bar.Tween.Wait(1, bar.TreatClearedFX.Spawn(bar.Node, oldest.Node.Position).Destroy);
        TakeOutOfPlay(oldest);
        oldest.Node.Destroy();
    }

    private void FlyOut(Node treat, RigidBody body)
    {
        var scale = treat.LocalScale;
        treat.LocalScale = scale / 2;
        body.IsKinematic = true;
        var set = bar.Tween.CreateSet("treat");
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
        bar.Tween.StepFunction(StepRotate, 1, EaseType.EaseOutQuad, tag: "RotateTreat");
        Managers.SoundManager.PlaySound("Feeding_TreatPickup");
    }

    private void StepRotate(float value)
    {
        if (Held?.Node is { } treat)
        {
            var facing = Angles.Facing(bar.LookTarget.Position - treat.Position, Vector3.UnitY);
            treat.Rotation = Quaternion.Slerp(treat.Rotation, facing, Math.Clamp(4 * (value - _lastVal), 0, 1));
        }

        _lastVal = value;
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
        bar.Tween.Kill(DropTag);
        _body = body;
        MovePredictor();
        bar.Predictor.IsSwitchedOn = true;
        bar.Tween.Wait(PredictingSeconds, StopPredicting, DropTag);
        Managers.SoundManager.PlaySound("Feeding_TreatDrop");
    }

    private void StopPredicting() => (_body, bar.Predictor.IsSwitchedOn) = (null, false);
}
