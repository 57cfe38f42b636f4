namespace Pelmora.Coloring;

/// <summary>
/// Answers the touches at the drawing table that leave no paint: those beside the page, and what is done with stickers.
/// </summary>
public sealed class TableEchoes : Component
{
    private const int LeastTwinkles = 9;
    private const float UnitsBetweenTwinkles = 30;

    public required ViewedSurface Surface { get; set; }
    public required Particles Twinkles { get; set; }

    /// <summary>For a touch on a page that nobody can paint on now.</summary>
    public void Answer(Vector2 position) =>
        Twinkle(Surface.Node.ToWorld(new(Surface.ConvertScreenPointToSurfacePoint(position), 0)), "Coloring_TouchTable");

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
        if (!Surface.IsPointInsideSurface(Surface.ConvertScreenPointToSurfacePoint(position)))
            Answer(position);
    }

    /// <summary>In the middle of a large one they would fly in its face.</summary>
    private void TwinkleAround(Sticker sticker)
    {
        var half = sticker.Node.Box!.Size / 2;
        var count = (int)(half.Length() / UnitsBetweenTwinkles) + LeastTwinkles;
        for (var i = 0; i < count; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * i / count);
            var edge = new Vector2(x, y) / MathF.Max(MathF.Abs(x), MathF.Abs(y)) * half;
            Twinkles.Node.Position = sticker.Node.ToWorld(new(edge, 0));
            Twinkles.Emit(1);
        }
    }

    private void Stick(Sticker sticker)
    {
        Managers.SoundManager.PlaySound("Coloring_Paint_Sticker");
        TwinkleAround(sticker);
    }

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
        Twinkles.Emit(LeastTwinkles);
    }
}
