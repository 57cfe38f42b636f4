/*
 * Checks the section menu and the badges for new content in a headless game with two small rooms
 * of its own. Begin writes the scenes Attic and LabMap before the game starts, so both can be
 * visited, and waits until Attic is shown and idle. The tests then tap the menu or spawn badges
 * and let time run.
 */
namespace Pelmora.Tests.Navigation;

public sealed class SectionMenuTests
{
    private HeadlessGame _game = null!;

    private static QuickNav_Ctrl Menu => (QuickNav_Ctrl)Managers.DialogManager.GetDialog("QuickNavDialog")!;

    [SetUp]
    public void Begin()
    {
        _game = new();
        foreach (var name in (string[])["Attic", "LabMap"])
            _game.Write($"{name}.xml", """<Scene><Node name="Room"><EmptyRoom showQuickNav="true" /></Node></Scene>""");
        _game.Start("Attic");
        _game.Until(() => Launch.IsShowing("Attic") && Launch.IsIdle);
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// After 0.4 seconds the menu is still on its way and the room is left by code. After 1.3
    /// seconds it is fully down and an option can be tapped, which also sets the section.
    /// </summary>
    [TestCase(0.4f, false, TestName = "Left while it runs down")]
    [TestCase(1.3f, true, TestName = "Left by one of its options")]
    public void TheMenuIsClosedAndReadyAtTheNextPlace(float seconds, bool byOption)
    {
        _game.Tap("Sections");
        _game.Advance(seconds);
        if (byOption)
            _game.Tap("Menu/Lab");
        else
            Managers.LocationManager.GoTo("LabMap");
        _game.Until(() => Launch.IsShowing("LabMap") && Launch.IsIdle);
        Assert.That(Managers.Game.CurrentGameSection == GameSection.LAB, Is.EqualTo(byOption));
        Assert.That((Menu.IsOpen, Menu.IsBusy, Menu.Options.Count(option => option.Node.IsActive)),
            Is.EqualTo((false, false, 0)));

        // Opening it once more shows that nothing was left half done: it reaches its full height
        // with five options.
        _game.Tap("Sections");
        _game.Advance(1.3f);
        Assert.That((Menu.Background.UseBox().Size.Y, Menu.Options.Count(option => option.Node.IsActive)),
            Is.EqualTo((1190f, 5)));
    }

    [Test]
    public void ABadgeThatLooksForItselfIsNotHeldUpByAnotherThatGoes()
    {
        _game.Write("Watcher.xml",
            """<Node><NewContentBadge types="Sticker" showOnStart="true" badge="#Mark" /><Node name="Mark" /></Node>""");
        var (stays, goes) = (_game.Spawn("Watcher").Get<NewContentBadge>(), _game.Spawn("Watcher"));
        _game.Step(2);
        Assert.That(stays.Badge.IsActive, Is.False);

        Managers.UnlocksManager.AddUnlockedItem(InvType.Sticker, "Prize", UnlockType.Chest, isNew: true);
        // The signal names Page while the badges watch Sticker, so the new Sticker added before it
        // is what the badge has to find. The other badge is destroyed before the next step, while
        // both have yet to answer.
        Signal.Send(SignalType.RewardEarned, InvType.Page);
        goes.Destroy();
        _game.Advance(2);
        Assert.That((stays.Badge.IsActive, stays.Badge.LocalScale.X), Is.EqualTo((true, 1f)));
    }
}
