/*
 * LayOut shuffles the pieces, gives each its tray place and starts it from the puzzle's position.
 * A drag then runs from OnDragStart through OnDragUpdate to OnDragEnd, which either places the
 * piece in its slot or sends it back to the tray. The field _dragPiece holds the one piece in hand
 * and is null between drags, while _onboardingDragTarget is set from the moment a hint is due
 * until a piece is placed.
 */
namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>The way of a piece from the board to its tray and back, and the hand that shows it.</summary>
public sealed partial class PuzzleLocation
{
    private enum PuzzleOnboardingStep { DragDrop }

    private const float SecondsBeforeHint = 10;
    private const float TiltDegreesPerPixel = -0.3f;

    private PuzzlePiece? _dragPiece;
    private PuzzlePiece? _onboardingDragTarget;

    public required Camera EnvCamera { get; set; }
    public required Node PiecesDroppedLeft { get; set; }
    public required Node PiecesDroppedTop { get; set; }
    public required Node PiecesDroppedBottom { get; set; }
    public required Node PiecesDroppedRight { get; set; }
    public Vector2 PuzzlePieceDroppedSpacing { get; set; } = new(2, 2);
    public float PuzzlePieceDragScale { get; set; } = 0.75f;
    public float PuzzlePieceDropScale { get; set; } = 0.5f;
    public float PuzzlePieceDroppedAnimateTime { get; set; } = 0.5f;
    public EaseType PuzzlePieceDroppedAnimateEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>Where a piece has found its place.</summary>
    public Template? DropPieceFX { get; set; }

    public void OnDragStart(Vector2 position)
    {
        // One piece at a time: a second touch is ignored during a drag, and so are pieces that do
        // not lie loose.
        if (_dragPiece != null || FindLoosePiece(position) is not { } touched)
            return;
        _dragPiece = touched;
        Managers.InputManager.Hold();
        touched.OnDragged();
        Managers.OnboardingManager.Stop();
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_dragPiece != null)
            EnvCamera.Carry(_dragPiece.Node, position, delta, tiltDegreesPerPixel: TiltDegreesPerPixel);
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_dragPiece is not { } piece)
            return;
        // Cleared first, so a second end of the same drag, which may also come through Drop,
        // returns early.
        _dragPiece = null;
        // Takes back the tilt that carrying gave it.
        piece.Node.Rotation = Quaternion.Identity;
        // Looks through all slots under the finger, as they may overlap: piece 3 over slots 2 and
        // 3 still finds its own.
        if (EnvCamera.CheckRay2DAll<PuzzleSlot>(position).Find(slot => slot.Index == piece.Index) is { } own)
            Place(piece, own);
        else
            piece.OnDropped(animate: true);
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    private PuzzlePiece? FindLoosePiece(Vector2 position) =>
        EnvCamera.CheckRay2DAll<PuzzlePiece>(position).Find(piece => piece.State == PuzzlePieceState.Dropped);

    /// <summary>A piece that is only tapped hops up, so that a child sees that it can be taken.</summary>
    private void OnTap(Vector2 position)
    {
        if (_dragPiece != null || FindLoosePiece(position) is not { } piece)
            return;
        piece.OnDragged();
        piece.OnDropped(animate: true);
    }

    private void Place(PuzzlePiece piece, PuzzleSlot slot)
    {
        // The slot must be the parent before the local position is zeroed, or the piece would not
        // land on it.
        piece.Node.SetParent(slot.Node);
        piece.OnPlaced();
        piece.Node.LocalPosition = Vector3.Zero;
        // A filled slot no longer answers to the rays of later drops.
        slot.ColliderRef.Enabled = false;
        SpawnEffect(DropPieceFX, slot.Node.Position);
        OnCorrectPiece();
        // Any placed piece completes the hint, not just the one it would have shown.
        if (_onboardingDragTarget == null)
            return;
        Hints.Complete(PuzzleOnboardingStep.DragDrop);
        _onboardingDragTarget = null;
    }

    /// <summary>Sends the pieces to the trays, and gives them in the order in which they lie there.</summary>
    private List<PuzzlePiece> LayOut(PuzzleGroup puzzle)
    {
        // Shuffles a copy, so the puzzle keeps the order from which its pieces and slots got their
        // indexes.
        List<PuzzlePiece> pieces = [.. puzzle.Pieces];
        _chance.Shuffle(pieces);
        var trays = new PuzzleTrays(
            PiecesDroppedLeft.Position, PiecesDroppedTop.Position, PiecesDroppedBottom.Position, PiecesDroppedRight.Position,
            PuzzlePieceDroppedSpacing);
        foreach (var (piece, place) in pieces.Zip(trays.Places(pieces.Count)))
        {
            piece.Node.SetParent(null);
            (piece.DroppedPos, piece.Node.Position) = (place, puzzle.Node.Position);
            piece.Setup(this);
        }

        return pieces;
    }

    private void ShowOnboardingStep(PuzzleOnboardingStep step, PuzzlePiece target)
    {
        if (!Hints.IsDue(step))
            return;
        _onboardingDragTarget = target;
        // Waits for the flight to the tray as well: 0.5 + 10 = 10.5 seconds by default.
        Hints.Start(step, PuzzlePieceDroppedAnimateTime + SecondsBeforeHint, ShowDragHint);
    }

    private void ShowDragHint()
    {
        // A piece placed in the meantime has cleared the target, and then there is nothing to
        // show.
        if (_onboardingDragTarget is not { } piece)
            return;
        Managers.SoundManager.PlaySound("Puzzles_Drag");
        var drag = new OnboardingGesturePrompt(OnboardingGesture.DRAG,
            [piece.DroppedPos, piece.Slot.Node.Position], Time: 1.5f, Delay: 0.5f);
        Managers.OnboardingManager.Play(EnvCamera, drag);
    }
}
