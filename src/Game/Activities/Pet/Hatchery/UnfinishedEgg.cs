using Pelmora.Drawing;
using Pelmora.Save;

namespace Pelmora.Activities.Pet.Hatchery;

/// <summary>The egg that the child has coloured and drawn on. It waits until it has hatched, whatever comes in between.</summary>
internal static class UnfinishedEgg
{
    /// <summary>Under this name the drawing lies among the others.</summary>
    public const string Drawing = "HatcheryEgg";

    private const string ColorKey = "HatcheryEggColor";

    public static bool HasDrawing => ColoringSerialization.FindColoringSaveFile(Drawing) != null;

    /// <summary>White for a new egg.</summary>
    public static Color Color
    {
        get => SaveUtil.Misc.DataSet.GetValue(ColorKey) is { } text && Color.TryParse(text, out var color) ? color : Color.White;
        set => SaveUtil.Misc.DataSet.SetValue(ColorKey, value.ToHex());
    }

    public static void Forget()
    {
        Color = Color.White;
        SurfaceManager.DeleteColoringSave(Drawing);
    }
}
