/*
 * Common ground for tests that play in the scene ARActivityScene. The properties look up the
 * running scene anew at each read, so they need a visit that is under way. The methods act as the
 * child does, with taps at screen places worked out from the main camera, and then advance the
 * game until the effect can be checked.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.GardenAr.CameraView;
using Pelmora.GardenAr.Garden;
using Pelmora.Tests.Activities.Pet;

namespace Pelmora.Tests.GardenAr.CameraView;

/// <summary>A child is in the room where its plants can stand.</summary>
public abstract class CameraViewVisit() : Outing<ARActivityLocation>("ARActivityScene")
{
    protected const float TableHeight = 0.5f;

    protected static ARGardeningController Garden => NodeOf("Plants").Get<ARGardeningController>();
    /// <summary>
    /// Single throws unless exactly one plant stands in the garden, so a test reads this after
    /// taking out one plant.
    /// </summary>
    protected static GardeningPlant Plant => Garden.Plants.Keys.Single();
    protected static ARPet Guest => Place.PetController.Pets.Single();
    protected string Heard => string.Join(' ', Play.Sounds);

    protected static ARGardeningTray OfferMore(int count)
    {
        var tray = NodeOf("Tray").Get<ARGardeningTray>();
        for (var i = 0; i < count; i++)
        {
            var plant = new GardeningPlantData();
            plant.Randomize(isSprout: false, GardeningSeedType.Cactus, index: 1);
            tray.CreatePlant(plant);
        }

        return tray;
    }

    protected static void LookTo(float yaw) => Camera.Main!.Node.LocalAngles = new(13, yaw, 0);

    protected static (float X, float Y) OnScreen(Component thing)
    {
        // Aims 0.2 above the node's own position, then turns that point into the viewport
        // coordinates that Play.Tap takes.
        var place = Camera.Main!.WorldToViewport(thing.Node.Position + new Vector3(0, 0.2f, 0));
        return (place.X, place.Y);
    }

    protected void Tap(Component thing)
    {
        var (x, y) = OnScreen(thing);
        Play.Tap(x, y);
        Play.Advance(0.3f);
    }

    /// <summary>
    /// Takes the first plant of the tray. The pauses let the tray open before its plant is tapped,
    /// and let the plant arrive before the caller goes on.
    /// </summary>
    protected void TakeFromTray()
    {
        Play.Tap("OpenTray");
        Play.Advance(1.5f);
        Play.Tap(NodeOf("Tray").Get<ARGardeningTray>().Plants[0].Node);
        Play.Advance(1.5f);
    }
}
