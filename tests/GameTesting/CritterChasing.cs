using System.Numerics;
using Pelmora.Activities.Arcade.Critters;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who leads the caterpillar to the critters that it looks for.</summary>
public static class CritterChasing
{
    public static SnakePlayer Caterpillar => SceneTree.Current.FindAll<SnakePlayer>().Single();
    public static List<SnakePowerUp> FreeCritters =>
        [.. SceneTree.Current.FindAll<SnakePowerUp>().Where(critter => !critter.Collected)];

    extension(HeadlessGame game)
    {
        public void ClearTheLeaf()
        {
            var caterpillar = Caterpillar;
            for (var taps = 0; FreeCritters.Count > 0; taps++)
            {
                if (taps == 1500)
                    throw new PlayException($"{FreeCritters.Count} critters were not caught");
                // A critter inside the turning circle is only reached by going straight on for a while.
                if (taps % 40 < 36)
                    game.TapTowards(FreeCritters.Where(critter => critter.ShowIndicator)
                        .MinBy(critter => Vector3.Distance(critter.Node.Position, caterpillar.Node.Position))!);
                game.Advance(0.2f);
            }
        }

        private void TapTowards(SnakePowerUp critter)
        {
            var (head, camera) = (Caterpillar.Node.Position, critter.Camera!);
            var way = critter.Node.Position - head;
            var place = camera.WorldToScreen(head + Vector3.Normalize(way) * MathF.Min(way.Length(), 2));
            new Fingers(game).Tap(new(place.X, place.Y));
        }
    }
}
