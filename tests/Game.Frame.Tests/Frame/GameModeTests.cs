/*
 * Switches from one game mode to another behind a loading curtain and compares the order of their
 * callbacks. DiaryMode and DiaryCurtain write to one static list, which the test clears first;
 * GameModeManager calls them as the game steps. In the expected order the new mode prepares before
 * the old one unloads, and plays before the curtain goes up.
 */
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class DiaryMode : GameMode
{
    public static List<string> Diary { get; } = [];

    protected override void OnPreparing() => Diary.Add($"{CodeName} prepares");
    protected override void OnActive() => Diary.Add($"{CodeName} plays");
    protected override void OnUnloading() => Diary.Add($"{CodeName} unloads");
    protected override void OnNotActive() => Diary.Add($"{CodeName} is over");
}

public sealed class DiaryCurtain : LoadingScreenBase
{
    public override IEnumerator<Step> StartShow() => Say("curtain down");
    public override IEnumerator<Step> StartHide() => Say("curtain up");

    /// <summary>
    /// An iterator runs no code until it is first advanced, so the news marks when the curtain is
    /// really run, not when StartShow or StartHide is called.
    /// </summary>
    private static IEnumerator<Step> Say(string news)
    {
        DiaryMode.Diary.Add(news);
        yield return Step.NextFrame;
    }
}

public sealed class GameModeTests
{
    [Test]
    public void ModesTakeTurns()
    {
        DiaryMode.Diary.Clear();
        using var game = new HeadlessGame();
        game.Write("Arena.xml", "<Scene><Node /></Scene>");
        game.Write("Stands.xml", "<Scene><Node /></Scene>");
        game.Write("Race.xml",
            """<Node><DiaryMode codeName="race"><Scenes mainScene="Maps/Arena" additiveScenes="Stands" /></DiaryMode></Node>""");
        game.Write("Quiz.xml", """<Node><DiaryMode codeName="quiz" /></Node>""");
        var modes = game.Add<GameModeManager>();
        modes.LoadingScreen = new Node().Add<DiaryCurtain>();
        // Without loading, quiz goes straight to playing and does not prepare.
        modes.SwitchToGameMode("Quiz", withLoading: false);
        modes.SwitchToGameMode("Race", withLoading: true);
        game.Step(5);

        Assert.That(string.Join(", ", DiaryMode.Diary), Is.EqualTo(
            "quiz plays, curtain down, race prepares, quiz unloads, quiz is over, race plays, curtain up"));
        Assert.That((SceneTree.Current.Active.Name, SceneTree.Current.Find("Stands") != null, modes.CurrentGameMode!.CodeName),
            Is.EqualTo(("Arena", true, "race")));
    }
}
