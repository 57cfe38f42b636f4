using Pelmora.Presentation.Carousels;

namespace Pelmora.Drawing.Tools.Tiles;

/// <summary>
/// A tool with its colour, or with the picture that it brings onto the page. It stands in the tool box as one of many, and on
/// the <see cref="ColoringHud_Ctrl"/> as the one in the child's hand.
/// </summary>
public sealed class Tool_Module : InfiniteScrollModule
{
    private const float SelectedScale = 1.2f;

    private static readonly Color DefaultYellow = Color.Hex("ffcc33");
    private static readonly Color SelectedFrame = new(0.25f, 0.8f, 0.5f);

    private readonly List<Image> _toolTintExtras = [];
    private KivTween.Set? _scaleAnim;
    private Image? _toolTint;
    private Image? _selectionImg;
    private Node? _tool;
    private Color _color;

    public ToolType Type { get; set; }

    /// <summary>What stands behind the tool, in a shade of its colour.</summary>
    public Image? BackgroundTint { get; set; }

    // Both around the tile.
    public Image? Frame { get; set; }
    public Image? FrameMask { get; set; }
    public Node? Highlight { get; set; }

    /// <summary>
    /// Holds the picture of the tool. The first part of a picture takes on the colour, and so do others with "Tint" in their
    /// names; the third part of a stamp shows what it prints.
    /// </summary>
    public required Node ToolContainer { get; set; }

    private static ColoringHud_Ctrl? Hud => Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud");

    private bool ShowsPicture => Type is ToolType.Sticker or ToolType.Pattern or ToolType.Wand or ToolType.PatternFillBucket or ToolType.PizzaSauce;

    public override void SetData(BaseInventoryData data)
    {
        if (data is not ToolItem tool)
        {
            Log.Error("Error: Data for this module is null");
            return;
        }

        base.SetData(data);
        Node.Name = data.Id;
        _tool?.Destroy();
        TakePicture(tool.Prefab?.Spawn(ToolContainer));
        SetUp(tool.Type);
        FrameMask?.Enabled = !tool.HideFrameMask;
    }

    /// <summary>Shows what the child has chosen for this kind of tool.</summary>
    public void SetUp(ToolType tool)
    {
        Type = tool;
        var (hud, inventory) = (Hud, Managers.Inventory);
        switch (tool)
        {
            case ToolType.Stamp:
                SetStamp(inventory.GetItem<StampItem>(InvType.Stamp, hud?.SelectedStamp ?? ""));
                Listen(SignalType.SelectStamp, HandleStampSelect);
                break;
            case ToolType.Sticker:
                SetSticker(inventory.GetItem<StickerItem>(InvType.Sticker, hud?.SelectedSticker ?? ""));
                Listen(SignalType.DragSticker, SetSticker);
                break;
            case ToolType.Wand when inventory.GetItem<EffectItem>(InvType.Effect, hud?.SelectedEffect ?? "") is { } effect:
                SetEffect(effect);
                break;
            case ToolType.Pattern or ToolType.PatternFillBucket or ToolType.PizzaSauce
                when inventory.GetItem<PatternItem>(InvType.Pattern, hud?.SelectedPattern ?? "") is { } pattern:
                SetPattern(pattern);
                break;
        }

        SetColor(hud?.SelectedColor ?? _color);
    }

    public void SetColor(Color color)
    {
        _color = color;
        _toolTint?.Color = ShowsPicture ? Color.White : color;
        if (ShowsPicture)
            _toolTintExtras.ForEach(extra => extra.Color = Color.White);
        if (Type == ToolType.Stamp)
            _selectionImg?.Color = new(color.R * 0.8f, color.G * 0.8f, color.B * 0.8f);
        BackgroundTint?.Color = ShowsPicture || Type is ToolType.Eraser or ToolType.GlitterDot ? DefaultYellow : GetBackgroundShade(color);
    }

    public void SetPattern(PatternItem pattern)
    {
        Log.Message($"Setting Pattern: {pattern.Id}");
        if (pattern.Roller == null)
            return;
        _toolTint?.Picture = pattern.Roller;
        _toolTintExtras.ForEach(extra => extra.Picture = pattern.Roller);
    }

    public void SetEffect(EffectItem effect)
    {
        Log.Message($"Setting Effect: {effect.Id}");
        _toolTint?.Picture = effect.Thumb ?? _toolTint.Picture;
    }

    public void SetStamp(StampItem? stamp)
    {
        if (stamp != null)
            _selectionImg?.Picture = stamp.Stamp;
    }

    public void SetSticker(StickerItem? sticker)
    {
        if (sticker?.StickerIcon != null)
            _toolTint?.Picture = sticker.StickerIcon;
    }

    public override void Select()
    {
        Log.Message($"Selected Tool: {Type}");
        ToggleHighlight(true);
        Signal.Send(SignalType.SelectColoringTool, Type);
        _scaleAnim?.Kill();
        _scaleAnim = Tween.CreateSet("bounce");
        var bounce = _scaleAnim.AddTrack(0);
        bounce.AddScaleTo(Node, 0.75f, 0.1f, EaseType.EaseOutQuad);
        bounce.AddScaleTo(Node, SelectedScale, 0.4f, EaseType.EaseOutBounce);
        _scaleAnim.Play();
        IsSelected = true;
    }

    public override void Unselect()
    {
        ToggleHighlight(false);
        _scaleAnim?.Kill();
        _scaleAnim = Tween.ScaleTo(Node, 1, 0.3f, EaseType.EaseOutBack);
    }

    public override void MarkSelected()
    {
        ToggleHighlight(true);
        _scaleAnim?.Kill();
        Node.LocalScale = new(SelectedScale);
    }

    public override void Reset()
    {
        base.Reset();
        ToggleHighlight(false);
        Node.LocalScale = Vector3.One;
        SetColor(_color);
    }

    protected override void Initialize()
    {
        // The picture of the tool in the child's hand comes with the template.
        TakePicture(ToolContainer.Children.FirstOrDefault());
        Reset();
        SetColor(Hud?.SelectedColor ?? Color.White);
        Listen(SignalType.SelectColor, HandleColorSelect);
    }

    /// <summary>A darker version of a light colour, and a lighter one of a dark colour.</summary>
    private Color GetBackgroundShade(Color color)
    {
        if (0.299f * color.R + 0.587f * color.G + 0.114f * color.B > 0.25f)
            return color * color;
        return Type == ToolType.Crayon ? color : new(Lighten(color.R), Lighten(color.G), Lighten(color.B));

        static float Lighten(float part) => Math.Max(1.6f * part, 0.2f);
    }

    private void TakePicture(Node? tool)
    {
        _tool = tool;
        _toolTint = tool?.Children.FirstOrDefault()?.Find<Image>();
        _selectionImg = tool?.Children.ElementAtOrDefault(2)?.Find<Image>();
        _toolTintExtras.Clear();
        _toolTintExtras.AddRange((tool?.Children ?? []).Skip(1)
            .Where(part => part.Name.Contains("Tint", StringComparison.Ordinal))
            .Select(part => part.Find<Image>()).OfType<Image>());
    }

    private void ToggleHighlight(bool isOn)
    {
        Highlight?.IsSwitchedOn = isOn;
        Frame?.Color = isOn ? SelectedFrame : Color.White;
        FrameMask?.Color = isOn ? SelectedFrame : Color.White;
    }

    /// <summary>Shows with the next reset; the tool in the child's hand is coloured by the hud.</summary>
    private void HandleColorSelect(SwatchData color) => _color = color.ToColor();

    private void HandleStampSelect(StampItem stamp)
    {
        Log.Message($"Stamp Tool Selected: {stamp.Id}");
        SetStamp(stamp);
    }
}
