namespace Pelmora.Drawing.Artwork;

/// <summary>Which drawings are on coloured paper. Their files have no place for that.</summary>
internal static class PaperColors
{
    private const string KeyStart = "PaperColor_";

    /// <summary>None for the usual paper.</summary>
    public static Color? Find(string drawingId) =>
        Color.TryParse(SaveUtil.Misc.DataSet.GetValue(KeyStart + drawingId), out var color) ? color : null;

    public static void Remember(string drawingId, Color? color)
    {
        if (Find(drawingId) == color)
            return;
        SaveUtil.Misc.DataSet.SetValue(KeyStart + drawingId, color?.ToHex()[..6] ?? "");
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Misc, force: true);
    }
}
