namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>What the things in the room have in common that carry something the child has made.</summary>
internal static class Keepsake
{
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] private const string StickerTool = "6";

    /// <summary>A scene that comes up by itself shows what it holds.</summary>
    public static bool IsGameUp => Managers.SaveManager is { SaveFile: not null };

    /// <summary>Empty when there is none yet.</summary>
    public static string Read(string key) => SaveUtil.Misc.DataSet.GetValue(key) ?? "";

    public static Color? ReadColor(string key) => Read(key) is { Length: 6 } text && Color.TryParse(text, out var color) ? color : null;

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

    /// <summary>Toys wear pictures in a square, which shows the middle of a wide one.</summary>
    public static void Paint(Material material, Texture? texture, Color color)
    {
        material.Set("_MainTex", texture);
        material.Set("_Color", color);
        if (texture == null)
            return;
        var share = new Vector2(MathF.Min((float)texture.Height / texture.Width, 1), MathF.Min((float)texture.Width / texture.Height, 1));
        material.SetTiling("_MainTex", share);
        material.SetOffset("_MainTex", (Vector2.One - share) / 2);
    }
}
