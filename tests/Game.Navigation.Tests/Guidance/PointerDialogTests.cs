using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Guidance;

public sealed class PointerDialogTests
{
    private static bool IsUp => Managers.DialogManager.GetDialog("PointerDialog") != null;

    [TestCase(0, 0, 10, 0.5f, 0.5f, 270, TestName = "It points down at what is in view")]
    [TestCase(8.8f, 0, 10, 0.963f, 0.5f, 270, TestName = "It stays whole beside what is at the very edge of the view")]
    [TestCase(5, -4, 10, 0.771f, 0.153f, 270, TestName = "It points down at what is low in the view")]
    [TestCase(0, 4, 10, 0.5f, 0.673f, 90, TestName = "It points from below at what is high in the view")]
    [TestCase(9.8f, 4, 10, 0.963f, 0.45f, 71, TestName = "It points at the very place that is just out of view")]
    [TestCase(50, 0, 10, 0.965f, 0.45f, 0, TestName = "It points from the right edge at what is far to the right")]
    [TestCase(-50, 50, 10, 0.755f, 0.944f, 90, TestName = "From between the buttons it points up to the clouds")]
    [TestCase(0, -50, 10, 0.5f, 0.056f, 270, TestName = "It points from the lower edge at what is far below")]
    [TestCase(-5, 1, -10, 0.035f, 0.45f, 180, TestName = "What is behind the camera at the left is shown at the left")]
    public void Pointing(float x, float y, float z, float screenX, float screenY, float degrees)
    {
        using var game = Stage();
        var pointer = Show(new(x, y - 1, z))!.Pointer;
        game.Advance(2);
        var screen = Fingers.PlaceOf(pointer) / game.App.Get<Screen>().Size;
        Assert.That(Vector2.Distance(screen, new(screenX, screenY)), Is.LessThan(0.005f));
        Assert.That(Angles.Difference(pointer.LocalAngles.Z, degrees), Is.Zero.Within(1));
        Assert.That(pointer.LocalScale.X, Is.EqualTo(1));
    }

    [Test]
    public void ItLeadsNobodyAwayInTheMiddleOfPlaying()
    {
        using var game = Stage();
        var hand = Show(new(0, -50, 10))!.Onward;
        game.Advance(2);
        Assert.That(hand.IsActive);
        for (var taps = 0; taps < 3; taps++)
        {
            game.Tap(0.2f, 0.5f);
            game.Advance(1);
            Assert.That(hand.IsActive, Is.False);
        }

        game.Advance(2);
        Assert.That(hand.IsActive);
    }

    [TestCase(true, TestName = "The small hand does not stay behind a button that comes over it")]
    [TestCase(false, TestName = "It does not stay over a button either")]
    public void ItMakesRoomForButtons(bool isOver)
    {
        using var game = Stage();
        var dialog = Show(new(50, -1, 10))!;
        game.Advance(2);
        var button = new Node("Button", dialog.Node.Parent) { Position = dialog.Pointer.Position };
        button.UseBox().Size = new(250);
        button.Add<Image>();
        if (!isOver)
            button.SiblingIndex = 0;
        game.Advance(0.1f);
        Assert.That(dialog.Onward.IsActive);
        Assert.That(Vector2.Distance(Fingers.PlaceOf(button), Fingers.PlaceOf(dialog.Pointer)), Is.GreaterThan(180));
    }

    [Test]
    public void OnlyItsLatestOwnerClosesIt()
    {
        using var game = Stage();
        var dialog = Show(new(0, 0, 10))!;
        Assert.That(dialog.Chest.IsSwitchedOn, Is.False);
        dialog.Setup(new Node("Chest"), "chest");
        Assert.That(dialog.Chest.IsSwitchedOn, "it tells what it leads to");
        dialog.Close("quest");
        Assert.That(IsUp, Is.True);
        dialog.Close("chest");
        Assert.That(IsUp, Is.False);
    }

    [Test]
    public void ItDoesNotStayWhereThereIsNothingToPointAt()
    {
        using var game = Stage();
        Show(default);
        Signal.Send(SignalType.LocationEnterFinishing, "Hatchery", "World");
        Assert.That(IsUp, Is.True);
        Signal.Send(SignalType.LocationEnterFinishing, "World", "Hatchery");
        Assert.That(IsUp, Is.False);

        Show(default);
        SceneTree.Current.Create("WorldNeighborhood");
        game.Step(2);
        Assert.That(IsUp, Is.False);
        Show(default);
        game.Step(2);
        Assert.That(IsUp, Is.False);
    }

    private static HeadlessGame Stage()
    {
        var game = new HeadlessGame();
        new Node("Eye") { Tag = "MainCamera" }.Add<Camera>();
        // The pointer only asks whether there is a world, so this one gets nothing to run with.
        new Node("World").Add(Activator.CreateInstance<WorldEnvironment>()).Enabled = false;
        game.AddDialogs("Standard");
        return game;
    }

    private static PointerDialog? Show(Vector3 target)
    {
        PointerDialog? shown = null;
        Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog",
            setUp: dialog => (shown = dialog).Setup(target, "quest"));
        return shown;
    }
}
