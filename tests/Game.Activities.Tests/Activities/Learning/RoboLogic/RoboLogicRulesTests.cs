/*
 * Checks the rules of the cannon lesson without running the game. The first test makes paths from
 * 10,000 seeds and walks each from the cannon's side to the target, as a ball would fly. The
 * second asks one hint giver four times in a row and joins its answers into a line.
 */
using Pelmora.Activities.Learning.RoboLogic;
using Pelmora.Engine.Running;
using static Pelmora.Activities.Learning.RoboLogic.RoboLogicInputDirection;

namespace Pelmora.Tests.Activities.Learning.RoboLogic;

public sealed class RoboLogicRulesTests
{
    private const int Columns = 6;

    [TestCase(1, 100)]
    [TestCase(2, 50)]
    [TestCase(3, 0)]
    [TestCase(3, 80)]
    public void ABallThatFollowsThePathVisitsEverySlotAndHitsTheTarget(int rows, int springPercent)
    {
        var withSpring = 0;
        for (var seed = 0; seed < 10_000; seed++)
        {
            var path = new RoboLogicPath(new Chance(seed), rows, Columns, springPercent);
            // A cell without a step holds no slot. ToDictionary throws if two steps share a cell.
            var slots = path.Cells.Where(cell => cell.Step != None)
                .ToDictionary(cell => (cell.Row, cell.Column), cell => cell.Step);
            var isAsTold = path.StartRow <= 1 && !slots.ContainsValue(Left)
                && slots.ContainsValue(HighJump) == path.RequiresSpring;
            var (row, column, heading) = (path.StartRow, 0, Right);
            // Remove hands over the step and deletes it, so a path that runs in a circle ends the
            // walk instead of looping forever.
            while (slots.Remove((row, column), out var step))
            {
                // A HighJump keeps the heading and covers two cells: from row 1, column 2, heading
                // Right, the ball goes on at column 4.
                var cells = step == HighJump ? 2 : 1;
                heading = step == HighJump ? heading : step;
                (row, column) = heading switch
                {
                    Up => (row - cells, column),
                    Down => (row + cells, column),
                    _ => (row, column + cells),
                };
            }

            // The walk must end in column 6, one past the last column, in the target's row and
            // with no slot left unvisited.
            if (!isAsTold || (row, column, slots.Count) != (path.TargetRow, Columns, 0))
                Assert.Fail($"seed {seed}");
            withSpring += path.RequiresSpring ? 1 : 0;
        }

        Assert.That(withSpring, springPercent switch { 0 => Is.Zero, 100 => Is.EqualTo(10_000), _ => Is.InRange(500, 9_000) });
    }

    [TestCase(true, false, 5, 5, ExpectedResult = "Oops Almost - -")]
    [TestCase(true, true, 2, 5, ExpectedResult = "Oops Almost UseSpring -")]
    [TestCase(true, true, 3, 7, ExpectedResult = "Oops UseSpring - -")]
    [TestCase(false, false, 5, 5, ExpectedResult = "WrongWay Almost - -",
        TestName = "Where an arrow has led the ball astray, none is asked for")]
    public string WhatFourSplatsAreAnsweredWith(bool isOnEmptySlot, bool requiresSpring, int filled, int slots)
    {
        // One object serves the four calls, because an answer depends on those already given: with
        // 2 of 5 slots filled UseSpring comes third, with 3 of 7 second.
        var hints = new RoboLogicSplatHints(requiresSpring);
        return string.Join(' ',
            Enumerable.Range(0, 4).Select(_ => hints.Next(isOnEmptySlot, filled, slots).Name?.Split('_')[1] ?? "-"));
    }
}
