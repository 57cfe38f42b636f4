using System.Numerics;
using Pelmora.Activities.Arcade.IceCream;
using Pelmora.Engine.Input;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A child who brings the top of the ice cream under each scoop that falls.</summary>
public static class ScoopCatching
{
    private static IceCreamLocation Place => Managers.LocationManager.GetCurrentLocation<IceCreamLocation>()!;

    extension(HeadlessGame game)
    {
        /// <summary>Keeps a finger down while the round lasts.</summary>
        /// <param name="speed">in units a second</param>
        /// <param name="aimsOff">by how much, for a number of scoops</param>
        public void CatchScoops(Func<bool> until, float speed, Func<int, float> aimsOff)
        {
            var fingerX = 0f;
            Touch(TouchPhase.Began);
            for (var frame = 0; frame < 20000 && Place.IsPlaying && !until(); frame++)
            {
                var top = (Place.Stack.Top?.Node ?? Place.Cone.Node).Position;
                var next = SceneTree.Current.FindAll<IceCreamScoop>()
                    .Where(scoop => scoop.State == IceCreamScoopState.Falling && scoop.Node.Position.Y > top.Y + 0.5f)
                    .MinBy(scoop => scoop.Node.Position.Y);
                if (next != null)
                    fingerX += Math.Clamp(
                        (next.Node.Position.X - aimsOff(Place.StackCount) - top.X) / 2, -speed / 60, speed / 60);
                Touch(TouchPhase.Moved);
            }

            Touch(TouchPhase.Ended);

            void Touch(TouchPhase phase) => game.Touch(phase, new(Place.EnvCamera.WorldToScreen(new(fingerX, 0, 0)).X, 40));
        }
    }
}
