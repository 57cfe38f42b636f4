namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>A laptop that shows the word which the child has spelled and sprayed.</summary>
public sealed class RaredIveraLaptop : Component
{
    /// <summary>In the misc record: the page with the word.</summary>
    private const string PageKey = "RaredIveraLaptop2023";

    private string _textureID = "";

    /// <summary>Hidden until there is a word.</summary>
    public required Sprite TextureRenderer { get; set; }

    /// <summary>How far a colour is from another one, in its strongest part.</summary>
    public static float ComputeAlphaFromColorFilter(Color color, Color filter) =>
        MathF.Max(MathF.Abs(color.R - filter.R), MathF.Max(MathF.Abs(color.G - filter.G), MathF.Abs(color.B - filter.B)));

    /// <summary>Shows the word without its white paper.</summary>
    public void UpdateArt()
    {
        _textureID = Keepsake.Read(PageKey);
        if (_textureID.Length == 0 || Managers.ArtOrganizer.GetSpellAndSprayPage(_textureID)?.Thumb is not { } thumbnail)
            return;
        var pixels = thumbnail.Texture.GetPixels();
        for (var i = 0; i < pixels.Length; i += 4)
            pixels[i + 3] =
                (byte)MathF.Round(ComputeAlphaFromColorFilter(Color.FromBytes(pixels.AsSpan(i, 4)), Color.White) * 255);
        ApplyTexture(new()
        {
            Texture = Texture.FromPixels(thumbnail.Texture.Width, thumbnail.Texture.Height, pixels),
            Uv = thumbnail.Uv,
            Size = thumbnail.Size,
            PixelsPerUnit = thumbnail.PixelsPerUnit,
        });
    }

    /// <summary>The task: to spell and spray a word.</summary>
    public void UpdateVisuals()
    {
        if (Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>() is not { } hub)
            return;
        hub.GoAndPlay(new(ActivityLauncherType.Spell)
        {
            ContentID = _textureID,
            DestinationData =
            {
                [DestinationKey.MiscSaveTo] = PageKey,
                [DestinationKey.TargetWord] = "fun",
                [DestinationKey.TargetWordPack] = "3",
                [DestinationKey.BackOverride] = hub.Name,
            },
        });
    }

    public void ApplyTexture(Picture picture)
    {
        TextureRenderer.Picture = picture;
        TextureRenderer.Node.IsSwitchedOn = true;
    }

    protected override void OnCreated()
    {
        TextureRenderer.Node.IsSwitchedOn = false;
        if (Keepsake.IsGameUp)
            UpdateArt();
    }
}
