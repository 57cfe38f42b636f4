/*
 * Checks the pointer that leads the child to a goal: where it stands, which way it turns, who may
 * close it and when it closes by itself. Stage builds a bare scene with a camera at the origin,
 * and Show opens the dialog for the owner "quest" and returns it. Places are compared as shares of
 * the screen, so they do not depend on its size in pixels.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Tests.Guidance;

public sealed class PointerDialogTests
{
    private static bool IsUp => Managers.DialogManager.GetDialog("PointerDialog") != null;

    /// <summary>
    /// Angles run anticlockwise from the right: 0 points right, 135 up to the left, 180 left and
    /// 270 down. Goals out of view are held near the border, between 0.08 and 0.92 across and 0.22
    /// and 0.78 upwards.
    /// </summary>
    [TestCase(0, 0, 10, 0.5f, 0.5f, 270, TestName = "It points down at what is in view")]
    [TestCase(50, 0, 10, 0.92f, 0.5f, 0, TestName = "It points from the right edge at what is far to the right")]
    [TestCase(-50, 50, 10, 0.08f, 0.78f, 135, TestName = "It points from a corner at what is far up to the left")]
    [TestCase(0, -50, 10, 0.5f, 0.22f, 270, TestName = "It points from the lower edge at what is far below")]
    [TestCase(-5, 0, -10, 0.08f, 0.5f, 180, TestName = "What is behind the camera at the left is shown at the left")]
    public void Pointing(float x, float y, float z, float screenX, float screenY, float degrees)
    {
        using var game = Stage();
        // The target lies one unit below the height in the case, because the pointer stands one
        // unit above its target: a target at (0, -1, 10) is shown in the middle of the screen.
        var pointer = Show(new(x, y - 1, z))!.Pointer;
        game.Advance(2);
        var screen = Fingers.PlaceOf(pointer) / game.App.Get<Screen>().Size;
        Assert.That(Vector2.Distance(screen, new(screenX, screenY)), Is.LessThan(0.005f));
        Assert.That(Angles.Difference(pointer.LocalAngles.Z, degrees), Is.Zero.Within(1));
        Assert.That(pointer.LocalScale.X, Is.EqualTo(1));
    }

    [Test]
    public void TouchesGoThroughIt()
    {
        using var game = Stage();
        var dialog = Show(new(0, 0, 10))!;
        game.Advance(2);
        // Index 0 puts the button under the dialog at the pointer's place, so a tap reaches it
        // only if the pointer lets touches through.
        var button = new Node("Button", dialog.Node.Parent) { Position = dialog.Pointer.Position, SiblingIndex = 0 };
        button.UseBox().Size = new(600);
        button.Add<Image>();
        var taps = 0;
        button.Add<Button>().Clicked.Add(() => taps++);
        var tip = Fingers.PlaceOf(dialog.Pointer) / game.App.Get<Screen>().Size;
        game.Tap(tip.X, tip.Y + 0.08f);
        Assert.That(taps, Is.EqualTo(1));
    }

    [Test]
    public void OnlyItsLatestOwnerClosesIt()
    {
        using var game = Stage();
        var dialog = Show(new(0, 0, 10))!;
        // The second Setup hands the dialog from "quest" to "chest". From then on a Close by
        // "quest" has no effect.
        dialog.Setup(new Node("Chest"), "chest");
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
        // The two signals differ only in the order of the names: with World last the dialog stays,
        // with Hatchery last it closes.
        Signal.Send(SignalType.LocationEnterFinishing, "Hatchery", "World");
        Assert.That(IsUp, Is.True);
        Signal.Send(SignalType.LocationEnterFinishing, "World", "Hatchery");
        Assert.That(IsUp, Is.False);

        Show(default);
        // The neighbourhood closes a pointer that is already up, and one that is opened while it
        // exists goes as well, both within two steps.
        SceneTree.Current.Create("WorldNeighborhood");
        game.Step(2);
        Assert.That(IsUp, Is.False);
        Show(default);
        game.Step(2);
        Assert.That(IsUp, Is.False);
    }

    /// <summary>
    /// The camera stays at the origin, so targets with a positive Z lie before it and those with a
    /// negative Z behind. The caller disposes the game.
    /// </summary>
    private static HeadlessGame Stage()
    {
        var game = new HeadlessGame();
        new Node("Eye") { Tag = "MainCamera" }.Add<Camera>();
        // The pointer only asks whether there is a world, so this one gets nothing to run with.
        new Node("World").Add(Activator.CreateInstance<WorldEnvironment>()).Enabled = false;
        game.AddDialogs("Standard");
        return game;
    }

    /// <summary>
    /// The dialog is caught in the setup callback. The result is null if that callback has not run
    /// by the time ShowAsync returns, and the tests that use the result rely on its having run.
    /// </summary>
    private static PointerDialog? Show(Vector3 target)
    {
        PointerDialog? shown = null;
        Managers.DialogManager.ShowAsync<PointerDialog>("PointerDialog",
            setUp: dialog => (shown = dialog).Setup(target, "quest"));
        return shown;
    }
}
