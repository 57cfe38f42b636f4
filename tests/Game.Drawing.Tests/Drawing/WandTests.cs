using System.Numerics;
using Pelmora.Engine.Files;

namespace Pelmora.Tests.Drawing;

public sealed class WandTests
{
    private DrawingTable _table = null!;

    private EffectSurface Effects => _table.Canvas.Effects!;

    /// <summary>What lies in each cell, from the lower left.</summary>
    private string OnPage =>
        string.Join(' ', Saved().Select(effect => $"{Effects.GetGridIndex(new(effect.Pos.X, effect.Pos.Y))}{effect.EffectId}"));

    [SetUp]
    public void Begin()
    {
        _table = new();
        Signal.Send(SignalType.SelectColoringTool, ToolType.Wand);
    }

    [TearDown]
    public void End() => _table.Dispose();

    [Test]
    public void EachCellHoldsOneEffectAndAWaveIsOneStepBack()
    {
        Wave("Stars", new(-780, -580), new(-450, -580));
        Assert.That(OnPage, Is.EqualTo("0Stars 1Stars 2Stars 3Stars"));
        Wave("Hearts", new(-650, -580), new(-550, -580), new(-650, -580), new(-650, -450));
        Assert.That(OnPage, Is.EqualTo("0Stars 1Hearts 2Hearts 3Stars 17Hearts"));

        Signal.Send(SignalType.Undo);
        Assert.That(OnPage, Is.EqualTo("0Stars 1Stars 2Stars 3Stars"));
        Signal.Send(SignalType.Undo);
        Assert.That(OnPage, Is.Empty);
        Signal.Send(SignalType.Redo);
        Signal.Send(SignalType.Redo);
        Assert.That(OnPage, Is.EqualTo("0Stars 1Hearts 2Hearts 3Stars 17Hearts"));
    }

    [Test]
    public void TheEraserTakesThemAwayAndUndoBringsThemBack()
    {
        Wave("Stars", new(-780, -580), new(-450, -580));
        Signal.Send(SignalType.SelectColoringTool, ToolType.Eraser);
        Signal.Send(SignalType.SelectBrush, "13");
        _table.Draw(new Vector2(-640, -400), new Vector2(-640, -550));
        Assert.That(OnPage, Is.EqualTo("0Stars 3Stars"));
        Signal.Send(SignalType.Undo);
        Assert.That(OnPage, Is.EqualTo("0Stars 1Stars 2Stars 3Stars"));
        Signal.Send(SignalType.Redo);
        Assert.That(OnPage, Is.EqualTo("0Stars 3Stars"));
    }

    [Test]
    public void EffectsAreThereAgainWhenTheDrawingIsOpened()
    {
        Wave("Flowers", new(0, 0), new(300, 0));
        var before = OnPage;
        _table.Save();
        _table = _table.ComeBack();
        _table.Open();
        Assert.That((OnPage, before.Length), Is.EqualTo((before, before.Length)));
        Assert.That(before, Is.Not.Empty);
    }

    [Test]
    public void APinchEndsAWaveAndLeavesWhatItHasDone()
    {
        Choose("Stars");
        _table.Finger(Engine.Input.TouchPhase.Began, Vector2.Zero);
        _table.Finger(Engine.Input.TouchPhase.Moved, new(150, 0));
        _table.Finger(Engine.Input.TouchPhase.Moved, new(250, 0));
        _table.Finger(Engine.Input.TouchPhase.Began, new(300, 300), finger: 1);
        Assert.That((Effects.StrokeStarted, _table.Canvas.UndoAvailable), Is.EqualTo((false, false)));
        Assert.That(OnPage, Does.StartWith("104Stars"));

        // Nobody has saved anything when the power goes.
        _table.Game.Advance(2);
        SafeFile.WaitForAll();
        _table = _table.ComeBack();
        _table.Open();
        Assert.That(OnPage, Does.StartWith("104Stars"));
    }

    [Test]
    public void AnEggHatchesAndTheChickStays()
    {
        Wave("Chicks", Vector2.Zero);
        var figure = Effects.SpawnEffectsContainer.FindInChildren<Engine.Animation.Skeleton>()!;
        var seen = new List<string> { figure.Animation };
        for (var i = 0; i < 12 * 60; i++)
        {
            _table.Game.Step();
            if (figure.Animation != seen[^1])
                seen.Add(figure.Animation);
        }

        Assert.That(seen, Is.EqualTo(new[] { "lie", "hatch", "hop" }));
    }

    private void Wave(string effect, params Vector2[] points)
    {
        Choose(effect);
        _table.Draw(points);
    }

    private static void Choose(string effect) =>
        Signal.Send(SignalType.SelectEffect, Managers.Inventory.GetItem<EffectItem>(InvType.Effect, effect)!);

    private List<EffectSaveData> Saved()
    {
        var drawing = new ColoringSaveData();
        var saving = Effects.Serialize(drawing);
        saving.MoveNext();
        return drawing.Effects;
    }
}
