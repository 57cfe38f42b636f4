using System.Numerics;
using Pelmora.Activities.Lab;
using Pelmora.Activities.Lab.ColorBots;
using Pelmora.Activities.Lab.ColorPop;
using Pelmora.Activities.Lab.CrayonSort;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Testing;

/// <summary>A child who works in the three rooms of the crayon factory, with a finger only.</summary>
public static class FactoryWork
{
    /// <summary>The robots that can be served now.</summary>
    public static ColorBotsRobot[] WaitingRobots =>
        [.. SceneTree.Current.FindAll<ColorBotsRobot>().Where(robot => robot is { Active: true, ColliderRef.Enabled: true })];

    public static ColorBotsBucket[] OfferedBuckets =>
        [.. SceneTree.Current.FindAll<ColorBotsBucket>()
            .Where(bucket => bucket is { State: ColorBotsBucketState.OnPlatform, Platform.IsDown: false })];

    /// <summary>The crayons that a finger could take from the belts.</summary>
    public static List<CrayonSortCrayon> RidingCrayons =>
        [.. SceneTree.Current.FindAll<CrayonSortCrayon>()
            .Where(crayon => crayon.State == CrayonSortCrayonState.OnBelt && Fingers.IsOnScreen(crayon.Node))];

    public static ColorBotsBucket BucketFor(ColorBotsRobot robot) =>
        OfferedBuckets.First(bucket => robot.ColorPattern!.Equals(bucket.ColorPattern));

    /// <summary>Whether a ball has come up far enough to be popped.</summary>
    public static bool IsInReach(ColorPopBall ball) =>
        ball.Node.Position.Y > PlaceOf<ColorPopLocation>().CollectorLayerSortPos.Position.Y + 0.5f
        && Fingers.IsOnScreen(ball.Node);

    public static bool IsWanted(ColorPopBall ball, IEnumerable<ColorPopContainer> glasses) =>
        glasses.Any(glass => glass is { Node.IsActive: true, IsAnimating: false, IsAway: false }
            && glass.CurrentColor == ball.CurrentColor);

    extension(HeadlessGame game)
    {
        /// <summary>Gives the next robot what it wants, and tells its colour.</summary>
        public Color ServeRobot()
        {
            game.Until(() => WaitingRobots.Length > 0 && OfferedBuckets.Length == 5, seconds: 10);
            game.Advance(0.6f);
            var robot = WaitingRobots[0];
            game.Carry(BucketFor(robot).Node, robot.LED);
            return robot.ColorPattern!.Color;
        }

        /// <summary>Taps every ball that a glass wants, until the show begins or so many glasses are full.</summary>
        /// <returns>the colours of the glasses, in the order in which they were full</returns>
        public List<Color> PopRound(int most = int.MaxValue)
        {
            var (place, dialog) =
                (PlaceOf<ColorPopLocation>(), Managers.DialogManager.GetDialog<ColorPop_Ctrl>("ColorPopDialog")!);
            ColorPopContainer[] glasses = [dialog.LeftContainer, dialog.RightContainer];
            List<Color> full = [];
            HashSet<ColorPopContainer> counted = [];
            for (var frame = 0; frame < 60 * 600 && !place.IsCutscene && full.Count < most; frame++)
            {
                if (SceneTree.Current.FindAll<ColorPopBall>()
                    .FirstOrDefault(ball => IsInReach(ball) && IsWanted(ball, glasses)) is { } ball)
                    game.Tap(ball.Node);
                else
                    game.Step();
                foreach (var glass in glasses)
                {
                    if (glass.CurrentFill < 1)
                        counted.Remove(glass);
                    else if (counted.Add(glass))
                        full.Add(glass.CurrentColor);
                }
            }

            return full;
        }

        /// <summary>Drags each crayon that has a box into it, until the truck comes.</summary>
        /// <returns>the colours of the boxes that were filled</returns>
        public List<Color> SortRound()
        {
            var place = PlaceOf<CrayonSortLocation>();
            List<Color> sorted = [];
            HashSet<CrayonSortBox> counted = [];
            for (var frame = 0; frame < 60 * 900 && !place.IsCutscene; frame++)
            {
                var boxes = place.GetActiveBoxes()
                    .Where(box => !box.IsFull && !box.IsAnimating && Fingers.IsOnScreen(box.Node)).ToList();
                var crayon = RidingCrayons.Find(crayon => boxes.Exists(box => box.CurrentColor == crayon.CurrentColor));
                if (crayon != null)
                    game.Carry(crayon.Node, boxes.Find(box => box.CurrentColor == crayon.CurrentColor)!.Node);
                else
                    game.Step();
                counted.RemoveWhere(box => !box.IsFull);
                sorted.AddRange(
                    place.GetActiveBoxes().Where(box => box.IsFull && counted.Add(box)).Select(box => box.CurrentColor));
            }

            return sorted;
        }

        /// <summary>Another finger brushes the screen on the way.</summary>
        private void Carry(Node thing, Node to)
        {
            var (input, now, edge) = (InputState.Current, game.App.Clock.UnscaledSeconds, new Vector2(30, 1000));
            input.Feed(8, TouchPhase.Began, edge, now + 0.1);
            input.Feed(8, TouchPhase.Ended, edge, now + 0.15);
            new Fingers(game).Drag([Fingers.PlaceOf(thing), Fingers.PlaceOf(to)], 0.2f);
        }
    }

    private static T PlaceOf<T>() where T : LocationController => Managers.LocationManager.GetCurrentLocation<T>()!;
}
