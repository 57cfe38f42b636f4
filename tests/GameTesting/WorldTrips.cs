using System.Numerics;
using Pelmora.Activities.Lab.Crafting;
using Pelmora.Engine.Interface;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>The ways from the world to an activity and home again, as a child goes them.</summary>
public static class WorldTrips
{
    private static WorldEnvironment World =>
        WorldEnvironment.S_World_Environment ?? throw new PlayException("the child is not in the world");
    private static PetSelectionDialog? Picker => Managers.DialogManager.GetActiveDialog<PetSelectionDialog>("PetSelectionDialog");

    extension(HeadlessGame game)
    {
        /// <summary>Goes to the nearest sign of an activity, in whichever district it stands, and taps it.</summary>
        /// <param name="data">what the sign starts the activity with, where there are several</param>
        public void TapSign(PetActivityType activity, string data = "")
        {
            var station = World.ActivityLocations.GetLocationsFromType(activity)
                .Where(station => data.Length == 0 || station.SubId == data)
                .MinBy(station => Vector3.Distance(station.Location, World.CameraPosition))
                ?? throw new PlayException($"no sign leads to {activity} {data}");
            game.LookAtSign(station.Location);
            game.TapSign(SceneTree.Current.FindAll<ActivitySelector>()
                .MinBy(sign => Vector3.Distance(sign.Node.Position, station.Location))!);
        }

        public void TapSign(ActivitySelector sign)
        {
            game.LookAtSign(sign.Node.Position);
            // A pet may stand before it for a while.
            for (var tries = 0; !Attention.IsOpening && Managers.LocationManager.IsReady && tries < 8; tries++)
            {
                game.Advance(tries);
                game.Tap(sign.Node.FindNode("Head") ?? sign.Node);
            }
        }

        /// <param name="data">what the button starts the activity with, where there are several</param>
        public void TapMenu(PetActivityType activity, string data = "") =>
            game.TapMenu(station => station.ActivityType == activity
                && (data.Length == 0 || station.ActivityDestinationData == data));

        /// <summary>Opens the menu at the right tab, and taps the first such button.</summary>
        public void TapMenu(Func<QuickNavButtonData, bool> isRight)
        {
            var menu = (QuickNav)World.QuickNav!;
            var data = menu.TabData.First(tab => tab.Stations.Any(isRight));
            game.Tap("OpenMenu");
            game.Advance(1);
            game.Tap(menu.Node.FindAll<QuickNavTab>().Single(tab => tab.MenuData == data).IconImage.Node);
            game.Advance(1);
            var stations = data.Stations.Where(station => station.IsListed).ToList();
            game.Tap(menu.StationContainer.FindAll<QuickNavButton>()[stations.FindIndex(station => isRight(station))].Node);
        }

        /// <summary>
        /// Answers what is asked on the way, until the activity is there. Gives the pet that was chosen, or nothing.
        /// </summary>
        public string ArriveAt(PetActivityType activity)
        {
            var map = Managers.ActivityLauncher.ActivityMap;
            var (wasAway, pet) = (false, "");
            var location = activity == PetActivityType.Travel ? "PetsMap" : map.GetLocation(map.GetActivityType(activity));
            for (var seconds = 0; !(wasAway && Launch.IsShowing(location) && Launch.IsIdle); seconds++)
            {
                if (seconds == 30)
                    throw new PlayException(
                        $"the way to {activity} leads to {Managers.LocationManager.CurrentLocationName}, not to {location}");
                game.Advance(1);
                wasAway |= !Managers.LocationManager.IsReady || !Launch.IsShowing("World");
                if (Picker is { IsEntered: true } && pet.Length == 0)
                    pet = game.ChoosePet();
                else if (Managers.DialogManager.GetActiveDialog<CraftableSelectionDialog>("CraftableSelectionDialog")
                    is { IsEntered: true })
                    game.Tap(0.5f, 0.45f);
                Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>("GenericMessageDialog")?.HandleClose();
            }

            return pet;
        }

        /// <summary>Taps the pet in the middle of the picker, and gives its id.</summary>
        public string ChoosePet()
        {
            game.Advance(1);
            var card = Picker!.PetScroll.GetAllScrollModules<PetDisplayModule>()
                .MinBy(card => MathF.Abs(card.Node.Position.X - Picker.Node.Position.X))!;
            game.Tap(card.Node);
            return card.PetId;
        }

        /// <summary>Comes back to the world by the way back alone, however many screens lie between.</summary>
        public void ComeHome()
        {
            for (var tries = 0; tries < 8; tries++)
            {
                game.Press("Escape");
                if (game.IsHomeWithin(seconds: 4))
                    return;
            }

            throw new PlayException($"no way back from {Managers.LocationManager.CurrentLocationName}");
        }

        /// <summary>Whether the child comes to the world without doing anything more.</summary>
        public bool IsHomeWithin(float seconds)
        {
            for (var steps = (int)(seconds * 60); steps > 0; steps--)
            {
                // On the way it takes as long as it takes.
                game.Until(() => Launch.IsIdle);
                if (Launch.IsShowing("World"))
                    return true;
                game.Step();
            }

            return false;
        }

        /// <summary>Nothing when the camera moves, the signs answer, and menu and bar are at hand.</summary>
        public string WhatHoldsTheWorld()
        {
            game.Advance(2);
            var home = HeadlessGame.Find("Home");
            return Attention.IsOpening ? "a sign or button is busy"
                : World.IsDialogShowing ? "a dialog is showing"
                : World.QuickNav is not QuickNav { ButtonsActive: true, ButtonPressed: false } ? "the menu does not answer"
                : home is not { IsActive: true } || home.Get<Image>().Color.A < 1 ? "there is no bar"
                : "";
        }

        private void LookAtSign(Vector3 place) => game.LookAt(place with { Y = place.Y + 5, Z = District.ViewDepth });
    }
}
