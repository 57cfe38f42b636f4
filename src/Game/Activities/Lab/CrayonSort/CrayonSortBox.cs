namespace Pelmora.Activities.Lab.CrayonSort;

/// <summary>Takes the crayons of its colour, each in a place of its own.</summary>
public sealed partial class CrayonSortBox : Component
{
    private const float CompleteFXSeconds = 5;

    private CrayonSortLocation? _location;
    private CrayonSortCrayon?[] _crayons = [];
    private KivTween.Set? _animBox;
    private int _crayonCount;
    private Vector3? _startPos;
    private FrameTask? _feedback;

    public int CrayonCount { get; set; } = 8;

    /// <summary>The places are spread over it, in units of the box.</summary>
    public float CrayonAreaWidth { get; set; } = 3.6f;
    public int CrayonSpriteOrder { get; set; } = 8;

    /// <summary>The share of its places that are filled when it gets a new colour.</summary>
    public Vector2 AutoFillChance { get; set; } = new(0.2f, 0.6f);

    /// <summary>The way up to where it can be filled, and on down again from its beginning.</summary>
    public float AnimateAmount { get; set; }
    public float AnimateTime { get; set; } = 1;
    public EaseType AnimateEase { get; set; } = EaseType.EaseInOutQuad;
    public float CorrectIncorrectTime { get; set; } = 2;
    public float AnimateCrayonTime { get; set; } = 0.75f;
    public EaseType AnimateCrayonEase { get; set; } = EaseType.EaseInOutQuad;
    public required Sprite Fill { get; set; }
    public required Sprite CrayonFill { get; set; }

    /// <summary>Holds the crayons that are in it.</summary>
    public required Node Crayons { get; set; }
    public required Node Incorrect { get; set; }
    public required Node IncorrectX { get; set; }
    public required Node Correct { get; set; }
    public required Collider ColliderRef { get; set; }
    public required Node CompletedFX { get; set; }

    public Color CurrentColor { get; private set; } = Color.White;

    /// <summary>Its place in the palette; below 0 it has had none yet.</summary>
    public int CurrentColorIndex { get; set; } = -1;

    /// <summary>It is full and on its way out.</summary>
    public bool IsCompleting { get; set; }
    public bool IsAnimating { get; private set; }
    public bool IsFull => _crayonCount == CrayonCount;

    private float CrayonSpacing => CrayonAreaWidth / CrayonCount;

    public void Setup(CrayonSortLocation location)
    {
        _location = location;
        Reset();
        AutoFill();
    }

    public void Reset()
    {
        _feedback?.Stop();
        IsCompleting = Incorrect.IsSwitchedOn = Correct.IsSwitchedOn = CompletedFX.IsSwitchedOn = false;
        RemoveAllCrayons();
        ColliderRef.Enabled = true;
    }

    public void RemoveAllCrayons()
    {
        foreach (var (slot, crayon) in _crayons.Index())
        {
            // A crayon that still drops into its place would come back from the pool with it.
            Tween.Kill($"Crayon_{slot}");
            if (!crayon.Exists())
                continue;
            crayon.Node.SetParent(null);
            _location?.DespawnCrayon(crayon);
        }

        (_crayons, _crayonCount) = (new CrayonSortCrayon?[CrayonCount], 0);
    }

    public void SetColor(Color color) => CurrentColor = Fill.Color = CrayonFill.Color = color;

    /// <summary>Puts some crayons of its colour into it.</summary>
    public void AutoFill()
    {
        var count = Math.Clamp((int)MathF.Round(Chance.Range(AutoFillChance.X, AutoFillChance.Y) * CrayonCount), 0, CrayonCount);
        var slots = Enumerable.Range(0, CrayonCount).ToList();
        Chance.Shuffle(slots);
        foreach (var slot in slots.Take(count).Order())
        {
            if (_location?.SpawnCrayon() is not { } crayon)
                return;
            crayon.SetColor(CurrentColor);
            crayon.OnDropInBox();
            PutCrayonInBox(crayon, slot, animate: false);
        }
    }

    /// <summary>False when it takes none now: it is full, or it slides.</summary>
    public bool OnAddCrayon(CrayonSortCrayon crayon)
    {
        if (IsFull || IsAnimating)
            return false;
        crayon.OnDropInBox();
        Managers.SoundManager.PlaySound("CrayonSort_CrayonCorrect");
        PutCrayonInBox(crayon, Array.FindIndex(_crayons, slot => slot == null), animate: true);
        ShowFeedback(isCorrect: true);
        if (IsFull)
            ColliderRef.Enabled = false;
        return true;
    }

    public void OnIncorrect()
    {
        Managers.SoundManager.PlaySound("CrayonSort_CrayonIncorrect");
        ShowFeedback(isCorrect: false);
    }

    public void PutCrayonInBox(CrayonSortCrayon crayon, int slot, bool animate)
    {
        var node = crayon.Node;
        node.SetParent(Crayons);
        (node.LocalRotation, node.LocalScale) = (Quaternion.Identity, Vector3.One);
        var place = new Vector3(CrayonSpacing * slot, 0, 0);
        if (animate)
        {
            var set = Tween.CreateSet($"Crayon_{slot}");
            var track = set.AddTrack(0);
            track.AddLocalMoveTo(node, place + Vector3.UnitY, AnimateCrayonTime / 2, AnimateCrayonEase,
                () => OnAnimateCrayonDone(crayon));
            track.AddLocalMoveTo(node, place, AnimateCrayonTime / 2, AnimateCrayonEase);
            set.Play();
        }
        else
        {
            node.LocalPosition = place;
            OnAnimateCrayonDone(crayon);
        }

        _crayons[slot] = crayon;
        _crayonCount++;
    }

    /// <summary>Slides it up to where it can be filled, or down out of sight.</summary>
    public void Animate(bool isIn, float delay)
    {
        IsAnimating = true;
        _animBox?.Kill();
        var start = _startPos ??= Node.LocalPosition;
        if (isIn)
            Node.LocalPosition = start;
        var end = start + Vector3.UnitY * (isIn ? AnimateAmount : -AnimateAmount);
        _animBox = Tween.LocalMoveTo(Node, end, AnimateTime, AnimateEase, isIn ? OnAnimatedIn : OnAnimatedOut, delay);
    }

    public void KillAnimations() => Tween.KillAll();

    protected override void OnCreated() => _crayons = new CrayonSortCrayon?[CrayonCount];

    private void OnAnimatedIn() => (IsAnimating, ColliderRef.Enabled) = (false, true);
    private void OnAnimatedOut() => IsAnimating = false;

    /// <summary>It is above its place now, and goes down behind the front of the box.</summary>
    private void OnAnimateCrayonDone(CrayonSortCrayon crayon)
    {
        crayon.SetSpriteOrder(CrayonSpriteOrder);
        if (IsFull)
            Run(ShowCompleteFX());
    }

    private IEnumerator<Step> ShowCompleteFX()
    {
        CompletedFX.IsSwitchedOn = true;
        yield return Step.Seconds(CompleteFXSeconds);
        CompletedFX.IsSwitchedOn = false;
    }

    private void ShowFeedback(bool isCorrect)
    {
        _feedback?.Stop();
        _feedback = Run(Feedback(isCorrect));
    }

    private IEnumerator<Step> Feedback(bool isCorrect)
    {
        (Correct.IsSwitchedOn, Incorrect.IsSwitchedOn) = (isCorrect, !isCorrect);
        if (!isCorrect)
            ShakeIncorrectX();
        yield return Step.Seconds(CorrectIncorrectTime);
        if (!IsFull)
            Correct.IsSwitchedOn = Incorrect.IsSwitchedOn = false;
    }
}
