/*
 * Runs the game round by round. StartGame clears and fills the stage, spawns a caterpillar and
 * picks the wanted colour; RespawnPoint then decides after each bite whether to go on, to switch
 * colour or to end the round. The end is PayoffSequence, whose dust payment calls
 * HandleCreativityFillComplete, and that leads back to StartGame. _colorId, _remaining and the
 * critters' ShowIndicator must agree, so UpdateRemaining has to follow a change of the colour or
 * of the critters.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>The rounds of the chase: which colour is wanted, what an empty leaf brings, and how the next begins.</summary>
public sealed partial class SnakeEnvironment : Component
{
    private const float WideAspect = 1.8f;

    /// <summary>What the colours are called. All that has a colour in this game lists its looks in the same order.</summary>
    internal static readonly SoundId[] ColorSounds =
    [
        "Color_Blue", "Color_Green", "Color_Orange", "Color_Purple", "Color_Red", "Color_Yellow",
    ];

    private SnakePlayer? _player;
    private int _colorId;
    private int _remaining;
    private int _announcement = -1;
    /// <summary>
    /// Opens the round to touches. The caterpillar has a Started of its own, set by the first
    /// press, so it stands still in a round that already runs.
    /// </summary>
    private bool _started;
    private bool _firstTime = true;
    private bool _changedColor;

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;
    public required Template SnakePrefab { get; set; }
    public required SeekingCamera Camera { get; set; }

    /// <summary>Shown while no round runs.</summary>
    public required Node Pregame { get; set; }

    /// <summary>Shown while one does.</summary>
    public required Node GameUI { get; set; }

    /// <summary>Hangs before the camera, from the moment in which all fly away until the next round.</summary>
    public required Node Finale { get; set; }

    [OneForEach(nameof(ColorSounds))] public IReadOnlyList<Color> Colors { get; set; } = [Color.White];

    internal static float Aspect => App.Current.Get<Screen>().Aspect;
    internal static bool IsWideScreen => Aspect > WideAspect;
    private static CatapillarLocation? Leaf => Managers.LocationManager.GetCurrentLocation<CatapillarLocation>();

    public static T Instantiate<T>(Template template, Node? parent, string name, Vector3 position, Vector3 scale,
        float zRotation = 0) where T : class =>
        template.With(node =>
            (node.Name, node.LocalPosition, node.LocalScale, node.LocalAngles) = (name, position, scale, new(0, 0, zRotation)))
            .Spawn<T>(parent);

    public void StartWithPointControls() => StartGame();

    public void StartGame()
    {
        ClearStage();
        Finale.IsSwitchedOn = false;
        _player = SnakePrefab.Spawn<SnakePlayer>(Node);
        (Camera.Target, Camera.SmoothTime) = (_player.Node, 0.5f);
        _colorId = Chance.Range(0, Colors.Count);
        _player.SetColor(_colorId, ColorOf(_colorId));
        if (!_firstTime)
            _player.Node.LocalPosition = new(FindPlaceOutOfSight(), 0);
        (_currentAngle, _lastTarget) = (0, null);
        // The colour and the caterpillar's place are settled before the stage is filled, and
        // touches are let in only after the critters are counted.
        PopulateStage();
        UpdateRemaining();
        SetStarted(true);
        _firstTime = false;
    }

    public void GameOver()
    {
        SetStarted(false);
        _player?.Done = true;
    }

    /// <summary>The child leaves.</summary>
    public void Stop()
    {
        // Ends a running PayoffSequence first, so that it cannot go on to pay dust and begin
        // another round.
        StopTasks();
        Managers.SoundManager.HushSequence(_announcement);
        GameOver();
        Enabled = false;
    }

    public void UpdateRemaining()
    {
        foreach (var critter in Critters)
            critter.ShowIndicator = critter.ColorId == _colorId;
        _remaining = Critters.Count(critter => critter.ShowIndicator);
    }

    /// <summary>The critter of a slot has been eaten.</summary>
    public void RespawnPoint(int slot, int colorId)
    {
        // The slot is emptied before the count. Say two blue and three red critters are left and
        // blue is wanted: the first blue bite changes nothing more, the second leaves _remaining
        // at 0 and switches to red, and the last red one starts the payoff.
        _powerUps[slot] = null;
        UpdateRemaining();
        if (!Critters.Any())
        {
            Signal.Send(SignalType.ActivityComplete, "CritterGame");
            Leaf?.OweDust(RewardSize);
            Run(PayoffSequence());
        }
        else if (_remaining == 0)
        {
            SwitchColor();
        }
    }

    /// <summary>
    /// A draw that hits the avoided colour moves on to the next, wrapping round: with six colours,
    /// 5 drawn and 5 to avoid gives 0. With a single colour the avoided one comes back, and an
    /// avoid of -1 excludes none.
    /// </summary>
    public int PickColorId(int avoid) => Chance.Range(0, Colors.Count) is var id && id == avoid ? (avoid + 1) % Colors.Count : id;

    /// <summary>None for a colour that is not in play.</summary>
    public SoundId GetColorSound(Color color) =>
        Colors.Zip(ColorSounds).FirstOrDefault(pair => ColorUtils.CompareColors(pair.First, color)).Second;

    public IEnumerator<Step> PayoffSequence()
    {
        yield return Step.Seconds(0.25f);
        _player?.ComeToStop();
        yield return Step.Seconds(1);
        Managers.SoundManager.PlaySound("ColorBug_Payoff");
        // Done has to be set before FlyAway: it stops the caterpillar from giving its sections new
        // targets, which would pull them back while they fly. The camera lets go here too, so the
        // view stays while they leave.
        _player?.Done = true;
        Camera.Target = null;
        yield return Step.Seconds(1);
        _player?.FlyAway();
        Finale.IsSwitchedOn = true;
        yield return Step.Seconds(4);
        Leaf?.PayOwedDust(HandleCreativityFillComplete);
    }

    public void HandleCreativityFillComplete(CreativityFillReturnType result)
    {
        // The dust fill reports back later, when the child may already have left.
        if (!IsRunning)
            return;
        GameOver();
        this.Do(StartGame);
    }

    protected override void OnCreated()
    {
        SetStarted(false);
        if (!IsWideScreen)
            return;
        // The scale needs the old Width, so it comes before the subtraction: a Width of 30 gives a
        // scale of 0.9 and then a Width of 27.
        Ground?.LocalScale *= new Vector3((Width - 3) / Width, 1, 1);
        Width -= 3;
        Camera.Margin = Camera.Margin with { X = 1.5f };
    }

    protected override void OnStart()
    {
        ListenToFingers();
        StartGame();
    }

    private Color ColorOf(int colorId) => colorId >= 0 && colorId < Colors.Count ? Colors[colorId] : Color.White;

    private void SetStarted(bool started) => (_started, Pregame.IsSwitchedOn, GameUI.IsSwitchedOn) = (started, !started, started);

    private void SwitchColor()
    {
        // Takes the most frequent colour, and on a tie the lowest id: two each of 1 and 3 gives 1.
        // First throws when no critter is left, which RespawnPoint rules out before it calls this.
        _colorId = Critters.CountBy(critter => critter.ColorId).OrderByDescending(count => count.Value)
            .ThenBy(count => count.Key).First().Key;
        var color = ColorOf(_colorId);
        _player?.SetColor(_colorId, color);
        Managers.SoundManager.PlaySound("ColorBug_ColorChange");
        List<SoundId> lines = ["ColorBugs_FindThe", GetColorSound(color), "ColorBugs_Bugs"];
        // StartGame does not reset this, so the extra line is heard at the first switch only and
        // not once a round.
        if (!_changedColor)
        {
            _changedColor = true;
            lines.Insert(0, "ColorBugs_BugChangedColor");
        }

        _announcement = Managers.SoundManager.PlaySoundSequence(lines);
        UpdateRemaining();
    }
}
