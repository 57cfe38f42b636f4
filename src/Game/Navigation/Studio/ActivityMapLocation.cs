/*
 * Recolours the hall as the camera moves past its stations. SectorValue turns the camera's X into
 * a running number whose whole part is the sector; Update then settles the room in one station's
 * colours, or blends those of two neighbours in a passage, through the GradientRoom in Colors.
 * Enter sets the first colours and sector before _setup lets Update work. SaveReturnData turns the
 * sector into the section to come back to.
 */
namespace Pelmora.Navigation.Studio;

/// <summary>
/// The hall of the studio: a station for each section, in a room that takes the colours of the one before the camera.
/// </summary>
public sealed class ActivityMapLocation : StudioLocation
{

    /// <summary>The even sectors are stations, the odd ones the passages between them.</summary>
    private const int LastSector = 8;

    private static readonly string[] Drawings = ["1", "2", "3"];

    private float _lastCamPos;
    private int _currentSector;
    private FrameTask? _coloringAnimationCoroutine;
    private bool _setup;

    public required GradientRoom Colors { get; set; }
    public required Node LeftStation { get; set; }

    /// <summary>The colours fit the stations only at 2.</summary>
    public float StationGap { get; set; } = 2;

    public required SkeletonUtil ColoringSpine { get; set; }
    public required SkeletonUtil ColoringGoSpine { get; set; }
    public required SkeletonUtil LabSpine { get; set; }
    public required SkeletonUtil ArcadeSpine { get; set; }
    public SkeletonUtil? LearningSpine { get; set; }
    public SkeletonUtil? PetsSpine { get; set; }
    public required Character IconPet { get; set; }

    /// <summary>A readout for people who work on the room; a child never sees it.</summary>
    public Node? DebugObj { get; set; }
    public Engine.Texts.SpaceText? DebugText { get; set; }

    /// <summary>What was chosen in the plain home dialog.</summary>
    public string DestinationChoice { get; set; } = "";

    /// <summary>Whoever has come into the studio from the world finds home by the way back alone.</summary>
    public override string Parent => "World";
    public override IReadOnlyList<string> SoundBundles => ["audio/coloring", StationSounds, PickerSounds];

    public void OnSelectColoring()
    {
        ColoringGoSpine.Node.IsSwitchedOn = true;
        ColoringGoSpine.PlayAnimation("GO", loop: false);
    }

    public void OnSelectColorLab() => LabSpine.PlayAnimation("go", loop: false);
    public void OnSelectArcade() => ArcadeSpine.PlayAnimation("go", loop: false);
    public void OnSelectLearning() { }
    public void OnSelectPets() => IconPet.AnimationController.GoToState(AnimNames.PET_React);
    public void SelectDebug() => Managers.DialogManager.DebugMenuTap();

    public void GoToGallery()
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.ReturnLocation, Name);
        Managers.LocationManager.GoTo("Gallery");
    }

    public override void SaveReturnData(SaveFile saveTo, string returnFrom)
    {
        base.SaveReturnData(saveTo, returnFrom);
        if (returnFrom == Parent)
            return;
        // A passage counts as the station on its left: sectors 4 and 5 both give 2 + 1 = 3.
        var section = _currentSector / 2 + 1;
        saveTo.Set(DestinationKey.Section, section);
        Log.Message($"Saving return section as: {(GameSection)section}");
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        DebugObj?.IsSwitchedOn = false;
        yield return Step.NextFrame;
        yield return Step.Through(LoadContent());
        yield return Step.Through(Env.Initialize());
    }

    protected override void Enter()
    {
        // Comes before the section's colours are set, because it ends by asking for station 0,
        // which stays if the section has no colours.
        Colors.Initialize();
        _coloringAnimationCoroutine = Run(DrawOnAndOn());

        var x = LocationStateInfo.Get(DestinationKey.CameraPos, Env.EnvCam.Node.Position.X);
        var section = LocationStateInfo.Get(DestinationKey.Section);
        // Not the camera's own place: if the camera stands elsewhere, the first Update takes that
        // for movement and can blend the colours of a passage.
        _lastCamPos = LeftStation.Position.X;
        var target = Math.Max((int)MathF.Floor(SectorValue(x)), 0);
        _currentSector = Math.Min(target, LastSector);
        Log.Message($"CurrentSector: {_currentSector} - TargetSector: {target} Section: {(GameSection)section}");
        Colors.SetColorInstant((GameSection)section);

        _setup = true;
        EnterAndSay("MainMenu_PickARoom");
        Managers.SaveManager.DeviceSave.LastLoadUnsuccessful = false;
        Managers.SaveManager.SaveDeviceData();
    }

    protected override void Exit(bool back)
    {
        this.StopCoroutineNull(ref _coloringAnimationCoroutine);
        Managers.LocationManager.SetDestinationData(DestinationKey.Returning, true);
        base.Exit(back);
    }

    protected override void Update()
    {
        var x = Env.EnvCam.Node.Position.X;
        // The tolerance grows with the position: at X = 8 a shift of up to 0.000008 is no
        // movement.
        if (!IsActive || !_setup || MathF.Abs(x - _lastCamPos) <= 1e-6f * MathF.Max(MathF.Abs(x), MathF.Abs(_lastCamPos)))
            return;
        _lastCamPos = x;
        var value = SectorValue(x);
        var sector = (int)MathF.Floor(value);
        // Beyond the outer sectors the colours and _currentSector stay as they are.
        if (sector is < 0 or > LastSector)
            return;

        // Value 3.25 lies in sector 3, between stations 1 and 2, and shows a quarter of the way. A
        // passage is redrawn at each movement, a station only on arrival.
        if (sector % 2 == 1)
            ShowPassage(sector / 2, value - sector);
        else if (sector != _currentSector)
            ShowStation(sector / 2, fromTheRight: sector < _currentSector);
        _currentSector = sector;
    }

    /// <summary>
    /// A sector is half a gap wide. With a gap of 2, the station n gaps from the left one gets 2n +
    /// 0.5, the middle of its even sector; with a gap of 4 it would get 2n + 1, the edge of a
    /// passage.
    /// </summary>
    private float SectorValue(float cameraX) => StationGap * 0.25f + (cameraX - LeftStation.Position.X) / (StationGap * 0.5f);

    // Both look at what the room holds, and not at where the camera comes from: a flick may leap over a whole sector.
    private void ShowPassage(int stationOnTheLeft, float share)
    {
        // Picked only when the side holds another station, so moving on within a passage costs
        // just the blend.
        if (Colors.LeftColor != stationOnTheLeft)
            Colors.PickNewLeftColors(stationOnTheLeft);
        if (Colors.RightColor != stationOnTheLeft + 1)
            Colors.PickNewRightColors(stationOnTheLeft + 1);
        Colors.ChangeColor(share);
    }

    private void ShowStation(int station, bool fromTheRight)
    {
        // Coming from sector 3 to 2, station 1 is already on the left side and only has to settle.
        // After a leap from sector 6 to 2 the room still holds station 3, so station 1 is set at
        // once.
        if (station != (fromTheRight ? Colors.LeftColor : Colors.RightColor))
            Colors.SetColorInstant(station);
        else if (fromTheRight)
            Colors.SetToLeftColors();
        else
            Colors.SetToRightColors();
    }

    private IEnumerator<Step> DrawOnAndOn()
    {
        // Plays "1", "2", "3" and starts over, until Exit stops the task.
        for (var next = 0; ; next = (next + 1) % Drawings.Length)
        {
            while (ColoringSpine.Animation is not { IsRunning: true })
                yield return Step.EndOfFrame;
            ColoringSpine.PlayAnimation(Drawings[next], loop: false);
            yield return Step.Seconds(4);
        }
    }
}
