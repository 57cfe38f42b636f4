using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>A shelf with casts. Low on the screen it is seen from above, high up from below.</summary>
public sealed class MoldGalleryShelf : Component
{
    [NamesState] private const string Tilt = "Tilt";
    private static readonly int TiltId = StateMachine.IdOf(Tilt);

    private readonly List<MoldMakerMoldCast> _casts = [];
    private Camera? _camera;
    private float _percent = -1;

    /// <summary>The part of the screen's height over which it turns.</summary>
    public Vector2 ShelfPerc { get; set; } = new(0.1f, 0.9f);

    /// <summary>From here on its board hides what stands on it.</summary>
    public float ShelfLayerAbovePerc { get; set; } = 0.5f;
    public int ShelfLayerAboveAmount { get; set; } = 5;
    public float ShadowsFullHidePerc { get; set; } = 0.5f;

    /// <summary>Outside of these heights of the screen its casts rest.</summary>
    public Vector2 HideMoldsViewportDistance { get; set; } = new(-0.35f, 1.15f);

    /// <summary>Holds all parts of the board together.</summary>
    public required SortingGroup ShelfMesh { get; set; }
    public required Animator ShelfAnimator { get; set; }
    public required Sprite Shadow { get; set; }

    /// <summary>What its casts stand before.</summary>
    public required Sprite Wall { get; set; }
    public required Node Molds { get; set; }

    public int CurrentSpriteOrder { get; private set; }

    public void Setup(Camera camera)
    {
        _camera = camera;
        ShelfAnimator.Speed = 0;
        Refresh(camera);
    }

    public void OnMoldAdded(MoldMakerMoldCast cast)
    {
        _casts.Add(cast);
        ShowShadow(cast);
    }

    public void SetSpriteOrder(int layer)
    {
        (CurrentSpriteOrder, Shadow.Order, Wall.Order) = (layer, layer - 2, layer - 3);
        OrderBoard();
    }

    protected override void LateUpdate()
    {
        if (_camera != null)
            Refresh(_camera);
    }

    private void Refresh(Camera camera)
    {
        var height = camera.WorldToViewport(Node.Position).Y;
        var isInView = height >= HideMoldsViewportDistance.X && height <= HideMoldsViewportDistance.Y;
        if (Molds.IsSwitchedOn != isInView)
            Molds.IsSwitchedOn = isInView;
        var percent = Math.Clamp((height - ShelfPerc.X) / (ShelfPerc.Y - ShelfPerc.X), 0, 1);
        if (percent == _percent)
            return;
        _percent = percent;
        ShelfAnimator.Play(TiltId, 0, percent);
        OrderBoard();
        foreach (var cast in _casts)
            ShowShadow(cast);
    }

    private void OrderBoard() =>
        ShelfMesh.Order = CurrentSpriteOrder + (_percent >= ShelfLayerAbovePerc ? ShelfLayerAboveAmount : 0);

    private void ShowShadow(MoldMakerMoldCast cast) =>
        cast.Shadow.Node.LocalScale =
        cast.Shadow.Node.LocalScale with { Y = 1 - Math.Clamp(_percent / ShadowsFullHidePerc, 0, 1) };
}
