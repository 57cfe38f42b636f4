/*
 * Steers the runner of the rainbow slide with a simulated finger until the score screen shows or
 * time runs out. Ride calls Steer once per frame, either with random drags or with the way to the
 * angle that BestLean picks. BestLean weighs the things ahead by their angle around the runner,
 * which AngleOf measures. The finger's place and whether it is down carry over between calls of
 * Steer.
 */
using System.Numerics;
using Pelmora.Activities.Arcade.RainbowRush;
using Pelmora.Activities.Arcade.RainbowRush.Contents;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Physics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who steers its pet down the rainbow slide.</summary>
public sealed class SlideRider(HeadlessGame game)
{
    private float _fingerX = 0.5f;
    private bool _isDown;

    public static RainbowRushLocation Place => Managers.LocationManager.GetCurrentLocation<RainbowRushLocation>()!;
    public static RainbowRushCharacter Runner => Place.Character;
    public static bool IsOver => Place.ScoreScreen.Node.IsActive;

    /// <summary>Moves the finger over the screen, and begins anew in the middle when it comes to an edge.</summary>
    public void Steer(float pixels)
    {
        _fingerX += pixels / game.App.Get<Screen>().Width;
        // At an edge the finger lifts and this call's movement is dropped; the next call touches
        // down anew near the middle, so steering can go on in the same direction.
        if (_fingerX is < 0.05f or > 0.95f)
        {
            game.Touch(TouchPhase.Ended, _fingerX, 0.4f);
            (_isDown, _fingerX) = (false, 0.5f);
            return;
        }

        game.Touch(_isDown ? TouchPhase.Moved : TouchPhase.Began, _fingerX, 0.4f);
        _isDown = true;
    }

    /// <summary>Until the ride is over. A clumsy player drags about without looking.</summary>
    public float Ride(Chance? clumsy, float mostSeconds = 600)
    {
        var frames = 0;
        // A clumsy push is drawn every 30 frames and held in between, as a new one each frame
        // would mostly cancel itself out.
        var whim = 0f;
        for (; frames < mostSeconds * 60 && !IsOver; frames++)
        {
            // Turns degrees into pixels: 3 degrees off gives a drag of 20, and from 6 degrees on
            // it is capped at 40.
            if (clumsy == null)
                Steer(Math.Clamp((BestLean() - AngleOf(Runner.Position)) / 0.15f, -40, 40));
            else
                Steer(whim = frames % 30 == 0 ? clumsy.Range(-30f, 30) : whim);
        }

        return frames / 60f;
    }

    /// <summary>Towards the next crayon of its colour, and clear of everything else that comes.</summary>
    private static float BestLean()
    {
        // Looks up to 26 units ahead along x. Nearness falls with distance, from almost 1 close by
        // to about 0.13 at the far end, so the next thing counts more than later ones.
        var ahead = SceneTree.Current.FindAll<BoxCollider>()
            .Select(box => (Thing: box.Node.FindInParents<IMetByRunner>(), Place: box.Bounds.Center))
            .Concat(SceneTree.Current.FindAll<BallCollider>()
                .Select(ball => (Thing: ball.Node.FindInParents<IMetByRunner>(), Place: ball.Bounds.Center)))
            .Where(one => one.Thing is RainbowRushObstacle or RainbowRushHole or RainbowRushCollectable
                && one.Place.X - Runner.Position.X is > 0 and < 26)
            .Select(one => (one.Thing, Angle: AngleOf(one.Place), Nearness: 1 - (one.Place.X - Runner.Position.X) / 30))
            .ToArray();
        // Tries leans from -55 to 55 in steps of 5 and takes the cheapest. An obstacle dead ahead
        // at 3 units costs 6 * 0.9 = 5.4 at lean 0, while leaning 35 costs only 0.175, so the
        // runner swerves. Wrong crayons weigh less than obstacles, and the right one costs more
        // the further the lean is from it.
        return Enumerable.Range(-11, 23).Select(step => step * 5f)
            .MinBy(lean => MathF.Abs(lean) / 200 + ahead.Sum(one => one.Thing switch
            {
                RainbowRushCollectable crayon when crayon.Color == Place.FillMeter.CurrentColor =>
                MathF.Min(MathF.Abs(lean - one.Angle) / 30, 1) * one.Nearness,
                RainbowRushCollectable => MathF.Abs(lean - one.Angle) < 27 ? 1.2f * one.Nearness : 0,
                _ => MathF.Abs(lean - one.Angle) < 34 ? 6 * one.Nearness : 0,
            }));
    }

    /// <summary>
    /// Zero is straight below the runner's node, and a place with a smaller z gives a positive
    /// angle: 1 lower and 1 less in z is 45 degrees. Distance along x plays no part.
    /// </summary>
    private static float AngleOf(Vector3 place) =>
        MathF.Atan2(Runner.Node.Position.Z - place.Z, Runner.Node.Position.Y - place.Y) * 180 / MathF.PI;
}
