/*
 * Plans a whole print ahead as one set of tweens and lets it run. Activate clears the last figure,
 * puts the head back and calls DispenseObject, which lowers the glass, starts the machine and has
 * DispenseBlocks add the moves of the head and the fall of each block. A landing block colours its
 * texel of the shadow, and the last of a row has the row merged into one mesh. FinishPrint then
 * opens the glass, starts the sway and raises Finished. The turning part shares _isPrinting, and
 * leaves the figure alone while it is set.
 */
namespace Pelmora.Creations.Pixels;

/// <summary>
/// Builds a coloured page from blocks behind glass, row by row and to and fro. The child may turn the finished figure.
/// </summary>
public sealed partial class PixelObjectPrinter : Component
{
    private const string DispenseTag = "Dispense";
    private const string RotateTag = "Rotate";
    private const float GlassOpenY = 2000;
    /// <summary>
    /// Makes the times in the print count as hundredths of a second: a head move of 2.5 takes 0.025
    /// seconds, and a thousand blocks about 25. Hurried, it is ten times as fast.
    /// </summary>
    private const float PrintTimeScale = 100;
    private const float HurriedTimeScale = 1000;

    /// <summary>Clear texels around the shadow.</summary>
    private const int ShadowMargin = 5;

    /// <summary>The head rises more slowly than the figure, which comes to meet it.</summary>
    private const float RisePerRow = 0.4f;

    /// <summary>
    /// All blocks of the print, landed or not, so that Reset can destroy them.
    /// </summary>
    private readonly List<PixelObject> _pixels = [];
    /// <summary>
    /// The blocks of complete rows, from which JoinRow builds the merged mesh anew.
    /// </summary>
    private readonly List<PixelObject> _landed = [];
    /// <summary>
    /// Made with the first complete row. It is not in _pixels, so Reset destroys it separately.
    /// </summary>
    private PixelObject? _joined;
    private KivTween.Set? _dispenseAnimation;
    private Vector3 _defaultDispenserPosition;
    private Vector3 _defaultDispenserArmPosition;
    private bool _initialized;
    private bool _isPrinting;

    public required Node DispenserArm { get; set; }
    public required Node Dispenser { get; set; }

    /// <summary>Where the lower left corner of a new block is.</summary>
    public required Node DispensePoint { get; set; }

    /// <summary>The platform.</summary>
    public required Node ObjectPosition { get; set; }
    public required Template BlockTemplate { get; set; }

    /// <summary>Lets the print hurry.</summary>
    public required Node FinishPrintButton { get; set; }
    public required Node BackButton { get; set; }
    public required Node QuitButton { get; set; }
    public required TextureImage ShadowImage { get; set; }
    public required Node GlassBackground { get; set; }
    public required Node GlassForeground { get; set; }

    /// <summary>Across and in depth, in units of the world.</summary>
    public float PixelSize { get; set; } = 30;
    public float PixelDepth { get; set; } = 112;

    // How long a move of the head and the fall of a block take, in hundredths of a second.
    public float PrinterSpeed { get; set; } = 2.5f;
    public float DropSpeed { get; set; } = 10;

    /// <summary>The glass has opened on a finished figure.</summary>
    public BoundEvent Finished { get; } = new();
    public bool PrintingFinished { get; private set; }

    public void KillTweens() => Tween.Kill(DispenseTag, RotateTag);

    public void Activate(PixelImageData data)
    {
        PrintingFinished = false;
        var shadow = CreateShadow(data);
        GlassBackground.LocalPosition = AtHeight(GlassBackground, GlassOpenY);
        GlassForeground.LocalPosition = AtHeight(GlassForeground, GlassOpenY);
        FinishPrintButton.IsSwitchedOn = QuitButton.IsSwitchedOn = EventTrigger.Node.IsSwitchedOn = false;
        BackButton.IsSwitchedOn = Node.IsSwitchedOn = true;
        // Must come before DispenseObject, because it kills what runs under the tag of the new
        // print. It also sets the platform straight before blocks are placed on it.
        Reset();
        ShowDialogs(false);
        if (!_initialized)
        {
            _defaultDispenserPosition = Dispenser.Position - Vector3.UnitX * (PixelSize * data.Width / 2);
            (_defaultDispenserArmPosition, _initialized) = (DispenserArm.Position, true);
        }

        DispenserArm.Position = _defaultDispenserArmPosition;
        Dispenser.Position = _defaultDispenserPosition;
        DispenseObject(data, shadow);
    }

    public void Deactivate()
    {
        Reset();
        ShowDialogs(true);
        BackButton.IsSwitchedOn = FinishPrintButton.IsSwitchedOn = QuitButton.IsSwitchedOn = Node.IsSwitchedOn = false;
    }

    /// <summary>Stops a print, and clears the platform.</summary>
    public void Reset()
    {
        StopMachine();
        // Before the blocks are destroyed, since the tweens move their nodes and call Land.
        KillTweens();
        _pixels.ForEach(block => block.Node.Destroy());
        _joined?.Node.Destroy();
        _joined = null;
        _pixels.Clear();
        _landed.Clear();
        _isDragging = false;
        ObjectPosition.LocalRotation = ShadowImage.Node.LocalRotation = Quaternion.Identity;
    }

    public void SpeedUpPrint()
    {
        // Until StartMachine has run there is nothing to hurry, and as the button goes off below,
        // it works once in a print.
        if (!FinishPrintButton.IsActive || !_isPrinting)
            return;
        FinishPrintButton.IsSwitchedOn = false;
        _dispenseAnimation?.SetTimeScale(HurriedTimeScale);
    }

    private static Vector3 AtHeight(Node glass, float y) => glass.LocalPosition with { Y = y };

    /// <summary>
    /// A missing location or dialog is passed over.
    /// </summary>
    private static void ShowDialogs(bool areShown)
    {
        Managers.LocationManager.CurrentLocation?.HidesWayBack = !areShown;
        Managers.DialogManager.GetActiveDialog<DialogController>("ColoringHud")?.Node.IsSwitchedOn = areShown;
    }

    private Texture CreateShadow(PixelImageData data)
    {
        var (width, height) = (data.Width + 2 * ShadowMargin, data.Height + 2 * ShadowMargin);
        // Four bytes a texel, of which the fourth is 0 and the others 255: white, but clear. A
        // landing block makes its own texel solid. A page of 20 by 30 gets a shadow of 30 by 40.
        var shadow = Texture.FromPixels(width, height,
            [.. Enumerable.Range(0, width * height * 4).Select(i => i % 4 == 3 ? byte.MinValue : byte.MaxValue)]);
        shadow.HasSmallCopies = false;
        ShadowImage.Texture = shadow;
        // One unit for a block, and its place is the foot of the figure.
        var box = ShadowImage.Node.UseBox();
        (box.Size, box.Pivot) = (new(width, height), new(0.5f, (float)ShadowMargin / height));
        return shadow;
    }

    private void DispenseObject(PixelImageData data, Texture shadow)
    {
        const float GlassTime = 1;
        const float Pause = 0.3f;
        Managers.SoundManager.PlaySound("Coloring_Pixel_Glass_Close");
        _dispenseAnimation = Tween.CreateSet(DispenseTag);
        var head = _dispenseAnimation.AddTrack(0);
        head.AddLocalMoveTo(GlassBackground, AtHeight(GlassBackground, 347), GlassTime, EaseType.EaseOutCubic);
        _dispenseAnimation.AddTrack(1)
            .AddLocalMoveTo(GlassForeground, AtHeight(GlassForeground, 260), GlassTime, EaseType.EaseOutCubic);
        head.AddWait(Pause, StartMachine);
        // The blocks wait for the glass and the pause too, 1.3 in all, so that they keep step with
        // the head, whose moves follow these on track 0.
        DispenseBlocks(_dispenseAnimation, data, shadow, GlassTime + Pause);
        // Comes after the last head move on the same track. At the usual speeds that is 2.5 + 1 =
        // 3.5 after the last block set out, while its fall takes 10, so some blocks are still in
        // the air when FinishPrint runs.
        head.AddWait(1, FinishPrint);
        _dispenseAnimation.Play(PrintTimeScale);
    }

    private void DispenseBlocks(KivTween.Set print, PixelImageData data, Texture shadow, float delay)
    {
        // One white mesh serves all the blocks; each gets its colour from its renderer.
        var box = BlockMesh.Of([(Vector2.Zero, Color.White)], PixelSize, PixelDepth);
        // Only right while the head stands at its starting place, where Activate has just put it.
        var nozzle = DispensePoint.Position - _defaultDispenserPosition;
        for (var y = 0; y < data.Height; y++)
        {
            // For row 10 the head is 10 * 30 * 0.4 = 120 up, while the row itself lies at 300.
            var rise = Vector3.UnitY * (y * PixelSize * RisePerRow);
            var row = new List<PixelObject>();
            for (var step = 0; step < data.Width; step++)
            {
                // Even rows run to the right and odd ones back: with a width of 20, row 0 goes
                // from 0 to 19 and row 1 from 19 to 0.
                var square = (X: y % 2 == 0 ? step : data.Width - 1 - step, Y: y);
                // A square that is not printed costs no time, as neither a head move nor a delay
                // is added for it.
                if (data.Pixels[square.X][y] is not { DoPrint: true } pixel)
                    continue;
                var target = _defaultDispenserPosition + Vector3.UnitX * (square.X * PixelSize) + rise;
                print.AddTrack(0).AddMoveTo(Dispenser, target, PrinterSpeed, EaseType.Linear);
                print.AddTrack(1).AddMoveTo(DispenserArm, _defaultDispenserArmPosition + rise, PrinterSpeed, EaseType.Linear);

                var block = MakeBlock(box, pixel.Color, target + nozzle);
                // The row is filled while the print is planned, before any block falls, so Land
                // can rely on its last entry.
                row.Add(block);
                // Falls overlap, so each block needs a track of its own. The shadow is wider than
                // the page, which keeps the numbers apart: with a width of 20, square (3, 2) gets
                // 2 + 3 + 2 * 30 = 65.
                var fall = print.AddTrack(2 + square.X + y * shadow.Width);
                fall.AddWait(delay, () => block.Node.IsSwitchedOn = true);
                var rest = (ObjectPosition.Position + Vector3.UnitY * (y * PixelSize)) with { X = block.Node.Position.X };
                fall.AddMoveTo(block.Node, rest, DropSpeed, EaseType.Linear, () =>
                {
                    // The margin shifts square (0, 0) to texel (5, 5).
                    shadow.SetPixel(square.X + ShadowMargin, square.Y + ShadowMargin, Color.White);
                    Land(block, square.Y, row);
                });
                delay += PrinterSpeed;
            }
        }
    }

    private PixelObject MakeBlock(Mesh box, Color color, Vector3 place)
    {
        var block = BlockTemplate.Spawn<PixelObject>(ObjectPosition);
        // Hidden until its wait is over, since the blocks of the whole page are made at once.
        block.Node.IsSwitchedOn = false;
        (block.Node.Position, block.Node.LocalRotation) = (place, Quaternion.Identity);
        (block.Renderer.Mesh, block.Renderer.Color) = (box, color);
        _pixels.Add(block);
        return block;
    }

    private void Land(PixelObject block, int y, List<PixelObject> row)
    {
        // The last blocks come down when the platform has begun to sway.
        var x = block.Node.LocalPosition.X;
        // The fall aimed at a point in the world that was fixed beforehand. Height and depth are
        // therefore set again in the platform's own space, where row 4 lies at 120.
        block.Node.LocalPosition = new(x, y * PixelSize, 0);
        // All falls take equally long and start in printing order, so the last block of the row is
        // also the last to land.
        if (block == row[^1])
            JoinRow(row);
    }

    /// <summary>A thousand blocks, each drawn by itself, would be too slow; so all complete rows are drawn as one.</summary>
    private void JoinRow(List<PixelObject> row)
    {
        _landed.AddRange(row);
        _joined ??= BlockTemplate.Spawn<PixelObject>(ObjectPosition);
        // Positions are taken relative to the platform, so a sway does not distort the figure. The
        // colours go into the mesh, as one renderer now draws them all.
        var boxes = _landed.ConvertAll(block => (block.Node.LocalPosition.AsVector2(), block.Renderer.Color));
        _joined.Renderer.Mesh = BlockMesh.Of(boxes, PixelSize, PixelDepth).WithoutInnerFaces();
        // Only the drawing stops. The blocks must live on, because the next row reads their places
        // and colours again.
        row.ForEach(block => block.Renderer.Enabled = false);
    }

    private void StartMachine()
    {
        this.PlayOwnSound("Coloring_Pixel_Build");
        this.PlayOwnSound("Coloring_Pixel_Printer");
        FinishPrintButton.IsSwitchedOn = _isPrinting = true;
    }

    private void StopMachine()
    {
        _isPrinting = false;
        Managers.SoundManager.StopSounds("Coloring_Pixel_Build");
        Managers.SoundManager.StopSounds("Coloring_Pixel_Printer");
    }

    private void FinishPrint()
    {
        StopMachine();
        FinishPrintButton.IsSwitchedOn = false;
        QuitButton.IsSwitchedOn = EventTrigger.Node.IsSwitchedOn = true;

        Managers.SoundManager.PlaySound("Coloring_Pixel_Glass_Open");
        // Shares the tag of the print, so that Reset can stop the opening as well.
        var opening = Tween.CreateSet(DispenseTag);
        opening.AddTrack(0).AddLocalMoveTo(GlassBackground, AtHeight(GlassBackground, GlassOpenY), 1, EaseType.EaseInCubic);
        opening.AddTrack(1).AddLocalMoveTo(GlassForeground, AtHeight(GlassForeground, GlassOpenY), 1, EaseType.EaseInCubic, () =>
        {
            Managers.SoundManager.PlaySound("Coloring_Pixel_Printer_Done");
            // Set before the event, so that listeners already find it true.
            PrintingFinished = true;
            Finished.Invoke();
        });
        opening.Play();
        // Runs under RotateTag, so a finger can end the sway without holding up the glass.
        Sway();
    }
}
