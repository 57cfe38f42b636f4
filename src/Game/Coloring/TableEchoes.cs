namespace Pelmora.Coloring;

/// <summary>
/// Answers the touches at the drawing table that leave no paint: those beside the page, and what is done with stickers.
/// </summary>
public sealed class TableEchoes : Component
{
    public required ViewedSurface Surface { get; set; }
    public required Particles Twinkles { get; set; }

    protected override void OnEnabled()
    {
        Listen(Managers.InputManager.Downs, TouchTable);
        Listen(SignalType.PlacedSticker, Stick);
        Listen(SignalType.TransformStickerStart, Lift);
        Listen(SignalType.TransformStickerEnd, PutDown);
        Listen(SignalType.RemovedSticker, ThrowAway);
    }

    private void TouchTable(Vector2 position)
    {
        // The curtain closes over a table whose sounds are gone.
        if (!Surface.IsReady)
            return;
        var point = Surface.ConvertScreenPointToSurfacePoint(position);
        if (!Surface.IsPointInsideSurface(point))
            Twinkle(Surface.Node.ToWorld(new(point, 0)), "Coloring_TouchTable");
    }

    private void Stick(Sticker sticker) => Twinkle(sticker.Node.Position, "Coloring_Paint_Sticker");
    private void Lift(Sticker sticker) => Managers.SoundManager.PlaySound("General_ObjectPickUp");
    private void PutDown(Sticker sticker) => Managers.SoundManager.PlaySound("General_ObjectDrop");
    private void ThrowAway(Sticker sticker) => Twinkle(sticker.Node.Position);

    private void Twinkle(Vector3 place, SoundId sound)
    {
        Twinkle(place);
        Managers.SoundManager.PlaySound(sound);
    }

    private void Twinkle(Vector3 place)
    {
        Twinkles.Node.Position = place;
        Twinkles.Emit(9);
    }
}
