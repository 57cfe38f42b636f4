/*
 * Plays ten minutes of game time in each district at random and fails as soon as a pet has gone
 * too long without being well. Each turn of the test picks a pet, lets Do call, lure, select or
 * throw it, or move the view, advances the clock, and then checks all pets with IsWell. The time
 * at which each was last well is kept in _lastWell, so short spells of falling or flying are
 * allowed. Throw does the finger work, and Visit moves the camera for it and for the turns.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Input;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.WorldProps.Slides;
using Pelmora.WorldProps.Soccer;

namespace Pelmora.Tests.Pets;

/// <summary>A child who throws pets anywhere, tickles them at any moment, and leaves with one in the hand.</summary>
public sealed class RoughPlayTests : AmongPets
{
    /// <summary>Longer than a dance-off with the way to it.</summary>
    private const float LongestStillSeconds = 45;

    /// <summary>
    /// Clock seconds at which each pet was last found well, or first seen.
    /// </summary>
    private readonly Dictionary<Character, double> _lastWell = [];
    private Chance _chance = null!;
    /// <summary>
    /// Counts only throws in which the pet really came into the hand, to prove that the run did
    /// something.
    /// </summary>
    private int _throws;

    private static IEnumerable<string> Districts => District.All.Select(district => district.Scene);

    [TestCaseSource(nameof(Districts))]
    public void TenMinutesLeaveNoPetLostFrozenOrInvisible(string scene)
    {
        var district = District.Named(scene)!;
        var home = district.Landing with { Z = District.ViewDepth };
        (_chance, _throws) = (new(scene.Length), 0);
        _lastWell.Clear();
        Arrive(3, home);
        var clock = Play.App.Clock;
        for (var end = clock.Seconds + 600; clock.Seconds < end;)
        {
            // A turn may have taken the view so far that the district was unloaded; the next one
            // starts at home again.
            if (!WorldEnvironment.SceneLoaded(scene))
                Visit(home);
            Do(_chance.Pick(World.Characters), home);
            Play.Advance(_chance.Range(0f, 3f));
            foreach (var pet in World.Characters)
            {
                // A pet that is not listed yet is entered even if it is unwell, so it gets the
                // full 45 seconds from its first sight.
                if (IsWell(pet) || !_lastWell.ContainsKey(pet))
                    _lastWell[pet] = clock.Seconds;
                Assert.That(clock.Seconds - _lastWell[pet], Is.LessThan(LongestStillSeconds), () => Describe(pet));
            }
        }

        // Three own pets were asked for and four more live in the world, which makes seven: none
        // may be lost or doubled.
        Assert.That((World.Characters.Count, _throws > 40), Is.EqualTo((7, true)), $"{_throws} throws");
    }

    /// <summary>It rides or plays where it was put, or goes about by itself: on a floor, if its district is there.</summary>
    private static bool IsWell(Character pet) =>
        pet.ModelObject.Get<Model>().IsRunning && !Director.PetIsControlledByWorldPetDirector(pet.Id)
            && (pet.CurrentlyConstrained || pet.EngagedWithObject != null || PlaysSoccer(pet) || WaitsForItsSeat(pet)
                || pet.IsFree && MathF.Abs(pet.Node.LocalScale.Y - World.PetScale) < 0.01f
                && (pet.Agent!.IsOnFloor || !WorldEnvironment.SceneLoaded(World.GetWorldSceneNameForObject(pet.Node))));

    /// <summary>
    /// Without a soccer field in the scene the left side is null, which counts as not playing.
    /// </summary>
    private static bool PlaysSoccer(Character pet) => SceneTree.Current.Find<SoccerPetInteractable>()?.IsPlaying(pet) == true;

    /// <summary>A seat that goes with its district leaves its pet sitting, and takes it again when it comes back.</summary>
    private static bool WaitsForItsSeat(Character pet) =>
        pet.CurrentlyConstrainable && StateOf(pet) is "Sit" or "Eat" or "Burrow"
        && !WorldEnvironment.SceneLoaded(World.GetWorldSceneNameForObject(pet.Node));

    private static string Describe(Character pet) =>
        $"{pet.Id} at {pet.Node.Position}, {pet.Node.LocalScale.Y} high, {StateOf(pet)}: free {pet.IsFree}, on a floor {pet.Agent!.IsOnFloor}";

    private void Do(Character pet, Vector3 home)
    {
        // Single numbers go to the rare deeds and three to selecting. All from 6 up throw, so that
        // ten minutes give well over forty throws.
        switch (_chance.Range(0, 20))
        {
            case 0:
                World.Run(World.TeleportSelectedPet(pet.Id, snap: true, pan: true, 12, air: true));
                break;
            case 1:
                Visit(home + Vector3.UnitX * _chance.Range(-30f, 60f) + Vector3.UnitY * _chance.Range(0f, 8f));
                break;
            case 2:
                Director.AttractPet(new Node("Thing") { Position = World.CameraPosition + new Vector3(0, -5, 19) }, pet.Id);
                break;
            case 3 or 4 or 5:
                ((PetDrag)pet.DragEnvObject!).SelectPet();
                break;
            default:
                // A pet whose district is not loaded, or that is switched off, cannot be taken;
                // the turn then passes without a deed.
                if (WorldEnvironment.SceneLoaded(World.GetWorldSceneNameForObject(pet.Node)) && pet.Node.IsActive)
                    Throw(pet, home);
                break;
        }
    }

    private void Throw(Character pet, Vector3 home)
    {
        Visit(home with { X = pet.Node.Position.X });
        PickUp(pet);
        _throws += pet.IsDragging ? 1 : 0;
        var (screen, finger) = (Play.App.Get<Screen>().Size, Vector2.Zero);
        for (var moves = _chance.Range(1, 4); moves > 0; moves--)
        {
            // With a portal in view, about three moves in ten lead the finger to it; the others go
            // to any spot on the screen. The first draw is made only if a portal is in view.
            finger = SceneTree.Current.FindAll<PetPortal>()
                .FirstOrDefault(portal => Fingers.IsOnScreen(portal.Node)) is { } near && _chance.Value < 0.3f
                ? OnScreen(near.Node.Position)
                : screen * new Vector2(_chance.Value, _chance.Value);
            Play.Touch(TouchPhase.Moved, finger);
            Play.Step(_chance.Range(0, 40));
        }

        // In about six throws of a hundred the view jumps to a random district while the finger
        // still holds the pet, which is then let go there.
        if (_chance.Value < 0.06f)
            World.SetCameraPosition(_chance.Pick(District.All).Landing with { Z = District.ViewDepth });
        Play.Step(_chance.Range(0, 4));
        // The finger is lifted at its last screen position, even if the view has jumped since.
        Play.Touch(TouchPhase.Ended, finger);
    }

    private void Visit(Vector3 camera)
    {
        // A call from an earlier turn may still hold the camera, so the view is moved only once it
        // is free.
        Play.Until(() => !World.CameraMovementDisabled);
        Play.LookAt(camera);
        // A pet that is thrown onto it would take the child away to another screen.
        SceneTree.Current.Find<RainbowRushCollisionLauncher>()?.Node.IsSwitchedOn = false;
    }
}
