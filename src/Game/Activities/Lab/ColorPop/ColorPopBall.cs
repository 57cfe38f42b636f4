namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>A ball of paint that flies up and comes down behind the collector.</summary>
public sealed class ColorPopBall : Component
{
    /// <summary>Up to this share of its flight a ball is only just leaving the launcher.</summary>
    private const float LaunchShare = 0.1f;

    private ColorPopLocation? _controller;
    private bool _active;
    private float _time;
    private float _speed;
    private float _maxHeight;
    private Vector3 _startPos;
    private float _moveX;
    private float _scale = 1;
    private (int Before, int Behind) _collectorLayer;
    private bool _changedLayer;

    public required Sprite Fill { get; set; }
    public required Sprite Shading { get; set; }
    public Color CurrentColor { get; private set; } = Color.White;

    /// <summary>Lets it fly from where it is.</summary>
    /// <param name="before">its order until it has risen above the collector</param>
    /// <param name="behind">its order after that</param>
    public void Setup(ColorPopLocation? controller, int before, int behind)
    {
        _controller = controller;
        if (controller == null)
            return;
        (_active, _time, _startPos) = (true, 0, Node.Position);
        // From the edges it drifts towards the middle.
        var drift = controller.BallMoveX;
        _moveX = Chance.Range(
            _startPos.X < controller.BallSpawnX.X / 2 ? 0 : drift.X,
            _startPos.X > controller.BallSpawnX.Y / 2 ? 0 : drift.Y);
        (_scale, Node.LocalScale) = (controller.BallFarScale, Vector3.One);
        _maxHeight = Chance.Range(controller.BallMinMaxHeight.X, controller.BallMinMaxHeight.Y);
        _speed = Math.Max(Chance.Range(controller.BallSpeed.X, controller.BallSpeed.Y), 0.01f);
        (_collectorLayer, _changedLayer) = ((before, behind), false);
        SetSpriteOrder(before);
    }

    public void SetColor(Color color) => Fill.Color = CurrentColor = color;
    public void SetSpriteOrder(int order) => Fill.Order = Shading.Order = order;

    public void Despawn()
    {
        _active = false;
        _controller?.DespawnBall(this);
    }

    protected override void OnDisabled() => _active = false;

    protected override void Update()
    {
        if (!_active || _controller is not { IsPaused: false } controller)
            return;
        var t = _time / _speed;
        Node.Position = new(_startPos.X + t * _moveX, _startPos.Y + _maxHeight * controller.BallAnimateArc.At(t), _startPos.Z);
        Node.LocalScale = new(1 - t * (1 - _scale));
        _time += Clock.DeltaSeconds;
        // While it still covers the collector's rim, it would vanish into it.
        if (!_changedLayer && Fill.Bounds.Min.Y > controller.CollectorLayerSortPos.Position.Y)
        {
            _changedLayer = true;
            SetSpriteOrder(_collectorLayer.Behind);
        }

        if (_time >= _speed || t > LaunchShare && Node.Position.Y <= _startPos.Y)
            Despawn();
    }
}
