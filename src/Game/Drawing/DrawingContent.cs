namespace Pelmora.Drawing;

/// <summary>The content that all screens around the drawing table share.</summary>
internal static class DrawingContent
{
    public const string Sounds = "audio/coloring";

    private static readonly InvType[] Kinds =
        [InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.Effect];

    public static IEnumerator<Step> Load(Component owner) => Load(owner, Kinds);

    /// <summary>Loads everything side by side, and ends when all is there.</summary>
    public static IEnumerator<Step> Load(Component owner, params InvType[] kinds)
    {
        var loading = new List<FrameTask>();
        loading.AddRange(kinds.Select(kind => owner.Run(Managers.Inventory.LoadType(kind))));
        loading.Add(owner.Run(Managers.SoundManager.LoadAudioBundle(Sounds)));
        yield return Step.AfterAll([.. loading]);
    }

    public static void Unload() => Unload(Kinds);

    public static void Unload(params InvType[] kinds)
    {
        foreach (var kind in kinds)
            Managers.Inventory.UnloadType(kind);
        Managers.SoundManager.UnloadAudioBundle(Sounds);
    }
}
