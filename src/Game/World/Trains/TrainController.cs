using Pelmora.Engine.Audio;

namespace Pelmora.World.Trains;

/// <summary>
/// Runs the one train of the world along the track of the district that is loaded, from station to station and round again.
/// </summary>
public sealed class TrainController : Component
{
    private const int SpaceTrack = 3;
    private const float SpaceRestSeconds = 10;
    private const float SpaceChangeSeconds = 0.25f;

    /// <summary>Pushed this far in one frame, it sounds as it does at full speed.</summary>
    private const float FullPush = 0.15f;

    private int _currentTrack;
    private bool _hasArrivedInSpace;
    private double _restsUntil;
    private FrameTask? _stopCoroutine;
    private FrameTask? _goCoroutine;

    public required SplineFollower TrainPositioner { get; set; }

    /// <summary>
    /// Main street and neighbourhood, clouds, cave, space. All run from right to left, which <see cref="TrainDrag"/> counts on.
    /// </summary>
    public IReadOnlyList<SplinePath> Tracks { get; set; } = [];

    /// <summary>The scene brings the first car; the others are made beside it.</summary>
    public List<SplineFollower> TrainCars { get; set; } = [];

    /// <summary>What the camera centres on while the train is pushed against the edge of the screen.</summary>
    public required Node TrainCameraTarget { get; set; }

    /// <summary>In units a second.</summary>
    public float TrainSpeed { get; set; } = 2.6f;
    public float TrainSpaceSpeed { get; set; } = 14;

    /// <summary>In seconds.</summary>
    public float StationWaitTime { get; set; } = 5;
    public float SpaceStationWaitTime { get; set; } = 8;
    public int NumberOfCars { get; set; } = 1;
    public required Template CarPrefab { get; set; }

    /// <summary>Below 0, the cars follow the locomotive.</summary>
    public float CarDistance { get; set; } = -2.7f;

    /// <summary>One for each of the tracks.</summary>
    [OneForEach(nameof(Tracks))] public IReadOnlyList<TrainStop> Stops { get; set; } = [];
    public Curve AccelerationCurve { get; set; } = Curve.EaseInOut;
    public required Node SmokeParticleSystem { get; set; }

    /// <summary>The running sound, whose pitch follows the speed.</summary>
    public SoundSource? AudioSource { get; set; }
    public float AudioVolume { get; set; } = 0.35f;

    /// <summary>How far along its track in space the train is when it is first heard.</summary>
    public float SpaceSoundEffectStartPosition { get; set; }

    public bool IsDragging { get; set; }
    public float Speed { get; private set; }
    public bool IsSpace => _currentTrack == SpaceTrack;

    private float CruisingSpeed => IsSpace ? TrainSpaceSpeed : TrainSpeed;

    /// <summary>
    /// Puts the train at the start of a district's track. It sets off anew even when the name is that of no district.
    /// </summary>
    public void SetActiveTrack(string sceneName)
    {
        _currentTrack = sceneName switch
        {
            "WorldMainStreet" or "WorldNeighborhood" => 0,
            "WorldClouds" => 1,
            "WorldCave" => 2,
            "WorldSpace" => SpaceTrack,
            _ => _currentTrack,
        };
        if (_currentTrack < Tracks.Count)
        {
            foreach (var vehicle in TrainCars.Prepend(TrainPositioner))
                (vehicle.Path, vehicle.Distance) = (Tracks[_currentTrack], 0);
            (_hasArrivedInSpace, _restsUntil) = (false, 0);
        }

        StartTrain(0);
    }

    /// <param name="delay">in seconds</param>
    public void StartTrain(float delay)
    {
        SetPitch(0);
        this.StopCoroutineNull(ref _stopCoroutine);
        _goCoroutine?.Stop();
        _goCoroutine = Run(SpeedUp(delay));
    }

    /// <param name="immediate">otherwise it brakes, waits as at a station, and goes on by itself</param>
    public void StopTrain(bool immediate)
    {
        this.StopCoroutineNull(ref _goCoroutine);
        if (immediate)
        {
            Speed = 0;
            SetPitch(0);
            this.StopCoroutineNull(ref _stopCoroutine);
        }
        else if (_stopCoroutine is not { Running: true })
        {
            _stopCoroutine = Run(StopRoutine());
        }
    }

    /// <param name="delta">along the track; below 0 is backwards</param>
    public void DragTrain(float delta)
    {
        if (IsSpace)
            return;
        SetPitch(MathF.Abs(delta) / FullPush);
        Place(TrainPositioner, TrainPositioner.Distance + delta);
    }

    public void SetVolume(float factor) => AudioSource?.Volume = AudioVolume * factor;

    protected override void OnCreated() => SetVolume(1);

    protected override void OnStart()
    {
        AudioSource?.IsMuted = !Managers.SoundManager.SFXOn;
        Speed = CruisingSpeed;
        var yard = (TrainCars.FirstOrDefault() ?? TrainPositioner).Node.Parent;
        for (var i = 1; i < NumberOfCars; i++)
            TrainCars.Add(CarPrefab.Spawn<SplineFollower>(yard));
        foreach (var car in TrainCars)
            car.Path = TrainPositioner.Path;
    }

    protected override void Update()
    {
        if (Clock.Seconds < _restsUntil || TrainPositioner.Path is not { } track)
            return;
        if (IsSpace && !_hasArrivedInSpace && TrainPositioner.Distance >= SpaceSoundEffectStartPosition)
        {
            Play("Space_Train_Arrive");
            _hasArrivedInSpace = true;
        }

        var distance = TrainPositioner.Distance + Clock.DeltaSeconds * Speed;
        var isOver = distance >= track.Length;
        SmokeParticleSystem.IsSwitchedOn = !isOver;
        if (isOver)
            (distance, _hasArrivedInSpace, _restsUntil) = (0, false, IsSpace ? Clock.Seconds + SpaceRestSeconds : 0);

        Place(TrainPositioner, distance);
        for (var i = 0; i < TrainCars.Count; i++)
            Place(TrainCars[i], distance + (i + 1) * CarDistance);
        if (!IsDragging && IsAtStation(distance))
            StopTrain(immediate: false);
    }

    private static void Place(SplineFollower vehicle, float distance) =>
        vehicle.Distance = Math.Clamp(distance, 0, vehicle.Path?.Length ?? 0);

    private bool IsAtStation(float distance)
    {
        var stations = _currentTrack < Stops.Count ? Stops[_currentTrack].Stops : [];
        for (var i = 0; i < stations.Count; i++)
        {
            if (MathF.Abs(distance - stations[i]) < (IsSpace ? 1 : 0.2f))
                return true;
        }

        return false;
    }

    private void SetPitch(float pitch) => AudioSource?.Pitch = Math.Clamp(pitch, 0, 1);
    private void Play(SoundId sound) => Managers.SoundManager.PlaySound(sound, position: TrainPositioner.Node.Position);

    private IEnumerator<Step> SpeedUp(float delay) => AdjustSpeedRoutine(CruisingSpeed, IsSpace ? SpaceChangeSeconds : 5, delay);

    private IEnumerator<Step> StopRoutine()
    {
        yield return Step.Through(AdjustSpeedRoutine(0, IsSpace ? SpaceChangeSeconds : 3, 0));
        yield return Step.Seconds(IsSpace ? SpaceStationWaitTime : StationWaitTime);
        if (IsSpace)
        {
            Play("Space_Train_Depart");
            yield return Step.Seconds(0.2f);
        }

        yield return Step.Through(SpeedUp(0));
    }

    private IEnumerator<Step> AdjustSpeedRoutine(float target, float seconds, float delay)
    {
        while (target > 0 && Managers.TutorialManager.TutorialRunning)
            yield return Step.NextFrame;
        if (delay > 0)
            yield return Step.Seconds(delay);

        Play("Open_Train_Whistle");
        var start = Speed;
        for (var elapsed = 0f; elapsed < seconds; elapsed += Clock.DeltaSeconds)
        {
            Speed = float.Lerp(start, target, Math.Clamp(AccelerationCurve.At(elapsed / seconds), 0, 1));
            SetPitch(CruisingSpeed == 0 ? 0 : Speed / CruisingSpeed);
            yield return Step.NextFrame;
        }

        Speed = target;
    }
}
