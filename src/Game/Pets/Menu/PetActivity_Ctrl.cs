namespace Pelmora.Pets.Menu;

/// <summary>What can be done with a pet. The menu runs down from its tab like wet paint.</summary>
public sealed class PetActivity_Ctrl : DialogController
{
    private const float BkgReset = 210;
    private const float BkgFull = 1130;
    private const float BkgHeightPerBtn = 188.33f;
    private const float SlideAmount = 350;

    private static readonly (float Reset, float Full)[] DripHeights = [(60, 200), (90, 290), (80, 120), (70, 180)];

    private EnvironmentMap? _env;
    private float _bgFull = BkgFull;
    private bool _isContracting;

    /// <summary>Opens and closes the menu.</summary>
    public required ActivityNavButton MainPet { get; set; }
    public bool HidePetButtonOnOpen { get; set; }

    /// <summary>From the top down.</summary>
    public required List<ActivityNavButton> PetActivities { get; set; }
    public required Node Container { get; set; }
    public required Node Background { get; set; }

    /// <summary>Shows while the menu is closed.</summary>
    public required Image ArrowTab { get; set; }

    /// <summary>All fade, and the first four also grow.</summary>
    public required IReadOnlyList<Image> Drips { get; set; }
    public required Node Arrow { get; set; }

    public bool IsOpen { get; private set; }

    /// <summary>While it moves, and for good once an activity is chosen.</summary>
    public bool IsBusy { get; private set; }

    public void SetEnvironment(EnvironmentMap env) => _env = env;

    public void Expand()
    {
        // The map asks too when the tab has made it focus a pet.
        if (IsOpen || IsBusy)
            return;
        IsBusy = true;
        var set = Tween.CreateSet("Expand", () => (IsOpen, IsBusy) = (true, false));
        set.AddTrack(0).AddStepFunction(Unroll, 0.5f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddUIFadeTo(ArrowTab, 0, 0.15f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddUIFadeTo(Drips, 1, 0.15f, EaseType.EaseInOutQuad);
        set.AddTrack(3).AddStepFunction(share => Drip(share, 0, 2), 0.75f, EaseType.EaseInOutCubic);
        set.AddTrack(4).AddStepFunction(share => Drip(share, 1, 3), 1, EaseType.EaseOutCubic);
        foreach (var (i, button) in PetActivities.Index())
            set.AddTrack(5 + i).AddWait(0.1f + 0.1f * i, button.PopIn);
        set.Play();
        if (HidePetButtonOnOpen)
            MainPet.Node.IsSwitchedOn = false;
    }

    public void Contract()
    {
        if (!IsOpen || _isContracting)
            return;
        IsBusy = _isContracting = true;
        var set = Tween.CreateSet("Contract", () => IsOpen = IsBusy = _isContracting = false);
        set.AddTrack(0).AddStepFunction(share =>
        {
            Unroll(1 - share);
            Drip(1 - share, 0, 1, 2, 3);
        }, 0.3f, EaseType.EaseOutQuad);
        set.AddTrack(1).AddWait(0.1f);
        set.AddTrack(1).AddUIFadeTo(ArrowTab, 1, 0.1f, EaseType.EaseInOutQuad);
        set.AddTrack(2).AddWait(0.1f);
        set.AddTrack(2).AddUIFadeTo(Drips, 0, 0.1f, EaseType.EaseInOutQuad);
        foreach (var (fromBelow, button) in Enumerable.Reverse(PetActivities).Index())
        {
            if (fromBelow < 2)
                button.PopOut();
            else
                set.AddTrack(1 + fromBelow).AddWait(0.05f * (fromBelow - 1), button.PopOut);
        }

        set.Play();
        MainPet.Node.IsSwitchedOn = true;
    }

    /// <param name="activity">None opens or closes the menu</param>
    public void SelectActivity(PetActivityType activity)
    {
        if (IsBusy)
            return;
        if (activity != PetActivityType.None)
        {
            Log.Message($"SelectedActivity: {activity}");
            IsBusy = true;
            _env?.SelectActivity(activity);
        }
        else if (IsOpen)
        {
            Contract();
            _env?.UnFocusPet(false);
        }
        else
        {
            Expand();
            if (_env?.GetClosestCharacter(_env.EnvCam.Node.Position, 1000, filterEngaged: true) is { } pet)
                _env.FocusPet(pet);
        }
    }

    protected override void OnInitialize()
    {
        PetActivities.ForEach(button => button.Init(this, visible: false));
        PetActivities.RemoveAll(button => button.Activity == PetActivityType.Dance);
        MainPet.Init(this, visible: true);
        if (Managers.Game.ScreenType is ScreenAspectType.Phone or ScreenAspectType.X)
            (Container.LocalScale, Container.UseBox().Place) = (new(1.2f), new(-10, 0));
        foreach (var drip in Drips)
            (drip.Node.IsSwitchedOn, drip.Color) = (true, Color.White.WithAlpha(0));
        (ArrowTab.Node.IsSwitchedOn, ArrowTab.Color) = (true, Color.White);
        _bgFull = PetActivities.Count * BkgHeightPerBtn + 10 + (HidePetButtonOnOpen ? 0 : BkgHeightPerBtn + 10);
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
        SetHeight(Background, float.Lerp(BkgReset, _bgFull, share));
        Arrow.LocalAngles = new(0, 0, 180 * share);
    }

    private void Drip(float share, params ReadOnlySpan<int> drips)
    {
        foreach (var i in drips)
            SetHeight(Drips[i].Node, float.Lerp(DripHeights[i].Reset, DripHeights[i].Full, share));
    }
}
