/*
 * Fills a scrolling row with the egg colours when the dialog is initialised, then hands each
 * swatch signalled as picked to the current location as its base colour.
 */
namespace Pelmora.Drawing.Tools;

/// <summary>A row of colours for the egg in the hatchery. Nobody else hears of a pick.</summary>
public sealed class ColorPickerDialog : DialogController
{
    private const float SlideWay = 300;

    /// <summary>Comes up from below.</summary>
    public required Node Container { get; set; }
    public required InfiniteScroll ColorsScroll { get; set; }

    protected override void OnInitialize()
    {
        // Lowered by the same distance that entering and leaving slide it, so all three must go on
        // sharing SlideWay.
        Container.Box?.Place -= new Vector2(0, SlideWay);
        var colors = ColorsDrawer.Find(Managers.DataHub.GetData<ColorsData>()?.EggColors);
        ColorsScroll.HorzSpacing = 108;
        ColorsScroll.SetItems(colors, this, InvType.Egg, "EggColor_Swatch", colors.FirstOrDefault());
        ColorsScroll.SetSelected(colors.FirstOrDefault());
        Listen(SignalType.SelectStampColor, PickColor);
    }

    protected override void OnEnter() => SlideUp(Container, SlideWay, 0.5f, Entered);
    protected override void OnExit() => SlideDown(Container, SlideWay, 0.25f, Exited);

    /// <summary>
    /// When the lookup gives no location that takes a base colour, the pick is dropped silently.
    /// </summary>
    private static void PickColor(SwatchData color) =>
        Managers.LocationManager.GetCurrentLocation<IBaseColorTaker>()?.SetBaseColor(color.ToColor());
}
