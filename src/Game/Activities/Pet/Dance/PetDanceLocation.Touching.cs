/*
 * Casts a ray at the touched place and passes taps, presses and drags on to what it meets. Toys
 * are looked for on the layer EnvObject, speakers on DragIntercept. A drag stays with what it met
 * in OnDragStart until OnDragEnd, even when the finger leaves it, while a tap or a press looks
 * anew. ListenToFingers, which Initialize calls, connects all this to the input.
 */
namespace Pelmora.Activities.Pet.Dance;

// Hands each touch to the thing on stage that it meets.
public sealed partial class PetDanceLocation : IDragListener
{
    private const float RayUnits = 50;

    private DanceTouchable? _pressedTouchable;
    private DanceTouchable? _draggedTouchable;
    private DanceInstrument? _draggedInstrument;

    public void OnDragStart(Vector2 position)
    {
        _draggedTouchable = TouchableAt(position);
        _draggedTouchable?.OnDragStart(position);
        // The part that was hit may lie below the speaker, hence the search upwards. A speaker
        // without an instrument gives null, and there is nothing to carry.
        _draggedInstrument = NodeAt(position, "DragIntercept")?.FindInParents<DanceSpeaker>()?.InstrumentInstance;
        if (_draggedTouchable != null || _draggedInstrument != null)
            Managers.InputManager.Hold();
        if (_draggedInstrument == null)
            return;
        _draggedInstrument.OnDragStart(position);
        // Lifting an instrument counts as knowing how to remove one, wherever it is then dropped.
        FinishOnboardingStep(PetDanceOnboardingStep.RemoveInstrument);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        _draggedTouchable?.OnDragUpdate(position);
        _draggedInstrument?.OnDragUpdate(position);
    }

    public void OnDragEnd(Vector2 position)
    {
        _draggedTouchable?.OnDragEnd(position);
        _draggedInstrument?.OnDragEnd(position);
        (_draggedTouchable, _draggedInstrument) = (null, null);
    }

    /// <summary>Sets an instrument up on the speaker at a place of the screen; false when there is none.</summary>
    public bool HandleDropInstrument(InstrumentItem item, Vector2 position)
    {
        if (NodeAt(position, "DragIntercept")?.Find<DanceSpeaker>() is not { } speaker)
            return false;
        AddInstrument(speaker, item);
        return true;
    }

    private void ListenToFingers()
    {
        var input = Managers.InputManager;
        Listen(input.Taps, OnTap);
        Listen(input.Drags, this);
        Listen(input.Downs, OnDown);
        Listen(input.Ups, OnUp);
    }

    private void OnTap(Vector2 position) => TouchableAt(position)?.OnTap(position);

    private void OnDown(Vector2 position)
    {
        _pressedTouchable = TouchableAt(position);
        _pressedTouchable?.OnDown(position);
    }

    private void OnUp(Vector2 position)
    {
        // A finger that slips off a machine's edge without dragging would leave it running.
        (TouchableAt(position) ?? _pressedTouchable)?.OnUp(position);
        _pressedTouchable = null;
    }

    private DanceTouchable? TouchableAt(Vector2 position) => NodeAt(position, "EnvObject")?.FindInParents<DanceTouchable>();

    /// <summary>
    /// The shift makes a mask with one bit, so that colliders on other layers are passed over:
    /// layer 3 gives 8. A ray that meets nothing within RayUnits gives null.
    /// </summary>
    private Node? NodeAt(Vector2 position, string layer) =>
        PhysicsWorld.Current.Ray(Cam.ScreenRay(position), RayUnits, 1 << Layers.Number(layer))?.Collider.Node;
}
