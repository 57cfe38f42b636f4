namespace Pelmora.Activities.Arcade.IceCream;

// The tower falls, lies on the pavement beside the best one, and is paid for.
public sealed partial class IceCreamLocation
{
    /// <summary>How far to each side a row reaches, with the cone beside its number.</summary>
    private const float RowReach = 9.7f;

    /// <summary>How far to each side there is scenery, less what lies beyond the markers at the edges.</summary>
    private const float SceneryReach = 30.5f;

    /// <summary>
    /// Paying takes longer. Where nothing is earned, as at school, the towers still lie there until a record has been praised.
    /// </summary>
    private const float SecondsToLook = 3;

    private IReadOnlyList<Picture?> _topScoops = [];

    public CreativityRewardSize HighScoreRewardSize { get; set; } = CreativityRewardSize.Medium;
    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Small;

    /// <summary>A splat stands for this many percent of the hardest height.</summary>
    public int CutsceneScorePerMess { get; set; } = 15;
    public float CutsceneAnimateTimePerUnit { get; set; } = 0.075f;
    public EaseType CutsceneAnimateEase { get; set; } = EaseType.EaseOutQuad;
    public required Node HighScoreGrp { get; set; }
    public required Node HighScoreBG { get; set; }

    /// <summary>The upper row, which shows the best height.</summary>
    public required IceCreamScoreStack ScoreStack1 { get; set; }
    public required IceCreamScoreStack ScoreStack2 { get; set; }
    public bool IsCutscene { get; private set; }

    /// <summary>Where a scoop of a fallen tower goes out of sight.</summary>
    public required Template Splash { get; set; }

    public void OnScoopBreakOff()
    {
        if (!IsPlaying)
            return;
        StopGame();
        Hints.StopAll();
        _topScoops = [.. Stack.Links.TakeLast(ScoreStack1.TopScoops.Count).Select(scoop => scoop.Scoop.Picture)];
        OweDust(StackCount > _highScore ? HighScoreRewardSize : RewardSize);
        CheckForHighScore();
        SaveGames();
        Run(Fall());
    }

    public bool IsInView(Node node) => node.Position.Y > CameraPosition.Y - EnvCamera.Size;

    public void SplashOf(IceCreamScoop scoop)
    {
        var place = scoop.Node.Position with { Y = CameraPosition.Y - EnvCamera.Size };
        (SpawnEffect(Splash, place) as IceCreamLandOnScoopFX)?.SetColor(scoop.FlavorColor);
        if (scoop.IsTop)
            Managers.SoundManager.PlaySound("IceCream_Score_Splat");
    }

    private IEnumerator<Step> Fall()
    {
        Managers.MusicManager.StopMusic(0.5f);
        var top = Stack.Top;
        var lean = top?.Node.LocalRotation ?? Quaternion.Identity;
        Stack.BreakOff();
        // The view goes down with the tower, and to where it topples as far as there is scenery.
        var free = Math.Max(SceneryReach - ScreenRightEdge.Position.X, 0);
        var x = Math.Clamp(top == null ? 0 : top.Node.Position.X + top.Body.Velocity.X * 0.7f, -free, free);
        MoveCamera(new(x, Math.Max(CameraPosition.Y - SpawnScoopYPos, 0), CameraPosition.Z), 2, EaseType.EaseOutQuad);
        var cone = Cone.Node;
        var fall = Tween.CreateSet("AnimateConeFall");
        fall.AddTrack(0).AddMoveTo(cone, cone.Position - Vector3.UnitY * SpawnScoopYPos, 2, EaseType.Linear);
        fall.AddTrack(1).AddStepFunction(share => AnimateRotation(cone, share, cone.LocalRotation, lean), 2, EaseType.Linear);
        fall.Play();
        Managers.SoundManager.PlaySound("IceCream_TipFail");
        yield return Step.Seconds(3);
        PlayCutscene();
        Managers.MusicManager.PlayMusic(MusicId, 1);
    }

    private void PlayCutscene()
    {
        if (IsLeaving || IsInactive || IsCutscene)
            return;
        StopGame();
        DestroyAllEffects();
        ShowResults(true);
        HidesWayBack = true;
        Log.Message($"Previous high score: {_highScore} - Score: {StackCount}");
        var isBest = StackCount > _highScore;
        var isFirst = _highScore == 0;
        ScoreStack2.Node.IsSwitchedOn = !isFirst;
        ScoreStack1.Setup(this, Math.Max(StackCount, _highScore), isBest: true, isSide: !isBest);
        ScoreStack2.Setup(this, Math.Min(StackCount, _highScore), isBest: false, isSide: false);
        _highScore = Math.Max(StackCount, _highScore);

        var (own, other) = isBest ? (ScoreStack1, ScoreStack2) : (ScoreStack2, ScoreStack1);
        own.ShowCone(_topScoops);
        other.ShowCone([]);
        var endX = own.Node.LocalPosition.X + own.Width;
        var seconds = endX * CutsceneAnimateTimePerUnit;
        LayOut(isFirst, endX - 1);
        GroundCamera();
        MoveCamera(CameraPosition with { X = endX - 1 }, seconds, CutsceneAnimateEase, "AnimateCutscene");
        Run(Reward(isBest, seconds));
    }

    /// <summary>The first tower of all lies alone in the middle, and is as large as the window has room.</summary>
    /// <param name="restX">where the view comes to rest, and so what stays in its place</param>
    private void LayOut(bool isFirst, float restX)
    {
        var scale = isFirst ? Math.Clamp(ScreenRightEdge.Position.X / RowReach, 1, 1.5f) : 1;
        var middle = new Vector3(restX, isFirst ? ScoreStack1.Node.LocalPosition.Y : 0, 0);
        (HighScoreGrp.LocalScale, HighScoreGrp.LocalPosition) = (new(scale), new Vector3(restX, 0, 0) - scale * middle);
    }

    private IEnumerator<Step> Reward(bool isBest, float panSeconds)
    {
        yield return Step.Seconds(panSeconds * 0.75f);
        var isPaid = false;
        PayOwedDust(_ => isPaid = true);
        yield return Step.Seconds(panSeconds * 0.25f);
        if (isBest)
            Say("IceCream_NewHighScore");
        yield return Step.Seconds(SecondsToLook);
        yield return Step.Until(() => isPaid);
        StartNextRound();
    }

    private void StartNextRound()
    {
        if (IsPlaying || !IsCutscene || IsLeaving || IsInactive)
            return;
        Say("IceCream_Next_Round");
        HidesWayBack = false;
        StartGame();
    }

    private void ShowResults(bool areShown)
    {
        IsCutscene = HighScoreGrp.IsSwitchedOn = HighScoreBG.IsSwitchedOn = areShown;
        GameGrp.IsSwitchedOn = GameBG.IsSwitchedOn = !areShown;
        _dialog?.ShowCounter(!areShown);
    }
}
