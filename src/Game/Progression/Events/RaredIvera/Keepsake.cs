namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>What the things in the room have in common that carry something the child has made.</summary>
internal static class Keepsake
{
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] private const string StickerTool = "6";

    /// <summary>A scene that comes up by itself shows what it holds.</summary>
    public static bool IsGameUp => Managers.SaveManager is { SaveFile: not null };

    /// <summary>Empty when there is none yet.</summary>
    public static string Read(string key) => SaveUtil.Misc.DataSet.GetValue(key) ?? "";

    public static Color? ReadColor(string key) =>
        Read(key) is { Length: 6 } text && Color.TryParse(text, out var color) ? color : null;

    /// <summary>As RRGGBB.</summary>
    public static string Write(Color color) => color.ToHex()[..6];

    /// <summary>What the drawing table is told: only stickers, on a sheet of this colour, and then back to the room.</summary>
    public static Dictionary<DestinationKey, string?> StickerSheet(RaredIveraLocation hub, Color color) => new()
    {
        [DestinationKey.Tools] = StickerTool,
        [DestinationKey.DefaultTool] = "Sticker",
        [DestinationKey.BackgroundColor] = Write(color),
        [DestinationKey.ClearBackground] = "true",
        [DestinationKey.BackOverride] = hub.Name,
    };

    /// <summary>
    /// Remembers the colour of a sheet as soon as the drawing on it is kept. Until then the thing has the drawing from before,
    /// and so it keeps the colour that goes with it. Called when the drawing table has come up.
    /// </summary>
    public static void RememberWithDrawing(string key, Color color)
    {
        if (Managers.LocationManager.CurrentLocation is not { } location || location is not IDrawingTable table)
            return;
        var isKept = false;
        location.Listen(SignalType.UndoItemAdded, Keep);
        location.Listen(SignalType.LocationLeaving, _ =>
        {
            if (!table.IsSpareSheet)
                Keep();
        });
        // The first one has no drawing from before to go with.
        if (Read(key).Length == 0)
            Keep();

        void Keep()
        {
            if (!isKept)
                RaredIveraLocation.Remember(key, Write(color));
            isKept = true;
        }
    }

    /// <summary>Toys wear pictures in a square, which shows the middle of a wide one.</summary>
    public static void Paint(Material material, Texture? texture, Color color)
    {
        material.Set("_MainTex", texture);
        material.Set("_Color", color);
        if (texture == null)
            return;
        var share =
            new Vector2(MathF.Min((float)texture.Height / texture.Width, 1), MathF.Min((float)texture.Width / texture.Height, 1));
        material.SetTiling("_MainTex", share);
        material.SetOffset("_MainTex", (Vector2.One - share) / 2);
    }
}
