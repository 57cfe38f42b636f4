using System.Numerics;

namespace Pelmora.Testing;

/// <summary>Short ways to any place of the world.</summary>
public static class WorldVisits
{
    extension(HeadlessGame game)
    {
        /// <summary>Starts the game in a district: where the camera arrives there, or at another <paramref name="x"/>.</summary>
        public WorldEnvironment StartInWorld(District district, float? x = null)
        {
            WorldEnvironment.CameraLocation = new(x ?? district.Landing.X, district.Landing.Y, District.ViewDepth);
            game.Start("World");
            game.Until(() => Launch.IsShowing("World") && Launch.IsIdle);
            return WorldEnvironment.S_World_Environment!;
        }

        /// <summary>Puts the camera somewhere, and plays on until the district is there.</summary>
        public void LookAt(Vector3 camera)
        {
            if (EnvironmentMap.OfHabitat is { } habitat)
            {
                habitat.EnvCam.Node.Position = camera;
                return;
            }

            var world = WorldEnvironment.S_World_Environment ?? throw new PlayException("the child is not in the world");
            world.SetCameraPosition(camera);
            game.Step(3);
            game.Until(() => world.SubSceneLoaded);
            game.Step(2);
        }

        /// <summary>A pet stands between the child and a place from now on, and stays there.</summary>
        public void HideBehindPet(Vector3 place)
        {
            var world = WorldEnvironment.S_World_Environment ?? throw new PlayException("the child is not in the world");
            var pet = world.Characters[0];
            pet.SetBehaviorEnabled(false);
            pet.SetNavigationEnabled(false);
            pet.Node.Position = Vector3.Lerp(place, world.EnvCam.Node.Position, 0.3f) - Vector3.UnitY;
            game.Step(2);
        }
    }
}
