/*
 * Plays each creative activity from its first screen to a finished work, mixing real taps and
 * drags with direct calls to the location where playing it out would take long. Each method first
 * waits with Reach until its screen is up and idle, then acts, and lets game time pass between
 * steps so that the next control is there to be tapped. Drawing activities share DrawAndLeave, and
 * planting shares Sow. Photos stands apart: it reads back the ids of the selfies that were saved.
 */
using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Activities.Lab.Molds;
using Pelmora.Activities.Learning.Letters;
using Pelmora.Activities.Pet.Hatchery;
using Pelmora.Coloring;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.GardenAr.Garden;

namespace Pelmora.Testing;

/// <summary>
/// Makes something in each activity, by a short way through its real screens. The game is on its way there; in the end the child
/// leaves.
/// </summary>
public static class Makings
{
    /// <summary>Shorter visits to the drawing table do not count.</summary>
    private const float SecondsThatCount = 16;

    /// <summary>The ids of all photos that were taken with a pet.</summary>
    public static string[] Photos()
    {
        // Stays empty unless the loader calls back with photos.
        string[] ids = [];
        var loading = Managers.MediaOrganizer.LoadMedia(MediaType.PetSelfie, false, 0, DateTime.MinValue, DateTime.MinValue,
            photos => ids = [.. photos.Select(photo => photo.Id)]);
        // The loader is a coroutine, run to its end here without a step of the game, so the ids
        // are there on return.
        while (loading.MoveNext())
            continue;
        return ids;
    }

    extension(HeadlessGame game)
    {
        /// <param name="sheets">where the empty sheet hangs</param>
        public void DrawFreely(string sheets = "FreeDrawBrowser")
        {
            game.Reach(sheets);
            game.Advance(1.5f);
            game.Tap("New");
            game.DrawAndLeave();
        }

        /// <summary>Follows the first line, and leaves the others to the button.</summary>
        public void Trace()
        {
            game.Reach("TracingBrowserDialog");
            game.Tap(0.5f, 0.5f);
            game.Reach("ColoringHud");
            game.Advance(4);
            game.Drag(0.3f, new Vector2(0.3f, 0.4f), new(0.5f, 0.5f), new(0.6f, 0.3f));
            game.Until(() => game.Sounds.Contains("Tracing_FirstPraise"));
            game.Tap("Next");
            // The pattern with var always matches and only names the last step, which is read anew
            // on each pass. Skip is tapped until one of that step's lines is active, and not at
            // all if one already is.
            while (Managers.LocationManager.GetCurrentLocation<ColoringLocation>()!.Surface.Tracing!.Steps[^1] is var last
                && !last.Splines.Any(line => line.Node.IsActive))
            {
                game.Advance(4);
                game.Tap("Skip");
            }

            game.Advance(4);
            game.Tap("Done");
        }

        /// <summary>Begins a page, or goes on with it on a later visit.</summary>
        public void ColorPage()
        {
            game.OpenPage();
            game.DrawAndLeave();
        }

        public void OpenPage()
        {
            game.Reach("BookBrowser");
            game.Advance(1.5f);
            game.Tap(0.45f, 0.25f);
            // Tapping the page has two outcomes: a preview opens, or the game sets out for the
            // page at once and the location manager is no longer ready.
            game.Until(() => Launch.IsShowing("ColoringPagePreviewDialog") || !Managers.LocationManager.IsReady);
            // Still ready means that the preview is up and waits for its button.
            if (Managers.LocationManager.IsReady)
            {
                game.Advance(0.5f);
                game.Tap("GoOn");
            }

            game.Reach("ColoringHud");
        }

        public void ColorPixels()
        {
            game.Reach("PixelBrowser");
            game.Advance(2.5f);
            game.Tap(0.5f, 0.5f);
            game.Reach("PixelColoring");
            game.Drag(0.3f, new(0.4f, 0.4f), new(0.6f, 0.6f));
            // The wait comes after the stroke and before leaving, or the visit would be too short
            // to count.
            game.Advance(SecondsThatCount);
            game.Press("Escape");
        }

        public void CastWax()
        {
            game.Reach("MoldMakerGame");
            var works = Managers.LocationManager.GetCurrentLocation<MoldMakerLocation>()!;
            // Steps are compared by their order in the enum. Those before DRAIN are pushed on by
            // direct calls, with 2.5 seconds for each.
            while (works.CurrentStep < MoldMakerGameStep.DRAIN)
            {
                game.Advance(2.5f);
                works.NextStep();
            }

            // From DRAIN on the game moves by itself. The step alone is not enough to go by: the
            // nozzle must also take touches, and the first floor must be gone or never have been
            // there.
            game.Until(() => works.CurrentStep == MoldMakerGameStep.MOLD && works.MoldsNosselCollider.Enabled
                && works.FirstFloorGrp is null or { IsDestroyed: true });
            game.Advance(4.7f);
            game.Tap("NozzleButton");
            game.Until(() => works.CurrentStep == MoldMakerGameStep.BREAK);
            for (var tap = 0; tap < 5; tap++)
            {
                game.Advance(0.3f);
                game.Tap(0.5f, 0.5f);
            }
        }

        public void TakeSelfie()
        {
            game.Advance(1.5f);
            // Without the dialog nothing is picked, and the list of pets is not even read. With
            // it, there has to be at least one pet.
            Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog")?.OnPetSelected(
                Managers.PetBuilder.PetsList[0].Id);
            game.Reach("PetSelfie");
            game.Advance(2);
            game.Tap("TakePhoto");
            game.Advance(4.2f);
            game.Tap("Done");
        }

        public void Plant()
        {
            game.Reach("Gardening");
            var garden = Managers.LocationManager.GetCurrentLocation<GardeningLocation>()!;
            // Picks the first visible pot without a plant. When there is none, no pot is tapped
            // and sowing goes on with the one already in front.
            if (garden.PlantSelection.Pots.FirstOrDefault(pot => pot.Node.IsActive && !pot.HasPlant) is { } empty)
                game.Tap(empty.Node);
            game.Advance(3.5f);
            game.Sow();
            Managers.LocationManager.GoBack();
        }

        /// <summary>Fills the pot that stands before the child.</summary>
        public void Sow()
        {
            var garden = Managers.LocationManager.GetCurrentLocation<GardeningLocation>()!;
            // Choices go straight to the location in the order of the game: seed, fertilizer,
            // water. The wait at the end gives the plant time to grow.
            garden.SelectSeed(GardeningSeedType.Coral);
            garden.SelectFertilizer([GardeningFertilizerType.Swirl, GardeningFertilizerType.Cone, GardeningFertilizerType.Cone]);
            garden.SelectWaterColor([Engine.Values.Color.White, Engine.Values.Color.Black, Engine.Values.Color.White]);
            game.Advance(10);
        }

        /// <summary>Builds a toy from whatever parts and paints come first.</summary>
        /// <param name="until">stops there; without it, the child sets out for home with the toy</param>
        public void Craft(CraftingLocation.CraftingStep? until = null)
        {
            game.Reach("Crafting");
            var workshop = Managers.LocationManager.GetCurrentLocation<CraftingLocation>()!;
            // Comparing with null gives false, so the test for null is what keeps the loop going
            // when no step was named. It then ends when the location manager stops being ready, as
            // the child sets out.
            while (Managers.LocationManager.IsReady
                && (until == null || workshop.CurrentStep < until))
            {
                // The button to go on comes first, then any part that can be seen on the screen,
                // and last a tap slightly above the middle.
                if (workshop.ContinueButton is { IsActive: true })
                    game.Tap("GoOn");
                else if (SceneTree.Current.FindAll<CraftablePartModule>()
                    .FirstOrDefault(part => Fingers.IsOnScreen(part.Node)) is { } part)
                    game.Tap(part.Node);
                else
                    game.Tap(0.5f, 0.55f);
                game.Advance(2);
            }
        }

        public void Hatch()
        {
            game.Reach("Hatchery");
            for (var i = 0; i < 2; i++)
            {
                // The dialog can be there before it listens, and a tap made then would be lost.
                game.Until(() => Managers.DialogManager.GetDialog("HatcheryConfirmDialog") is HatcheryConfirm_Ctrl { HearsTaps: true });
                game.Advance(0.6f);
                game.Tap("Ready");
                game.Advance(1.5f);
            }

            // The last tap leads home.
            for (var taps = 0; Managers.LocationManager.IsReady && taps < 120; taps++)
            {
                // Gives up quietly after 120 taps, which is at least a minute of game time.
                game.Tap(0.5f, 0.5f);
                game.Advance(0.5f);
            }
        }

        public void SpellAndSpray()
        {
            game.Reach("LettersGame");
            var place = Managers.LocationManager.GetCurrentLocation<LettersLocation>()!;
            // The word only gives the number of rounds; which letter to tap is asked of the
            // location each time, once a slot is waiting for it.
            foreach (var _ in place.CurrentWord)
            {
                game.Until(() => place.AskedSlot != null);
                game.Tap(place.GetCurrentLetterAnswer()!.Node);
            }

            // No letter yet means that drawing has not begun, so null is let in and the wait below
            // takes care of it.
            while (place.CurrentDrawLetter is var letter && (letter == null || !place.IsExiting))
            {
                game.Until(() => place.CurrentDrawLetter is { IsDrawing: true });
                game.Advance(1);
                letter = place.CurrentDrawLetter!;
                // Every third point is enough to follow the line: of ten points, those at 0, 3, 6
                // and 9 are used.
                foreach (var stroke in letter.StepPaths)
                    game.Drag(1,
                        [.. stroke.PathPoints.Where((_, i) => i % 3 == 0).Select(point => OnScreen(stroke.Node.ToWorld(point)))]);
                game.Advance(0.5f);
                game.Tap("NextLetter");
                // After the last letter there is none, and the loop's own test would take that for
                // a drawing yet to begin and wait in vain.
                if (place.CurrentDrawLetter == null)
                    break;
            }
        }

        /// <summary>Plays on until a location has come up.</summary>
        public void Reach(string location)
        {
            // Dialogs and browsers count as well as locations. Throws if the name is not showing
            // and idle within the 60 seconds that Until allows.
            game.Until(() => Launch.IsShowing(location) && Launch.IsIdle);
            game.Advance(1);
        }

        // Needs one stroke on the page, so that there is something to keep, and then stays long
        // enough for the visit to count.
        private void DrawAndLeave()
        {
            game.Reach("ColoringHud");
            game.Drag(0.3f, new Vector2(0.3f, 0.4f), new(0.5f, 0.5f), new(0.6f, 0.3f));
            game.Advance(SecondsThatCount);
            game.Press("Escape");
        }
    }

    /// <summary>
    /// Gives shares of the window, which is what Drag expects, and needs a main camera.
    /// </summary>
    private static Vector2 OnScreen(Vector3 place) => Camera.Main!.WorldToViewport(place).AsVector2();
}
