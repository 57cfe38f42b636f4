using Pelmora.Engine.Texts;

namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>A fallen tower as a row of splats on the pavement: the higher it was, the longer the row.</summary>
public sealed class IceCreamScoreStack : Component
{
    private readonly SpawnPool _pool = new();
    private Camera? _camera;
    private float _nextX;
    private bool _tracksSide;

    public int BaseSortOrder { get; set; }
    public float MessSpacing { get; set; } = 5;
    public float MessAnimSpacing { get; set; } = 3;

    /// <summary>How far a splat may lie off its place: left, down, right, up.</summary>
    public Vector4 MessOffset { get; set; } = new(-0.5f, -0.5f, 0.5f, 0.5f);
    public bool IsTop { get; set; } = true;
    public required Template MessPrefab { get; set; }
    public required Template MessAnimPrefab { get; set; }
    public required Picture ConeMess { get; set; }
    public required List<Picture> Messes { get; set; }
    public required Sprite Sidewalk { get; set; }
    public required Canvas ScoreCanvas { get; set; }
    public required Node BestText { get; set; }

    /// <summary>Beside the number of the child's own tower, with its upper end.</summary>
    public required Node Cone { get; set; }

    /// <summary>From the bottom up.</summary>
    public required List<Image> TopScoops { get; set; }
    public required Text ScoreNumText { get; set; }
    public required Node ScoreBubble { get; set; }
    public required Node ScoreBubbleSide { get; set; }
    public float Width { get; private set; }

    /// <summary>How many splats lie there already, and how many are still to come down.</summary>
    public static (int Plain, int Animated) CountMesses(int score, int maxScore, int percentPerMess)
    {
        var percent = Math.Clamp((int)MathF.Ceiling((float)score / maxScore * 100), 0, 100);
        var animated = score > 0 ? Math.Clamp((int)MathF.Round(percent % percentPerMess * 0.5f), 1, 3) : 0;
        return ((int)MathF.Ceiling((float)percent / percentPerMess), animated);
    }

    /// <param name="isSide">the row is longer than the camera will go, so its number waits at the edge of the screen</param>
    public void Setup(IceCreamLocation location, int score, bool isBest, bool isSide)
    {
        Reset();
        (_camera, _nextX) = (location.EnvCamera, 0);
        var (plain, animated) = CountMesses(score, location.DifficultyMaxStackCount, location.CutsceneScorePerMess);
        for (var i = 0; i <= plain; i++)
            SpawnMess(isCone: i == 0);
        for (var i = 0; i < animated; i++)
            SpawnMessAnim(isSide, isSide ? 0 : i * 0.2f);

        Width = _nextX + MessAnimSpacing * 0.5f;
        (Sidewalk.Size, Sidewalk.Order) = (Sidewalk.Size with { X = location.DifficultyMaxStackCount }, BaseSortOrder);
        ScoreCanvas.Order = BaseSortOrder + 1;
        ScoreNumText.Content = $"{score}";
        BestText.IsSwitchedOn = isBest;
        TrackSide(isSide);
    }

    /// <param name="scoops">from the bottom up; none where the tower is not that of this round</param>
    public void ShowCone(IReadOnlyList<Picture?> scoops)
    {
        Cone.IsSwitchedOn = scoops.Count > 0;
        for (var i = 0; i < TopScoops.Count; i++)
            (TopScoops[i].Node.IsSwitchedOn, TopScoops[i].Picture) = (i < scoops.Count, scoops.ElementAtOrDefault(i));
    }

    public void Reset()
    {
        _pool.DestroyAll();
        _tracksSide = false;
    }

    public void SpawnMess(bool isCone)
    {
        if (Lay(MessPrefab, isCone ? MessSpacing * 0.75f : MessSpacing)?.Find<IceCreamMess>()?.Mess is not { } sprite)
            return;
        sprite.Picture = isCone ? ConeMess : Chance.Pick(Messes);
        sprite.Order = BaseSortOrder + (sprite.Node.LocalPosition.Y < 0 ? 3 : 2);
    }

    public void SpawnMessAnim(bool animateNow, float delay)
    {
        if (_camera == null || Lay(MessAnimPrefab, MessAnimSpacing)?.Find<IceCreamMessAnim>() is not { } mess)
            return;
        mess.Mesh.Order = BaseSortOrder + 4;
        mess.Setup(_camera);
        mess.Play(animateNow, delay);
    }

    protected override void LateUpdate()
    {
        if (!_tracksSide || _camera == null)
            return;
        var edge = _camera.ViewportToWorld(new(App.Current.Get<Screen>().Aspect > 2 ? 0.85f : 0.9f, 0.5f, 0));
        var x = Math.Clamp(Node.ToLocal(edge).X - 1, 0, Width);
        (ScoreCanvas.Node.LocalPosition, ScoreCanvas.Order) = (new(x, IsTop ? -1.5f : 2, 0), IsTop ? 10 : 1);
        if (x >= Width)
            TrackSide(false);
    }

    protected override void OnDestroyed() => Reset();

    private void TrackSide(bool tracks)
    {
        (_tracksSide, ScoreBubbleSide.IsSwitchedOn, ScoreBubble.IsSwitchedOn) = (tracks, tracks, !tracks);
        ScoreCanvas.Node.LocalPosition = new(Width, 0, 0);
    }

    private Node? Lay(Template template, float room)
    {
        if (_pool.Spawn(template) is not { } mess)
            return null;
        mess.SetParent(Node, keepWorldPlace: false);
        mess.LocalPosition = new(_nextX + Chance.Range(MessOffset.X, MessOffset.Z), Chance.Range(MessOffset.Y, MessOffset.W), 0);
        _nextX += room;
        return mess;
    }
}
