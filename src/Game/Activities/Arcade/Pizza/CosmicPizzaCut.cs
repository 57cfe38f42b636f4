namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>A line from end to end of the pizza. The child traces it, and then the wheel rolls along it.</summary>
public sealed class CosmicPizzaCut : Component
{
    private const float RestingAlpha = 0.8f;
    private const float OthersAlpha = 0.25f;

    private Vector3 _startCutPosition;
    private Vector3 _endCutPosition;
    private Vector2 _cutDirection;
    private float _cutDistance;
    private bool _isCutting;
    private int _finger;
    private string _drawingPathSoundId = "";

    public required Camera Camera { get; set; }
    public required CosmicPizzaCuts Cuts { get; set; }

    /// <summary>The two ends; the wheel begins at the first.</summary>
    public IReadOnlyList<Node> StartPositions { get; set; } = [];
    public IReadOnlyList<Sprite> Arrows { get; set; } = [];

    /// <summary>The dotted guide. It and the cut begin at the first end.</summary>
    public required Sprite CutImage { get; set; }
    public required Sprite CutLine { get; set; }

    /// <summary>Stays as the trace of the cut, also on the picture for the box.</summary>
    public required Node CaptureLine { get; set; }
    public required Node Cutter { get; set; }
    public required Node CutIcon { get; set; }

    /// <summary>The length of the whole line.</summary>
    public float EndCutImageWidth { get; set; } = 25.5f;

    /// <summary>How near the finger has to come to the other end, in the world.</summary>
    public float Distance { get; set; } = 40;

    public bool DidCut { get; private set; }

    public void Reset()
    {
        Tween.Kill("Cut");
        StopPathSound();
        _isCutting = false;
        ShowEnds(true);
        CaptureLine.IsSwitchedOn = DidCut = false;
        SetCut(null);
        CutLine.Node.IsSwitchedOn = false;
        Cutter.IsSwitchedOn = false;
        CutImage.Node.IsSwitchedOn = CutIcon.IsSwitchedOn = true;
        LayGuide(EndCutImageWidth);
        CutLine.Size = CutImage.Size with { X = 0.01f };
    }

    public void SetCut(CosmicPizzaCut? cut)
    {
        if (DidCut)
            return;
        var isOther = cut != null && cut != this;
        foreach (var arrow in Arrows)
            arrow.Color = Color.White.WithAlpha(isOther ? OthersAlpha : 1);
        CutImage.Node.IsSwitchedOn = !isOther;
        CutImage.SetAlpha(cut == this ? 1 : RestingAlpha);
    }

    /// <param name="start">the end that was pressed</param>
    public void StartCut(Node start)
    {
        if (_isCutting || DidCut)
            return;
        _startCutPosition = start.Position;
        Cuts.SelectCut(this);
        foreach (var end in StartPositions.Where(end => end != start))
        {
            _endCutPosition = end.Position;
            var way = (end.Position - start.Position).AsVector2();
            _cutDistance = way.Length();
            _cutDirection = _cutDistance <= 1e-5f ? Vector2.Zero : way / _cutDistance;
        }

        start.IsSwitchedOn = false;
        StopPathSound();
        _drawingPathSoundId = this.PlayOwnSound("CosmicPizza_Cutting_Step_Drawing_Path");
        // Whatever else touches the screen, the line is traced by the finger that has pressed its end.
        _finger = InputState.Current.Touches.FirstOrDefault(touch => touch.Phase == TouchPhase.Began).Finger;
        _isCutting = true;
    }

    /// <summary>Its ends move, as long as they are there to be pressed.</summary>
    public void Beckon()
    {
        var bounce = Tween.CreateSet("bounce");
        for (var i = 0; i < StartPositions.Count; i++)
            bounce.AddTrack(i).AddWobble(StartPositions[i]);
        bounce.Play();
    }

    public void PlayCutSound() => Managers.SoundManager.PlaySound("CosmicPizza_Pizza_Cutting");

    protected override void OnCreated() => Reset();

    protected override void OnDisabled() => StopPathSound();

    protected override void Update()
    {
        if (!_isCutting)
            return;
        if (InputState.Current.Find(_finger) is not { } finger)
        {
            Abandon();
            return;
        }

        var point = Camera.PointAt(finger.Position, _endCutPosition.Z);
        var progress = Vector2.Dot((point - _startCutPosition).AsVector2(), _cutDirection);
        var left = Vector3.Distance(point, _endCutPosition);
        LayGuide(left <= 0 ? EndCutImageWidth : Math.Clamp(progress / left * 0.25f, 0.001f, 1) * EndCutImageWidth);
        if (left <= Distance)
            Cut();
    }

    private void Abandon()
    {
        StopPathSound();
        _isCutting = false;
        LayGuide(EndCutImageWidth);
        ShowEnds(true);
        CutImage.Node.IsSwitchedOn = false;
        Cuts.SelectCut(null);
    }

    private void Cut()
    {
        StopPathSound();
        (_isCutting, DidCut) = (false, true);
        ShowEnds(false);
        CutIcon.IsSwitchedOn = CutImage.Node.IsSwitchedOn = false;
        CaptureLine.IsSwitchedOn = Cutter.IsSwitchedOn = CutLine.Node.IsSwitchedOn = true;
        Cutter.Position = StartPositions[0].Position;
        CutLine.Size = CutImage.Size with { X = 0.01f };

        var cutting = Tween.CreateSet("Cut", () =>
        {
            Cutter.IsSwitchedOn = false;
            Cuts.CompleteCut();
        });
        cutting.AddTrack(0).AddWait(0.2f, PlayCutSound);
        cutting.AddTrack(0).AddMoveTo(Cutter, StartPositions[1].Position, 0.5f, EaseType.EaseInOutCubic);
        cutting.AddTrack(0).AddWait(0.5f);
        cutting.AddTrack(1).AddWait(0.2f);
        cutting.AddTrack(1).AddStepFunction(
            value => CutLine.Size = CutImage.Size with { X = Math.Clamp(value, 0.001f, 1) * EndCutImageWidth },
            0.5f, EaseType.EaseInOutCubic);
        cutting.Play();
    }

    /// <summary>The guide grows from the end where the finger began.</summary>
    private void LayGuide(float width)
    {
        CutImage.Size = CutImage.Size with { X = width };
        var isFromSecond = _isCutting && Vector3.Distance(_startCutPosition, StartPositions[1].Position) < 0.01f;
        CutImage.Node.Position = StartPositions[isFromSecond ? 1 : 0].Position;
        CutImage.Node.LocalAngles = new(0, 0, isFromSecond ? 180 : 0);
    }

    private void ShowEnds(bool areShown)
    {
        foreach (var end in StartPositions)
            end.IsSwitchedOn = areShown;
    }

    private void StopPathSound() => Managers.SoundManager.StopSound(_drawingPathSoundId);
}
