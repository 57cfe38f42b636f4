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

    private KivTween.Set? _scaleAnim;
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

    public Image? ToolTint { get; private set; }
    public List<Image> ToolTintExtras { get; } = [];
    public ToolItem? Data => BaseData as ToolItem;

    /// <summary>The picture of the tool.</summary>
    public Node? GetToolContainerInstance => _tool;

    private static ColoringHud_Ctrl? Hud => Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud");

    private bool ShowsPicture =>
        Type is ToolType.Sticker or ToolType.Pattern or ToolType.Wand or ToolType.PatternFillBucket or ToolType.PizzaSauce;

    public static Color GetLighterShade(Color color) =>
        new(float.Lerp(color.R, 1, 0.25f), float.Lerp(color.G, 1, 0.25f), float.Lerp(color.B, 1, 0.25f));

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
        // A row uses its tiles again for other tools.
        StopListening(SignalType.SelectStamp, HandleStampSelect);
        StopListening(SignalType.DragSticker, SetSticker);
        if (tool == ToolType.Stamp)
            SetUpStamp();
        else if (tool == ToolType.Sticker)
            SetUpSticker();
        else if (tool == ToolType.Wand)
            SetUpWand();
        else if (tool is ToolType.Pattern or ToolType.PatternFillBucket or ToolType.PizzaSauce)
            SetUpPattern();
        SetColor(Hud?.SelectedColor ?? _color);
    }

    public void SetUpStamp()
    {
        SetStamp(Managers.Inventory.GetItem<StampItem>(InvType.Stamp, Hud?.SelectedStamp ?? ""));
        Listen(SignalType.SelectStamp, HandleStampSelect);
    }

    public void SetUpSticker()
    {
        SetSticker(Managers.Inventory.GetItem<StickerItem>(InvType.Sticker, Hud?.SelectedSticker ?? ""));
        Listen(SignalType.DragSticker, SetSticker);
    }

    public void SetUpWand()
    {
        if (Managers.Inventory.GetItem<EffectItem>(InvType.Effect, Hud?.SelectedEffect ?? "") is { } effect)
            SetEffect(effect);
    }

    public void SetUpPattern()
    {
        if (Managers.Inventory.GetItem<PatternItem>(InvType.Pattern, Hud?.SelectedPattern ?? "") is { } pattern)
            SetPattern(pattern);
    }

    public void SetColor(Color color)
    {
        _color = color;
        ToolTint?.Color = ShowsPicture ? Color.White : color;
        if (ShowsPicture)
            ToolTintExtras.ForEach(extra => extra.Color = Color.White);
        if (Type == ToolType.Stamp)
            _selectionImg?.Color = new(color.R * 0.8f, color.G * 0.8f, color.B * 0.8f);
        BackgroundTint?.Color = ShowsPicture || Type is ToolType.Eraser or ToolType.GlitterDot
            ? DefaultYellow
            : GetBackgroundShade(color);
    }

    public void SetPattern(PatternItem pattern)
    {
        Log.Message($"Setting Pattern: {pattern.Id}");
        if (pattern.Roller != null)
            SetImage(pattern.Roller);
    }

    /// <summary>Shows a picture in its own colours on all parts that take on a colour.</summary>
    public void SetImage(Picture picture)
    {
        foreach (var part in ToolTintExtras.Append(ToolTint).OfType<Image>())
            (part.Picture, part.Color) = (picture, Color.White);
    }

    public void SetEffect(EffectItem effect)
    {
        Log.Message($"Setting Effect: {effect.Id}");
        ToolTint?.Picture = effect.Thumb ?? ToolTint.Picture;
    }

    public void SetStamp(StampItem? stamp)
    {
        if (stamp != null)
            _selectionImg?.Picture = stamp.Stamp;
    }

    public void SetSticker(StickerItem? sticker)
    {
        if (sticker?.StickerIcon != null)
            ToolTint?.Picture = sticker.StickerIcon;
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
    public Color GetBackgroundShade(Color color)
    {
        if (0.299f * color.R + 0.587f * color.G + 0.114f * color.B > 0.25f)
            return color * color;
        return Type == ToolType.Crayon ? color : new(Lighten(color.R), Lighten(color.G), Lighten(color.B));

        static float Lighten(float part) => Math.Max(1.6f * part, 0.2f);
    }

    private void TakePicture(Node? tool)
    {
        _tool = tool;
        ToolTint = tool?.Children.FirstOrDefault()?.Find<Image>();
        _selectionImg = tool?.Children.ElementAtOrDefault(2)?.Find<Image>();
        ToolTintExtras.Clear();
        ToolTintExtras.AddRange((tool?.Children ?? []).Skip(1)
            .Where(part => part.Name.Contains("Tint", StringComparison.Ordinal))
            .Select(part => part.Find<Image>()).OfType<Image>());
    }

    public void ToggleHighlight(bool isOn)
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
