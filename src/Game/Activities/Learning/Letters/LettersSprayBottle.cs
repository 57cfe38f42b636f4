/*
 * Shows one paint colour as a can to click on, and animates it when it is chosen or put back. A
 * click only raises OnSelect: the listener has to call Select on this can and Deselect on the one
 * chosen before, as a can knows nothing of the others. Both calls lead to AnimateSelected.
 */
namespace Pelmora.Activities.Learning.Letters;

public delegate void LettersSprayBottleSelectDelegate(LettersSprayBottle bottle);

/// <summary>A can of one colour. The chosen one rises, leans over and loses its cap.</summary>
public sealed class LettersSprayBottle : Component
{
    private Vector3 _bottleStartPos;
    private Vector3 _capStartPos;

    public float BottleAnimateYAmount { get; set; } = 40;
    public float BottleAnimateRotateAmount { get; set; } = 10;
    public float BottleAnimateTime { get; set; } = 0.5f;
    public EaseType BottleAnimateEase { get; set; } = EaseType.EaseInOutBack;
    public float CapAnimateYAmount { get; set; } = 75;
    public float CapAnimateRotateAmount { get; set; } = 30;
    public float CapAnimateTime { get; set; } = 1;
    public EaseType CapAnimateEase { get; set; } = EaseType.EaseInOutBack;

    public required Node BottleGrp { get; set; }
    public required Image CapFill { get; set; }

    /// <summary>Below the fill, so that it moves with it.</summary>
    public required Image CapShading { get; set; }

    /// <summary>What takes on the colour, and a picture for each of them.</summary>
    public required IReadOnlyList<Image> Fills { get; set; }
    [OneForEach(nameof(Fills))] public required IReadOnlyList<Picture> DefaultFills { get; set; }
    [OneForEach(nameof(Fills))] public required IReadOnlyList<Picture> RainbowFills { get; set; }

    public event LettersSprayBottleSelectDelegate? OnSelect;

    public Color SprayColor { get; private set; }
    public bool IsRainbow { get; private set; }
    public bool IsSelected { get; private set; }

    public void SetColor(Color color, bool isRainbow)
    {
        (SprayColor, IsRainbow) = (color, isRainbow);
        // Pairs fills and pictures by their position and ends with the shorter list, so a fill
        // without a picture would keep its old look.
        foreach (var (fill, picture) in Fills.Zip(isRainbow ? RainbowFills : DefaultFills))
            (fill.Color, fill.Picture) = (color, picture);
    }

    public void OnClick()
    {
        // A can that is already chosen ignores clicks, so its sound and movement do not start
        // over.
        if (!IsSelected)
            OnSelect?.Invoke(this);
    }

    public void Select()
    {
        AnimateSelected(true);
        Managers.SoundManager.PlaySound("Letters_Spray_CanSelect");
    }

    public void Deselect() => AnimateSelected(false);

    /// <summary>
    /// Taken before any movement. All targets are counted from these places, so a can that is
    /// interrupted halfway still finds its way back.
    /// </summary>
    protected override void OnCreated() =>
        (_bottleStartPos, _capStartPos) = (BottleGrp.LocalPosition, CapFill.Node.LocalPosition);

    private void AnimateSelected(bool isSelected)
    {
        // Changes at once and not when the movement ends, so a second click during the rise is
        // already ignored.
        IsSelected = isSelected;
        // Without this, a quick change would leave two sets moving the same nodes.
        StopAnimatingBottle();
        // Zero for both sends the same tracks back to rest. A chosen can leans to either side by
        // chance; with the default amounts it rises by 40 and tilts by 10 or -10.
        var (up, side) = isSelected ? (Vector3.UnitY, MathUtils.RandomChance(50) ? -1 : 1) : (Vector3.Zero, 0);
        var set = Tween.CreateSet("AnimateBottle");
        set.AddTrack(0)
            .AddLocalMoveTo(BottleGrp, _bottleStartPos + up * BottleAnimateYAmount, BottleAnimateTime, BottleAnimateEase);
        set.AddTrack(1).AddTiltTowards(BottleGrp, side * BottleAnimateRotateAmount, BottleAnimateTime, BottleAnimateEase);
        set.AddTrack(2).AddLocalMoveTo(CapFill.Node, _capStartPos + up * CapAnimateYAmount, CapAnimateTime, CapAnimateEase);
        set.AddTrack(3).AddTiltTowards(CapFill.Node, side * CapAnimateRotateAmount, CapAnimateTime, CapAnimateEase);
        set.AddTrack(4).AddUIFadeTo([CapFill, CapShading], isSelected ? 0 : 1, CapAnimateTime, CapAnimateEase);
        set.Play();
    }

    private void StopAnimatingBottle() => Tween.KillAll();
}
