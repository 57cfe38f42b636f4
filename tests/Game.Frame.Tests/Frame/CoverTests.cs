/*
 * Spawns dialog templates one after another on a table of 2048 x 1536 and looks for a bound button
 * that fills it entirely, which would take a touch meant for anything behind it. A template with
 * such a button must hold a UIBackButton or a CoveringDialog. RewardDialog is left out.
 */
using Pelmora.Drawing.Library;
using Pelmora.Engine.Content;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Interface.Controls;
using Pelmora.Engine.Scenes;

namespace Pelmora.Tests.Frame;

public sealed class CoverTests
{
    /// <summary>A touch anywhere on it opens the chest, which nothing leads past.</summary>
    private const string Chest = "RewardDialog";

    [Test]
    public void WhateverATouchBesideItClosesTheEscapeKeyClosesToo()
    {
        using var game = new HeadlessGame();
        HeadlessGame.LeaveGameContentAlone();
        // Nothing wakes on it: only how things lie counts.
        var table = new Node("Table") { IsSwitchedOn = false };
        table.UseBox().Size = new(2048, 1536);

        var covers = 0;
        var dialogs = Assets.Current.NamesOf<Template>().Except([Chest]).Select(name => Assets.Current.Find<Template>(name)!)
            .Where(template => template.Holds<DialogController>());
        foreach (var template in dialogs)
        {
            var dialog = template.Spawn(table);
            if (dialog.FindAll<Button>(evenInactive: true).Any(button => button.Clicked.IsBound && Covers(button.Node, table)))
            {
                covers++;
                Assert.That(template.Holds<UIBackButton>() || template.Holds<CoveringDialog>(),
                    $"{template.Name} covers the way back, and the escape key does not close it");
            }

            dialog.Destroy();
        }

        // Had Covers found nothing, the assertion in the loop would not have run at all.
        Assert.That(covers, Is.Positive);
    }

    private static bool Covers(Node node, Node table)
    {
        // Climbs to the table and stops at the first box with another size or an offset, so a
        // button that fills a smaller panel does not count.
        var isAsLarge = true;
        for (; node != table && isAsLarge; node = node.Parent!)
            isAsLarge = node.UseBox().Size == table.UseBox().Size && node.UseBox().Place == default;
        return isAsLarge;
    }
}
