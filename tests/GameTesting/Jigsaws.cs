/*
 * Solves the jigsaw on the screen by dragging each piece from where it lies to its own slot, once
 * the pieces can be touched.
 */
using Pelmora.Activities.Arcade.Jigsaw;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who puts a picture together.</summary>
public static class Jigsaws
{
    public static PuzzleGroup Puzzle => SceneTree.Current.FindAll<PuzzleGroup>().Single();

    extension(HeadlessGame game)
    {
        public void AwaitPieces()
        {
            game.Until(() => Puzzle.Pieces.All(piece => piece.ColliderRef.Enabled));
            game.Advance(0.6f);
        }

        public void SolvePuzzle()
        {
            game.AwaitPieces();
            // Held on to, because Puzzle looks for exactly one living group and would throw once
            // the solved one is gone.
            var puzzle = Puzzle;
            foreach (var piece in puzzle.Pieces)
                game.Drag(piece.Node, piece.Slot.Node);
            game.Until(() => puzzle.IsDestroyed, seconds: 20);
        }
    }
}
