/*
 * Carries the camera to another district behind shut doors. A tap reaches OnButtonTapped, whose
 * routine disables the other buttons and hands over to GoToTarget. For a loaded district that goes
 * straight to OnClose; otherwise it runs the ride, which sends the world to the stop, waits for
 * the scene and ends in OnClose as well. _buttonPressed and _closing only go from false to true,
 * so one dialog allows one choice and one closing. ShowEffect writes _effectSpeed, which Update
 * turns into movement in every frame.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.World.Furniture;

/// <summary>Where the elevator lets the camera out in a district.</summary>
public sealed class StringVectorPair
{
    [NamesAsset<SceneContent>] public string Name { get; set; } = "";
    public Vector3 Value { get; set; }
}

/// <summary>
/// The inside of the elevator: a button for each district, and shut doors behind which the camera travels there.
/// </summary>
public sealed class Elevator_Ctrl : DialogController
{
    [NamesDialog] public const string DialogName = "ElevatorDialog";

    private const string OffsetProperty = "_MasterOffsetV";
    private const string ColorProperty = "_ColorMain";
    /// <summary>
    /// Must stay longer than RampSeconds: the ride does not wait for its speed-up, and a shorter
    /// stay would let the slow-down begin in the middle of it.
    /// </summary>
    private const float LeastTravelSeconds = 2;
    private const float RampSeconds = 0.5f;
    private const float MusicFadeSeconds = 0.25f;

    private static readonly SoundId Music = "Elevator_Music";

    private bool _buttonPressed;
    private bool _closing;
    private FrameTask? _fadeRoutine;
    private float _effectSpeed;
    private float _effectOffset;
    private Material[] _arch = [];

    public required Node CloseButton { get; set; }
    public IReadOnlyList<StringVectorPair> LevelLocations { get; set; } = [];
    public IReadOnlyList<ElevatorButton> Buttons { get; set; } = [];
    public required Animator Animator { get; set; }

    /// <summary>What rushes past on the way. The first shows only while the elevator moves.</summary>
    public required IReadOnlyList<Graphic> ArchMaterials { get; set; }
    public Curve EffectCurve { get; set; } = Curve.Linear;

    private static WorldEnvironment? World => WorldEnvironment.S_World_Environment;

    public void OnButtonTapped(ElevatorButton button)
    {
        // Once the doors open, a ride would begin in plain view and never end.
        if (_buttonPressed || _closing)
            return;
        _buttonPressed = true;
        Run(OnButtonTappedRoutine(button));
    }

    /// <summary>
    /// Ignored once a district is chosen. The ride itself ends through OnClose, which does not look
    /// at _buttonPressed.
    /// </summary>
    public void ButtonClose()
    {
        if (!_buttonPressed)
            OnClose();
    }

    public void OnClose()
    {
        if (_closing)
            return;
        _closing = true;
        Run(CloseRoutine());
    }

    public void GoToTarget(string district)
    {
        if (WorldEnvironment.SceneLoaded(district))
            OnClose();
        else
            Run(GoToTargetRoutine(district));
    }

    /// <summary>Asks where to go, unless that is known.</summary>
    public void PlayEnterSound()
    {
        if (!_buttonPressed && !_closing)
            this.Greet("Elevator_Prompt");
    }

    protected override void OnInitialize()
    {
        _arch = [.. ArchMaterials.Select(graphic => graphic.OwnMaterial())];
        foreach (var button in Buttons.Where(button => WorldEnvironment.SceneLoaded(button.TargetScene)))
            button.SetDisabled();
    }

    protected override void OnEnter()
    {
        Managers.DialogManager.Remove("PetSelectionDialog");
        Managers.DialogManager.Remove("CraftableSelectionDialog");
        this.CoverWorld(toggleAudio: true);
        Entered();
        _fadeRoutine = World?.Run(FadeMusic(fadeIn: true));
        ShowEffect(0);
        Tween.Wait(0.75f, PlayEnterSound);
    }

    protected override void OnExit()
    {
        // The world may be left in the middle of a ride.
        Managers.SoundManager.StopSounds("Elevator_Travelling_Loop");
        // A fade-in still under way would set the same volume as the fade-out that follows. The
        // world runs both fades, since the second has to go on while the dialog leaves, and stops
        // the music only at its end.
        _fadeRoutine?.Stop();
        World?.Run(FadeMusic(fadeIn: false));
        Exited();
    }

    protected override void Update()
    {
        // The offset is kept at speed 0, so the arch halts where it is. At speed 0.5, a frame of
        // 0.1 seconds adds 0.05.
        _effectOffset += Clock.DeltaSeconds * _effectSpeed;
        foreach (var material in _arch)
            material.Set(OffsetProperty, _effectOffset);
    }

    private static void Announce(string district)
    {
        var sounds = Managers.SoundManager;
        _ = district switch
        {
            "WorldSpace" => sounds.PlaySound("Elevator_Space"),
            "WorldClouds" => sounds.PlaySound("Elevator_Clouds"),
            "WorldMainStreet" => sounds.PlaySound("Elevator_MainStreet"),
            "WorldCave" => sounds.PlaySound("Elevator_Caves"),
            "WorldNeighborhood" => sounds.PlaySound("Elevator_Neighborhood"),
            _ => "",
        };
    }

    private static IEnumerator<Step> FadeMusic(bool fadeIn)
    {
        var sounds = Managers.SoundManager;
        if (fadeIn)
            sounds.PlaySound(Music, isMusic: true);
        yield return Step.Through(
            Gradually.Over(MusicFadeSeconds, share => sounds.AdjustVolume(Music, fadeIn ? share : 1 - share)));
        if (!fadeIn)
            sounds.StopSounds(Music);
    }

    private IEnumerator<Step> OnButtonTappedRoutine(ElevatorButton chosen)
    {
        Announce(chosen.TargetScene);
        foreach (var other in Buttons.Where(button => button != chosen))
            other.SetDisabled();
        Tween.ScaleTo(CloseButton, Vector3.Zero, 0.2f, EaseType.EaseInQuad);
        yield return Step.Seconds(0.2f);
        GoToTarget(chosen.TargetScene);
    }

    private IEnumerator<Step> GoToTargetRoutine(string district)
    {
        Run(SetEffectSpeed(1));
        yield return Step.NextFrame;
        Managers.SoundManager.PlaySound("Elevator_Travelling_Loop");
        // Without a world or an entry of this name there is nowhere to travel, so the doors open
        // again; OnExit then stops the travelling sound.
        if (World is not { } world || LevelLocations.FirstOrDefault(level => level.Name == district) is not { } stop)
        {
            OnClose();
            yield break;
        }

        world.JumpTo(stop.Value);
        // Even a district that loads at once takes this long; SubSceneLoaded is looked at only
        // afterwards.
        yield return Step.Seconds(LeastTravelSeconds);
        // When the district cannot be loaded, the world takes the camera back to the last one, and the doors open there.
        yield return Step.Within(WorldEnvironment.LongestWaitSeconds, () => world.SubSceneLoaded);
        yield return Step.Through(SetEffectSpeed(0));
        Managers.SoundManager.StopSounds("Elevator_Travelling_Loop");
        Managers.SoundManager.PlaySound("Elevator_Ding");
        yield return Step.Seconds(0.25f);
        OnClose();
    }

    private IEnumerator<Step> SetEffectSpeed(float target)
    {
        // Starts from the present speed, so a change has no jump. From 1 to 0, a curve value of
        // 0.25 gives 0.75; the clamp keeps a curve that overshoots between the two speeds.
        var from = _effectSpeed;
        yield return Step.Through(
            Gradually.Over(RampSeconds, share => ShowEffect(float.Lerp(from, target, Math.Clamp(EffectCurve.At(share), 0, 1)))));
        // The curve need not end at 1, so the target is set outright.
        ShowEffect(target);
    }

    /// <summary>
    /// The strength is both the speed and the alpha of the first arch material, so OnInitialize
    /// must have filled _arch with at least one.
    /// </summary>
    private void ShowEffect(float strength)
    {
        _effectSpeed = strength;
        _arch[0].Set(ColorProperty, _arch[0].GetColor(ColorProperty) with { A = strength });
    }

    private IEnumerator<Step> CloseRoutine()
    {
        Animator.SetTrigger("Close");
        // Leaves the animation a second to play before the dialog is removed.
        yield return Step.Seconds(1);
        Managers.DialogManager.Remove(DialogName);
    }
}
