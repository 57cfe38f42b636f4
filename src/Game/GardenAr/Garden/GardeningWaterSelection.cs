/*
 * Runs one round of pouring coloured water, from Open to Close, after a single Initialize. A
 * colour signal reaches SelectColor, which tints the tank and the particles and, once allowed,
 * lowers the spout. While the spout is held over the plant, it calls UseWater in each frame. That
 * lengthens the bar piece by piece and adds to a tally per colour, and when the level passes 1 the
 * ranked colours go out through the callback. The tally, the level and the current piece belong
 * together, so Open starts all three afresh.
 */
namespace Pelmora.GardenAr.Garden;

/// <summary>
/// The last step of planting: water in the child's colours. The three of which most was poured become the colours of the flowers.
/// </summary>
public sealed class GardeningWaterSelection : Component
{
    private const int ColorCount = 3;
    /// <summary>
    /// A share of the whole bar per second: one colour alone takes about 1 / 0.2 = 5 seconds.
    /// </summary>
    private const float FillPerSecond = 0.2f;
    /// <summary>
    /// In the units of FillMax. Half of it lies on each side of the border between two colours.
    /// </summary>
    private const float BlendWidth = 10;
    private const float SecondsBeforePouringHint = 8;

    /// <summary>On one of the drops, and not between two.</summary>
    private static readonly Vector3 Swatches = new(-225, -550, 0);

    private readonly List<GradientEffect> _gradients = [];
    // In the order in which they were first poured.
    private readonly List<(Color Color, float Amount)> _waterColors = [];
    /// <summary>
    /// Made on first use through Hints. Tearing down reads the field itself, so that nothing is
    /// created just to be cancelled.
    /// </summary>
    private GardenHints? _hints;
    private Node? _currentGradientRectTransform;
    private ColorSelection_Ctrl? _colorSelection;
    private KivTween.Set? _sliding;
    private KivTween.Set? _fade;
    private IReadOnlyList<Color> _defaultWaterColors = [];
    private Color _selectedColor = new(1, 0, 0);
    /// <summary>
    /// The colour last poured, not last chosen. Trying several colours without pouring therefore
    /// adds no pieces to the bar.
    /// </summary>
    private Color _previousFillColor = Color.Clear;
    private float _waterPercent;
    /// <summary>
    /// True only between the offer of colours and the first choice after it, so the spout comes
    /// down once in each round.
    /// </summary>
    private bool _canMoveSpoutDown;

    public required Camera Camera { get; set; }

    /// <summary>The water in the tank.</summary>
    public required Image Water { get; set; }
    public required Particles WaterParticles { get; set; }
    public required GardeningWaterSpout WaterSpout { get; set; }

    /// <summary>The piece of the bar from which all others are copied.</summary>
    public required Template FillGradient { get; set; }

    /// <summary>The pieces lie in it.</summary>
    public required Node FillBar { get; set; }
    public required Node WaterContainer { get; set; }
    public required Node BackgroundShelves { get; set; }
    public required Node SpoutTransform { get; set; }
    public required Node BubbleTransform { get; set; }
    public required Node FillIcon { get; set; }
    public required Node CheckmarkIcon { get; set; }

    /// <summary>Shows while the tank changes its colour.</summary>
    public required Node FillEffect { get; set; }

    /// <summary>The width of the full bar.</summary>
    public float FillMax { get; set; } = 277;

    /// <summary>Gets three colours, the most poured one first.</summary>
    public Action<IReadOnlyList<Color>>? OnColorSelectedCallback { get; set; }

    /// <summary>All that is needed has been poured.</summary>
    public bool IsFull => _waterPercent > 1;

    private GardenHints Hints => _hints ??= new(this, () => Camera);

    /// <summary>Once, before anything else.</summary>
    public void Initialize()
    {
        // Kept before SelectColor replaces them, so that Close can put them back. A second call
        // would also attach the two handlers below twice.
        _defaultWaterColors = WaterParticles.Colors;
        Listen(SignalType.SelectPlainColor, SelectColor);
        WaterSpout.OnStartWatering += CancelTutorial;
        WaterSpout.OnStopWatering += HelpToPour;
    }

    public void Open()
    {
        ClearGradients();
        // An empty tally is also how UseWater knows that it is pouring into the first piece.
        _waterColors.Clear();
        (_waterPercent, _canMoveSpoutDown) = (0, false);
        Node.IsSwitchedOn = WaterSpout.Node.IsSwitchedOn = FillIcon.IsSwitchedOn = true;
        CheckmarkIcon.IsSwitchedOn = FillEffect.IsSwitchedOn = false;
        WaterSpout.OnWateringCallback = UseWater;
        Managers.DialogManager.ShowAsync<ColorSelection_Ctrl>("ColorSelectionDialog", "Standard", loaded: SetupColors);
        // Its colour is provisional: the child may still choose another, and the first frame of
        // pouring dyes it again.
        _currentGradientRectTransform = AddPiece(_selectedColor, _selectedColor, 0, 0);

        WaterContainer.LocalPosition = new(2500, 0, 0);
        BackgroundShelves.LocalPosition = new(-25, 0, 0);
        SpoutTransform.UseBox().Place = new(0, 700);
        BubbleTransform.LocalScale = Vector3.Zero;
        var drop = Slide("water_selection_drop");
        drop.AddTrack(0).AddWait(0.5f);
        drop.AddTrack(0).AddLocalMoveTo(WaterContainer, Vector3.Zero, 0.5f, EaseType.EaseOutCubic);
        drop.AddTrack(1).AddWait(0.5f, () => this.PlayOwnSound("Gardening_Shelf_Whoosh"));
        drop.AddTrack(1).AddLocalMoveTo(BackgroundShelves, Vector3.Zero, 0.5f, EaseType.EaseOutCubic);
        drop.AddTrack(3).AddWait(0.5f, OfferColors);
        drop.AddTrack(4).AddWait(0.5f);
        drop.AddTrack(4).AddScaleTo(BubbleTransform, 1.2f, 0.35f, EaseType.EaseInOutCubic);
        drop.AddTrack(4).AddScaleTo(BubbleTransform, 1, 0.15f, EaseType.EaseInOutCubic);
        drop.Play();
    }

    public void Close(bool isInstant)
    {
        CancelTutorial();
        _sliding?.Kill();
        // The lowering of the spout is not held in _sliding, so it is stopped by its tag.
        // Otherwise it could pull against the lift below.
        Tween.Kill("drop");
        Managers.DialogManager.Remove("ColorSelectionDialog");
        WaterParticles.Colors = [.. _defaultWaterColors];
        // Ends a pour that is still going on, since the spout calls UseWater only while it is
        // dragged. It does not return by itself, because the lift moves it away.
        WaterSpout.DragEnd(null, doesReturnSpout: false);
        WaterSpout.Node.IsSwitchedOn = false;
        if (isInstant)
        {
            End();
            return;
        }

        this.PlayOwnSound("Gardening_Shelf_Whoosh");
        // The pieces are cleared in End, after the lift, so the bar keeps its colours while it
        // slides out.
        var lift = Slide("water_selection_lift", End);
        lift.AddTrack(0).AddLocalMoveTo(WaterContainer, new(2500, 0, 0), 0.5f, EaseType.EaseInCubic);
        lift.AddTrack(1).AddLocalMoveTo(BackgroundShelves, new(-25, 0, 0), 0.5f, EaseType.EaseInCubic);
        lift.AddTrack(2).AddUIMoveTo(SpoutTransform, new(0, 700), 0.5f, EaseType.EaseInCubic);
        lift.AddTrack(3).AddScaleTo(BubbleTransform, 0, 0.5f, EaseType.EaseInOutCubic);
        lift.Play();

        void End()
        {
            ClearGradients();
            Node.IsSwitchedOn = false;
        }
    }

    public void SelectColor(Color color)
    {
        // The signal can come while this step is not showing; it is then ignored.
        if (!Node.IsActive)
            return;
        CancelTutorial();
        // Starts from the colour shown now, so a choice made in mid-fade goes on without a jump.
        var before = Water.Color;
        FillEffect.IsSwitchedOn = true;
        _fade?.Kill();
        _fade = Tween.StepFunction(
            value => Water.Color = Color.Lerp(before, color, Math.Clamp(value, 0, 1)), 0.25f, EaseType.EaseInOutCubic,
            () => FillEffect.IsSwitchedOn = false, tag: "fade");
        this.PlayOwnSound("General_Button_Press");
        _selectedColor = color;
        WaterParticles.Colors = [color];
        HelpToPour();
        if (!_canMoveSpoutDown)
            return;
        _canMoveSpoutDown = false;
        // The tank may still be on its way in.
        var lowering = Tween.CreateSet("drop");
        lowering.AddTrack(0).AddUIMoveTo(SpoutTransform, Vector2.Zero, 0.5f, EaseType.EaseOutCubic);
        lowering.Play();
    }

    public void SetupColors(ColorSelection_Ctrl? ctrl)
    {
        _colorSelection = ctrl;
        ctrl?.SetColorSet(ColorSelection_Ctrl.ColorSet.Glow, "EggColor_Swatch", 108);
    }

    /// <summary>Pours for one frame.</summary>
    public void UseWater()
    {
        if (IsFull || _currentGradientRectTransform?.Box is not { } bar)
            return;
        var step = Clock.DeltaSeconds * FillPerSecond;
        if (_waterColors.Count == 0)
        {
            // Nothing lies beside the first piece that it could blend with.
            DyeCurrentPiece();
        }
        else if (!_selectedColor.IsSame(_previousFillColor))
        {
            // With 277 as the full width and the bar half full, the border is at 138.5. The blend
            // covers 133.5 to 143.5, and the new piece starts at 138.5, under the blend's right
            // half.
            var end = bar.Place.X + bar.Size.X;
            AddPiece(_previousFillColor, _selectedColor, end - BlendWidth / 2, BlendWidth);
            _currentGradientRectTransform = AddPiece(_selectedColor, _selectedColor, end, 0);
            _currentGradientRectTransform.SiblingIndex = 0;
            bar = _currentGradientRectTransform.Box!;
            // Gives the new piece the 5 units that the blend already covers, about 0.018 of the
            // bar. They count as poured, so width and level stay in step.
            step += BlendWidth / 2 / FillMax;
        }

        _previousFillColor = _selectedColor;
        bar.Size = bar.Size with { X = bar.Size.X + step * FillMax };
        Tally(step);
        var before = _waterPercent;
        _waterPercent += step;
        // True in just one frame of a round, when the level crosses one half, and only if a single
        // colour has been used.
        if (before < 0.5f && _waterPercent >= 0.5f && _waterColors.Count <= 1)
            Hints.After(0, AskForAnotherColor);
        // The check at the top stops later frames, so this is reached once in a round.
        if (IsFull)
            Finish();
    }

    public void ClearGradients()
    {
        foreach (var piece in _gradients)
            piece.Node.Destroy();
        _gradients.Clear();
        // Without a current piece UseWater does nothing until Open adds one.
        _currentGradientRectTransform = null;
    }

    public void CancelTutorial() => Hints.Cancel();

    protected override void OnDestroyed() => _hints?.Cancel();

    private KivTween.Set Slide(string tag, Action? end = null)
    {
        _sliding?.Kill();
        return _sliding = Tween.CreateSet(tag, end);
    }

    private void OfferColors()
    {
        // The can stays up until the child itself has chosen.
        _colorSelection?.PickRandomColor();
        // Set after the random pick, so that a selection raised during that pick leaves the spout
        // where it is.
        _canMoveSpoutDown = true;
        Hints.After(3, () =>
        {
            this.PlayOwnSound("Gardening_Color_Water");
            Hints.Tap(Swatches);
        });
    }

    /// <summary>A child who has a colour but does not pour is shown how.</summary>
    private void HelpToPour()
    {
        if (Node.IsActive && !IsFull)
            Hints.After(SecondsBeforePouringHint, () =>
            {
                this.PlayOwnSound("Gardening_Pour");
                Hints.Drag(WaterSpout.Node.Position with { Z = 0 }, Vector3.Zero);
            });
    }

    private void AskForAnotherColor()
    {
        this.PlayOwnSound("Gardening_Combine_Colors");
        Hints.Tap(Swatches, delay: 0);
    }

    private Node AddPiece(Color left, Color right, float place, float width)
    {
        var piece = FillGradient.Spawn<GradientEffect>(FillBar);
        piece.EffectGradient = new([(0, left), (1, right)]);
        var box = piece.Node.UseBox();
        (box.Place, box.Size) = (new(place, 0), box.Size with { X = width });
        _gradients.Add(piece);
        return piece.Node;
    }

    /// <summary>
    /// The last piece is the first one here, because pieces are added only once something has been
    /// poured.
    /// </summary>
    private void DyeCurrentPiece() => _gradients[^1].EffectGradient = new([(0, _selectedColor), (1, _selectedColor)]);

    private void Tally(float amount)
    {
        // A colour that is taken up again adds to its old entry, though it gets a new piece in the
        // bar. Red 0.3, blue 0.4, red 0.31 puts red first with 0.61.
        var place = _waterColors.FindIndex(one => one.Color == _selectedColor);
        if (place < 0)
            _waterColors.Add((_selectedColor, amount));
        else
            _waterColors[place] = (_selectedColor, _waterColors[place].Amount + amount);
    }

    private void Finish()
    {
        FillIcon.IsSwitchedOn = false;
        GardenBubble.Tick(this, CheckmarkIcon);
        // A stable sort: of two that are equal, the one poured first stays first.
        List<Color> colors = [.. _waterColors.OrderByDescending(one => one.Amount).Take(ColorCount).Select(one => one.Color)];
        // At least one colour has been tallied by now. Random ones fill the places behind it, so
        // the receiver gets exactly three.
        while (colors.Count < ColorCount)
            colors.Add(RandomBrightColor());
        OnColorSelectedCallback?.Invoke(colors);
    }

    private static Color RandomBrightColor()
    {
        var (r, g, b) = (Chance.Value, Chance.Value, Chance.Value);
        // Dividing by the largest part brings it to 1: (0.2, 0.5, 0.1) becomes (0.4, 1, 0.2). The
        // small floor prevents a division by zero.
        var most = MathF.Max(MathF.Max(r, g), MathF.Max(b, 1e-3f));
        return new(r / most, g / most, b / most);
    }
}
