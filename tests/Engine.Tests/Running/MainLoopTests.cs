/*
 * Checks that code awaiting outside work through MainLoop resumes during a step, on the thread
 * that runs the game.
 */
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Tests.Running;

public sealed class MainLoopTests
{
    [Test]
    public void WhatIsAwaitedGoesOnInAStepOnTheGamesThread()
    {
        using var app = new HeadlessApp();
        var outside = new TaskCompletionSource<int>();
        MainLoop.Current.WaitsForAnswers = false;
        var asking = Ask();

        app.Advance(seconds: 1);
        Assert.That(asking.IsCompleted, Is.False);
        outside.SetResult(7);
        MainLoop.Current.WaitsForAnswers = true;
        app.Step();

        // Reading Result of an unfinished task would block the very thread that steps the game, so
        // completion is checked first.
        Assert.That(asking.IsCompleted ? asking.Result : default, Is.EqualTo((7, Thread.CurrentThread)));

        async Task<(int, Thread)> Ask() => (await MainLoop.Current.Beside(_ => outside.Task), Thread.CurrentThread);
    }
}
