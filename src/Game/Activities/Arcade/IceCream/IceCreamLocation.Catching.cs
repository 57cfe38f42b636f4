using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Arcade.IceCream;

// Moving the cone, and what follows when a scoop lands.
public sealed partial class IceCreamLocation
{
    private const int EncouragedAt = 30;

    /// <summary>How far the hand of a hint reaches to the right of its fingertip.</summary>
    private const float HandWidth = 2.5f;

    private KivTween.Set? _bestLineMove;
    private Vector3 _lastDragPosition;
    private float _lastStackXOffset;
    private bool _isDragging;
    private bool _hasWarnedOfTipping;

    public float CameraYPadding { get; set; } = 3;

    /// <summary>How far above the middle of a scoop the spring of the next is fixed.</summary>
    public float StackSpacing { get; set; } = 0.5f;
    public float StackSpringDistance { get; set; } = 0.2f;
    public int VisibleScoops { get; set; } = 15;

    /// <summary>A scoop that meets the top one more than this many degrees off its crown slides past.</summary>
    public float CatchAngle { get; set; } = 180;

    /// <summary>The line at the best height shows when that is this many scoops away or less.</summary>
    public int HighScoreShowDistance { get; set; } = 25;
    public required Node BestLine { get; set; }
    public required Text BestNumText { get; set; }
    public required Template LandOnScoopFX { get; set; }

    /// <summary>A falling scoop has touched something. It stays on the empty cone and on the top scoop only.</summary>
    public void OnScoopHit(IceCreamScoop scoop, Collider touched)
    {
        var top = Stack.Top;
        if (!IsPlaying || touched != (top?.ColliderRef ?? Cone.ColliderRef) || top != null && OnlyBrushes(scoop, top))
            return;
        scoop.Node.SetParent(Cone.Node);
        if (top == null)
        {
            scoop.Node.LocalPosition = Vector3.Zero;
            Cone.Invitation.Time = 0;
            Cone.Invitation.Stop();
        }

        (_lastStackXOffset, Cone.ColliderRef.Enabled) = (scoop.Node.LocalPosition.X, false);
        StackCount++;
        _dialog?.StackNumText.Content = $"{StackCount}";
        Managers.SoundManager.PlaySound("IceCream_Stack");
        Stack.Add(scoop);
        SpawnLandOnScoopEffect(scoop.Scoop.Order - 1, scoop.FlavorColor, scoop.Node.Position, (top ?? scoop).Node.Rotation);
        // This very scoop may have toppled the tower, and then the camera is on its way down.
        if (!IsPlaying)
            return;
        if (top != null)
            ClimbTo(top.Node.Position.Y + CameraYPadding);
        UpdateBestLine();
        IncreaseDifficulty();
        if (top != null)
            WarnOfTipping(top);
        if (StackCount == EncouragedAt)
            Say("IceCream_Encourage");
    }

    public T? CheckRay<T>(Vector2 position) where T : class => EnvCamera.CheckRay<T>(position);
    public List<T> CheckRay2DAll<T>(Vector2 position) where T : class => EnvCamera.CheckRay2DAll<T>(position);

    public T? CheckRay2D<T>(Vector2 position, bool searchParents = false) where T : class =>
        CheckRay2DAll<Collider>(position) is [var hit, ..] ? searchParents ? hit.Node.FindInParents<T>() : hit.Find<T>() : null;

    protected override void Drop(Vector2 position) => OnUp(position);

    /// <summary>If such a scoop stuck, a near miss would topple even an upright tower.</summary>
    private bool OnlyBrushes(IceCreamScoop scoop, IceCreamScoop top) =>
        Vector3.Dot(Vector3.Normalize(scoop.Node.Position - top.Node.Position), top.Node.Up)
        < MathF.Cos(float.DegreesToRadians(CatchAngle));

    private void OnDown(Vector2 position)
    {
        if (_isDragging)
            return;
        (_isDragging, _lastDragPosition) = (true, WorldPoint(position));
        if (Managers.OnboardingManager.IsPlaying)
            Hints.Complete(IceCreamOnboardingStep.Drag);
    }

    /// <summary>Brings the top of the tower under the finger. The tower lags behind.</summary>
    private void OnUpdate(Vector2 position)
    {
        if (!IsPlaying || !_isDragging)
            return;
        Managers.InputManager.HoldPointer();
        var x =
            Math.Max(ScreenLeftEdge.Position.X, Math.Min(ScreenRightEdge.Position.X, WorldPoint(position).X)) - _lastStackXOffset;
        var goal = Cone.Node.Position with { X = x };
        Cone.Node.Position = Vector3.Lerp(Cone.Node.Position, goal, Math.Clamp(50 * Clock.DeltaSeconds, 0, 1));
        // Only the way sideways counts, or a touch high above the cone would be a blow.
        Stack.ApplyStackForce((_lastDragPosition.X - x) * StackMoveTipForce * 100);
        _lastDragPosition = goal;
    }

    private void OnUp(Vector2 position) => _isDragging = false;

    private Vector3 WorldPoint(Vector2 screen) => EnvCamera.ScreenToWorld(new(screen, 7));

    private void ShowOnboardingStep()
    {
        Say("IceCream_Swipe");
        var cone = Cone.Node.Position.X;
        var reach = cone > 0 ? -4 : 4;
        Managers.OnboardingManager.Play(EnvCamera,
        [
            new(OnboardingGesture.DRAG, [At(cone), At(cone + reach)], 1, 0.5f),
            new(OnboardingGesture.DRAG, [At(cone + reach), At(cone - reach)], 1, 0),
        ]);

        // All of the hand stays in view. The cone of a high tower is out of sight, but can be moved from anywhere.
        Vector3 At(float x) => new(Math.Clamp(x, ScreenLeftEdge.Position.X, ScreenRightEdge.Position.X - HandWidth),
            CameraPosition.Y + _coneStart.Y - 2, 0);
    }

    private void SpawnLandOnScoopEffect(int sortOrder, Color color, Vector3 position, Quaternion rotation) =>
        (SpawnEffect(LandOnScoopFX, position, rotation, sortOrder) as IceCreamLandOnScoopFX)?.SetColor(color);

    private void ClimbTo(float y)
    {
        if (CameraPosition.Y < y)
        {
            _cameraTarget.Y = y;
            MoveCamera(_cameraTarget, 0.5f, EaseType.EaseInOutQuad);
        }

        if (_nextSegmentY < _cameraTarget.Y + BGSegmentHeight)
            SpawnBackground();
    }

    private void UpdateBestLine()
    {
        var toGo = _highScore - StackCount;
        if (toGo >= HighScoreShowDistance || toGo < -HighScoreShowDistance)
            BestLine.IsSwitchedOn = false;
        if (_highScore <= 0 || toGo < 0 || toGo >= HighScoreShowDistance)
            return;
        _bestLineMove?.Kill();
        var place = new Vector3(0, CameraPosition.Y + StackSpacing * 2 * toGo, 0);
        if (BestLine.IsSwitchedOn)
            _bestLineMove = Tween.MoveTo(BestLine, place, 0.25f, EaseType.Linear);
        else
            BestLine.Position = place;
        (BestNumText.Content, BestLine.IsSwitchedOn) = ($"{_highScore}", true);
    }

    /// <param name="below">what the new scoop was caught upon; that one lies aslant at first, also on an upright tower</param>
    private void WarnOfTipping(IceCreamScoop below)
    {
        if (_hasWarnedOfTipping)
            return;
        Log.Message($"{below.Lean} : {LeanBreakAngle} : {below.Node.LocalAngles.Z}");
        _hasWarnedOfTipping = below.Lean >= LeanBreakAngle / 2;
        if (_hasWarnedOfTipping)
            Say("IceCream_Tip");
    }
}
