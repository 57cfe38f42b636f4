using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;

namespace Pelmora.Tests.Drawing;

public sealed class ZoomTests
{
    [TestCase(2f, 2f, TestName = "The page stays as close as fingers bring it")]
    [TestCase(5f, 3f, TestName = "It goes back to where small hands still find their way")]
    [TestCase(0.4f, 1f, TestName = "It never gets smaller than the screen")]
    public void TwoFingersZoom(float factor, float settled)
    {
        using var table = new DrawingTable();
        table.Game.Pinch(0.6f, 0.5f, factor);
        table.Game.Advance(1);
        Assert.That(table.Canvas.GetZoomFactor(), Is.EqualTo(settled).Within(0.01f));
        if (settled == 1)
            Assert.That(table.Canvas.GetPanPosition().Length(), Is.LessThan(0.1f));
    }

    [TestCase(false, TestName = "However slow two fingers are")]
    [TestCase(true, TestName = "However slow they are on a touchpad")]
    public void SlowHandsZoom(bool isTouchpad)
    {
        using var table = new DrawingTable();
        var middle = new Vector2(1000, 700);
        InputState.Current.FeedPointer(middle);
        for (var reach = 100; reach <= 200; reach++)
        {
            if (isTouchpad)
            {
                InputState.Current.FeedZoom((reach + 1f) / reach);
                table.Game.Step();
            }
            else
            {
                Put(table, reach switch { 100 => TouchPhase.Began, 200 => TouchPhase.Ended, _ => TouchPhase.Moved },
                    middle - new Vector2(reach, 0), middle + new Vector2(reach, 0));
            }
        }

        table.Game.Advance(1);
        Assert.That(table.Canvas.GetZoomFactor(), Is.EqualTo(2).Within(0.05f));
    }

    [Test]
    public void TheRightMouseButtonMovesThePage()
    {
        using var table = new DrawingTable();
        table.Canvas.SetZoomFactor(3);
        var place = new Vector2(1000, 700);
        var held = table.Canvas.ConvertScreenPointToSurfacePoint(place);
        for (var step = 0; step <= 60; step++, place.X += 2)
        {
            InputState.Current.FeedGrip(step == 0 ? TouchPhase.Began : TouchPhase.Moved, place, turnsAndSpreads: false);
            table.Game.Step();
        }

        Assert.That(Vector2.Distance(table.Canvas.ConvertScreenPointToSurfacePoint(place - new Vector2(2, 0)), held),
            Is.LessThan(2));
    }

    [Test]
    public void WhatIsBetweenTheFingersStaysThere()
    {
        using var table = new DrawingTable();
        var (first, second) = (new Vector2(800, 700), new Vector2(1000, 700));
        var held = table.Canvas.ConvertScreenPointToSurfacePoint((first + second) / 2);
        Put(table, TouchPhase.Began, first, second);
        Put(table, TouchPhase.Moved, first, second);
        (first, second) = (new(700, 900), new(1200, 900));
        Put(table, TouchPhase.Moved, first, second);
        Assert.That(Vector2.Distance(table.Canvas.ConvertScreenPointToSurfacePoint((first + second) / 2), held), Is.LessThan(1));
    }

    [Test]
    public void FingersCatchAPageThatSpringsBack()
    {
        using var table = new DrawingTable();
        var canvas = table.Canvas;
        table.Game.Pinch(0.6f, 0.5f, 0.4f);
        table.Game.Step();
        canvas.OnPinchStart(new(300, 300), new(400, 300));
        canvas.OnPinchUpdate(new(300, 300), new(500, 300));
        var zoom = canvas.GetZoomFactor();
        table.Game.Advance(0.2f);
        Assert.That(canvas.GetZoomFactor(), Is.EqualTo(zoom));
    }

    [Test]
    public void FingersThatWaitForThePageTakeItAsItIsThen()
    {
        using var table = new DrawingTable();
        var canvas = table.Canvas;
        table.Game.Pinch(0.6f, 0.5f, 2);
        table.Game.Advance(1);
        canvas.DisablePinch();
        canvas.OnPinchStart(new(300, 300), new(400, 300));
        canvas.EnablePinch();
        canvas.OnPinchUpdate(new(300, 300), new(400, 300));
        Assert.That(canvas.GetZoomFactor(), Is.EqualTo(2).Within(0.01f));
    }

    [TestCase(false, 1.06f * 600 * 4 / 3)]
    [TestCase(true, 1.06f * 600)]
    public void AWindowOfAnotherShapeKeepsTheView(bool isPlacedByScreen, float wholePage)
    {
        using var table = new DrawingTable();
        var canvas = table.Canvas;
        canvas.SkipMainCameraAlign = isPlacedByScreen;
        canvas.SetZoomFactor(2);
        canvas.SetPanPosition(new(100, 50));
        App.Current.Get<Screen>().Resize(600, 600);
        table.Game.Step();
        Assert.That((canvas.GetZoomFactor(), canvas.GetPanPosition()), Is.EqualTo((2f, new Vector2(100, 50))));
        canvas.ResetZoom();
        Assert.That(canvas.MainCamera.Size, Is.EqualTo(wholePage).Within(0.1f));
    }

    private static void Put(DrawingTable table, TouchPhase phase, Vector2 first, Vector2 second)
    {
        table.Game.Touch(phase, first, steps: 0);
        table.Game.Touch(phase, second, finger: 1);
    }
}
