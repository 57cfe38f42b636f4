namespace Pelmora.Pets.Menu;

/// <summary>A column of buttons that runs down from its tab like wet paint.</summary>
public abstract class DrippingMenu : DialogController
{
    private const float BkgReset = 210;
    private const float SlideAmount = 350;

    private static readonly (float Reset, float Full)[] DripHeights = [(60, 200), (90, 290), (80, 120), (70, 180)];

    private KivTween.Set? _motion;
    private bool _isContracting;

    public required Node Container { get; set; }
    public required Node Background { get; set; }

    /// <summary>Shows while the menu is closed.</summary>
    public required Image ArrowTab { get; set; }

    /// <summary>All fade, and the first four also grow.</summary>
    public required IReadOnlyList<Image> Drips { get; set; }
    public required Node Arrow { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>While it moves, and once something is chosen.</summary>
    public bool IsBusy { get; protected set; }

    /// <summary>What shows when it is open, from the top down.</summary>
    protected abstract IReadOnlyList<DrippingMenuButton> Buttons { get; }

    /// <summary>The height of the paint when it is open.</summary>
    protected abstract float BkgFull { get; }

    protected EnvironmentMap? Environment { get; private set; }

    public void SetEnvironment(EnvironmentMap env) => Environment = env;

    public void Expand()
    {
        // The map asks too when the tab has made it focus a pet.
        if (IsOpen || IsBusy)
            return;
        IsBusy = true;
        var set = _motion = Tween.CreateSet("Expand", () => (IsOpen, IsBusy) = (true, false));
        set.AddTrack(0).AddStepFunction(Unroll, 0.5f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddUIFadeTo(ArrowTab, 0, 0.15f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddUIFadeTo(Drips, 1, 0.15f, EaseType.EaseInOutQuad);
        set.AddTrack(3).AddStepFunction(share => Drip(share, 0, 2), 0.75f, EaseType.EaseInOutCubic);
        set.AddTrack(4).AddStepFunction(share => Drip(share, 1, 3), 1, EaseType.EaseOutCubic);
        foreach (var (i, button) in Buttons.Index())
            set.AddTrack(5 + i).AddWait(0.1f + 0.1f * i, button.PopIn);
        set.Play();
        OnUnrolling(isOpening: true);
    }

    public void Contract()
    {
        if (!IsOpen || _isContracting)
            return;
        IsBusy = _isContracting = true;
        var set = _motion = Tween.CreateSet("Contract", () => IsOpen = IsBusy = _isContracting = false);
        set.AddTrack(0).AddStepFunction(share =>
        {
            Unroll(1 - share);
            Drip(1 - share, 0, 1, 2, 3);
        }, 0.3f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddWait(0.1f);
        set.AddTrack(1).AddUIFadeTo(ArrowTab, 1, 0.1f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddWait(0.1f);
        set.AddTrack(2).AddUIFadeTo(Drips, 0, 0.1f, EaseType.EaseInOutQuad);
        foreach (var (fromBelow, button) in Buttons.Reverse().Index())
        {
            if (fromBelow < 2)
                button.PopOut();
            else
                set.AddTrack(1 + fromBelow).AddWait(0.05f * (fromBelow - 1), button.PopOut);
        }

        set.Play();
        OnUnrolling(isOpening: false);
    }

    protected virtual void OnUnrolling(bool isOpening) { }

    /// <summary>Opens it for the pet that is nearest, or closes it and lets that pet go.</summary>
    protected void ToggleWithPet()
    {
        if (IsOpen)
        {
            Contract();
            Environment?.UnFocusPet(false);
            return;
        }

        Expand();
        if (Environment?.GetClosestCharacter(Environment.EnvCam.Node.Position, 1000, filterEngaged: true) is { } pet)
            Environment.FocusPet(pet);
    }

    /// <summary>Closes it from wherever it is, so that it is ready for its next showing.</summary>
    protected void ContractForExit()
    {
        if (_motion is { Active: true } && !_isContracting)
        {
            _motion.Kill();
            IsOpen = true;
        }

        IsBusy = _isContracting;
        Contract();
    }

    protected override void OnInitialize()
    {
        foreach (var button in Buttons)
            button.Init(this, visible: false);
        foreach (var drip in Drips)
            (drip.Node.IsSwitchedOn, drip.Color) = (true, Color.White.WithAlpha(0));
        (ArrowTab.Node.IsSwitchedOn, ArrowTab.Color) = (true, Color.White);
        Unroll(0);
        Drip(0, 0, 1, 2, 3);
        MoveBy(Container, new(0, SlideAmount));
    }

    protected override void OnEnter() => SlideDown(Container, SlideAmount, 0.5f, Entered);
    protected override void OnExit() => SlideUp(Container, SlideAmount, 0.5f, Exited);

    private static void SetHeight(Node node, float height) => node.UseBox().Size = node.UseBox().Size with { Y = height };

    private void Unroll(float share)
    {
        share = Math.Clamp(share, 0, 1);
        SetHeight(Background, float.Lerp(BkgReset, BkgFull, share));
        Arrow.LocalAngles = new(0, 0, 180 * share);
    }

    private void Drip(float share, params ReadOnlySpan<int> drips)
    {
        foreach (var i in drips)
            SetHeight(Drips[i].Node, float.Lerp(DripHeights[i].Reset, DripHeights[i].Full, share));
    }
}
