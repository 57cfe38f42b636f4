using System.Globalization;
using Pelmora.Engine.Texts;

namespace Pelmora.World.Furniture;

/// <summary>Shows on a tree the eggs that wait to be hatched. Without any, the sign of the hatchery turns pale.</summary>
public sealed class WorldEggTreeController : Component
{
    public required IReadOnlyList<Node> Eggs { get; set; }
    public required SpaceText EggText { get; set; }
    public required ActivitySelector Button { get; set; }
    public Color LockedColor { get; set; } = Color.White;

    public void UpdateEggs()
    {
        var count = SaveUtil.Rewards.Eggs;
        for (var i = 0; i < Eggs.Count; i++)
            Eggs[i].IsSwitchedOn = i < count;
        EggText.Content = count.ToString(CultureInfo.InvariantCulture);
        if (count < 1)
            Button.SetColor(LockedColor);
        else
            Button.SetColor(Button.ActivityType);
    }

    protected override void OnStart() => Run(KeepCount());

    private IEnumerator<Step> KeepCount()
    {
        while (true)
        {
            UpdateEggs();
            yield return Step.Seconds(2);
        }
    }
}
