/*
 * Finds the way from the cannon to the target by looking only at where the slots are, and fills
 * the empty ones. LayPath starts one cell to the right of the cannon and moves from slot to slot.
 * At each it works out which kind of tile leads on, and drags that kind from the drawer.
 */
using System.Numerics;
using Pelmora.Activities.Learning.RoboLogic;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who closes the gaps on the board of the paint cannon.</summary>
public static class PathLaying
{
    private static RoboLogicLocation Place => Managers.LocationManager.GetCurrentLocation<RoboLogicLocation>()!;

    public static Node TileInDrawer(RoboLogicInputType kind) => Place.GetDrawerTile(kind)!.Node;

    extension(HeadlessGame game)
    {
        /// <summary>Reads the way from the slots alone, as a child has to.</summary>
        public void LayPath()
        {
            var ahead = Place.Grid.FindAll<RoboLogicInputSlot>();
            var at = Place.Cannon.Position + Vector3.UnitX * Place.GridSpacing.X;
            while (SlotAt(at) is { } slot)
            {
                // A visited slot is taken out, or Down would lead back to where Up came from.
                ahead.Remove(slot);
                (RoboLogicInputType Kind, Vector3 Cells)[] steps =
                [
                    (RoboLogicInputType.Up, Vector3.UnitY), (RoboLogicInputType.Down, -Vector3.UnitY),
                    (RoboLogicInputType.Right, Vector3.UnitX), (RoboLogicInputType.Spring, 2 * Vector3.UnitX),
                ];
                // The first direction that meets a slot or the target wins, and First throws if
                // none does. A spring skips a cell: with a spacing of 1.5 it looks 3 to the right.
                var (kind, next) = steps.Select(step => (step.Kind, Next: at + step.Cells * Place.GridSpacing.X))
                    .First(step => SlotAt(step.Next) != null || Vector3.Distance(step.Next, Place.Target.Position) < 0.1f);
                if (slot.Tile == null)
                    game.Drag(TileInDrawer(kind), slot.Node);
                at = next;
            }

            RoboLogicInputSlot? SlotAt(Vector3 place) => ahead.Find(slot => Vector3.Distance(slot.Node.Position, place) < 0.1f);
        }
    }
}
