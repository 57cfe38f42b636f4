/*
 * Lets a finger carry a loose tile to the asked slot, or tap the right one and have it fly there.
 * Both ways start with FindFreeTile, which gives nothing while a tile is in the hand or no slot is
 * asking. A match ends in OnDropCorrectLetter, and a drag that ends elsewhere goes through
 * OnDroppedPickLetter, which sends the tile back to its ghost card. _dragLetter holds the tile
 * between start and end, and _waysHome the flights that a new grab must stop.
 */
namespace Pelmora.Activities.Learning.Letters;

// A tile in the hand. The right one also finds its slot when it is only tapped.
public sealed partial class LettersLocation : IDragListener
{
    private const float FlightSeconds = 0.5f;

    private readonly Dictionary<LettersObject, KivTween.Set> _waysHome = [];
    private LettersObject? _dragLetter;

    public float DragLetterScale { get; set; } = 0.22f;
    public int DragPickLetterSortOrder { get; set; } = 105;

    /// <summary>For the way home of a tile that did not fit.</summary>
    public float DropLetterAnimateTime { get; set; } = 0.5f;
    public EaseType DropLetterAnimateEase { get; set; } = EaseType.EaseOutBack;

    public void OnDragStart(Vector2 position)
    {
        if (FindFreeTile(position) is not { } tile)
            return;
        _dragLetter = tile;
        Managers.InputManager.Hold();
        PickUp(tile);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (_dragLetter is not { Node: var tile })
            return;
        EnvCamera.Carry(tile, position, delta);
        // Carry follows the finger; the depth is then pinned to that of the slots' group.
        tile.Position = tile.Position with { Z = DropLettersGrp.Position.Z };
    }

    public void OnDragEnd(Vector2 position)
    {
        if (_dragLetter is not { } tile)
            return;
        // Cleared before either outcome, since GetCurrentLetterAnswer and FindFreeTile give
        // nothing while a tile is held.
        _dragLetter = null;
        tile.Node.LocalRotation = Quaternion.Identity;
        var slot = CheckRay2D<LettersDropSlot>(position);
        if (slot?.Letter == tile.Letter)
        {
            OnDropCorrectLetter(tile, slot);
            return;
        }

        // A miss beside the slot is no mistake: the tile goes home without the oops.
        if (slot != null)
            OnDropIncorrectLetter(slot);
        OnDroppedPickLetter(tile);
        DelayWigglePickLetterAnswer();
    }

    protected override void Drop(Vector2 position) => OnDragEnd(position);

    private T? CheckRay2D<T>(Vector2 position) where T : class => EnvCamera.CheckRay2DAll<T>(position).FirstOrDefault();

    private LettersObject? FindFreeTile(Vector2 position) =>
        _dragLetter == null && AskedSlot != null ? CheckRay2D<LettersObject>(position) : null;

    private void OnTap(Vector2 position)
    {
        if (FindFreeTile(position) is not { } tile || AskedSlot is not { } slot)
            return;
        if (tile.Letter == slot.Letter)
            OnTapCorrectLetter(tile, slot);
        else
            Managers.SoundManager.PlaySound("Letters_Spell_Incorrect");
    }

    private void OnTapCorrectLetter(LettersObject tile, LettersDropSlot slot)
    {
        // Asking ends before the flight, so no other tile can be taken in the half second until
        // this one lands.
        EndAsking();
        PickUp(tile);
        tile.Node.LocalRotation = Quaternion.Identity;
        Animate("AnimateLetter", set =>
        {
            set.AddTrack(0).AddMoveTo(tile.Node, slot.Node.Position, FlightSeconds, EaseType.EaseInQuad);
            set.AddTrack(1).AddScaleTo(tile.Node, DropLetterScale, FlightSeconds, EaseType.EaseInQuad);
        }, () => OnDropCorrectLetter(tile, slot));
    }

    private void PickUp(LettersObject tile)
    {
        // Quick hands catch a tile before it is home.
        if (_waysHome.Remove(tile, out var wayHome))
            wayHome.Kill();
        tile.Node.LocalScale = new(DragLetterScale);
        tile.Card.Order = DragPickLetterSortOrder;
        tile.OnDragged();
        _wigglePickLetterAnswer?.Stop();
        Managers.SoundManager.PlaySound("Letters_Spell_Pickup");
        Managers.OnboardingManager.Stop();
    }

    private void OnDroppedPickLetter(LettersObject tile)
    {
        tile.OnDropped();
        // Without a ghost card there is no home to fly to, and the tile stays where it was let go.
        if (tile.GhostCard is not { Node: var home })
            return;
        // Kept so that PickUp can kill the flight; a flight that ends by itself takes its own
        // entry out.
        _waysHome[tile] = Animate("AnimatePickLetter", set =>
        {
            set.AddTrack(0).AddMoveTo(tile.Node, home.Position, DropLetterAnimateTime, DropLetterAnimateEase, () => home.IsSwitchedOn = false);
            set.AddTrack(1).AddScaleTo(tile.Node, PickLetterScale, DropLetterAnimateTime, DropLetterAnimateEase);
            set.AddTrack(2).AddTiltTowards(tile.Node, home.LocalAngles.Z, DropLetterAnimateTime, DropLetterAnimateEase);
        }, () => _waysHome.Remove(tile));
    }
}
