/*
 * Lets the child pick a bottle colour, then goes to the drawing table for stickers, and wears the
 * saved result when the component is next created. UpdateVisuals opens the colour dialog,
 * SetupColors holds on to it, SelectColor repaints with each choice, and OnNext closes it and
 * leaves. LayNewSheet runs after the change of location and prepares the table. Drawing id and
 * colour have separate misc keys, and Keepsake saves the colour so that it goes with the drawing.
 */
using System.Runtime.InteropServices;

namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>A water bottle in a colour of the child's, with its own drawing around it.</summary>
public sealed class RaredIveraBottle : Component
{
    // In the misc record: the drawing, and RRGGBB.
    private const string DrawingKey = "RaredIveraBottle2023";
    private const string ColorKey = "RaredIveraBottleColor2023";

    private Color _color = Color.White;
    /// <summary>
    /// Set only while a colour can be chosen; null makes SelectColor and OnNext do nothing.
    /// </summary>
    private ColorSelection_Ctrl? _colorSelection;
    private string _textureID = "";

    /// <summary>Its first and third material have the colour, the second one has the drawing.</summary>
    public required Drawable TextureRenderer { get; set; }
    public required Node NextButton { get; set; }

    private static RaredIveraLocation? Hub => Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>();

    /// <summary>The task: first a colour, then stickers.</summary>
    public void UpdateVisuals()
    {
        Node.IsSwitchedOn = true;
        Hub?.HidesWayBack = true;
        Managers.DialogManager.ShowAsync<ColorSelection_Ctrl>("ColorSelectionDialog", "Standard", loaded: SetupColors);
        Hub?.PlaySoundIfSilent("RaredIvera_Task5Color");
    }

    public void SetupColors(ColorSelection_Ctrl? dialog)
    {
        _colorSelection = dialog;
        dialog?.SetColorSet(ColorSelection_Ctrl.ColorSet.Glow, "EggColor_Swatch", 108);
    }

    public void SelectColor(Color color)
    {
        if (_colorSelection == null)
            return;
        SetColor(color);
        // Takes the old drawing off the middle, which SetColor leaves on.
        Keepsake.Paint(TextureRenderer.OwnMaterials()[1], null, color);
        NextButton.IsSwitchedOn = true;
    }

    public void OnNext()
    {
        if (_colorSelection == null || Hub is not { } hub)
            return;
        // Cleared first, so that a second tap is ignored and OnDestroyed does not remove the
        // dialog again.
        _colorSelection = null;
        NextButton.IsSwitchedOn = false;
        Managers.DialogManager.Remove("ColorSelectionDialog");
        hub.PlaySoundIfSilent("RaredIvera_Task5Sticker");
        Signal.Send(SignalType.ActivityComplete, "FreeDraw");
        var (id, color) = (_textureID, _color);
        hub.GoAndPlay(new(ActivityLauncherType.FreeDrawColoring)
        {
            ContentID = id,
            LocationChangeCallback = success => LayNewSheet(success, id, color),
            DestinationData = new(Keepsake.StickerSheet(hub, _color)) { [DestinationKey.MiscSaveTo] = DrawingKey },
        });
    }

    public void SetColor(Color color)
    {
        _color = color;
        var materials = TextureRenderer.OwnMaterials();
        materials[0].Set("_MainTex", null);
        for (var i = 0; i < 3; i++)
            materials[i].Set("_Color", color);
    }

    /// <summary>
    /// White keeps the drawing untinted, so this has to come after SetColor, which would colour the
    /// middle again.
    /// </summary>
    public void ApplyTexture(Texture texture) => Keepsake.Paint(TextureRenderer.OwnMaterials()[1], texture, Color.White);

    protected override void OnCreated()
    {
        if (!Keepsake.IsGameUp)
            return;
        Listen(SignalType.SelectPlainColor, SelectColor);
        if (Keepsake.ReadColor(ColorKey) is { } color)
            SetColor(color);
        _textureID = Keepsake.Read(DrawingKey);
        if (_textureID.Length == 0)
        {
            _textureID = ColoringSerialization.GenerateFreeDrawId();
            return;
        }

        if (Managers.ArtOrganizer.GetFreeDrawPage(_textureID) is not { } drawing)
            return;
        if (drawing.Thumb is { } thumbnail)
            ApplyTexture(thumbnail.Texture);
    }

    protected override void OnDestroyed()
    {
        if (_colorSelection != null)
            Managers.DialogManager.Remove("ColorSelectionDialog");
    }

    /// <summary>A sheet without stickers has nothing but its colour, and is not worth keeping.</summary>
    private static bool IsBlank(Texture sheet)
    {
        // Four bytes make one int, so whole pixels are compared with the first one; a single pixel
        // of another value is enough to return false. The sheet needs at least one pixel.
        var pixels = MemoryMarshal.Cast<byte, int>(sheet.GetPixels());
        return !pixels.ContainsAnyExcept(pixels[0]);
    }

    /// <summary>The drawing before stays until the new one takes its place; a child who only looks keeps it.</summary>
    private static void LayNewSheet(bool success, string id, Color color)
    {
        if (!success || Managers.LocationManager.GetCurrentLocation<IDrawingTable>() is not { } table)
            return;
        Keepsake.RememberWithDrawing(ColorKey, color);
        // No page, or one whose thumbnail is blank, leaves the table as it is. A page without a
        // thumbnail does not count as blank and gets the spare sheet.
        if (Managers.ArtOrganizer.GetFreeDrawPage(id) is not { } before || before.Thumb?.Texture is { } sheet && IsBlank(sheet))
            return;
        table.SetColoringSavePageId(id, needsLoad: false);
        // RememberWithDrawing reads this when the table is left: while it is true, leaving alone
        // does not save the new colour.
        table.IsSpareSheet = true;
    }
}
