/*
 * Builds a small location with six pets and makes them react to taps. InitializeAsync loads the
 * pet parts before it builds any pets, and initializes the environment last, when all six are
 * already in its Characters list. Enter then turns each tap into a reaction signal and reports the
 * location as entered. Hammock stands apart and only declares itself engageable.
 */
using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A little habitat whose pets think for themselves. They all look up at a tap.</summary>
public sealed class PetYard : LocationController, IHabitatLocation
{
    private static readonly string[] Bodies = ["CompanionHuey", "CompanionPrism", "CompanionTibbit", "CompanionComet"];

    public required EnvironmentMap Env { get; set; }
    public Component Environment => Env;
    public override bool ShowBars => false;
    public override string Parent => "World";

    public Character AddPet(Vector3 place, PetDefinition? pet = null)
    {
        var body = Managers.PetBuilder.InstantiatePet(pet
            ?? Managers.PetBuilder.GenerateRandomPet(), Node, place, null)!.Get<Character>();
        body.Node.LocalAngles = new(0, 180, 0);
        body.SetBehaviorEnabled(true);
        Env.Characters.Add(body);
        return body;
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(Managers.Inventory.LoadType(InvType.PetPart));
        Managers.PetBuilder.BuildDefaultPets();
        // x runs from -6 to 6 in steps of 2.4 while z alternates between 0 and 2, so i = 3 stands
        // at (1.2, 0, 2). The last two get null and become random pets.
        for (var i = 0; i < 6; i++)
            AddPet(new(i * 2.4f - 6, 0, i % 2 * 2), i < Bodies.Length ? Managers.PetBuilder.GetUserPet(Bodies[i]) : null);
        yield return Step.Through(Env.Initialize());
    }

    protected override void Enter()
    {
        Listen(Managers.InputManager.Taps, _ => Signal.Send(SignalType.TriggerReaction, new ReactInfo
        {
            FaceForward = true,
            RandomReactAnims = [AnimNames.PET_React, AnimNames.PET_PickMe, AnimNames.PET_WaveHelloTwoHands],
            WaitOverride = 2,
        }));
        Entered();
    }
}

/// <summary>Something that pets can get into.</summary>
public sealed class Hammock : EnvObject
{
    public override bool Engageable => true;
}
