namespace Pelmora.Activities.Lab;

/// <summary>
/// The base of the colour games in the lab. Round follows round until the child leaves; each ends with a show that pays dust, and
/// the last row of the scene's table of rounds goes on for ever.
/// </summary>
public abstract class LabGameLocation : PieceGameLocation
{

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Medium;

    /// <summary>What is to be done in a round, such as the balls to pop.</summary>
    public int ObjectiveCount { get; set; } = 6;

    /// <summary>Sees all that is played with.</summary>
    public required Camera EnvCamera { get; set; }

    /// <summary>In a development build a round ends with the first success.</summary>
    public bool EditorQuickCutscene { get; set; }

    public bool IsPlaying { get; protected set; }

    /// <summary>The show at the end of a round is on.</summary>
    public bool IsCutscene { get; protected set; }

    /// <summary>Counts the rounds of this visit, from 0.</summary>
    public int CurrentRound { get; protected set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/lab"];

    /// <summary>The colours of the game; there from the end of loading.</summary>
    protected LabPalette Palette { get; private set; } = null!;

    /// <summary>False while the first hint is on its way.</summary>
    protected bool AllowsTouch { get; set; } = true;

    public Color GetRandomColor() => Chance.Pick(Palette.Colors);

    public T? CheckRay<T>(Vector2 position) where T : class => EnvCamera.CheckRay<T>(position);
    public T? CheckRay2D<T>(Vector2 position) where T : class => EnvCamera.CheckRay2DAll<T>(position).FirstOrDefault();

    /// <summary>The show has come to its prize.</summary>
    public void GiveReward() => PayOwedDust(_ =>
    {
        if (!IsLeaving)
            OnGiveRewardComplete();
    });

    protected abstract void OnGiveRewardComplete();

    /// <summary>Begins the next round.</summary>
    protected abstract void StartGame();

    /// <summary>Ends a round wherever it is.</summary>
    protected abstract void StopGame();

    protected void LoadPalette(Func<ColorsData, List<string>> list) =>
        Palette ??= new(Managers.DataHub.GetData<ColorsData>() ?? new(), list);

    protected T? GetRound<T>(IReadOnlyList<T> table) where T : class =>
        table.Count == 0 ? null : table[Math.Min(CurrentRound, table.Count - 1)];

    /// <summary>In the first round, nothing can be touched until a child who is new here has been shown what to do.</summary>
    /// <param name="show">lets things be touched again when it is done</param>
    protected void StartFirstHint(Enum step, float delaySeconds, Action show)
    {
        if (CurrentRound > 0 || !Hints.IsDue(step))
            return;
        AllowsTouch = false;
        this.HintAfter(delaySeconds, () =>
        {
            if (Hints.IsDue(step))
                show();
            else
                AllowsTouch = true;
        });
    }

    protected override void Exit(bool back)
    {
        StopGame();
        StopTasks();
        KillAllAnimations();
        Exited();
    }
}
