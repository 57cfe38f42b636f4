/*
 * Runs a small habitat from loading to leaving, with Env doing the work in the scene. Loading
 * fills it from the save, or with four starting toys when there is none; leaving writes its
 * objects and touchables back under the same name for the next visit. Pets come in through Invite,
 * which adds them to Env.Characters, a list the save is not built from.
 */
using System.Numerics;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Testing;

/// <summary>A small habitat with a few toys, which is saved when it is left.</summary>
public sealed class YardLocation : LocationController, IHabitatLocation
{
    private const string SaveName = "HabitatSave_Yard.txt";

    public required EnvironmentMap Env { get; set; }

    public Component Environment => Env;
    public override string Parent => "TitleSplash";
    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => ["audio/world/shared_world_sounds"];

    private static string SaveFolder => Data.PDP_PATH + "GameSave/";

    /// <summary>Brings a new pet that can be picked up. It stands still until something sets it going.</summary>
    public Character Invite(Vector3 place)
    {
        var definition = PetBuilder.GenerateDefaultPet();
        Managers.PetBuilder.AddUserPet(definition, save: false);
        var pet = Managers.PetBuilder.InstantiatePet(definition, null)!.Get<Character>();
        (pet.Node.Position, pet.Node.LocalAngles) = (place, new(0, 180, 0));
        pet.Node.LocalScale = new(1.2f);
        pet.DragEnvObject!.Initialize(Env);
        Env.Characters.Add(pet);
        return pet;
    }

    /// <summary>
    /// Gives back the sound bundle and pet parts that InitializeAsync loaded, after Env has ended.
    /// </summary>
    public override void Terminate()
    {
        Env.Terminate();
        Managers.SoundManager.UnloadAudioBundle(SoundBundles[0]);
        Managers.Inventory.UnloadType(InvType.PetPart);
        base.Terminate();
    }

    /// <summary>
    /// Each step is waited for in turn, so Env is initialized before saved touchables and objects
    /// are put into it.
    /// </summary>
    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(Managers.SoundManager.LoadAudioBundle(SoundBundles[0]));
        yield return Step.Through(Managers.Inventory.LoadType(InvType.PetPart));
        yield return Step.Through(Env.Initialize());
        var saved = Data.LoadData<HabitatSaveData>(SaveFolder, SaveName)
            ?? new() { Objects = [Toy("Small", -2.2f, -1), Toy("Middle", -1.2f, 1.5f),
                Toy("Large", 0.3f, 0), Toy("Ball", 2, -1.5f)] };
        Env.SetTouchables(saved);
        Env.PlaceObjects(saved);
    }

    protected override void Enter() => Env.Enter(() => Entered());

    protected override void Exit(bool back)
    {
        // Stacks collapse before the objects are read, so the save holds their state after the
        // collapse. It is written whichever way back says.
        Env.CollapseAllStacksInstant();
        Data.WriteData(new HabitatSaveData
        {
            Objects = [.. Env.EnvObjects.Select(obj => obj.GenerateObjectData())],
            Touchables = [.. Env.Touchables.Values.Select(touchable => touchable.GetTouchableData())],
        }, SaveFolder, SaveName);
        Env.Exit(() => Exited());
    }

    /// <summary>
    /// The toy starts at height 0: Toy("Ball", 2, -1.5f) lies at (2, 0, -1.5).
    /// </summary>
    private static HabitatObjectData Toy(string id, float x, float z) => new() { Prefab = id, Position = new Vector3(x, 0, z) };
}
