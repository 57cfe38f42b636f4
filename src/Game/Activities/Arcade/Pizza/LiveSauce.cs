namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>Shows on its sprite what is being painted on a canvas that lies elsewhere.</summary>
public sealed class LiveSauce : Component
{
    public required SurfaceManager Surface { get; set; }
    public required Sprite Sprite { get; set; }

    protected override void OnEnabled() => LateUpdate();

    /// <summary>The canvas takes a new, finer texture when the window grows.</summary>
    protected override void LateUpdate()
    {
        if (Surface.IsReady && Surface.Coloring.PaintTexture is var paint && paint != Sprite.Picture?.Texture)
            Sprite.Picture = Picture.Of(paint);
    }
}
